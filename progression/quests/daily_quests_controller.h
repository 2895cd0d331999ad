#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/text.h"

namespace game
{

class IQuestTracker;

/// The daily quests in a gameplay scene. There are none to follow yet, so nothing raises its events.
class DailyQuestsController
{
public:
    bool IsEventActionActive() const { return false; }
    /// Until there are new ones.
    TimeSpan GetRemainingTime() const { return {}; }

    Event<> OnBeforeTrackingStartEvent;
    /// The reward for all quests of the day.
    Event<> OnQuestsRewardReceivedEvent;
    Event<const IQuestTracker&> OnItemRewardReceivedEvent;
    Event<const IQuestTracker&> OnItemSkippedEvent;
};

} // namespace game
