#include "player/movement/climbing.h"

#include "platform/game.h"
#include "platform/scene/layers.h"
#include "player/health/health_manager.h"
#include "player/movement/collisions.h"
#include "player/movement/default_movement.h"
#include "player/movement/gravity.h"
#include "player/movement/jumping.h"
#include "player/movement/player_state.h"
#include "player/movement/sliding.h"
#include "player/movement/slope_sliding.h"

namespace game
{

void Climbing::WhenStarted()
{
    MovementMechanic::WhenStarted();
    _mask = game().layers().Mask(climbingLayerMask);
    _playerController->collisions->OnLand.Add(this, &Climbing::ResetClimbingVelocity);
}

void Climbing::EachFrame()
{
    if (!mechanicEnabled)
    {
        _climbing = false;
        return SetVelocityVector({});
    }
    if (_climbing)
        Move();
    SetVelocityVector(_climbing ? _climbingMovement : Vector3());
    ManageMechanics();
    Decide();
}

void Climbing::Move()
{
    const Vector2 input = moveInput();
    const Vector3 right = object().right();
    const Vector3 upTheWall = Cross(right, _playerController->collisions->frontHit.normal);
    const Vector3 along = ClampLength(right * input.x + upTheWall * input.y, 1);
    _climbingMovement = along * (input.y < 0 ? descendingSpeed : climbingSpeed);
    // A jump pushes off the wall.
    _playerController->jumping->jumpDirection = Vector3::Up - object().forward();
}

void Climbing::ManageMechanics()
{
    if (_climbing == _managedMechanics)
        return;
    _managedMechanics = _climbing;
    PlayerController& controller = *_playerController;
    const bool free = !_climbing;
    // The dead do not walk again when their climb ends.
    controller.defaultMovement->mechanicEnabled = free && controller.healthManager->health() > 0;
    controller.slopeSliding->mechanicEnabled = free;
    controller.gravity->mechanicEnabled = free;
    controller.sliding->mechanicEnabled = free;
    controller.playerState->climbing = _climbing;
    controller.jumping->forceJump = _climbing;
    if (_climbing)
        controller.jumping->ResetJumping();
    else
        controller.jumping->jumpDirection = Vector3::Up;
}

void Climbing::Decide()
{
    const Collisions& collisions = *_playerController->collisions;
    const RayHit& wall = collisions.frontHit;
    const bool climbable = collisions.frontCollision && canClimb &&
                           (_mask & int(1u << wall.collider->object().layer())) &&
                           _playerController->healthManager->health() > 0;
    const Vector2 input = moveInput();
    if (!climbable)
    {
        _climbing = false;
        return;
    }
    const Vector3 pushed = object().right() * input.x + object().forward() * input.y;
    if (!(pushed == Vector3::Zero))
        _lastMoveDir = pushed;
    const bool into = Angle(_lastMoveDir, wall.normal) > 90;
    // On the ground, pulling back steps away from the wall.
    const bool down = input.y < 0 && !into && !collisions.isGrounded;
    _climbing = (into && !_playerController->playerState->crouching) || down;
}

REFLECT(Climbing, Component)
{
    FIELDS(Climbing, climbingSpeed, descendingSpeed, climbingLayerMask, canClimb, mechanicEnabled)
    type.Operation("EnableMovementMechanic", &Climbing::EnableMovementMechanic);
}

} // namespace game
