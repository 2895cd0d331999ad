/*
 * Takes an ambulance order through its two drives, first to the patient and then with him to the
 * hospital. The flag _isAboard tells them apart, and each entry raises its event with the drive
 * that begins. Leaving the vehicle or breaking it cancels the order.
 */
#include "jobs/ambulance/ambulance_state.h"

#include "jobs/ambulance/ambulance_settings.h"
#include "vehicles/jobs/specialized_vehicles.h"

namespace game
{

AmbulanceState::AmbulanceState(const Clock& clock, PlayerVehicle playerVehicle,
                               const AmbulancePatientsSettings& settings)
    : CallJobState(clock, std::move(playerVehicle), settings), _settings(settings)
{
}

bool AmbulanceState::IsJobVehicle(const Object& vehicle) const { return vehicle.Has<AmbulanceVehicle>(); }
float AmbulanceState::GetIncomeCallExpireTime() const { return _settings.incomeCallExpireTime; }

void AmbulanceState::OnExitState()
{
    TryCancelOrderWithReason(OrderCancelReason::PlayerQuitVehicle);
    CallJobState::OnExitState();
}

void AmbulanceState::OnBroken()
{
    // The base goes first, so that the breakdown is told before the cancellation; the target
    // handler counts on this order.
    CallJobState::OnBroken();
    TryCancelOrderWithReason(OrderCancelReason::VehicleBroken);
}

void AmbulanceState::OnEnterPicking()
{
    if (!BeginOrder())
        return;
    // The last delivery left this true, and IsPicking would fail for the new order.
    _isAboard = false;
    StopOrderCancelTimer();
    const OrderPtr& drive = order()->PickingOrder;
    OnEnterPickingEvent.Raise(drive);
    // Told after the event, when listeners already show the drive to which time and distance
    // belong.
    OnRemainingTimeUpdated(drive->Time);
    OnDistanceUpdated(drive->Distance);
}

void AmbulanceState::OnEnterDelivering()
{
    // Without an order, or with the patient already aboard, this does nothing, so a repeated call
    // raises no second event.
    if (!IsPicking())
        return;
    _isAboard = true;
    const OrderPtr& drive = order()->DeliveringOrder;
    OnEnterDeliveringEvent.Raise(drive);
    OnDistanceUpdated(drive->Distance);
}

void AmbulanceState::OnDistanceUpdated(float distance)
{
    if (!IsOrder())
        return;
    _distance = distance;
    OnDistanceUpdatedEvent.Raise(distance);
}

} // namespace game
