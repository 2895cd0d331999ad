#pragma once

#include "player/movement/player_controller.h"

namespace game
{

/// Jumps from the ground, a moment after leaving it, and again in the air. The push lasts until the landing; gravity
/// bends the arc.
class Jumping : public MovementMechanic
{
    REFLECTED(Jumping)
public:
    static constexpr int Order = OrderOfJumping;

    void WhenStarted() override;
    void EachFrame() override;
    void Jump();
    void ResetJumping();
    void SetMechanic(bool enabled) { mechanicEnabled = enabled; }

    int airJumps = 0;
    /// m/s.
    float jumpVelocity = 7;
    /// Seconds after a ledge in which the jump still counts as one from the ground.
    float coyoteTime = 0.3f;
    bool jumpWhileCrouching = false;
    BoundEvent<> OnJumped;
    Vector3 jumpDirection = Vector3::Up;
    /// Whatever the ground and the room above say: while climbing.
    bool forceJump = false;

private:
    void Push();
    void OnDeath() { mechanicEnabled = false; }
    void OnHeal() { mechanicEnabled = true; }

    Vector3 _jumpVector;
    int _airJumps = 0;
    bool _jumped = false;
};

} // namespace game
