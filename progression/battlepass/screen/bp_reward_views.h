#pragma once

#include "core/names.h"
#include "platform/interface/scroll_view.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/widgets.h"

namespace game
{

/// A reward on its card.
class BpRewardCardView : public Component
{
    REFLECTED(BpRewardCardView)
public:
    Handle<Element> container;
    Handle<Image> baseLayer;
    Handle<Gradient> backgroundLayer;
    Handle<Image> frameLayer;
    Handle<Image> shadowLayer;
    Handle<Image> glareLayer;
    Handle<Image> flareLayer;
    Handle<Object> flicker;
    Handle<Object> locker;
    Handle<Object> checkmark;
    Handle<Image> icon;
    /// Money or gold, beside its amount.
    Handle<Image> resource;
    Handle<Label> title;
    Handle<Button> button;
};

/// A level with its two rewards.
class BpLevelCardView : public Component
{
    REFLECTED(BpLevelCardView)
public:
    Handle<Element> container;
    Handle<BpRewardCardView> premiumReward;
    Handle<BpRewardCardView> regularReward;
    /// On the line that shows how far the player is.
    Handle<Image> bullet;
    Handle<Label> level;
};

class BpLevelProgressView : public Component
{
    REFLECTED(BpLevelProgressView)
public:
    Handle<Slider> backgroundSlider;
    Handle<Slider> foregroundSlider;
};

class BpIconButtonView : public Component
{
    REFLECTED(BpIconButtonView)
public:
    Handle<Button> button;
    Handle<Image> icon;
};

/// The tab of the rewards.
class BpRewardsScreenView : public Component
{
    REFLECTED(BpRewardsScreenView)
public:
    /// For the season's artwork.
    Handle<Object> creativeContainer;
    /// For the cards alone.
    Handle<Object> levelsContainer;
    Handle<BpLevelProgressView> progressView;
    /// Beside the cards' container, and moving with them.
    Handle<Element> finger;
    Handle<ScrollView> rewardsScrollRect;
    Handle<BpIconButtonView> topRewardNavigationButton;
};

/// Shows what the player has just got.
class BpRewardCollectView : public Component
{
    REFLECTED(BpRewardCollectView)
public:
    Handle<Image> icon;
    Handle<Label> title;
    Handle<Button> collectButton;
};

} // namespace game
