#pragma once

#include "progression/quests/base_quest_rule.h"

namespace game
{

/// A quest that a day is to have.
struct QuestDayItem
{
    REFLECTED(QuestDayItem)
    BaseQuestRule* rule = nullptr;
    int targetCount = 0;
};

class QuestList : public Asset
{
    REFLECTED(QuestList)
public:
    std::vector<QuestDayItem> items;
};

class DailyQuestsServiceData : public Asset
{
    REFLECTED(DailyQuestsServiceData)
public:
    /// Every rule that a quest may have: all that stand in collections, by their ids.
    std::vector<BaseQuestRule*> allRules;
    /// Tried first on every day. They stand among all rules, too.
    std::vector<BaseQuestRule*> anyTimeRules;

    int maxMissionsCount = 1;
    int maxLootBoxesCount = 1;
    int maxMemesCount = 1;

    // Targets of each kind. The first one holds unless the remote configuration lets them vary.

    std::vector<int> variationsCash{100, 150, 200};
    std::vector<int> variationsSpendCash{500, 750, 1000};
    std::vector<int> variationsKillsCount{3, 4, 5};
    std::vector<int> variationsDestroyCount{3, 5, 8};
    std::vector<int> variationsWantedCount{1, 2, 3};
    std::vector<int> variationsStunt{1000, 1500, 2000};
    /// Minutes.
    std::vector<int> variationsPlayTime{5, 10, 15};
    /// Metres.
    std::vector<int> variationsDistance{500, 1000, 1500};
    std::vector<int> variationsOrders{2, 3, 4};
    std::vector<int> variationsGetState{1, 3, 5};
    std::vector<int> variationsStuntCount{3, 4, 5};

    /// The quests of the first day on each level of the battle pass.
    std::vector<QuestList*> schedule;
    /// For whoever tries out all of them.
    QuestList* checkup = nullptr;
    /// Seconds in a gameplay scene before quests count.
    float readyDelay = 1.5f;

    // In messages.

    Sprite* iconMoney = nullptr;
    Sprite* iconXp = nullptr;
    Sprite* iconChest = nullptr;

    void WhenLoaded(Game& game) override;
};

} // namespace game
