#include "progression/quests/notifications.h"

#include "core/texts/strings.h"
#include "core/words.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/quests/daily_quests_service_data.h"
#include "progression/quests/quest_messages_screen.h"
#include "progression/rewards/gift_day_item.h"

namespace game
{

void BaseNotificationPresenter::Open(BpProvider& provider) const
{
    if (GetNotificationType() == NotificationType::Levels)
        provider.ShowRewards(_placement);
    else
        provider.ShowQuests(_placement);
}

void QuestsCreatedNotificationPresenter::Fill(DailyQuestMessage& message) const
{
    message.SetQuestsMode(WordIDs::bp_quests_created, WordIDs::app_quests);
}

// ---- TrackersNotificationPresenter

bool TrackersNotificationPresenter::IsValid() const
{
    // After midnight there is nothing left to claim of the day before.
    return std::ranges::any_of(_trackers, [this](const QuestTrackerPtr& tracker) {
        return !tracker->IsRewardReceived() && _provider.IsOfToday(tracker);
    });
}

void TrackersNotificationPresenter::Fill(DailyQuestMessage& message) const
{
    int xp = 0;
    int money = 0;
    int boxes = 0;
    for (const QuestTrackerPtr& tracker : _trackers)
    {
        if (tracker->IsRewardReceived())
            continue;
        xp += tracker->GetRewardXp();
        money += tracker->GetRewardMoney();
        boxes += tracker->HasRewardBox();
    }
    message.SetRewardsMode(WordIDs::bp_quests_get_rewards, WordIDs::gifts_claim);
    const DailyQuestsServiceData& data = _provider.GetData();
    for (const auto& [icon, count] : {std::pair(data.iconXp, xp), {data.iconMoney, money}, {data.iconChest, boxes}})
    {
        if (count > 0)
            message.AddReward(*icon, Strings::GetXMultiplier(count));
    }
}

// ---- BattlePassNotificationPresenter

BattlePassNotificationPresenter::BattlePassNotificationPresenter(std::string placement, const BpDataProvider& data)
    : BaseNotificationPresenter(std::move(placement)), _data(data)
{
    constexpr std::size_t MaxRewardsOnCard = 3;
    if (const BpSeasonData* const season = data.GetActiveSeason())
        _gifts = data.GetActiveRewards(*season);
    _gifts.resize(std::min(_gifts.size(), MaxRewardsOnCard));
}

bool BattlePassNotificationPresenter::IsValid() const
{
    return !_gifts.empty() &&
           std::ranges::none_of(_gifts, [this](const GiftPickupItem* gift) { return _data.IsRewardReceived(*gift); });
}

void BattlePassNotificationPresenter::Fill(DailyQuestMessage& message) const
{
    message.SetRewardsMode(WordIDs::bp_levels_get_rewards, WordIDs::gifts_claim);
    for (const GiftPickupItem* const reward : _gifts)
    {
        const GiftDayItem& gift = *reward->gift;
        const int amount = gift.GetGoldValue() > 0 ? gift.GetGoldValue() : gift.GetMoneyValue();
        message.AddReward(*gift.icon,
                          gift.IsResource() ? Strings::GetXMultiplier(amount) : gift.GetDescription(message.game()));
    }
}

} // namespace game
