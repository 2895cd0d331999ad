/*
 * Tells a screen closed through Dispose from one destroyed with its scene, and registers the
 * fields of the screen's views for reflection.
 */
#include "progression/battlepass/screen/bp_screen_view.h"

#include "platform/effects/feedback.h"

namespace game
{

void BpScreenView::Dispose()
{
    // The flag is set before Destroy, so WhenDestroyed stays silent for a close that was asked
    // for, and a second call does nothing.
    if (std::exchange(_isDisposedByUser, true))
        return;
    object().Destroy();
}

void BpScreenView::WhenDestroyed()
{
    if (!std::exchange(_isDisposedByUser, true))
        OnDisposedEvent.Raise();
}

REFLECT(BpTabButtonView, Component) { FIELDS(BpTabButtonView, button, gradient, alertIcon, finger) }
REFLECT_FIELDS(TabScreenDesign, tabName, tabButtonView, visibleElements, hiddenElements)
REFLECT(BpLevelUpgradedView, Component) { FIELDS(BpLevelUpgradedView, level, continueButton) }

REFLECT(BpMessageView, Component)
{
    // OnComplete is registered by name, so renaming it means changing the string too.
    FIELDS(BpMessageView, text)
    type.Operation("OnComplete", &BpMessageView::OnComplete);
}

REFLECT(BpScreenView, Component)
{
    FIELDS(BpScreenView, title, timer, currentLevel, nextLevel, nextLevelSubtitle, currentXp, currentLevelProgress,
           nextLevelCircle, tabs, rewardsScreen, questsScreen, collectScreen, levelUpgradedScreen, messages,
           closeButton, clickFeedbacks, xpReceiveFeedbacks)
}

} // namespace game
