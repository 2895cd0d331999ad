#include "progression/battlepass/screen/bp_quest_views.h"

#include "platform/effects/feedback.h"
#include "platform/effects/particle_element.h"
#include "platform/game.h"
#include "platform/interface/scroll_view.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/popups.h"

namespace game
{

void BpQuestsScreenView::EachFrame() { OnUpdateEvent.Raise(game().clock().unscaledFrameTime()); }

REFLECT(BpQuestView, Component)
{
    FIELDS(BpQuestView, shadowLayer, highlightLayer, glareLayer, baseLayer, checkmark, icon, iconShadow, title,
           counterText, xpText, progressSlider, button)
}

REFLECT(BpQuestCardView, BpQuestView)
{
    FIELDS(BpQuestCardView, showOnMap, infoIcon, adIcon, description, moneyText, claimButton, overlayLayer, frontLayer,
           backLayer, cardShiny, cardFlipFront, cardFlipBack, finger)
}

REFLECT(QuestSkipView, Component)
{
    FIELDS(QuestSkipView, selectQuestButton, cancelButton, reachedText, helpMessage, title)
}

REFLECT(BpQuestsScreenView, Component)
{
    FIELDS(BpQuestsScreenView, timerContainer, emptyListContainer, remainingTime, listsContainers, listScroll,
           questCompleteFeedbacks, questSkipView, xpParticleUI, questXpBurstFeedback, popUpNumber,
           navigationHelpMessage)
}

} // namespace game
