#include "progression/quests/quest_messages_screen.h"

#include "core/texts/ln.h"
#include "flow/event_machine.h"
#include "flow/player_attention.h"
#include "flow/scene_objects.h"
#include "jobs/mini_game_machine.h"
#include "platform/interface/ui_tweens.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_controller.h"

namespace game
{
namespace
{

// From where the battle pass was opened.
constexpr const char* MsgStartupRewards = "msg_startup_rewards";
constexpr const char* MsgRealtimeRewards = "msg_realtime_rewards";
constexpr const char* MsgStartupQuests = "msg_startup_quests";

} // namespace

// ---- DailyQuestMessage

void DailyQuestMessage::SetRewardsMode(WordIDs text, WordIDs action)
{
    SceneObjects::DeleteChildren(*items);
    SetActive(title, true);
    SetActive(items, true);
    SetActive(description, false);
    title->SetText(Ln::Get(game(), text));
    buttonText->SetText(Ln::Get(game(), action));
}

void DailyQuestMessage::AddReward(const Sprite& icon, const Phrase& count)
{
    const DailyQuestMessageRewardItem& item = object().world().Instantiate(itemTemplate, items.get());
    item.icon->SetSprite(&icon);
    item.count->SetText(count);
}

void DailyQuestMessage::SetQuestsMode(WordIDs text, WordIDs action)
{
    SetActive(title, false);
    SetActive(items, false);
    SetActive(description, true);
    description->SetText(Ln::Get(game(), text));
    buttonText->SetText(Ln::Get(game(), action));
}

// ---- QuestMessagesScreen

void QuestMessagesScreen::Init(DailyQuestsController& controller, MiniGameMachine& miniGameMachine,
                               EventMachine& eventMachine, BpProvider& bpProvider, PlayerAttention& playerAttention)
{
    _controller = &controller;
    _miniGameMachine = &miniGameMachine;
    _eventMachine = &eventMachine;
    _bpProvider = &bpProvider;
    _playerAttention = &playerAttention;
}

void QuestMessagesScreen::AddListeners()
{
    _listeners.Add(message->button->onClick, this, &QuestMessagesScreen::OnClicked);
    _listeners.Add(_bpProvider->GetDataProvider().OnXpChangedEvent, this, &QuestMessagesScreen::OnXpChanged);
    _listeners.Add(_controller->OnItemRewardReceivedEvent.Subscribe([this](const QuestTrackerPtr&) {
        if (_isShown)
            _queue.front()->Fill(*message);
    }));
    _listeners.Add(_eventMachine->OnQuestsCreatedNotification.Subscribe(
        [this] { _queue.push_back(std::make_unique<QuestsCreatedNotificationPresenter>(MsgStartupQuests)); }));
    _listeners.Add(_eventMachine->OnQuestsRewardsNotification.Subscribe(
        [this] { AddRewards(_controller->GetTrackersWithReadyReward(), MsgStartupRewards); }));
    _listeners.Add(
        _eventMachine->OnBattlePassRewardsNotification.Subscribe([this] { AddLevelRewards(MsgStartupRewards); }));
}

void QuestMessagesScreen::OnXpChanged(const BattlePassXpEvent& event)
{
    if (event.IsUpgrade)
        AddLevelRewards(MsgRealtimeRewards);
}

void QuestMessagesScreen::AddLevelRewards(const char* placement)
{
    // One tells of all levels.
    const auto tellsOfThem = [](const auto& notification) {
        return notification->GetNotificationType() == NotificationType::Levels && notification->IsValid();
    };
    if (std::ranges::none_of(_queue, tellsOfThem))
        _queue.push_back(std::make_unique<BattlePassNotificationPresenter>(placement, _bpProvider->GetDataProvider()));
}

void QuestMessagesScreen::AddRewards(std::vector<QuestTrackerPtr> trackers, const char* placement)
{
    _queue.push_back(std::make_unique<TrackersNotificationPresenter>(
        placement, _bpProvider->GetDataProvider().GetDailyQuestsProvider(), std::move(trackers)));
}

bool QuestMessagesScreen::IsStopped() const
{
    return _bpProvider->HasScreen() || _miniGameMachine->collectorState().isActive();
}

bool QuestMessagesScreen::IsWelcome() const { return _playerAttention->IsAtEase(); }

void QuestMessagesScreen::EachFrame()
{
    if (_queue.empty() || IsStopped())
        return;
    if (!_queue.front()->IsValid())
        EndMessage();
    else if (!_isShown && IsWelcome())
        ShowMessage();
}

void QuestMessagesScreen::ShowMessage()
{
    _isShown = true;
    _queue.front()->Fill(*message);
    message->alphaGroup->SetOpacity(1);
    SetActive(message, true);
    _life = game().tweens().Value(1.0f, 0.0f, {.duration = messageLifetime, .ease = Ease::Linear, .owner = life()},
                                  [this](float left) { message->progress->SetValue(left); });
    _hide = TweenOpacity(*message->alphaGroup, 0,
                         {.duration = messageHideDuration,
                          .delay = messageLifetime,
                          .ease = Ease::Linear,
                          .owner = life(),
                          .onComplete = [this] { EndMessage(); }});
    _eventMachine->FireNotificationShowed(_queue.front().get());
}

void QuestMessagesScreen::EndMessage()
{
    _life.Stop();
    _hide.Stop();
    _isShown = false;
    SetActive(message, false);
    _queue.pop_front();
}

void QuestMessagesScreen::OnClicked()
{
    const std::unique_ptr<BaseNotificationPresenter> answered = std::move(_queue.front());
    EndMessage();
    answered->Open(*_bpProvider);
}

REFLECT(DailyQuestMessageRewardItem, Component) { FIELDS(DailyQuestMessageRewardItem, icon, count) }

REFLECT(DailyQuestMessage, Component)
{
    FIELDS(DailyQuestMessage, alphaGroup, title, description, button, buttonText, items, itemTemplate, progress)
}

REFLECT(QuestMessagesScreen, Component) { FIELDS(QuestMessagesScreen, message, messageLifetime, messageHideDuration) }

} // namespace game
