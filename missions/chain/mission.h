#pragma once

#include "core/names.h"
#include "navigation/navigator/target_list.h"

#include <memory>
#include <string>

namespace game
{

class IMission;
/// A mission outlives its end while somebody still shows it.
using MissionPtr = std::shared_ptr<const IMission>;

/// The money of a mission that closes.
struct MissionReward
{
    REFLECTED(MissionReward)
    int amount = 0;
    bool IsEmpty() const { return amount <= 0; }
};

/// One run of a story mission, as the rest of the game sees it.
class IMission
{
public:
    virtual ~IMission() = default;
    virtual std::string GetID() const = 0;
    /// Where it leads the player; never null.
    virtual TargetListPointer GetTargets() const = 0;
    /// In the player's language.
    virtual Phrase GetTitle() const = 0;
    /// The next step on the way there; null for none.
    virtual MissionPtr GetNextSubmission() const = 0;
    /// Not for the player's eyes.
    virtual bool IsSilent() const = 0;
    virtual bool HasTimer() const = 0;
    virtual bool IsFailed() const = 0;
    /// Nothing but a talk.
    virtual bool IsDialogue() const = 0;
};

/// The story as the rest of the game follows it.
class IMissionChain
{
public:
    virtual ~IMissionChain() = default;
    /// Null while none runs.
    virtual MissionPtr GetCurrentMission() const = 0;

    Event<const MissionPtr&> OnStartedEvent;
    /// With the stage that it has reached.
    Event<const MissionPtr&, const std::string&> OnUpdatedEvent;
    /// With the seconds that are left.
    Event<const MissionPtr&, float> OnTimerUpdatedEvent;
    Event<const MissionPtr&> OnCompleteEvent;
    Event<const MissionPtr&> OnFailedEvent;
    /// With the mission's index.
    Event<int, const MissionReward&> OnClosingEvent;
};

} // namespace game
