#include "jobs/taxi/taxi_state.h"

#include "jobs/taxi/taxi_passenger.h"
#include "jobs/taxi/taxi_settings.h"
#include "vehicles/jobs/specialized_vehicles.h"

#include <utility>

namespace game
{

TaxiState::TaxiState(const Clock& clock, PlayerVehicle playerVehicle, const TaxiPassengersSettings& settings)
    : DrivingJobState(clock, std::move(playerVehicle), settings)
{
}

bool TaxiState::IsJobVehicle(const Object& vehicle) const { return vehicle.Has<TaxiVehicle>(); }

void TaxiState::OnEnterState()
{
    DrivingJobState::OnEnterState();
    _isDelivering = false;
    _isSearching = false;
    SetVehicle(currentVehicle());
}

void TaxiState::OnExitState()
{
    OnExitSearching();
    TryCancelOrderWithReason(OrderCancelReason::PlayerQuitVehicle);
    LeaveVehicle();
    BaseState::OnExitState();
}

void TaxiState::OnBroken()
{
    OnExitSearching();
    TryCancelOrderWithReason(OrderCancelReason::VehicleBroken);
}

// ---- Searching

void TaxiState::OnEnterSearching()
{
    if (_isDelivering || _isSearching || GetVehicleState() != VehicleState::Serviceable)
        return;
    _isSearching = true;
    OnEnterSearchingEvent.Raise();
}

void TaxiState::OnExitSearching()
{
    _targetPassenger = {};
    if (std::exchange(_isSearching, false))
        OnExitSearchingEvent.Raise();
}

void TaxiState::OnSuggestPassenger(const Handle<TaxiPassenger>& passenger)
{
    if (!_isSearching || (_targetPassenger && _targetPassenger->IsActive()))
        return;
    _targetPassenger = passenger;
    OnPassengerSuggestedEvent.Raise(passenger);
}

// ---- An order

void TaxiState::OnEnterOrder(const OrderPtr& order)
{
    if (_isSearching || _isDelivering)
        return;
    StopOrderCancelTimer();
    _isDelivering = true;
    _order = order;
    StartOrderTime();
    OnEnterOrderEvent.Raise(order);
    OnRemainingTimeUpdated(order->Time);
    OnDistanceUpdated(order->Distance);
}

void TaxiState::OnDistanceUpdated(float distance)
{
    if (!_isDelivering)
        return;
    _distance = distance;
    OnDistanceUpdatedEvent.Raise(distance);
}

void TaxiState::OnBonusUpdated(const OrderBonus& bonus)
{
    if (_isDelivering)
        _order->SetBonus(bonus);
}

void TaxiState::OnCompleteOrder()
{
    if (!std::exchange(_isDelivering, false))
        return;
    _order->UpdateStatus(OrderStatus::Completed);
    OnCompleteOrderEvent.Raise(_order);
}

void TaxiState::TryCancelOrderWithReason(OrderCancelReason reason)
{
    if (!_isDelivering)
        return;
    _order->UpdateStatus(OrderStatus::Failed, reason);
    OnCancelOrder();
}

void TaxiState::OnCancelOrder()
{
    if (!std::exchange(_isDelivering, false))
        return;
    _order->UpdateStatus(OrderStatus::Failed);
    OnCancelOrderEvent.Raise(_order);
}

} // namespace game
