#include "progression/quests/daily_quests_screen.h"

#include "core/texts/strings.h"
#include "flow/event_machine.h"
#include "flow/scene_objects.h"
#include "progression/quests/daily_quests_controller.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

// ---- UIQuestItem

void UIQuestItem::Init(const QuestTrackerPtr& item)
{
    _item = item;
    titleText->SetText(item->GetTitle());
    iconImage->SetSprite(item->GetIcon());
    SetActive(iconImage, item->GetIcon() != nullptr);
    SetActive(moneyRewardContainer, item->GetRewardXp() > 0);
    moneyRewardText->SetText(Strings::FormatAmountSigned(item->GetRewardXp()));
    progressSlider->InitValue(item->GetProgress().GetPercent());
    UpdateProgress();
}

void UIQuestItem::UpdateProgress()
{
    const QuestProgress& progress = _item->GetProgress();
    progressSlider->SetValue(progress.GetPercent());
    counterText->SetText(Strings::GetCounter(progress.GetPlayerCount(), progress.GetTargetCount()));
}

void UIQuestItem::UpdateState(bool canBeSkipped)
{
    SetActive(skipButton, canBeSkipped);
    SetActive(claimButton, _item->IsFinished());
    SetActive(progressState, !_item->IsRewardReceived());
    SetActive(receivedState, _item->IsRewardReceived());
}

// ---- DailyQuestsScreen

void DailyQuestsScreen::Init(DailyQuestsController& controller, EventMachine& eventMachine)
{
    _controller = &controller;
    _eventMachine = &eventMachine;
}

void DailyQuestsScreen::AddListeners()
{
    _listeners.Add(_eventMachine->OnDailyQuestsShow.Subscribe([this](const auto&) { Show(); }));
    _listeners.Add(closeButton->onClick.Subscribe([this] {
        _controller->ShowCloseScreenInterstitial([screen = Handle(this)] {
            if (screen)
                screen->Hide();
        });
    }));
}

void DailyQuestsScreen::Show()
{
    Clear();
    object().SetActive(true);
    BuildList();
    _listListeners.Add(_controller->OnRemainingTimeChangedEvent.Subscribe([this](TimeSpan) { UpdateTotals(); }));
    _listListeners.Add(_controller->OnQuestsCreatedEvent.Subscribe([this](bool) { BuildList(); }));
    _listListeners.Add(_controller->OnItemCompleteEvent, this, &DailyQuestsScreen::OnItemStateChanged);
    _listListeners.Add(_controller->OnItemRewardReceivedEvent, this, &DailyQuestsScreen::OnItemStateChanged);
    _listListeners.Add(_controller->OnItemChangedEvent.Subscribe([this](const QuestTrackerPtr& quest, bool) {
        if (const Handle<UIQuestItem> item = FindItem(quest))
            item->UpdateProgress();
    }));
    showRunnable->Run();
}

void DailyQuestsScreen::Hide()
{
    Clear();
    hideRunnable->Run();
}

void DailyQuestsScreen::Clear()
{
    _listListeners.Clear();
    _items.clear();
    SceneObjects::DeleteChildren(*listTransform);
}

void DailyQuestsScreen::BuildList()
{
    _items.clear();
    SceneObjects::DeleteChildren(*listTransform);
    for (const QuestTrackerPtr& quest : _controller->GetTrackers())
    {
        UIQuestItem& item = object().world().Instantiate(itemTemplate, listTransform.get());
        item.Init(quest);
        item.claimButton->onClick.AddFor(life(), [this, quest] { _controller->ApplyItemReward(quest); });
        item.skipButton->onClick.AddFor(life(), [this, quest] { _controller->SkipItem(quest); });
        _items.emplace_back(item);
    }
    for (const Handle<UIQuestItem>& item : _items)
        PlaceItem(*item);
    UpdateTotals();
    UpdateStates();
}

void DailyQuestsScreen::UpdateStates()
{
    for (const Handle<UIQuestItem>& item : _items)
        item->UpdateState(_controller->CanSkipItem(item->GetItem()));
}

void DailyQuestsScreen::OnItemStateChanged(const QuestTrackerPtr& quest)
{
    UpdateTotals();
    // It may have cost the last skip.
    UpdateStates();
    if (const Handle<UIQuestItem> item = FindItem(quest))
        PlaceItem(*item);
}

void DailyQuestsScreen::UpdateTotals()
{
    totalText->SetText(
        Strings::GetCounter(_controller->GetQuestsReceivedRewardCount(), _controller->GetQuestsTotalCount()));
    timerText->SetText(Strings::GetRemainingTimeHms(_controller->GetRemainingTime()));
}

void DailyQuestsScreen::PlaceItem(const UIQuestItem& item)
{
    if (item.GetItem()->IsRewardReceived())
        item.object().MakeLast();
    else if (item.GetItem()->IsFinished())
        item.object().MakeFirst();
}

Handle<UIQuestItem> DailyQuestsScreen::FindItem(const QuestTrackerPtr& quest) const
{
    const auto found =
        std::ranges::find_if(_items, [&quest](const Handle<UIQuestItem>& item) { return item->GetItem() == quest; });
    return found != _items.end() ? *found : nullptr;
}

REFLECT(UIQuestItem, Component)
{
    FIELDS(UIQuestItem, iconImage, titleText, counterText, moneyRewardText, moneyRewardContainer, progressSlider,
           skipButton, claimButton, progressState, receivedState)
}

REFLECT(DailyQuestsScreen, Component)
{
    FIELDS(DailyQuestsScreen, timerText, totalText, closeButton, showRunnable, hideRunnable, listTransform,
           itemTemplate)
}

} // namespace game
