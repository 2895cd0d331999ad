#pragma once

#include "flow/pausable.h"
#include "flow/paycheck_handler.h"
#include "jobs/driving_job_state.h"
#include "platform/interface/widgets.h"

namespace game
{

class AbstractRunnable;
class LevelingWidget;
class MasteringHandler;

/// What the screens of all jobs at the wheel have in common: they are seen during the job, show the player's level in it
/// and offer to repair the vehicle.
class DrivingJobScreen : public Component, public IPausable
{
    REFLECTED(DrivingJobScreen)
public:
    void Init(DrivingJobState& state, PaymentService repairService, PaycheckHandler& paycheck,
              MasteringHandler& mastering);
    virtual void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    void Pause() override;
    void Resume() override;

protected:
    /// Puts everything where it is when the job begins.
    virtual void PrepareElements();
    /// The job is over; the screen is no longer seen.
    virtual void OnExitJob();

    Subscriptions _listeners;

private:
    void OnEnterJob();
    void UpdateCanvas();
    void OnVehicleStateUpdated(VehicleState state);
    void OnRepairSimpleClicked() { Repair(_repairPrices.SimplePrice, PaymentType::Simple); }
    void OnRepairDiscountClicked() { Repair(_repairPrices.DiscountPrice, PaymentType::Discount); }
    void Repair(int price, PaymentType type);

    Handle<Canvas> _canvas;
    Handle<LevelingWidget> _levelingWidget;
    Handle<AbstractRunnable> _logotypeShow;
    Handle<AbstractRunnable> _repairingShow;
    Handle<AbstractRunnable> _repairingHide;
    Handle<Label> _repairSimplePrice;
    Handle<Label> _repairDiscountPrice;
    Handle<Button> _repairSimpleButton;
    Handle<Button> _repairDiscountButton;

    DrivingJobState* _state = nullptr;
    PaycheckHandler* _paycheck = nullptr;
    PaymentService _repairService = PaymentService::RepairTaxi;
    Prices _repairPrices;
    bool _repairVisible = false;
    bool _isPaused = false;
};

} // namespace game
