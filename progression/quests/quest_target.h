#pragma once

#include "navigation/objective/target_item.h"
#include "progression/quests/quest_tracker.h"

namespace game
{

/// The daily quest that the player has pinned, as what he is to do next.
class QuestTarget : public ITargetItem
{
public:
    explicit QuestTarget(QuestTrackerPtr questTracker) : _questTracker(std::move(questTracker)) {}
    std::string GetId() const override { return _questTracker->GetRuleId(); }
    Phrase GetTitle() const override { return _questTracker->GetTitle(); }
    TargetItemPtr GetNextSubmission() const override { return nullptr; }
    bool IsFailed() const override { return false; }
    bool IsComplete() const override { return false; }
    bool IsSilent() const override { return false; }
    bool HasTimer() const override { return false; }

private:
    QuestTrackerPtr _questTracker;
};

} // namespace game
