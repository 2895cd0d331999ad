#pragma once

#include "core/names.h"
#include "platform/physics/character.h"
#include "player/controls/input_manager.h"
#include "player/orders.h"

#include <array>

namespace game
{

class Collisions;
class Crouching;
class DefaultMovement;
class Gravity;
class HealthManager;
class Jumping;
class PlayerState;
class Sliding;
class SlopeSliding;

/// Moves the walking player's capsule by the sum of what his movement mechanics write: each has a velocity of its own
/// here and never moves anybody itself.
class PlayerController : public Component
{
    REFLECTED(PlayerController)
public:
    static constexpr int Order = OrderOfController;
    static constexpr int MostMechanics = 128;

    void EachFrame() override;

    /// Before the first frame of the mechanics.
    void Init(InputManager& input);
    /// A place for one mechanic's velocity.
    int Register();
    void SetVelocity(int slot, Vector3 velocity) { velocities[std::size_t(slot)] = velocity; }
    /// After a jump to another place: nothing of the old movement goes on there.
    void OnTeleported();

    Handle<InputManager> inputManager;
    Handle<PlayerState> playerState;
    Handle<Collisions> collisions;
    Handle<DefaultMovement> defaultMovement;
    Handle<Jumping> jumping;
    Handle<Crouching> crouching;
    Handle<SlopeSliding> slopeSliding;
    Handle<Sliding> sliding;
    Handle<Gravity> gravity;
    Handle<HealthManager> healthManager;
    Handle<CharacterController> characterController;
    /// The capsule's height when standing.
    float CCInitialHeight = 0;
    std::array<Vector3, MostMechanics> velocities{};
    int velocityVectorsCount = 0;
    /// This frame's sum (m/s).
    Vector3 velocity;
    /// How the player really moved over the last frame (m/s).
    Vector3 playerVelocity;

private:
    Vector3 _lastPlayerPos;
};

/// What all movement mechanics share: their place in the controller and the switch that others hold.
class MovementMechanic : public Component
{
public:
    void WhenStarted() override;

    bool mechanicEnabled = true;

protected:
    void SetVelocityVector(Vector3 velocity) { _playerController->SetVelocity(_mechanicIndex, velocity); }
    Vector2 moveInput() const { return _playerController->inputManager->moveInput(); }

    Handle<PlayerController> _playerController;
    int _mechanicIndex = 0;
};

} // namespace game
