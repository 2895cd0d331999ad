/*
 * Sums the velocity slots of the movement mechanics, moves the capsule once by the result and then
 * measures how far the player really got. Mechanics fetch their slot when they start and reach one
 * another through the handles that Init fills, so Init has to run before their first frame.
 */
#include "player/movement/player_controller.h"

#include "platform/game.h"
#include "player/health/health_manager.h"
#include "player/health/player_damage.h"
#include "player/movement/climbing.h"
#include "player/movement/collisions.h"
#include "player/movement/crouching.h"
#include "player/movement/default_movement.h"
#include "player/movement/gravity.h"
#include "player/movement/jumping.h"
#include "player/movement/player_state.h"
#include "player/movement/sliding.h"
#include "player/movement/slope_sliding.h"

#include <stdexcept>

namespace game
{

void PlayerController::Init(InputManager& input)
{
    const Object& player = object();
    inputManager = input;
    healthManager = player.Find<HealthManager>();
    playerState = player.Find<PlayerState>();
    collisions = player.Find<Collisions>();
    defaultMovement = player.Find<DefaultMovement>();
    jumping = player.Find<Jumping>();
    crouching = player.Find<Crouching>();
    slopeSliding = player.Find<SlopeSliding>();
    sliding = player.Find<Sliding>();
    gravity = player.Find<Gravity>();
    characterController = player.Find<CharacterController>();
    CCInitialHeight = characterController->height();
    _lastPlayerPos = player.position();
    if (const Handle<CollisionDamage> damage = player.Find<CollisionDamage>())
        damage->SetHealth(healthManager);
}

int PlayerController::Register()
{
    // Slots are not given back. Number 127 is the last, and one more registration throws before
    // the array could be overrun.
    if (velocityVectorsCount == MostMechanics)
        throw std::length_error("the player has too many movement mechanics");
    return velocityVectorsCount++;
}

void PlayerController::EachFrame()
{
    // Only the sum is cleared. A slot keeps its value until its mechanic writes again, so a
    // mechanic that stops has to write zero.
    velocity = {};
    for (int slot = 0; slot < velocityVectorsCount; ++slot)
        velocity += velocities[std::size_t(slot)];
    const float seconds = game().clock().frameTime();
    if (characterController->enabled())
        characterController->Move(velocity * seconds);
    // Measured after the move, so obstacles count: 0.1 m in 0.02 s is 5 m/s, whatever the
    // mechanics asked for.
    const Vector3 position = object().position();
    // While time stands still the last velocity holds.
    if (seconds > 0)
        playerVelocity = (position - _lastPlayerPos) / seconds;
    _lastPlayerPos = position;
}

void PlayerController::OnTeleported()
{
    // Otherwise the next frame would take the jump for movement: 300 m in 0.02 s would be 15000
    // m/s.
    _lastPlayerPos = object().position();
    playerVelocity = {};
    collisions->OnTeleported();
    gravity->OnLand();
    jumping->ResetJumping();
    sliding->CancelSlide();
}

void MovementMechanic::WhenStarted()
{
    // An override has to call this before it uses the controller or its slot.
    _playerController = object().Find<PlayerController>();
    _mechanicIndex = _playerController->Register();
}

REFLECT(PlayerController, Component) {}

} // namespace game
