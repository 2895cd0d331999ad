#pragma once

#include "progression/battlepass/screen/bp_quest_views.h"
#include "progression/quests/quest_tracker.h"

#include <deque>

namespace game
{

class BpProvider;
class DailyQuestsController;
class QuestMessagesScreen;
class UIManager;

/// A quest on the HUD.
class BpQuestProgressView : public BpQuestView
{
    REFLECTED(BpQuestProgressView)
public:
    Handle<Element> alphaGroup;
    Handle<Element> xpIcon;
};

/// Shows for a few seconds how a quest gets on. One that is done is shown when the player is at ease: its experience flies
/// to the button of the quests.
class QuestToastsScreen : public Component
{
    REFLECTED(QuestToastsScreen)
public:
    void Init(DailyQuestsController& controller, BpProvider& bpProvider, QuestMessagesScreen& messages,
              const UIManager& controls);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void EachFrame() override;

    Handle<Object> notificationsTransform;
    Handle<BpQuestProgressView> questProgressView;
    Handle<ParticleElement> xpParticleUI;
    Handle<FeedbackPlayer> questCompletedFeedback;
    Handle<FeedbackPlayer> questUpdateProgressFeedback;
    Handle<FeedbackPlayer> questDigitToZeroFeedback;
    Handle<FeedbackPlayer> questXpBurstFeedback;

    // Seconds of an open quest: its bar moves, it stays, it vanishes.
    float progressUpdateDelay = 0.3f;
    float progressShowDelay = 2;
    float progressHideDuration = 0.3f;

    // Of one that is done: it waits, its experience runs out, it stays, it vanishes.
    float finishPreDelay = 0.5f;
    float finishIncXpDuration = 0.3f;
    float finishShowDelay = 3;
    float finishHideDuration = 0.3f;

private:
    struct Toast
    {
        QuestTrackerPtr quest;
        Handle<BpQuestProgressView> view;
        Tween fill;
        Tween hide;
    };

    void OnItemChanged(const QuestTrackerPtr& quest, bool step);
    void OnItemComplete(const QuestTrackerPtr& quest);
    void ShowProgress(const QuestTrackerPtr& quest);
    void TellInTurn(const QuestTrackerPtr& quest);
    Toast& GetToast(const QuestTrackerPtr& quest);
    void Refresh(Toast& toast);
    void PlayFlourish(Toast& toast);
    void Hide(Toast& toast, float delay, float duration, std::function<void()> onHidden);
    void Remove(const QuestTrackerPtr& quest);

    DailyQuestsController* _controller = nullptr;
    BpProvider* _bpProvider = nullptr;
    QuestMessagesScreen* _messages = nullptr;
    const UIManager* _controls = nullptr;
    std::vector<Toast> _toasts;
    /// Those that are done, in turn; each with what has moved on by it.
    std::deque<QuestTrackerPtr> _finished;
    int _lastFinishedFrame = -1;
    /// The first of them has its turn.
    bool _isFlourishing = false;
    Subscriptions _listeners;
};

} // namespace game
