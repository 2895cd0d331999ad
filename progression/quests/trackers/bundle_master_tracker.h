#pragma once

#include "progression/quests/quest_tracker.h"

namespace game
{

class QuestMasterRule : public BaseQuestRule
{
    REFLECTED(QuestMasterRule)
};

/// The quest that asks for all the others of its day.
class QuestBundleMasterTracker : public BaseQuestTracker<QuestMasterRule>
{
public:
    using BaseQuestTracker::BaseQuestTracker;

protected:
    void Track() override;

private:
    Routine Checking();
};

} // namespace game
