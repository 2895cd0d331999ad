#pragma once

#include "core/names.h"

#include <memory>
#include <string>

namespace game
{

/// One quest of the day: its progress and its reward.
class IQuestTracker
{
public:
    virtual ~IQuestTracker() = default;
    virtual std::string GetRuleId() const = 0;
    /// In the player's language.
    virtual std::string GetTitle() const = 0;
    virtual bool IsFinished() const = 0;
    virtual bool IsRewardReceived() const = 0;
    /// Its steps are missions of the story, which then show the way themselves.
    virtual bool CountsMissions() const = 0;
};
using QuestTrackerPtr = std::shared_ptr<IQuestTracker>;

} // namespace game
