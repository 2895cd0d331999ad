#pragma once

#include "progression/battlepass/bp_service_data.h"
#include "progression/battlepass/screen/bp_reward_views.h"
#include "progression/battlepass/screen/tab_presenter.h"

namespace game
{

class BpDataProvider;
class GiftPickupItem;

/// The tab with the season's levels in a row. Every reward is taken by a tap of its own.
class BpRewardsPresenter : public ITabPresenter
{
public:
    BpRewardsPresenter(BpDataProvider& data, const BpSeasonData& season, BpRewardsScreenView& view)
        : _data(data), _season(season), _view(view)
    {
    }
    void Create() override;
    void Dispose() override;

private:
    void OnRewardCardClicked(int level, const GiftPickupItem& reward);
    void UpdateLevelCards();
    void UpdateLevelCard(int level);
    void UpdateRewardCard(const BpRewardCardView& card, const GiftPickupItem& reward, const RewardCardDesign& ahead,
                          const RewardCardDesign& ready, bool isReached);
    void UpdateProgress();
    /// Points to the first reward that waits, and scrolls there.
    void UpdateFingerPointer();
    void ScrollToLevel(int level);
    void NavigateToTopReward();
    void UpdateQuickNavigationState();
    int currentLevel() const;

    BpDataProvider& _data;
    const BpSeasonData& _season;
    Handle<BpRewardsScreenView> _view;
    /// By level.
    std::vector<Handle<BpLevelCardView>> _items;
    Subscriptions _listeners;
};

} // namespace game
