#include "player/movement/jumping.h"

#include "player/health/health_manager.h"
#include "player/movement/collisions.h"
#include "player/movement/gravity.h"
#include "player/movement/player_state.h"

namespace game
{

void Jumping::WhenStarted()
{
    MovementMechanic::WhenStarted();
    _airJumps = airJumps;
    _playerController->inputManager->onJumpInputDown.Add(this, &Jumping::Jump);
    _playerController->collisions->OnLand.Add(this, &Jumping::ResetJumping);
    _playerController->healthManager->OnDeath.Add(this, &Jumping::OnDeath);
    _playerController->healthManager->OnHeal.Add(this, &Jumping::OnHeal);
}

void Jumping::EachFrame()
{
    // Who holds the key under water wants up to the air, again and again.
    const Collisions& collisions = *_playerController->collisions;
    if (!_jumped && _playerController->inputManager->Jump && collisions.isGrounded && collisions.isUnderWater())
        Jump();
}

void Jumping::Jump()
{
    if (!mechanicEnabled)
        return SetVelocityVector(_jumpVector);
    if (_playerController->playerState->crouching && !jumpWhileCrouching)
        return;
    const Collisions& collisions = *_playerController->collisions;
    const bool hasRoom = collisions.aboveDistance >= _playerController->CCInitialHeight * 0.5f +
                                                         _playerController->characterController->skinWidth();
    const bool inTime = !_jumped && collisions.fallingTime() <= coyoteTime;
    if (forceJump || (hasRoom && (collisions.isGrounded || inTime)))
    {
        _jumped = true;
        if (!collisions.isGrounded)
            _playerController->gravity->ResetGravity();
        Push();
    }
    else if (hasRoom && _airJumps >= 1)
    {
        _playerController->gravity->ResetGravity();
        --_airJumps;
        Push();
    }
}

void Jumping::Push()
{
    _jumpVector = jumpDirection * jumpVelocity;
    SetVelocityVector(_jumpVector);
    OnJumped.Raise();
}

void Jumping::ResetJumping()
{
    _jumped = false;
    _jumpVector = {};
    _airJumps = airJumps;
    SetVelocityVector({});
}

REFLECT(Jumping, Component)
{
    FIELDS(Jumping, airJumps, jumpVelocity, coyoteTime, jumpWhileCrouching, OnJumped, mechanicEnabled)
    type.Operation("SetMechanic", &Jumping::SetMechanic);
}

} // namespace game
