#include "progression/quests/daily_quests_service_data.h"

#include "core/helpers/twins.h"
#include "platform/game.h"
#include "platform/picture/sprite.h"

#include <algorithm>

namespace game
{

REFLECT_FIELDS(QuestDayItem, rule, targetCount)
REFLECT(QuestList, Asset) { FIELDS(QuestList, items) }

void DailyQuestsServiceData::WhenLoaded(Game& game)
{
    allRules = game.assets().All<BaseQuestRule>();
    std::ranges::stable_sort(allRules, {}, &BaseQuestRule::ruleId);
    ReportTwins(game.log(), allRules, &BaseQuestRule::ruleId);
}

REFLECT(DailyQuestsServiceData, Asset)
{
    FIELDS(DailyQuestsServiceData, anyTimeRules, maxMissionsCount, maxLootBoxesCount, maxMemesCount, schedule, checkup,
           readyDelay, iconMoney, iconXp, iconChest)
    FIELDS(DailyQuestsServiceData, variationsCash, variationsSpendCash, variationsKillsCount, variationsDestroyCount,
           variationsWantedCount, variationsStunt, variationsPlayTime, variationsDistance, variationsOrders,
           variationsGetState, variationsStuntCount)
}

} // namespace game
