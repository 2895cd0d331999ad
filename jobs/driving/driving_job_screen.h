#pragma once

#include "flow/paycheck_handler.h"
#include "jobs/driving/driving_job_state.h"
#include "jobs/job_screen.h"
#include "platform/interface/widgets.h"

namespace game
{

/// What the screens of all jobs at the wheel have in common: they also offer to repair the vehicle.
class DrivingJobScreen : public JobScreen
{
    REFLECTED(DrivingJobScreen)
public:
    void Init(DrivingJobState& state, PaymentService repairService, PaycheckHandler& paycheck,
              MasteringHandler& mastering);
    void AddListeners() override;

protected:
    void PrepareElements() override;
    /// Where the order leads and what it pays.
    void WriteOrder(const Order& order, Label& region, Label& address, Label& price);

private:
    void OnVehicleStateUpdated(VehicleState state);
    void OnRepairSimpleClicked() { Repair(_repairPrices.SimplePrice, PaymentType::Simple); }
    void OnRepairDiscountClicked() { Repair(_repairPrices.DiscountPrice, PaymentType::Discount); }
    void Repair(int price, PaymentType type);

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
};

} // namespace game
