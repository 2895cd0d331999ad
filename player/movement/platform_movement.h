#pragma once

#include "player/movement/player_controller.h"

namespace game
{

/// Knows what carries the player, a lift or another moving platform, and takes him along. All others see him where it
/// has brought him: for them he stands on ground that rests.
class PlatformMovement : public MovementMechanic
{
    REFLECTED(PlatformMovement)
public:
    static constexpr int Order = OrderOfPlatforms;

    void EachFrame() override { Follow(); }
    void AfterFrame() override { Follow(); }
    void EnableMovementMechanic(bool enabled) { mechanicEnabled = enabled; }
    /// What the player stands on now, nothing in the air.
    void StandOn(const RayHit& ground);
    /// Metres by which a platform there has sunk since the last frame: who lands on it is as far behind.
    float GetSinking(const RayHit& below);

private:
    void Follow();

    Handle<Object> _below;
    float _heightBelow = 0;
    Handle<Object> _lastPlatformTransform;
    Vector3 _lastPlatformPosition;
    /// Gravity is off for the platform.
    bool _settingsChanged = false;
};

} // namespace game
