#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <string>

namespace game
{

/// One mission of the story.
class IMission
{
public:
    virtual ~IMission() = default;
    virtual std::string GetID() const = 0;
};

/// The money of a mission that closes.
struct MissionReward
{
    int amount = 0;
    bool IsEmpty() const { return amount <= 0; }
};

/// The chain of story missions. None has been made yet, so none is ever complete.
class MissionsHandler
{
public:
    /// Goes on with the story; forced, also when the player has not been around for long enough.
    void Starting(bool /*force*/) {}

    Event<const IMission&> OnCompleteEvent;
    Event<const IMission&> OnFailedEvent;
    /// With the mission's index.
    Event<int, const MissionReward&> OnClosingEvent;
};

} // namespace game
