/*
 * Sorts the player's motion anew each frame into idle, walking, running or in the air, from the
 * velocity the controller has measured. While he slides, climbs or slips down a slope none of the
 * four is set.
 */
#include "player/movement/player_state.h"

#include "player/movement/collisions.h"
#include "player/movement/default_movement.h"
#include "player/movement/player_controller.h"

namespace game
{

void PlayerState::WhenStarted() { _playerController = object().Find<PlayerController>(); }

void PlayerState::EachFrame()
{
    idle = walking = running = inAir = false;
    if (sliding || climbing || slopeSliding)
        return;
    const PlayerController& controller = *_playerController;
    const bool grounded = controller.collisions->isGrounded;
    const Vector2 horizontal{controller.playerVelocity.x, controller.playerVelocity.z};
    // Rounding comes first: 0.4 m/s becomes 0 and counts as idle, 0.6 becomes 1 and counts as
    // moving.
    if (grounded && float(RoundToInt(Length(horizontal))) > MinimumSpeed)
    {
        const bool runs = controller.defaultMovement->speed > controller.defaultMovement->walkSpeed;
        (runs ? running : walking) = true;
        return;
    }
    (grounded ? idle : inAir) = true;
}

REFLECT(PlayerState, Component) {}

} // namespace game
