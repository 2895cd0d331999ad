#pragma once

#include "progression/battlepass/screen/bp_quest_views.h"
#include "progression/battlepass/screen/tab_presenter.h"
#include "progression/quests/quest_tracker.h"

#include <deque>

namespace game
{

class BpDataProvider;
class BpProvider;
class DailyQuestsProvider;

/// The tab with the quests of the day: pins them, turns their cards over, pays them and skips them for an advert.
class BpQuestsPresenter : public ITabPresenter
{
public:
    BpQuestsPresenter(BpProvider& provider, BpQuestsScreenView& view);
    void Create() override;
    void Dispose() override;

private:
    struct Card
    {
        Handle<BpQuestCardView> view;
        QuestTrackerPtr quest;
    };

    void AddCard(const QuestTrackerPtr& quest, Object& container);
    void OnBundleCreated();
    void OnQuestChanged(const QuestTrackerPtr& quest);
    void UpdateQuestsStates();
    void UpdateQuestCard(const Card& card);
    /// Points to the first quest whose reward waits.
    void UpdateFingerPointer();
    void OnQuestCardClicked(const Card& card);
    static void FlipCard(const BpQuestCardView& view);

    void SetSkipActivateState(bool state);
    void OnSkipSelectClicked();
    void OnSkipCancelClicked();
    void SkipForAdvert(const QuestTrackerPtr& quest);

    void OnQuestCardClaim(const Card& card);
    void UpdateProgressAnimations();
    void PlayRiseXpAnimation(const Card& card);
    void OnXpAttracted();
    void OnViewUpdated(float deltaTime);
    void UpdateRemainingTime();

    BpProvider& _provider;
    BpDataProvider& _data;
    DailyQuestsProvider& _dailyQuests;
    Handle<BpQuestsScreenView> _view;
    std::vector<Card> _items;
    /// Those whose experience is still to fly, or flies.
    std::deque<Card> _progressAnimations;
    bool _isXpFlying = false;
    /// Since the last look at the clock.
    float _secondsTimer = 0;
    bool _isPresented = false;
    bool _skipActivated = false;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
