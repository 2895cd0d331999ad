/*
 * Keeps the entry button to the daily quests up to date and opens their screen when it is tapped.
 * Events from the quests and the battle pass lead to UpdateButton, which reads everything afresh
 * from the providers, so their order does not matter.
 */
#include "progression/battlepass/screen/daily_quest_entry_button.h"

#include "core/configuration/config_provider.h"
#include "core/texts/strings.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/quests/quests_config.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

DailyQuestEntryButtonPresenter::DailyQuestEntryButtonPresenter(BpProvider& provider, DailyQuestsEntryButtonView& view)
    : _provider(provider), _data(provider.GetDataProvider()), _view(view)
{
    DailyQuestsProvider& quests = _data.GetDailyQuestsProvider();
    const auto update = [this] { UpdateButton(); };
    const auto updateFor = [this](const QuestTrackerPtr&) { UpdateButton(); };
    // The placement is read from the view at the moment of the tap.
    _listeners.Add(view.button->onClick.Subscribe([this] { _provider.ShowQuests(_view->placement); }));
    _listeners.Add(quests.OnAfterQuestsUpdateEvent.Subscribe(update));
    _listeners.Add(quests.OnItemCompleteEvent.Subscribe(updateFor));
    _listeners.Add(quests.OnItemRewardReceivedEvent.Subscribe(updateFor));
    _listeners.Add(provider.OnXpReceivedUIEvent, this, &DailyQuestEntryButtonPresenter::OnXpReceivedUI);
    // Who has seen the list has seen what is new in it.
    _listeners.Add(_data.OnCountersChangedEvent.Subscribe(update));
    // A season may end.
    _listeners.Add(_data.OnTimeChangedEvent.Subscribe(update));
    // The events tell of changes alone, so the first state is filled in here.
    UpdateButton();
}

void DailyQuestEntryButtonPresenter::UpdateButton()
{
    // Without an active season the whole button is hidden.
    SetActive(_view, _data.HasActiveSeason());
    SetActive(_view->alert, _data.HasQuestsAlert());
    const DailyQuestsProvider& quests = _data.GetDailyQuestsProvider();
    _view->counter->SetText(Strings::GetCounter(quests.GetQuestsCompleteCount(), quests.GetQuestsTotalCount()));
}

void DailyQuestEntryButtonPresenter::OnXpReceivedUI()
{
    const Handle<AbstractRunnable>& animation = _view->receiveXpAnimation;
    // Plays just when rewards are claimed by hand and no battle pass screen is open, as that
    // screen shows the arrival in its own header. A run in progress is not restarted, and the
    // animation may be absent.
    if (!ConfigProvider::config()->QuestsConfig->autoReward && _data.HasActiveSeason() && !_provider.HasScreen() &&
        animation && !animation->InProgress())
        animation->Run();
}

REFLECT(DailyQuestsEntryButtonView, Component)
{
    FIELDS(DailyQuestsEntryButtonView, placement, button, alert, counter)
    OPTIONAL_FIELDS(DailyQuestsEntryButtonView, receiveXpAnimation)
}

} // namespace game
