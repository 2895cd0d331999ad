#pragma once

#include "progression/battlepass/bp_data_provider.h"

#include <memory>
#include <string>

namespace game
{

class BpScreenPresenter;

/// The battle pass: its model, and its screen, of which there is one at most.
class BpProvider
{
public:
    // From where the screen is opened by itself.
    static constexpr const char* MenuAutoShowPlacement = "menu_autoshow";
    static constexpr const char* GameAutoShowPlacement = "game_autoshow";

    BpProvider(const BpServices& services, const BpServiceData& data);
    ~BpProvider();
    void Dispose() { _dataProvider.Dispose(); }

    /// A new remote configuration is in force: with a season comes the day's quests.
    void Initialize();

    BpDataProvider& GetDataProvider() { return _dataProvider; }
    AdvertsProvider& GetAdvertsProvider() const { return _services.advertsProvider; }
    EventMachine& GetEventMachine() const { return _services.eventMachine; }
    const Life& life() const { return _life; }

    // ---- The screen. Without a season, or when it is open already, nothing opens.

    void AutoShow(const std::string& placement) { _dataProvider.AutoShow(placement); }
    void ShowRewards(const std::string& placement);
    void ShowRewards(const BpSeasonData& season, const std::string& placement);
    void ShowQuests(const std::string& placement);
    void ShowQuests(const BpSeasonData& season, const std::string& placement);
    bool HasScreen() const { return _screen != nullptr; }

    // ---- Experience

    /// Lost when no season runs.
    void IncrementXp(int amount);
    /// On the screen it has arrived where it belongs.
    void XpReceivedUI() { OnXpReceivedUIEvent.Raise(); }

    Event<const BattlePassScreenEvent&> OnScreenCreatedEvent;
    Event<const BattlePassScreenEvent&> OnScreenChangedEvent;
    /// The next one may be opened at once.
    Event<const BattlePassScreenEvent&> OnScreenDisposedEvent;
    Event<> OnXpReceivedUIEvent;
    /// A season runs.
    Event<> OnInitializedEvent;

private:
    BpScreenPresenter* CreateScreen(const BpSeasonData& season);
    void OnScreenDisposed(const BattlePassScreenEvent& event);
    void OnTimeChanged();

    const BpServices _services;
    BpDataProvider _dataProvider;
    std::unique_ptr<BpScreenPresenter> _screen;
    Subscriptions _screenListeners;
    bool _hasSeason = false;
    Subscription _timeChanged;
    OwnLife _life;
};

} // namespace game
