#include "player/movement/gravity.h"

#include "platform/game.h"
#include "player/movement/collisions.h"

namespace game
{

void Gravity::WhenStarted()
{
    MovementMechanic::WhenStarted();
    _playerController->collisions->OnLand.Add(this, &Gravity::OnLand);
}

void Gravity::EachFrame()
{
    if (!mechanicEnabled)
        _gravityVector = {};
    const bool falls = mechanicEnabled && !_playerController->collisions->isGrounded;
    if (falls)
        _gravityVector += Vector3::Up * (gravityForce * game().clock().frameTime());
    SetVelocityVector(falls ? _gravityVector : Vector3());
}

void Gravity::OnLand()
{
    _gravityVector = {};
    SetVelocityVector({});
}

REFLECT(Gravity, Component) { FIELDS(Gravity, gravityForce, mechanicEnabled) }

} // namespace game
