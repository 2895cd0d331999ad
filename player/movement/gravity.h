#pragma once

#include "player/movement/player_controller.h"

namespace game
{

/// Pulls the player down while he is in the air.
class Gravity : public MovementMechanic
{
    REFLECTED(Gravity)
public:
    static constexpr int Order = OrderOfGravity;

    void WhenStarted() override;
    void EachFrame() override;
    void OnLand();
    /// For a jump in the air.
    void ResetGravity() { _gravityVector = {}; }

    /// m/s² along world up: negative pulls down.
    float gravityForce = -20;

private:
    Vector3 _gravityVector;
};

} // namespace game
