#pragma once

#include "flow/machines/player_machine.h"

namespace game
{

/// Stands on a screen that covers the city: while it is on, nothing happens to the player.
class PauseWhileSeen : public Component
{
    REFLECTED(PauseWhileSeen)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    PlayerPause _pause;
    Subscription _returned;
};

} // namespace game
