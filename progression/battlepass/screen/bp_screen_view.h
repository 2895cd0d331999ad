#pragma once

#include "platform/interface/ui_effects.h"
#include "progression/battlepass/screen/bp_quest_views.h"
#include "progression/battlepass/screen/bp_reward_views.h"
#include "progression/battlepass/screen/tab_presenter.h"

#include <vector>

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

class BpTabButtonView : public Component
{
    REFLECTED(BpTabButtonView)
public:
    Handle<Button> button;
    Handle<Gradient> gradient;
    Handle<Object> alertIcon;
    Handle<Object> finger;
};

/// A button with the tab that it brings to the front.
struct TabScreenDesign
{
    REFLECTED(TabScreenDesign)
    TabName tabName = TabName::Rewards;
    Handle<BpTabButtonView> tabButtonView;
    std::vector<Handle<Object>> visibleElements;
    /// What belongs to the other tabs.
    std::vector<Handle<Object>> hiddenElements;
};

/// A short notice, which its own animation takes away.
class BpMessageView : public Component
{
    REFLECTED(BpMessageView)
public:
    void OnComplete() { object().Destroy(); }

    Handle<Label> text;
};

/// Says that levels were bought.
class BpLevelUpgradedView : public Component
{
    REFLECTED(BpLevelUpgradedView)
public:
    Handle<Label> level;
    Handle<Button> continueButton;
};

/// The battle pass as it stands on the screen.
class BpScreenView : public Component
{
    REFLECTED(BpScreenView)
public:
    /// Takes it off the screen.
    void Dispose();
    void WhenDestroyed() override;

    Handle<Label> title;
    Handle<Label> timer;
    Handle<Label> currentLevel;
    Handle<Label> nextLevel;
    Handle<Label> nextLevelSubtitle;
    Handle<Label> currentXp;
    Handle<Slider> currentLevelProgress;
    Handle<Image> nextLevelCircle;
    std::vector<TabScreenDesign> tabs;
    Handle<BpRewardsScreenView> rewardsScreen;
    Handle<BpQuestsScreenView> questsScreen;
    Handle<BpRewardCollectView> collectScreen;
    Handle<BpLevelUpgradedView> levelUpgradedScreen;
    /// For notices.
    Handle<Object> messages;
    /// Each closes the screen.
    std::vector<Handle<Button>> closeButton;
    Handle<FeedbackPlayer> clickFeedbacks;
    Handle<FeedbackPlayer> xpReceiveFeedbacks;

    /// It went without Dispose, as with its scene.
    Event<> OnDisposedEvent;

private:
    bool _isDisposedByUser = false;
};

} // namespace game
