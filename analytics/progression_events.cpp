/*
 * Subscribes analytics reports to the battle pass, the daily quests and the discount offer, and
 * turns what their events carry into named events with parameters. When an event fires, its
 * listener asks the parameter helpers for the state at that moment, joins its own parameters and
 * calls LogEvent. Quest reports start from the battle pass parameters, so both groups carry the
 * season and level. The one state kept here is the set of quest ids already reported as updated,
 * which a new bundle clears.
 */
#include "analytics/analytics_provider.h"
#include "platform/base/text.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/discount/discount_offer_provider.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/rewards/gift_day_item.h"

namespace game
{
namespace
{

using Reports::Params;

/// A share from 0 to 1, as in 0.6.
std::string GetPercentNormalized(float share) { return ToText(share, 1); }

} // namespace

// ---- Battle pass

void AnalyticsProvider::ReportBattlePass()
{
    BpProvider& battlePass = _services->bpProvider;
    BpDataProvider& data = battlePass.GetDataProvider();
    // The listener keeps the pointer to the name, not a copy of its text, so pass a literal or
    // something that lives as long as the subscription.
    const auto screen = [this](const char* name) {
        return [this, name](const BattlePassScreenEvent& event) { LogEvent(name, GetBattlePassScreenParams(event)); };
    };
    const auto reward = [this](const char* name) {
        return [this, name](int level, const BpLevelData& levelData, const GiftPickupItem& reward) {
            // Premium is decided by address: the reward must be the very object the level data
            // points at, and an equal copy would be reported as not premium.
            LogEvent(name, GetBattlePassParams() + Params{{"rw_level", level},
                                                          {"is_rw_premium", &reward == levelData.premiumReward},
                                                          {"title", reward.gift->assetName()}});
        };
    };
    _reports.Add(battlePass.OnScreenCreatedEvent, screen("bp_screen_opened"));
    _reports.Add(battlePass.OnScreenDisposedEvent, screen("bp_screen_closed"));
    _reports.Add(battlePass.OnScreenChangedEvent, screen("bp_screen_changed"));
    _reports.Add(data.OnXpChangedEvent, [this](const BattlePassXpEvent& event) {
        // Experience gained within a level passes silently; a report goes out only when the event
        // is marked as an upgrade.
        if (event.IsUpgrade)
            LogEvent("bp_level_upgraded", GetBattlePassParams() + Params{{"is_purchase", event.IsPurchase},
                                                                         {"bp_prev_level", event.PreviousLevel}});
    });
    _reports.Add(data.OnLevelUpgradedContinueClickedEvent, [this](const BattlePassXpEvent& event) {
        LogEvent("bp_level_upgraded_tap", GetBattlePassParams() + Params{{"bp_prev_level", event.PreviousLevel},
                                                                         {"is_purchase", event.IsPurchase}});
    });
    _reports.Add(data.OnRewardClickedEvent, reward("bp_reward_clicked"));
    _reports.Add(data.OnRewardReceivedEvent, reward("bp_reward_received"));
    _reports.Add(data.OnCollectClickedEvent, reward("bp_reward_collect_tap"));
    _reports.Add(data.OnQuestClickedEvent, [this](const BattlePassQuestEvent& quest) {
        LogEvent("bp_quest_clicked",
                 GetBattlePassParams() + Params{{"title", quest.RuleName},
                                                {"reward", quest.Reward},
                                                {"target_count", quest.TargetCount},
                                                {"player_count", quest.PlayerCount},
                                                {"is_finished", quest.IsFinished},
                                                {"has_interaction", quest.CanBeActivated || quest.CanBeFlipped}});
    });
    _reports.Add(data.OnSeasonCompleteEvent,
                 [this](const BpSeasonData&) { LogEvent("bp_season_complete", GetBattlePassParams()); });
}

// Describes the active season as it stands when called. With no active season the list is empty,
// and callers then send their own parameters alone.
Params AnalyticsProvider::GetBattlePassParams() const
{
    const BpDataProvider& data = _services->bpProvider.GetDataProvider();
    const BpSeasonData* const season = data.GetActiveSeason();
    if (!season)
        return {};
    return {{"season", season->id},
            {"bp_level", data.GetCurrentLevelNum(*season)},
            {"current_xp", data.GetNextLevelXpEarned(*season)},
            {"required_xp", data.GetNextLevelXpTotal(*season)},
            // Its premium rewards are open to everybody.
            {"is_bp_unlocked", true}};
}

Params AnalyticsProvider::GetBattlePassScreenParams(const BattlePassScreenEvent& event) const
{
    return GetBattlePassParams() + Params{{"placement", event.Placement}, {"screen", NameOf(event.Tab)}};
}

// ---- Daily quests

void AnalyticsProvider::ReportDailyQuests()
{
    DailyQuestsProvider& quests = _services->dailyQuestsProvider;
    const auto quest = [this](const char* name) {
        return [this, name](const QuestTrackerPtr& quest) { LogEvent(name, GetQuestParams(*quest)); };
    };
    // The quests of a bundle that is not new are not announced again, and the set of updated
    // quests stays as it is.
    _reports.Add(quests.OnBundleCreatedEvent, [this](bool isNew) {
        if (isNew)
            OnDailyBundleCreated();
    });
    // The provider is captured by reference and asked when the event fires, so it must outlive
    // this subscription.
    _reports.Add(quests.OnBundleCompleteEvent, [this, &quests] {
        LogEvent("bp_daily_quests_bundle_complete",
                 GetBattlePassParams() + Params{{"count", quests.GetQuestsTotalCount()}});
    });
    _reports.Add(quests.OnBundleExpiredEvent, [this, &quests] {
        LogEvent("bp_daily_quests_bundle_expired",
                 GetBattlePassParams() + Params{{"progress", GetPercentNormalized(quests.GetProgress())}});
    });
    _reports.Add(quests.OnItemChangedEvent, [this](const QuestTrackerPtr& quest, bool) {
        // insert tells whether the id was new, so a quest reports its first change and stays
        // silent after that: three changes to one quest send one event.
        if (_dailyQuestUpdateExists.insert(quest->GetId()).second)
            LogEvent("bp_daily_quests_task_updated", GetQuestParams(*quest));
    });
    _reports.Add(quests.OnItemCompleteEvent, quest("bp_daily_quests_task_complete"));
    _reports.Add(quests.OnItemFailedEvent, [this](const QuestTrackerPtr& quest) {
        LogEvent("bp_daily_quests_task_failed",
                 GetQuestParams(*quest) +
                     Params{{"progress", GetPercentNormalized(quest->GetProgress().GetPercent())}});
    });
    _reports.Add(quests.OnItemSkippedEvent, quest("bp_daily_quests_task_skipped"));
    _reports.Add(quests.OnItemRewardReceivedEvent, [this](const QuestTrackerPtr& quest) {
        LogEvent("bp_daily_quests_task_reward_received", GetQuestParams(*quest));
        // Quests whose reward holds no money skip the transaction, which would otherwise record an
        // amount of 0.
        if (quest->GetRewardMoney() > 0)
            OnSoftTransaction("money_daily_quest_rewarded", quest->GetRewardMoney());
    });
}

// Announces a new bundle: one event with the number of quests, then one for each tracker. A bundle
// with three trackers sends four events.
void AnalyticsProvider::OnDailyBundleCreated()
{
    const DailyQuestsProvider& quests = _services->dailyQuestsProvider;
    LogEvent("bp_daily_quests_bundle_created", GetBattlePassParams() + Params{{"count", quests.GetQuestsTotalCount()}});
    // Must happen for each new bundle, or a quest whose id was seen before would not report its
    // first change.
    _dailyQuestUpdateExists.clear();
    for (const QuestTrackerPtr& quest : quests.GetTrackers())
        LogEvent("bp_daily_quests_task_available", GetQuestParams(*quest));
}

Params AnalyticsProvider::GetQuestParams(const IQuestTracker& quest) const
{
    return GetBattlePassParams() + Params{{"title", quest.GetRule().assetName()}, {"subtitle", quest.GetId()}};
}

// ---- The sale

void AnalyticsProvider::ReportDiscount()
{
    DiscountOfferProvider& discount = _services->discountOfferProvider;
    _reports.Add(discount.GetDataProvider().OnActivatedEvent,
                 [this] { LogEvent("discount_activate", GetDiscountParameters()); });
    _reports.Add(discount.OnScreenOpenedEvent, [this](const DiscountOfferScreenData& screen) {
        LogEvent("discount_screen_open", GetDiscountScreenParameters(screen));
    });
    _reports.Add(discount.OnScreenClosedEvent,
                 [this](const DiscountOfferScreenData& screen, bool isUserAction, bool isSilent) {
                     // Closings that no user action caused, and silent ones, are not reported, so
                     // opened and closed events need not pair up.
                     if (isUserAction && !isSilent)
                         LogEvent("discount_screen_close", GetDiscountScreenParameters(screen));
                 });
    _reports.Add(discount.OnScreenContinueEvent, [this](const DiscountOfferScreenData& screen) {
        LogEvent("discount_screen_continue", GetDiscountScreenParameters(screen));
    });
}

// The offer is dereferenced for its id, so the check comes first; without an offer the list is
// empty.
Params AnalyticsProvider::GetDiscountParameters() const
{
    const DiscountOfferDataProvider& data = _services->discountOfferProvider.GetDataProvider();
    if (!data.HasOffer())
        return {};
    return {{"id", data.GetOffer()->id},
            {"is_active", data.IsEventActivated()},
            {"is_gift_received", data.IsGiftReceived()}};
}

// The id comes from the screen's own offer, while the two flags describe the provider's current
// one and are false when it has none. A screen without offer data yields an empty list, without
// even its title and placement.
Params AnalyticsProvider::GetDiscountScreenParameters(const DiscountOfferScreenData& screen) const
{
    if (!screen.OfferData)
        return {};
    const DiscountOfferDataProvider& data = _services->discountOfferProvider.GetDataProvider();
    return {{"id", screen.OfferData->id},
            {"title", screen.ScreenId},
            {"placement", screen.PlacementId},
            {"is_active", data.HasOffer() && data.IsEventActivated()},
            {"is_gift_received", data.HasOffer() && data.IsGiftReceived()}};
}

} // namespace game
