#pragma once

#include "core/word_ids.h"
#include "platform/interface/widgets.h"
#include "progression/quests/notifications.h"

#include <deque>
#include <memory>

namespace game
{

class DailyQuestsController;
class EventMachine;
class MiniGameMachine;
class PlayerAttention;
struct BattlePassXpEvent;

class DailyQuestMessageRewardItem : public Component
{
    REFLECTED(DailyQuestMessageRewardItem)
public:
    Handle<Image> icon;
    Handle<Label> count;
};

/// A message with a button, and with rewards if it speaks of any.
class DailyQuestMessage : public Component
{
    REFLECTED(DailyQuestMessage)
public:
    void SetRewardsMode(WordIDs text, WordIDs action);
    void AddReward(const Sprite& icon, const Phrase& count);
    void SetQuestsMode(WordIDs text, WordIDs action);

    Handle<Element> alphaGroup;
    Handle<Label> title;
    /// In place of title and rewards.
    Handle<Label> description;
    Handle<Button> button;
    Handle<Label> buttonText;
    Handle<Object> items;
    Handle<DailyQuestMessageRewardItem> itemTemplate;
    /// The time that is left to answer.
    Handle<Slider> progress;
};

/// Tells the player of new quests and of rewards that wait, one after the other, when he is at ease.
class QuestMessagesScreen : public Component
{
    REFLECTED(QuestMessagesScreen)
public:
    void Init(DailyQuestsController& controller, MiniGameMachine& miniGameMachine, EventMachine& eventMachine,
              BpProvider& bpProvider, PlayerAttention& playerAttention);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void EachFrame() override;

    /// The battle pass is open, or the player collects.
    bool IsStopped() const;
    /// Something new may be told.
    bool IsWelcome() const;
    /// Those quests wait to be paid.
    void AddRewards(std::vector<QuestTrackerPtr> trackers, const char* placement);

    Handle<DailyQuestMessage> message;
    // Seconds.
    float messageLifetime = 5;
    float messageHideDuration = 0.3f;

private:
    void OnXpChanged(const BattlePassXpEvent& event);
    void AddLevelRewards(const char* placement);
    void OnClicked();
    void ShowMessage();
    void EndMessage();

    DailyQuestsController* _controller = nullptr;
    MiniGameMachine* _miniGameMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    BpProvider* _bpProvider = nullptr;
    PlayerAttention* _playerAttention = nullptr;
    std::deque<std::unique_ptr<BaseNotificationPresenter>> _queue;
    /// The first of the queue is on the screen.
    bool _isShown = false;
    Tween _life;
    Tween _hide;
    Subscriptions _listeners;
};

} // namespace game
