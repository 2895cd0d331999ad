#pragma once

#include "core/names.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/widgets.h"

#include <vector>

namespace platform
{
class FeedbackPlayer;
class ParticleElement;
class ScrollView;
} // namespace platform

namespace game
{

class AbstractRunnable;
class PopupText;

/// What all cards of a quest have in common.
class BpQuestView : public Component
{
    REFLECTED(BpQuestView)
public:
    Handle<Image> shadowLayer;
    Handle<Image> highlightLayer;
    Handle<Image> glareLayer;
    Handle<Gradient> baseLayer;
    Handle<Object> checkmark;
    Handle<Image> icon;
    Handle<DropShadow> iconShadow;
    Handle<Label> title;
    /// As in 3/5.
    Handle<Label> counterText;
    Handle<Label> xpText;
    Handle<Slider> progressSlider;
    Handle<Button> button;
};

/// A quest in the list of the battle pass. It has a back with its description.
class BpQuestCardView : public BpQuestView
{
    REFLECTED(BpQuestCardView)
public:
    /// It can lead the player to its place.
    Handle<Image> showOnMap;
    /// It can be turned over.
    Handle<Object> infoIcon;
    /// It can be skipped for an advert.
    Handle<Object> adIcon;
    Handle<Label> description;
    Handle<Label> moneyText;
    Handle<Button> claimButton;
    /// Over the whole card.
    Handle<Object> overlayLayer;
    Handle<Object> frontLayer;
    Handle<Object> backLayer;
    Handle<Shine> cardShiny;
    Handle<AbstractRunnable> cardFlipFront;
    Handle<AbstractRunnable> cardFlipBack;
    Handle<Object> finger;
};

/// Lets the player skip quests, so many each day.
class QuestSkipView : public Component
{
    REFLECTED(QuestSkipView)
public:
    Handle<Button> selectQuestButton;
    Handle<Button> cancelButton;
    /// Nothing can be skipped any more.
    Handle<Object> reachedText;
    Handle<Object> helpMessage;
    /// With how many he has skipped.
    Handle<Label> title;
};

/// The tab of the quests.
class BpQuestsScreenView : public Component
{
    REFLECTED(BpQuestsScreenView)
public:
    void EachFrame() override;

    Handle<Object> timerContainer;
    Handle<Object> emptyListContainer;
    Handle<Label> remainingTime;
    /// Columns of the list, which scroll together.
    std::vector<Handle<Element>> listsContainers;
    Handle<ScrollView> listScroll;
    Handle<FeedbackPlayer> questCompleteFeedbacks;
    Handle<QuestSkipView> questSkipView;
    /// Flies to where the experience is counted.
    Handle<ParticleElement> xpParticleUI;
    Handle<FeedbackPlayer> questXpBurstFeedback;
    /// Rises from a card and vanishes when it is switched on.
    Handle<PopupText> popUpNumber;
    /// How the quest that he has pinned is done.
    Handle<Label> navigationHelpMessage;

    /// Every frame, with its time.
    Event<float> OnUpdateEvent;
};

} // namespace game
