#pragma once

#include "jobs/driving/driving_job_state.h"

namespace game
{

class TaxiPassenger;
class TaxiPassengersSettings;

/// The taxi job: looks for a passenger, or drives one.
class TaxiState : public DrivingJobState
{
public:
    TaxiState(const Clock& clock, PlayerVehicle playerVehicle, const TaxiPassengersSettings& settings);

    void OnEnterState() override;
    void OnExitState() override;

    bool isSearching() const { return _isSearching; }
    bool isDelivering() const { return _isDelivering; }
    bool IsOrder() const override { return _isDelivering; }
    /// The one that runs, or the last one.
    const OrderPtr& order() const { return _order; }
    /// Metres to the destination, as last told.
    float distance() const { return _distance; }

    // ---- For MiniGameMachine. What does not fit the phase does nothing.

    void OnEnterSearching();
    void OnExitSearching();
    void OnEnterOrder(const OrderPtr& order);
    void OnCompleteOrder();
    void OnCancelOrder();
    void OnDistanceUpdated(float distance);
    void OnBonusUpdated(const OrderBonus& bonus);
    /// Somebody to whom the player is led; none when nobody waits. Who still waits is not replaced.
    void OnSuggestPassenger(const Handle<TaxiPassenger>& passenger);

    Event<> OnEnterSearchingEvent;
    Event<> OnExitSearchingEvent;
    Event<const OrderPtr&> OnEnterOrderEvent;
    Event<const OrderPtr&> OnCompleteOrderEvent;
    Event<const OrderPtr&> OnCancelOrderEvent;
    Event<float> OnDistanceUpdatedEvent;
    Event<const Handle<TaxiPassenger>&> OnPassengerSuggestedEvent;

protected:
    bool IsJobVehicle(const Object& vehicle) const override;
    void OnServiceable() override { OnEnterSearching(); }
    void OnBroken() override;
    void TryCancelOrderWithReason(OrderCancelReason reason) override;
    void OnTimeOver() override { OnEnterSearching(); }

private:
    bool _isSearching = false;
    bool _isDelivering = false;
    OrderPtr _order;
    float _distance = 0;
    Handle<TaxiPassenger> _targetPassenger;
};

} // namespace game
