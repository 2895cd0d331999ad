/*
 * Builds the row of level cards, repaints it when experience changes and passes taps on rewards to
 * the data provider. Create makes the cards and subscribes, and Dispose undoes both, so the tab
 * can be created again. An experience event repaints the whole row, a successful claim just its
 * own card; both then move the finger, which also scrolls, and recheck the shortcut to the last
 * reward. A level's number is also its index in _items and in _season.levels, so the order of
 * creation must be kept.
 */
#include "progression/battlepass/screen/bp_rewards_presenter.h"

#include "core/helpers/scroll_view_extensions.h"
#include "core/texts/strings.h"
#include "flow/scene_objects.h"
#include "platform/interface/ui_tweens.h"
#include "progression/battlepass/bp_data_provider.h"
#include "progression/battlepass/screen/bp_designer.h"
#include "progression/rewards/gift_day_item.h"

namespace game
{
namespace
{

constexpr float AutoScrollDuration = 0.3f;

} // namespace

void BpRewardsPresenter::Create()
{
    World& world = _view->object().world();
    world.Instantiate(*_season.creative, _view->creativeContainer.get());
    for (int i = 0; i < _data.GetLevelsCount(_season); ++i)
    {
        BpLevelCardView& card = world.Instantiate(_data.GetData().levelCardTemplate, _view->levelsContainer.get());
        _items.emplace_back(card);
        const BpLevelData& level = _season.levels[std::size_t(i)];
        // The handlers keep a reference to the level inside _season.levels, so that vector must
        // not change while they are subscribed. The index is captured by value.
        _listeners.Add(card.premiumReward->button->onClick.Subscribe(
            [this, i, &level] { OnRewardCardClicked(i, *level.premiumReward); }));
        _listeners.Add(card.regularReward->button->onClick.Subscribe(
            [this, i, &level] { OnRewardCardClicked(i, *level.regularReward); }));
    }
    Element& content = _view->rewardsScrollRect->content();
    // The scrolled content takes the width of the row of cards and keeps its own height. This
    // follows the loop because the row has to be filled first; ScrollToLevel and
    // UpdateQuickNavigationState both measure the content.
    content.SetSizeDelta({_view->levelsContainer->Find<Element>()->size().x, content.sizeDelta().y});

    // Needs a season with at least one level, as back() has no meaning on an empty list.
    _view->topRewardNavigationButton->icon->SetSprite(_season.levels.back().premiumReward->gift->icon);
    UpdateLevelCards();
    _listeners.Add(_data.OnXpChangedEvent.Subscribe([this](const BattlePassXpEvent&) { UpdateLevelCards(); }));
    _listeners.Add(_view->topRewardNavigationButton->button->onClick, this, &BpRewardsPresenter::NavigateToTopReward);
    // Scrolling by hand changes how much lies hidden on the right, so the shortcut is judged again
    // on each move.
    _listeners.Add(
        _view->rewardsScrollRect->onValueChanged.Subscribe([this](Vector2) { UpdateQuickNavigationState(); }));
}

// Listeners go first, so no event can reach UpdateLevelCards once _items is empty. The view may
// already have gone with its scene, and then there are no children left to delete.
void BpRewardsPresenter::Dispose()
{
    _listeners.Clear();
    _items.clear();
    if (!_view)
        return;
    SceneObjects::DeleteChildren(*_view->creativeContainer);
    SceneObjects::DeleteChildren(*_view->levelsContainer);
}

// The result is used as an index, hence the cap: level 35 in a season whose last level is 30 gives
// 30.
int BpRewardsPresenter::currentLevel() const
{
    // The season may have lost levels since he came to his.
    return std::min(_data.GetCurrentLevelNum(_season), _season.lastLevel());
}

void BpRewardsPresenter::OnRewardCardClicked(int level, const GiftPickupItem& reward)
{
    // A refused claim changes nothing on the cards, so nothing is repainted.
    if (!_data.TryReceiveReward(_season, level, _season.levels[std::size_t(level)], reward))
        return;
    UpdateLevelCard(level);
    UpdateFingerPointer();
    UpdateQuickNavigationState();
}

// ---- Cards

void BpRewardsPresenter::UpdateProgress()
{
    const float progress = _data.GetLevelsProgress(_season);
    _view->progressView->backgroundSlider->SetValue(progress);
    _view->progressView->foregroundSlider->SetValue(progress);
}

void BpRewardsPresenter::UpdateLevelCards()
{
    UpdateProgress();
    for (int i = 0; i < int(_items.size()); ++i)
        UpdateLevelCard(i);
    UpdateFingerPointer();
    UpdateQuickNavigationState();
}

void BpRewardsPresenter::UpdateLevelCard(int level)
{
    const BpServiceData& designs = _data.GetData();
    const BpLevelData& data = _season.levels[std::size_t(level)];
    const BpLevelCardView& card = *_items[std::size_t(level)];
    // The current level counts as reached: at level 4 the cards 0 to 4 are reached and card 5 is
    // not.
    const bool isReached = currentLevel() >= level;
    card.level->SetText(Strings::GetBpLevelShort(level));
    card.bullet->SetSprite(
        (isReached ? designs.progressLevelActiveDesign : designs.progressLevelInactiveDesign).sprite);
    UpdateRewardCard(*card.regularReward, *data.regularReward, designs.regularRewardDesign,
                     designs.regularRewardReadyDesign, isReached);
    UpdateRewardCard(*card.premiumReward, *data.premiumReward, designs.premiumRewardDesign,
                     designs.premiumRewardReadyDesign, isReached);
}

void BpRewardsPresenter::UpdateRewardCard(const BpRewardCardView& card, const GiftPickupItem& reward,
                                          const RewardCardDesign& ahead, const RewardCardDesign& ready, bool isReached)
{
    const BpServiceData& designs = _data.GetData();
    const GiftDayItem& gift = *reward.gift;
    card.icon->SetSprite(gift.icon);
    if (gift.IsResource())
    {
        // Gold comes before money: a gift of 50 gold and 1000 money shows 50, and money is shown
        // when there is no gold.
        card.title->SetText(std::to_string(gift.GetGoldValue() > 0 ? gift.GetGoldValue() : gift.GetMoneyValue()));
        card.resource->SetSprite(gift.GetResourceIcon());
    }
    else
        card.title->SetText(gift.GetDescription(card.game()));
    // Being out of reach is checked before being received. The received design is shared by both
    // rows, while the designs for ahead and ready come from the caller and differ between regular
    // and premium.
    BpDesigner::SetRewardCardDesign(card,
                                    !isReached                       ? ahead
                                    : _data.IsRewardReceived(reward) ? designs.commonReceivedRewardDesign
                                                                     : ready,
                                    gift.IsResource() ? designs.commonDescriptionResourceDesign
                                                      : designs.commonDescriptionItemDesign);
}

// Looks from level 0 up to the current one, the regular reward before the premium one. With levels
// 0 and 1 fully taken and just the premium reward of level 2 left, the finger goes to that premium
// card.
void BpRewardsPresenter::UpdateFingerPointer()
{
    for (int i = 0; i <= currentLevel(); ++i)
    {
        const BpLevelData& level = _season.levels[std::size_t(i)];
        const bool hasRegular = !_data.IsRewardReceived(*level.regularReward);
        if (!hasRegular && _data.IsRewardReceived(*level.premiumReward))
            continue;
        const BpLevelCardView& card = *_items[std::size_t(i)];
        const Placement at = (hasRegular ? card.regularReward : card.premiumReward)->container->placement();
        SetActive(_view->finger, true);
        // The finger is placed before the scroll starts; it moves with the cards, so it stays at
        // its card's corner.
        _view->finger->SetScreenPosition(at.ToScreen({at.rect().max().x, at.rect().y}));
        return ScrollToLevel(i);
    }
    SetActive(_view->finger, false);
    // With nothing to take, the row shows where the player stands; once the pass is finished it
    // stays where it was.
    if (!_data.IsBattlePassFinished(_season))
        ScrollToLevel(currentLevel());
}

// ---- Scrolling

void BpRewardsPresenter::ScrollToLevel(int level)
{
    const ScrollView& scroll = *_view->rewardsScrollRect;
    const Element& card = *_items[std::size_t(level)]->container;
    // Never below zero: when the content is narrower than the viewport a negative value would put
    // the lower bound of the clamp above the upper one.
    const float hidden = std::max(scroll.content().size().x - scroll.viewport().size().x, 0.0f);
    const float place = ScrollRectExtensions::GetSnapHorizontalPosition(scroll, card).x + card.size().x / 2;
    // With content 3000 wide and a viewport of 1000, hidden is 2000, so a place of -2600 becomes
    // -2000 and the row stops with its end at the edge of the viewport.
    TweenAnchoredPosition(scroll.content(), {std::clamp(place, -hidden, hidden), 0},
                          {.duration = AutoScrollDuration, .ease = Ease::Out, .unscaled = true});
}

void BpRewardsPresenter::NavigateToTopReward()
{
    ScrollToLevel(_season.lastLevel());
    _data.ClickNavigateToTop();
}

// The shortcut shows while the last premium reward is untaken and more than half of the last
// card's width is hidden on the right. With content 3000, viewport 1000 and cards 240 wide,
// position -1500 hides 500 and shows it; position -1900 hides 100, below the limit of 120, and
// removes it.
void BpRewardsPresenter::UpdateQuickNavigationState()
{
    const ScrollView& scroll = *_view->rewardsScrollRect;
    const float hiddenRight =
        scroll.content().size().x + scroll.content().anchoredPosition().x - scroll.viewport().size().x;
    SetActive(_view->topRewardNavigationButton, !_data.IsRewardReceived(*_season.levels.back().premiumReward) &&
                                                    hiddenRight > _items.back()->container->size().x / 2);
}

} // namespace game
