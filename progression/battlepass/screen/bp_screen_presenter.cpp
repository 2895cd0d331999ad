/*
 * Runs the battle pass screen: switches between its two tabs, keeps the header and the alerts on
 * the tab buttons up to date, and answers taps with feedback. The constructor subscribes and fills
 * the header, then Open shows the first tab and announces the screen. ShowTab disposes the old tab
 * before it creates the next, so at most one is alive. Experience reaches the header at once when
 * bought, and otherwise when OnXpReceivedUI reports its arrival. Dispose ends the tab, the popups
 * and the view, then tells the listeners.
 */
#include "progression/battlepass/screen/bp_screen_presenter.h"

#include "core/texts/strings.h"
#include "flow/scene_objects.h"
#include "platform/effects/feedback.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/battlepass/screen/bp_designer.h"

namespace game
{

// The season is kept by reference, here and in the rewards tab, so it must outlive the screen.
// _data is declared before the child presenters because they are built from it.
BpScreenPresenter::BpScreenPresenter(BpProvider& provider, const BpSeasonData& season, BpScreenView& view)
    : _data(provider.GetDataProvider()), _season(season), _view(view), _rewards(_data, season, *view.rewardsScreen),
      _quests(provider, *view.questsScreen), _collect(_data, *view.collectScreen),
      _levelUpgraded(_data, *view.levelUpgradedScreen)
{
    for (const TabScreenDesign& tab : view.tabs)
        _listeners.Add(
            tab.tabButtonView->button->onClick.Subscribe([this, name = tab.tabName] { OnTabSelected(name); }));
    for (const Handle<Button>& button : view.closeButton)
        _listeners.Add(button->onClick, this, &BpScreenPresenter::Dispose);
    // A view that goes with its scene ends in the same Dispose as a tap on a close button.
    _listeners.Add(view.OnDisposedEvent, this, &BpScreenPresenter::Dispose);
    _listeners.Add(provider.OnXpReceivedUIEvent, this, &BpScreenPresenter::OnXpReceivedUI);
    _listeners.Add(_data.OnXpChangedEvent, this, &BpScreenPresenter::OnXpChanged);
    _listeners.Add(_data.OnTimeChangedEvent, this, &BpScreenPresenter::OnTimerChanged);
    _listeners.Add(_data.OnRewardReceivedEvent.Subscribe(
        [this](int, const BpLevelData&, const GiftPickupItem&) { UpdateTabsAlerts(); }));
    _listeners.Add(_data.OnRewardClickedEvent, this, &BpScreenPresenter::OnRewardClicked);
    _listeners.Add(_data.OnCountersChangedEvent, this, &BpScreenPresenter::UpdateTabsAlerts);
    _listeners.Add(_data.OnQuestClickedEvent, this, &BpScreenPresenter::OnQuestClicked);
    _listeners.Add(_data.OnQuestClaimEvent.Subscribe([this](int) { UpdateTabsAlerts(); }));
    // Goes straight to ShowTab, so OnScreenChangedEvent is not raised and _screenEvent keeps the
    // tab it had.
    _listeners.Add(_data.OnLevelUpgradedContinueClickedEvent.Subscribe(
        [this](const BattlePassXpEvent&) { ShowTab(TabName::Rewards); }));

    view.title->SetText(_data.GetTitle(season));
    OnTimerChanged();
    UpdateProgressLevelInfo();
}

void BpScreenPresenter::Open(const BattlePassScreenEvent& event)
{
    // Stored first, since OnTabSelected later replaces just the tab and the placement stays that
    // of the opening.
    _screenEvent = event;
    ShowTab(event.Tab);
    OnScreenCreatedEvent.Raise(_screenEvent);
}

void BpScreenPresenter::Dispose()
{
    // Unsubscribing comes first, so that nothing done below can call back into this presenter.
    _listeners.Clear();
    _collect.Dispose();
    _levelUpgraded.Dispose();
    // The callbacks of the running progress write to the view, so it has to stop before the view
    // goes.
    _progress.Stop();
    if (_currentTab)
        std::exchange(_currentTab, nullptr)->Dispose();
    // Empty when the view was destroyed first, as with its scene.
    if (_view)
        _view->Dispose();
    // A copy, because a listener may destroy this presenter, and _screenEvent with it, while the
    // event is still being read. No member is touched after the call.
    const BattlePassScreenEvent event = _screenEvent;
    OnScreenDisposedEvent.Raise(event);
}

// ---- Tabs

void BpScreenPresenter::ShowTab(TabName tabName)
{
    ITabPresenter& next = tabName == TabName::Rewards ? static_cast<ITabPresenter&>(_rewards) : _quests;
    // Choosing the open tab again must not rebuild its cards.
    if (_currentTab == &next)
        return;
    if (_currentTab)
        _currentTab->Dispose();
    for (const TabScreenDesign& tab : _view->tabs)
    {
        const bool isSelected = tab.tabName == tabName;
        // Just the chosen tab's lists are applied; its hiddenElements put the others away. Hiding
        // comes before showing, so an element named in both lists ends up visible.
        if (isSelected)
        {
            SceneObjects::SetState(tab.hiddenElements, false);
            SceneObjects::SetState(tab.visibleElements, true);
        }
        BpDesigner::SetTabButtonDesign(*tab.tabButtonView, isSelected ? _data.GetData().tabButtonSelectedDesign
                                                                      : _data.GetData().tabButtonDesign);
    }
    // Set before UpdateTabsAlerts, which compares against it to find the open tab.
    _currentTab = &next;
    next.Create();
    UpdateTabsAlerts();
}

void BpScreenPresenter::OnTabSelected(TabName tabName)
{
    ShowTab(tabName);
    _screenEvent.Tab = tabName;
    OnScreenChangedEvent.Raise(_screenEvent);
}

// The finger appears when exactly one tab has something waiting and that tab is not open. With the
// rewards tab open and an alert on quests alone, it points to quests; with alerts on both, there
// is no finger, just the two alert designs.
void BpScreenPresenter::UpdateTabsAlerts()
{
    const bool hasQuests = _data.HasQuestsAlert();
    const bool hasRewards = _data.HasRewardsAlert();
    for (const TabScreenDesign& tab : _view->tabs)
    {
        const bool isRewards = tab.tabName == TabName::Rewards;
        const bool hasAlert = isRewards ? hasRewards : hasQuests;
        const bool isOpen = _currentTab == (isRewards ? static_cast<ITabPresenter*>(&_rewards) : &_quests);
        BpDesigner::SetTabButtonAlertDesign(*tab.tabButtonView,
                                            hasAlert ? _data.GetData().tabButtonWithAlertDesign
                                                     : _data.GetData().tabButtonWithoutAlertDesign,
                                            hasQuests != hasRewards && hasAlert && !isOpen);
    }
}

// ---- Header

void BpScreenPresenter::OnTimerChanged() { _view->timer->SetText(_data.GetSeasonTimerText(_season)); }

void BpScreenPresenter::OnXpChanged(const BattlePassXpEvent& event)
{
    UpdateTabsAlerts();
    // What a quest pays counts when it has flown here.
    if (event.IsPurchase)
        UpdateProgressLevelInfo();
}

void BpScreenPresenter::OnXpReceivedUI()
{
    // While the slider runs the level numbers stay as they were; the closing callback brings them
    // up to date and plays the feedback. The experience text takes the provider's present count at
    // each step, so it does not pass through values in between.
    _progress.Run(
        *_view->currentLevelProgress, _data.GetCurrentLevelProgress(_season),
        [this](float progress) {
            _view->currentXp->SetText(_data.GetNextLevelXpCounter(_season));
            _view->currentLevelProgress->SetValue(progress);
        },
        [this] {
            UpdateProgressLevelInfo();
            _view->xpReceiveFeedbacks->Play();
        });
}

void BpScreenPresenter::UpdateProgressLevelInfo()
{
    const BpServiceData& designs = _data.GetData();
    const int next = _data.GetNextLevelNum(_season);
    const bool isFinished = _data.IsBattlePassFinished(_season);
    _view->currentXp->SetText(_data.GetNextLevelXpCounter(_season));
    // The current level is derived from the next one: a next level of 5 shows 4 on the left and 5
    // on the right.
    _view->currentLevel->SetText(Strings::GetBpLevelShort(next - 1));
    _view->nextLevel->SetText(Strings::GetBpLevelShort(next));
    _view->currentLevelProgress->SetValue(_data.GetCurrentLevelProgress(_season));
    _view->nextLevelCircle->SetSprite(
        (isFinished ? designs.progressLevelActiveDesign : designs.progressLevelInactiveDesign).sprite);
    _view->nextLevelSubtitle->SetColor(
        (isFinished ? designs.currentLevelSubtitleDesign : designs.nextLevelSubtitleDesign).color);
}

// ---- Answers to taps

void BpScreenPresenter::OnQuestClicked(const BattlePassQuestEvent& event)
{
    // A tap on a quest that can be neither activated nor flipped gets no feedback.
    if (event.CanBeActivated || event.CanBeFlipped)
        _view->clickFeedbacks->Play();
}

void BpScreenPresenter::OnRewardClicked(int level, const BpLevelData&, const GiftPickupItem&)
{
    _view->clickFeedbacks->Play();
    // The notice is not kept here, as BpMessageView destroys its own object in OnComplete. Each
    // tap adds another one.
    BpMessageView& message =
        _view->object().world().Instantiate(_data.GetData().messageTemplate, _view->messages.get());
    message.text->SetText(Strings::GetBattlePassRewardRequiredLevel(_view->game(), level));
}

} // namespace game
