#pragma once

#include "core/names.h"
#include "platform/assets.h"

namespace game
{

/// What the player's settings offer, and how long the start may wait.
class SettingsData : public Asset
{
    REFLECTED(SettingsData)
public:
    /// Seconds since launch until which the start waits for the remote configuration.
    float firebaseConfigWaitingTimeout = 5;
};

} // namespace game
