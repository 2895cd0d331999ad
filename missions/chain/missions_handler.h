#pragma once

#include "missions/chain/mission.h"

namespace game
{

/// The chain of story missions. None has been made yet, so none ever runs.
class MissionsHandler : public IMissionChain
{
public:
    /// Goes on with the story; forced, also when the player has not been around for long enough.
    void Starting(bool /*force*/) {}
    MissionPtr GetCurrentMission() const override { return nullptr; }
};

} // namespace game
