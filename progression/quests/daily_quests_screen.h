#pragma once

#include "progression/quests/quest_tracker.h"
#include "ui/widgets/animated_slider.h"

#include <vector>

namespace game
{

class AbstractRunnable;
class DailyQuestsController;
class EventMachine;

/// A quest in the phone's list.
class UIQuestItem : public Component
{
    REFLECTED(UIQuestItem)
public:
    void Init(const QuestTrackerPtr& item);
    const QuestTrackerPtr& GetItem() const { return _item; }
    void UpdateProgress();
    void UpdateState(bool canBeSkipped);

    Handle<Image> iconImage;
    Handle<Label> titleText;
    Handle<Label> counterText;
    /// Despite its name the experience.
    Handle<Label> moneyRewardText;
    Handle<Object> moneyRewardContainer;
    Handle<AnimatedSlider> progressSlider;
    Handle<Button> skipButton;
    Handle<Button> claimButton;
    /// Until the reward is claimed, and from then on.
    Handle<Object> progressState;
    Handle<Object> receivedState;

private:
    QuestTrackerPtr _item;
};

/// The list of the day's quests that the phone opens.
class DailyQuestsScreen : public Component
{
    REFLECTED(DailyQuestsScreen)
public:
    void Init(DailyQuestsController& controller, EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void WhenDisabled() override { Clear(); }

    Handle<Label> timerText;
    /// Paid quests, and all.
    Handle<Label> totalText;
    Handle<Button> closeButton;
    Handle<AbstractRunnable> showRunnable;
    Handle<AbstractRunnable> hideRunnable;
    Handle<Object> listTransform;
    Handle<UIQuestItem> itemTemplate;

private:
    void Show();
    void Hide();
    void BuildList();
    void Clear();
    void OnItemStateChanged(const QuestTrackerPtr& quest);
    void UpdateTotals();
    void UpdateStates();
    /// Paid quests go last, finished ones first.
    static void PlaceItem(const UIQuestItem& item);
    Handle<UIQuestItem> FindItem(const QuestTrackerPtr& quest) const;

    DailyQuestsController* _controller = nullptr;
    EventMachine* _eventMachine = nullptr;
    std::vector<Handle<UIQuestItem>> _items;
    /// Ends with the list.
    Subscriptions _listListeners;
    Subscriptions _listeners;
};

} // namespace game
