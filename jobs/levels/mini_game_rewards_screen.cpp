/*
 * Plays the rewards screen as a chain of tweens in which one step starts the next: the screen
 * fades in, the reward lines pop up, the strip of levels unfolds and scrolls, the experience
 * counts up and the buttons appear. UpdateData joins the same chain after the fade, with new data.
 * The running tweens are kept, so that StopAnimations can cut the chain before a rerun or on
 * release.
 */
#include "jobs/levels/mini_game_rewards_screen.h"

#include "core/configuration/config_provider.h"
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "flow/inventory/items.h"
#include "flow/scene_objects.h"
#include "jobs/levels/mini_game_handler.h"
#include "platform/effects/feedback.h"
#include "platform/interface/ui_effects.h"

namespace game
{

// Data has to be filled by now, since the texts, the strip and the bar are drawn from it. The
// reward lines are built before the animations start, because those walk over _orderRewardsItems.
void MiniGameRewardsScreenPresenter::Initialize()
{
    _clicks.Add(View->closeButton->onClick.Subscribe([this] { OnButtonClicked(ButtonClose); }));
    _clicks.Add(View->continueButton->onClick.Subscribe([this] { OnButtonClicked(ButtonContinue); }));
    _clicks.Add(View->multiplyButton->onClick.Subscribe([this] { OnMultiplyEvent.Raise(); }));
    View->professionTitleText->SetText(Ln::Get(View->game(), Data.MiniGameTitle));
    _levels.Show(
        _handler.GetData(), MasteringHandler::GetConfig(Data.MiniGameType)->levels, Data.CurrentLevel,
        [this](int level) { return _handler.GetReward(Data.MiniGameType, level); }, *View->levelsContainer,
        *View->levelRewardsContainer);
    // With two stars the objects 0 and 1 are shown and the rest are hidden.
    for (std::size_t i = 0; i < View->stars.size(); ++i)
        View->stars[i]->SetActive(int(i) < Data.Stars);
    UpdateMultiplyButton();
    UpdateOrderRewards();
    UpdateProgressBar();
    RunInitAnimations();
}

// The tweens call back into this presenter and its view, so they must not outlast the screen.
void MiniGameRewardsScreenPresenter::Release()
{
    _clicks.Clear();
    StopAnimations();
}

// The strip is not built again: rewards that an earlier count has unlocked stay so, and OnXp
// passes over them.
void MiniGameRewardsScreenPresenter::UpdateData(const MiniGameRewardsScreenData& data)
{
    Data = data;
    UpdateMultiplyButton();
    UpdateOrderRewards();
    UpdateProgressBar();
    RunAnimations();
}

void MiniGameRewardsScreenPresenter::UpdateMultiplyButton()
{
    // The button offers the next factor and goes once that is above the maximum: with a maximum of
    // 4 it still shows for 4 and is hidden for 5.
    SetActive(View->multiplyButton, ConfigProvider::config()->MiniGameConfig->maxRewardsMultiplier >= Data.Multiplier);
    View->multiplyValueText->SetText(Strings::GetRewardsMultiplyByX(View->game(), Data.Multiplier));
}

// Lines and plus signs alternate, so lines have even indices: three rewards give five items, with
// signs at 1 and 3. RunAnimations relies on this to choose which items make a sound.
void MiniGameRewardsScreenPresenter::UpdateOrderRewards()
{
    _orderRewardsItems.clear();
    Object& container = *View->orderRewardsContainer;
    SceneObjects::DeleteChildren(container);
    World& world = container.world();
    for (const MiniGameOrderReward& reward : Data.OrderRewards)
    {
        if (!_orderRewardsItems.empty())
        {
            const Object& plus = world.Instantiate(*_handler.GetData().orderPlusSignTemplate, &container);
            // What pops in is the object that carries the image, which is found even if it is
            // inactive.
            _orderRewardsItems.push_back(plus.FindDown<Image>(Inactive::Included)->object());
        }
        const MiniGameOrderRewardItemView& line =
            world.Instantiate(_handler.GetData().orderRewardItemTemplate, &container);
        line.rewardTitle->SetText(reward.Remark == Phrase() ? Ln::Get(View->game(), reward.Title) : reward.Remark);
        line.iconImage->SetSprite(reward.Resource->itemIcon);
        line.valueText->SetText(std::to_string(reward.Count));
        _orderRewardsItems.push_back(line.contentTransform);
    }
    // Each item stays hidden until its own tween in RunAnimations starts.
    for (const Handle<Object>& item : _orderRewardsItems)
        item->SetActive(false);
}

void MiniGameRewardsScreenPresenter::UpdateProgressBar()
{
    View->progressSlider->SetValue(MiniGameHandler::GetCurrentLevelProgress(Data.MiniGameType, Data.PreviousXp));
    View->currentXpValueText->SetText(std::to_string(Data.PreviousXp));
}

// ---- Animations

TweenSettings MiniGameRewardsScreenPresenter::Settings(float duration, float delay, Ease ease) const
{
    return {.duration = duration, .delay = delay, .ease = ease, .unscaled = true, .owner = View->life()};
}

void MiniGameRewardsScreenPresenter::StopAnimations()
{
    for (Tween& animation : _animations)
        animation.Stop();
    _animations.clear();
    _pulse.Stop();
}

// The start state is set at once, because the fade waits 0.7 before it begins. The viewport has no
// width until RunAnimations unfolds it.
void MiniGameRewardsScreenPresenter::RunInitAnimations()
{
    constexpr float Delay = 0.7f;
    constexpr float Duration = 0.2f;
    View->canvasGroup->SetOpacity(0);
    View->showButtonsRunnable->SetStartState();
    View->pageScrollRect->viewport().object().SetLocalScale({0, 1, 1});
    SetActive(View->closeButton, false);
    StopAnimations();
    TweenSettings settings = Settings(Duration, Delay, Ease::Out);
    settings.onStart = [this] { View->screenShowFeedback->Play(); };
    settings.onComplete = [this] {
        OnVisibleEvent.Raise();
        RunAnimations();
    };
    Add(View->game().tweens().Value(0.0f, 1.0f, std::move(settings),
                                    [this](float opacity) { View->canvasGroup->SetOpacity(opacity); }));
}

// Five items start at 0.2, 0.3, 0.4, 0.5 and 0.6, and the strip follows at 0.2 + 0.1 * 5 + 0.2 =
// 0.9. The buttons are hidden again, since a rerun through UpdateData can find them already shown.
void MiniGameRewardsScreenPresenter::RunAnimations()
{
    constexpr float Delay = 0.2f;
    constexpr float Step = 0.1f;
    StopAnimations();
    SetActive(View->closeButton, false);
    View->showButtonsRunnable->SetStartState();
    Tweens& tweens = View->game().tweens();
    for (std::size_t i = 0; i < _orderRewardsItems.size(); ++i)
    {
        TweenSettings settings = Settings(Step, Delay + Step * float(i), Ease::OutBack);
        settings.onStart = [this, i] {
            _orderRewardsItems[i]->SetActive(true);
            // The signs between the lines come in silence.
            if (i % 2 == 0)
                View->orderShowFeedback->Play();
        };
        Add(tweens.LocalScale(_orderRewardsItems[i], Vector3::One, std::move(settings), Vector3::Zero));
    }
    TweenSettings settings = Settings(0.2f, Delay + Step * float(_orderRewardsItems.size()) + Delay, Ease::Out);
    settings.onStart = [this] { View->slideFeedback->Play(); };
    settings.onComplete = [this] { ShowStrip(); };
    Add(tweens.LocalScale(View->pageScrollRect->viewport().object(), Vector3::One, std::move(settings),
                          Vector3(0, 1, 1)));
}

void MiniGameRewardsScreenPresenter::ShowStrip()
{
    constexpr float Duration = 0.3f;
    Element& content = View->pageScrollRect->content();
    const Vector2 from = content.anchoredPosition();
    const Vector2 to = _levels.PositionShowing(Data.CurrentLevel, *View->pageScrollRect);
    // Moves evenly between two fixed points: from 0 to -200, a share of 0.5 gives -100.
    Add(View->game().tweens().Value(0.0f, 1.0f, Settings(Duration, 0, Ease::Out), [this, from, to](float share) {
        View->pageScrollRect->content().SetAnchoredPosition(from + (to - from) * share);
    }));
    // An order that brings no experience has nothing to count, so the buttons come at once.
    if (Data.PreviousXp == Data.CurrentXp)
        ShowButtons();
    else
        CountXp();
}

// The delay of 0.3 is as long as the scroll in ShowStrip, so the count begins about when the strip
// comes to rest.
void MiniGameRewardsScreenPresenter::CountXp()
{
    constexpr float Delay = 0.3f;
    constexpr float Duration = 1.02f;
    // Eight of these half swings make up the 1.02 of the count, which brings the value back to its
    // normal size near the end.
    constexpr float HalfPulse = 0.1275f;
    constexpr float PulseScale = 1.1f;
    TweenSettings settings = Settings(Duration, Delay, Ease::Out);
    settings.onStart = [this] {
        View->sliderCountFeedback->Play();
        TweenSettings pulse = Settings(HalfPulse, 0, Ease::InOut);
        pulse.loop = TweenLoop::PingPong;
        _pulse = View->game().tweens().LocalScale(View->currentXpValueContainer, Vector3::One * PulseScale,
                                                  std::move(pulse), Vector3::One);
    };
    settings.onComplete = [this] { ShowButtons(); };
    Add(View->game().tweens().Value(Data.PreviousXp, Data.CurrentXp, std::move(settings),
                                    [this](int xp) { OnXp(xp); }));
}

// Runs for the values of the count and unlocks what they have reached; a reward at 100 opens at
// exactly 100. Once unlocked it is skipped, so its effect and sound play a single time even though
// later values are higher too.
void MiniGameRewardsScreenPresenter::OnXp(int xp)
{
    for (const Handle<MiniGameLevelRewardItemView>& reward : _levels.rewards())
    {
        if (!reward->IsLocked() || reward->GetXp() > xp)
            continue;
        reward->SetBackgroundColor(_handler.GetData().levelRewardUnlockedColor);
        reward->SetLocked(false);
        reward->unlockRunnable->Run();
        View->unlockFeedback->Play();
    }
    View->progressSlider->SetValue(MiniGameHandler::GetCurrentLevelProgress(Data.MiniGameType, xp));
    View->currentXpValueText->SetText(std::to_string(xp));
}

// Both ways out of ShowStrip end here. The pulse can be stopped in mid swing, so the scale is set
// back to one by hand.
void MiniGameRewardsScreenPresenter::ShowButtons()
{
    _pulse.Stop();
    View->currentXpValueContainer->SetLocalScale(Vector3::One);
    SetActive(View->closeButton, true);
    View->showButtonsRunnable->Run();
}

// The multiply button does not come through here: it raises OnMultiplyEvent and does not itself
// close the screen.
void MiniGameRewardsScreenPresenter::OnButtonClicked(const char* name)
{
    _handler.SendClickEvent(name);
    Close(true, false);
}

REFLECT(MiniGameOrderRewardItemView, Component)
{
    FIELDS(MiniGameOrderRewardItemView, rewardTitle, valueText, iconImage, contentTransform)
}
REFLECT(MiniGameRewardsScreenView, BaseScreenView)
{
    FIELDS(MiniGameRewardsScreenView, canvasGroup, professionTitleText, currentXpValueText, multiplyValueText, stars,
           orderRewardsContainer, levelRewardsContainer, levelsContainer, currentXpValueContainer, continueButton,
           closeButton, multiplyButton, progressSlider, pageScrollRect, screenShowFeedback, orderShowFeedback,
           sliderCountFeedback, slideFeedback, unlockFeedback, showButtonsRunnable)
}

} // namespace game
