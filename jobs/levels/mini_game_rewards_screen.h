#pragma once

#include "core/saving/result_records.h"
#include "jobs/levels/level_strip.h"
#include "jobs/levels/mini_game_remote_config.h"
#include "jobs/levels/mini_game_service_data.h"
#include "platform/base/tweens.h"
#include "platform/interface/scroll_view.h"
#include "platform/interface/widgets.h"
#include "ui/screens/screen_presenter.h"
#include "ui/tween/abstract_runnable.h"

namespace platform
{
class FeedbackPlayer;
}

namespace game
{

class ItemObject;
class MiniGameHandler;

/// One line of what an order brings.
struct MiniGameOrderReward
{
    WordIDs Title = NoText;
    const ItemObject* Resource = nullptr;
    int Count = 0;
    /// In place of the title, unless it is empty.
    Phrase Remark;
};

struct MiniGameRewardsScreenData : BaseScreenData
{
    WordIDs MiniGameTitle = NoText;
    const game::MiniGameData* MiniGameData = nullptr;
    game::MiniGameType MiniGameType = game::MiniGameType::None;
    std::vector<MiniGameOrderReward> OrderRewards;
    /// Before this order, from 1 on.
    int CurrentLevel = 1;
    // Counted from the first level on: where the bar begins and where it ends.
    int PreviousXp = 0;
    int CurrentXp = 0;
    /// What this order adds, with what adverts have multiplied it by.
    int DeltaXp = 0;
    int TotalXp = 0;
    /// How well the order was done.
    int Stars = 0;
    /// What the next advert makes of the rewards.
    int Multiplier = 2;
};

/// A line of the rewards.
class MiniGameOrderRewardItemView : public Component
{
    REFLECTED(MiniGameOrderRewardItemView)
public:
    Handle<Label> rewardTitle;
    Handle<Label> valueText;
    Handle<Image> iconImage;
    /// What pops in.
    Handle<Object> contentTransform;
};

class MiniGameRewardsScreenView : public BaseScreenView
{
    REFLECTED(MiniGameRewardsScreenView)
public:
    /// All of it fades in.
    Handle<Element> canvasGroup;
    Handle<Label> professionTitleText;
    Handle<Label> currentXpValueText;
    Handle<Label> multiplyValueText;
    /// Those that are earned.
    std::vector<Handle<Object>> stars;
    Handle<Object> orderRewardsContainer;
    Handle<Object> levelRewardsContainer;
    Handle<Object> levelsContainer;
    /// Pulses while the experience is counted.
    Handle<Object> currentXpValueContainer;
    Handle<Button> continueButton;
    Handle<Button> closeButton;
    Handle<Button> multiplyButton;
    Handle<Slider> progressSlider;
    Handle<ScrollView> pageScrollRect;
    Handle<FeedbackPlayer> screenShowFeedback;
    Handle<FeedbackPlayer> orderShowFeedback;
    Handle<FeedbackPlayer> sliderCountFeedback;
    Handle<FeedbackPlayer> slideFeedback;
    Handle<FeedbackPlayer> unlockFeedback;
    /// Brings in all that closes the screen.
    Handle<AbstractRunnable> showButtonsRunnable;
};

/// Counts up what a finished order brings: pay, bonus and experience, which fills the strip of the job's levels.
class MiniGameRewardsScreenPresenter
    : public BaseTemplateScreenPresenter<MiniGameRewardsScreenView, MiniGameRewardsScreenData>
{
public:
    static constexpr const char* ButtonContinue = "mg_order_rew_continue";
    static constexpr const char* ButtonClose = "mg_order_rew_close";

    MiniGameRewardsScreenPresenter(MiniGameHandler& handler, const Handle<MiniGameRewardsScreenView>& original)
        : BaseTemplateScreenPresenter(original), _handler(handler)
    {
    }

    /// Counts on from where it stood.
    void UpdateData(const MiniGameRewardsScreenData& data);

    Event<> OnMultiplyEvent;
    /// It covers the game by now.
    Event<> OnVisibleEvent;

protected:
    void Initialize() override;
    void Release() override;

private:
    void UpdateMultiplyButton();
    void UpdateOrderRewards();
    void UpdateProgressBar();
    void RunInitAnimations();
    void RunAnimations();
    void ShowStrip();
    void CountXp();
    void OnXp(int xp);
    void ShowButtons();
    void OnButtonClicked(const char* name);
    /// Of a tween that plays while the game's time stands still.
    TweenSettings Settings(float duration, float delay, Ease ease) const;
    void Add(Tween tween) { _animations.push_back(std::move(tween)); }
    void StopAnimations();

    MiniGameHandler& _handler;
    LevelStrip _levels;
    /// Lines, and the signs between them.
    std::vector<Handle<Object>> _orderRewardsItems;
    std::vector<Tween> _animations;
    Tween _pulse;
    Subscriptions _clicks;
};

} // namespace game
