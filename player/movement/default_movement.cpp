#include "player/movement/default_movement.h"

#include "player/health/health_manager.h"
#include "player/movement/collisions.h"
#include "player/movement/player_state.h"

namespace game
{

void DefaultMovement::WhenStarted()
{
    MovementMechanic::WhenStarted();
    _playerController->collisions->OnLand.Add(this, &DefaultMovement::OnLand);
    _playerController->healthManager->OnDeath.Add(this, &DefaultMovement::OnDeath);
    _playerController->healthManager->OnHeal.Add(this, &DefaultMovement::OnHeal);
}

void DefaultMovement::EachFrame()
{
    // The move uses the speed of the frame before, and in the air its direction too.
    UpdateMoveVector();
    UpdateSpeed();
    UpdateAirSteering();
}

void DefaultMovement::UpdateMoveVector()
{
    if (!mechanicEnabled)
    {
        _moveVector = _strafeMoveVector = {};
        SetVelocityVector({});
        return;
    }
    const Collisions& collisions = *_playerController->collisions;
    const Vector2 input = moveInput();
    moveDir = object().right() * input.x + object().forward() * input.y;
    _moveVector = {};
    if (canDefaultMove)
    {
        const bool walkable = collisions.slopeAngle <= _playerController->characterController->slopeLimit();
        const Vector3 normal = walkable ? collisions.slopeNormal : Vector3::Up;
        _moveVector = Normalized(ProjectOnPlane(moveDir, normal)) * speed;
    }
    if (!collisions.isGrounded)
        _moveVector = _strafeMoveVector;
    SetVelocityVector(_moveVector);
}

void DefaultMovement::UpdateSpeed()
{
    const Vector2 input = moveInput();
    const bool grounded = _playerController->collisions->isGrounded;
    if (input == Vector2::Zero)
    {
        speed = walkSpeed;
    }
    else if (_playerController->playerState->crouching)
    {
        speed = grounded ? crouchSpeed : crouchStrafeSpeed;
    }
    else
    {
        // Running takes pushing forward at least as much as sideways.
        const bool walks = forceWalkSpeed || std::fabs(input.x) > input.y;
        speed = grounded ? Length(input) * (walks ? walkSpeed : runSpeed) : strafeSpeed;
    }
}

void DefaultMovement::UpdateAirSteering()
{
    if (_playerController->collisions->isGrounded)
        _lastMoveDir = moveDir;
    _lastMoveDir = Normalized(_lastMoveDir + moveDir * (strafeControl / 10));
    _strafeMoveVector = _lastMoveDir * speed;
}

REFLECT(DefaultMovement, Component)
{
    FIELDS(DefaultMovement, runSpeed, walkSpeed, strafeSpeed, crouchSpeed, crouchStrafeSpeed, strafeControl,
           mechanicEnabled)
    type.Operation("SetMechanic", &DefaultMovement::SetMechanic);
}

} // namespace game
