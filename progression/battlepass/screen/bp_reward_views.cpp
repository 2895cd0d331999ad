/*
 * Registers for reflection the fields of the components behind the rewards tab and the popup of a
 * reward just taken; the classes hold handles and no logic.
 */
#include "progression/battlepass/screen/bp_reward_views.h"

namespace game
{

REFLECT(BpRewardCardView, Component)
{
    FIELDS(BpRewardCardView, container, baseLayer, backgroundLayer, frameLayer, shadowLayer, glareLayer, flareLayer,
           flicker, locker, checkmark, icon, resource, title, button)
}

// Both rewards are of the same card type, so BpRewardsPresenter paints them with one method.
REFLECT(BpLevelCardView, Component) { FIELDS(BpLevelCardView, container, premiumReward, regularReward, bullet, level) }

REFLECT(BpLevelProgressView, Component) { FIELDS(BpLevelProgressView, backgroundSlider, foregroundSlider) }
REFLECT(BpIconButtonView, Component) { FIELDS(BpIconButtonView, button, icon) }

REFLECT(BpRewardsScreenView, Component)
{
    FIELDS(BpRewardsScreenView, creativeContainer, levelsContainer, progressView, finger, rewardsScrollRect,
           topRewardNavigationButton)
}

REFLECT(BpRewardCollectView, Component) { FIELDS(BpRewardCollectView, icon, title, collectButton) }

} // namespace game
