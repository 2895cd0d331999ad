#pragma once

#include "player/movement/player_controller.h"

namespace game
{

/// Walking and running, and steering in the air.
class DefaultMovement : public MovementMechanic
{
    REFLECTED(DefaultMovement)
public:
    static constexpr int Order = OrderOfDefaultMovement;

    void WhenStarted() override;
    void EachFrame() override;
    void SetMechanic(bool enabled) { mechanicEnabled = enabled; }

    // Metres a second.
    float runSpeed = 6;
    float walkSpeed = 2.5f;
    float strafeSpeed = 4;
    float crouchSpeed = 1.5f;
    float crouchStrafeSpeed = 1.5f;
    /// How fast the player turns in the air.
    float strafeControl = 1;
    /// What the player is after now.
    float speed = 0;
    /// Set while aiming.
    bool forceWalkSpeed = false;
    bool canRun = true;
    bool canDefaultMove = true;
    Vector3 moveDir;

private:
    void UpdateMoveVector();
    void UpdateSpeed();
    void UpdateAirSteering();
    void OnLand() { _lastMoveDir = {}; }
    void OnDeath() { mechanicEnabled = false; }
    void OnHeal() { mechanicEnabled = true; }

    Vector3 _moveVector;
    Vector3 _strafeMoveVector;
    Vector3 _lastMoveDir;
};

} // namespace game
