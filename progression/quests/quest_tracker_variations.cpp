/*
 * Finds the target of a new quest. The rule's own list goes first, then the list or the single
 * number that the service data hold for its kind, and 1 is left for the rest. The two tables store
 * pointers to members rather than values, so the numbers are read from _data at each call.
 */
#include "progression/quests/quest_tracker_variations.h"

#include "core/configuration/config_provider.h"
#include "platform/game.h"
#include "progression/quests/quests_config.h"
#include "progression/quests/trackers/cash_trackers.h"
#include "progression/quests/trackers/event_trackers.h"
#include "progression/quests/trackers/fight_trackers.h"
#include "progression/quests/trackers/time_trackers.h"
#include "progression/quests/trackers/trouble_trackers.h"

#include <typeindex>
#include <unordered_map>

namespace game
{

namespace
{

using Data = DailyQuestsServiceData;

/// Of each kind that has several.
const std::unordered_map<std::type_index, std::vector<int> Data::*> Variations{
    {typeid(QuestCashRule), &Data::variationsCash},
    {typeid(QuestSpendCashRule), &Data::variationsSpendCash},
    {typeid(QuestDistanceRule), &Data::variationsDistance},
    {typeid(QuestKillerRule), &Data::variationsKillsCount},
    {typeid(QuestDestroyRule), &Data::variationsDestroyCount},
    {typeid(QuestMiniGameOrderRule), &Data::variationsOrders},
    {typeid(QuestPlayTimeRule), &Data::variationsPlayTime},
    {typeid(QuestStuntScoreRule), &Data::variationsStunt},
    {typeid(QuestWantedStarsRule), &Data::variationsWantedCount},
    {typeid(QuestWantedAchieveStarsRule), &Data::variationsWantedCount},
    {typeid(QuestGetStateRule), &Data::variationsGetState},
    {typeid(QuestStuntCountRule), &Data::variationsStuntCount},
};

/// Of each kind that has one.
const std::unordered_map<std::type_index, int Data::*> SingleTargets{
    {typeid(QuestLootBoxRule), &Data::maxLootBoxesCount},
    {typeid(QuestMemeRule), &Data::maxMemesCount},
    {typeid(QuestMissionCountRule), &Data::maxMissionsCount},
};

} // namespace

int QuestTrackerVariations::GetVariation(const BaseQuestRule& rule) const
{
    if (!rule.overrideVariations.empty())
        return GetVariation(rule.overrideVariations);
    // The arrow binds tighter than .*, so the member pointer is fetched from the entry first and
    // then applied to _data.
    if (const auto several = Variations.find(typeid(rule)); several != Variations.end())
        return GetVariation(_data.*several->second);
    // Nothing is drawn here: the one number is the target, whatever the variation switch says.
    const auto single = SingleTargets.find(typeid(rule));
    return single != SingleTargets.end() ? _data.*single->second : 1;
}

int QuestTrackerVariations::GetVariation(std::span<const int> variants) const
{
    const bool isRandom = ConfigProvider::config()->QuestsConfig->variation;
    // The list needs at least one entry. With 5, 10 and 20 the target is 5 while variation is off;
    // while it is on, a drawn index of 2 gives 20.
    return variants[isRandom ? std::size_t(_game.random().Index(int(variants.size()))) : 0];
}

} // namespace game
