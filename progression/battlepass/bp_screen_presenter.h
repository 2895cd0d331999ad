#pragma once

#include "progression/battlepass/bp_events.h"
#include "progression/battlepass/bp_screen_view.h"

namespace game
{

class BpProvider;
class BpSeasonData;

/// Shows one season of the battle pass, until the player closes it or its scene ends.
class BpScreenPresenter
{
public:
    BpScreenPresenter(BpProvider& provider, const BpSeasonData& season, BpScreenView& view);

    void ShowRewardsTab(const std::string& placement) { Open({placement, TabName::Rewards}); }
    void ShowQuestsTab(const std::string& placement) { Open({placement, TabName::Quests}); }
    const BattlePassScreenEvent& GetScreenEvent() const { return _screenEvent; }
    /// Closes the screen; whoever hears of it may end the presenter.
    void Dispose();

    Event<const BattlePassScreenEvent&> OnScreenCreatedEvent;
    Event<const BattlePassScreenEvent&> OnScreenChangedEvent;
    Event<const BattlePassScreenEvent&> OnScreenDisposedEvent;

private:
    void Open(const BattlePassScreenEvent& event);
    void OnTimerChanged();

    BpProvider& _provider;
    const BpSeasonData& _season;
    Handle<BpScreenView> _view;
    BattlePassScreenEvent _screenEvent;
    Subscriptions _listeners;
};

} // namespace game
