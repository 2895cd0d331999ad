#pragma once

#include "jobs/driving/driving_job_screen.h"

namespace game
{

class EventMachine;
class TaxiState;

/// The taxi's panel: where the passenger wants to go, and what he pays. It also hands every finished order to the payout.
class TaxiScreen : public DrivingJobScreen
{
    REFLECTED(TaxiScreen)
public:
    void Init(TaxiState& state, EventMachine& eventMachine, PaycheckHandler& paycheck, MasteringHandler& mastering);
    void AddListeners() override;

protected:
    void PrepareElements() override;

private:
    void OnEnterOrder(const OrderPtr& order);
    void OnOrderComplete(const OrderPtr& order);
    void HideOrder();

    Handle<Label> _region;
    Handle<Label> _address;
    Handle<Label> _price;
    Handle<AbstractRunnable> _orderShow;

    TaxiState* _taxiState = nullptr;
    EventMachine* _eventMachine = nullptr;
};

} // namespace game
