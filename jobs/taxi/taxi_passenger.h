#pragma once

#include "flow/damage/pool_handler.h"
#include "jobs/driving/mini_game_client.h"
#include "jobs/driving/order_zone.h"
#include "platform/picture/render.h"

namespace game
{

ENUMERATION(PassengerState, Waiting = 0, Boarded = 3, Delivered = 4)

using ZoneItem = PoolHandler<SpriteRenderer>::Item;

/// Somebody who waits for a taxi, rides in one, or has done so.
class TaxiPassenger : public MiniGameClient
{
public:
    /// Waits where he stands.
    TaxiPassenger(HumanBotUnit& unit, ZoneItem zoneItem, float zoneRadius, const DrivingJobSettings& settings);

    PassengerState GetState() const { return _state; }
    void SetState(PassengerState state) { _state = state; }
    bool IsBoarded() const override { return _state == PassengerState::Boarded; }
    /// In the street and able to get in.
    bool IsWaiting() const { return _state == PassengerState::Waiting && !IsDead(); }
    bool CanRelease() const override { return !IsBoarded(); }

    OrderZone& zone() { return _zone; }
    const ZoneItem& zoneItem() const { return _zoneItem; }

    bool CanAutoRotate() const;
    void RotateTowards(const Handle<Object>& target);
    void SetWavingIdle();
    /// Metres between him and where he waits.
    float GetOriginDistance() const;
    void ReturnToOrigin();

private:
    PassengerState _state = PassengerState::Waiting;
    ZoneItem _zoneItem;
    OrderZone _zone;
    Vector3 _boardingSpotPosition;
};

} // namespace game
