/*
 * Maps the type of a rule to a function that makes its tracker. The constructor fills the map
 * through Add, which takes the key from the tracker's own Rule, and CreateQuestTracker looks up
 * the type that the rule has at run time.
 */
#include "progression/quests/quest_tracker_factory.h"

#include "progression/quests/trackers/bundle_master_tracker.h"
#include "progression/quests/trackers/cash_trackers.h"
#include "progression/quests/trackers/event_action_tracker.h"
#include "progression/quests/trackers/event_trackers.h"
#include "progression/quests/trackers/fight_trackers.h"
#include "progression/quests/trackers/time_trackers.h"
#include "progression/quests/trackers/trouble_trackers.h"

#include <stdexcept>

namespace game
{

QuestTrackerFactory::QuestTrackerFactory(Game& game) : _game(game)
{
    // Two trackers with the same Rule would share a key, and the later line would win.
    Add<QuestCashTracker>();
    Add<QuestDistanceTracker>();
    Add<QuestKillerTracker>();
    Add<QuestDestroyTracker>();
    Add<QuestLootBoxTracker>();
    Add<QuestMemeTracker>();
    Add<QuestMiniGameOrderTracker>();
    Add<QuestMissionCountTracker>();
    Add<QuestPlayTimeTracker>();
    Add<QuestStuntScoreTracker>();
    Add<QuestWantedStarsTracker>();
    Add<QuestWantedAchieveStarsTracker>();
    Add<QuestGetStateTracker>();
    Add<QuestWatchAdTracker>();
    Add<QuestPositionTracker>();
    Add<QuestBundleMasterTracker>();
    Add<QuestEnterGameTracker>();
    Add<QuestStuntCountTracker>();
    Add<QuestSpendCashTracker>();
    Add<QuestHealthUpTracker>();
    Add<QuestEventActionTracker>();
}

QuestTrackerPtr QuestTrackerFactory::CreateQuestTracker(const BaseQuestRule& rule) const
{
    // typeid sees the real type behind the reference and the match is exact: a class derived from
    // a listed rule needs a line of its own, or the call throws.
    const auto creator = _creators.find(typeid(rule));
    if (creator == _creators.end())
        throw std::logic_error("Factory method is not found");
    return creator->second(_game, rule);
}

} // namespace game
