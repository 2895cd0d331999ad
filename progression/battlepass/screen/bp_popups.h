#pragma once

#include "progression/battlepass/bp_data_provider.h"
#include "progression/battlepass/screen/bp_screen_view.h"

// What opens over the screen of the battle pass.

namespace game
{

/// Shows each reward that the player takes, until he has seen it.
class BpRewardCollectPresenter
{
public:
    BpRewardCollectPresenter(BpDataProvider& data, BpRewardCollectView& view);
    void Dispose() { _listeners.Clear(); }

private:
    void OnRewardReceived(int level, const BpLevelData& levelData, const GiftPickupItem& reward);
    void OnCollect();

    BpDataProvider& _data;
    Handle<BpRewardCollectView> _view;
    // The last one.
    int _level = 0;
    const BpLevelData* _levelData = nullptr;
    const GiftPickupItem* _reward = nullptr;
    Subscriptions _listeners;
};

/// Shows the new level when levels were bought.
class BpLevelUpgradedPresenter
{
public:
    BpLevelUpgradedPresenter(BpDataProvider& data, BpLevelUpgradedView& view);
    void Dispose() { _listeners.Clear(); }

private:
    void OnXpChanged(const BattlePassXpEvent& event);
    void OnContinue();

    BpDataProvider& _data;
    Handle<BpLevelUpgradedView> _view;
    BattlePassXpEvent _eventData;
    Subscriptions _listeners;
};

} // namespace game
