#pragma once

#include "player/movement/player_controller.h"

namespace game
{

/// Slopes steeper than the capsule can walk carry the player down.
class SlopeSliding : public MovementMechanic
{
    REFLECTED(SlopeSliding)
public:
    static constexpr int Order = OrderOfSlopeSliding;

    void EachFrame() override;
    void EnableMovementMechanic(bool enabled) { mechanicEnabled = enabled; }

private:
    Vector3 _slopeMoveVector;
};

} // namespace game
