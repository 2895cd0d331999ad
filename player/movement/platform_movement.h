#pragma once

#include "player/movement/player_controller.h"

namespace game
{

/// Lifts and other moving platforms take the player along.
class PlatformMovement : public MovementMechanic
{
    REFLECTED(PlatformMovement)
public:
    static constexpr int Order = OrderOfPlatforms;

    void EachFrame() override;
    void EnableMovementMechanic(bool enabled) { mechanicEnabled = enabled; }

private:
    void Detect();

    Handle<Object> _lastPlatformTransform;
    Vector3 _lastPlatformPosition;
    /// Gravity is off for the platform.
    bool _settingsChanged = false;
};

} // namespace game
