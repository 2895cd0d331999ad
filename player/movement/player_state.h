/*
 * Holds the flags that describe the player's motion; some are worked out by the class itself,
 * others are written by the movement mechanics.
 */
#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"
#include "player/orders.h"

namespace game
{

class PlayerController;

/// How the player moves, for weapons, sounds and animations.
class PlayerState : public Component
{
    REFLECTED(PlayerState)
public:
    static constexpr int Order = OrderOfState;
    // Compared with a speed already rounded to whole metres a second, so the first value above it
    // is 1.
    static constexpr float MinimumSpeed = 0.01f;

    void WhenStarted() override;
    void EachFrame() override;

    bool idle = false;
    bool walking = false;
    bool running = false;
    bool slopeSliding = false;
    bool sliding = false;
    bool climbing = false;
    bool platforming = false;
    bool crouching = false;
    bool inAir = false;

private:
    Handle<PlayerController> _playerController;
};

} // namespace game
