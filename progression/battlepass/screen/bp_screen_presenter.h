#pragma once

#include "progression/battlepass/bp_events.h"
#include "progression/battlepass/screen/bp_popups.h"
#include "progression/battlepass/screen/bp_quests_presenter.h"
#include "progression/battlepass/screen/bp_rewards_presenter.h"
#include "progression/battlepass/xp_progress.h"

namespace game
{

/// Shows one season of the battle pass, until the player closes it or its scene ends.
class BpScreenPresenter
{
public:
    BpScreenPresenter(BpProvider& provider, const BpSeasonData& season, BpScreenView& view);

    void ShowRewardsTab(const std::string& placement) { Open({placement, TabName::Rewards}); }
    void ShowQuestsTab(const std::string& placement) { Open({placement, TabName::Quests}); }
    const BpSeasonData& season() const { return _season; }
    const BattlePassScreenEvent& GetScreenEvent() const { return _screenEvent; }
    /// Closes the screen; whoever hears of it may end the presenter.
    void Dispose();

    Event<const BattlePassScreenEvent&> OnScreenCreatedEvent;
    /// Another tab was chosen.
    Event<const BattlePassScreenEvent&> OnScreenChangedEvent;
    Event<const BattlePassScreenEvent&> OnScreenDisposedEvent;

private:
    void Open(const BattlePassScreenEvent& event);
    void ShowTab(TabName tabName);
    void OnTabSelected(TabName tabName);
    /// Marks the tabs where something waits, and points to the only one.
    void UpdateTabsAlerts();

    void OnTimerChanged();
    void OnXpChanged(const BattlePassXpEvent& event);
    void OnXpReceivedUI();
    void UpdateProgressLevelInfo();
    void OnQuestClicked(const BattlePassQuestEvent& event);
    void OnRewardClicked(int level, const BpLevelData& levelData, const GiftPickupItem& reward);

    BpDataProvider& _data;
    const BpSeasonData& _season;
    Handle<BpScreenView> _view;
    BpRewardsPresenter _rewards;
    BpQuestsPresenter _quests;
    BpRewardCollectPresenter _collect;
    BpLevelUpgradedPresenter _levelUpgraded;
    ITabPresenter* _currentTab = nullptr;
    BattlePassScreenEvent _screenEvent;
    XpProgress _progress;
    Subscriptions _listeners;
};

} // namespace game
