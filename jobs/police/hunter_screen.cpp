#include "jobs/police/hunter_screen.h"

#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"
#include "ui/tween/abstract_runnable.h"
#include "ui/widgets/animated_slider.h"

#include <utility>

namespace game
{

// ---- The criminals

void HunterCharacterItem::Init()
{
    _deadTriggered = false;
    healthSlider->InitValue(1);
    SetActive(characterImage, true);
    SetActive(deadImage, false);
    deadTrigger->SetStartState();
    damageTrigger->SetFinishState();
}

void HunterCharacterItem::SetHealth(float health)
{
    if (health < healthSlider->value() && !damageTrigger->InProgress())
        damageTrigger->Run();
    healthSlider->SetValue(health);
    if (health > 0 || std::exchange(_deadTriggered, true))
        return;
    SetActive(characterImage, false);
    SetActive(deadImage, true);
    deadTrigger->Run();
}

void HunterTargets::ActivateItems(int count)
{
    for (std::size_t i = 0; i < items.size(); ++i)
    {
        const bool isUsed = int(i) < count;
        items[i]->object().SetActive(isUsed);
        if (isUsed)
            items[i]->Init();
    }
}

void HunterTargets::UpdateHealth(int index, float health)
{
    if (index < int(items.size()) && items[std::size_t(index)]->object().activeSelf())
        items[std::size_t(index)]->SetHealth(health);
}

// ---- The panel

void HunterScreen::Init(MiniGameMachine& machine, EventMachine& eventMachine, PaycheckHandler& paycheck,
                        MasteringHandler& mastering, AdvertsProvider& adverts)
{
    InitCalls("hunter", machine, eventMachine, adverts);
    DrivingJobScreen::Init(machine.hunterState(), PaymentService::RepairHunter, paycheck, mastering);
}

void HunterScreen::AddListeners()
{
    CallJobScreen::AddListeners();
    HunterState& state = _machine->hunterState();
    _listeners.Add(state.OnEnterWaitingAcceptanceEvent.Subscribe([this, &state](const HunterOrderPtr& order) {
        ShowCall(order->Title, *order->Order, state.GetIncomeCallExpireTime());
    }));
    _listeners.Add(state.OnExitWaitingAcceptanceEvent.Subscribe([this](bool) { HideCall(); }));
    _listeners.Add(state.OnEnterOrderEvent.Subscribe(
        [this](const HunterOrderPtr& order) { _hunterTargets->ActivateItems(int(order->Targets.size())); }));
    _listeners.Add(state.OnEnterSearchingZoneEvent.Subscribe([this] { ShowTargets(true); }));
    _listeners.Add(state.OnUpdateTargetHealthEvent.Subscribe(
        [this](int id, float health) { _hunterTargets->UpdateHealth(id, health); }));
    _listeners.Add(state.OnCompleteOrderEvent, this, &HunterScreen::OnOrderComplete);
    _listeners.Add(state.OnCancelOrderEvent.Subscribe([this](const HunterOrderPtr&) { ShowTargets(false); }));
}

void HunterScreen::PrepareElements()
{
    CallJobScreen::PrepareElements();
    _targetsVisible = false;
    _hunterTargetsHide->Stop();
    _hunterTargetsShow->SetStartState();
}

void HunterScreen::OnExitJob()
{
    ShowTargets(false);
    CallJobScreen::OnExitJob();
}

void HunterScreen::ShowTargets(bool isShown)
{
    if (std::exchange(_targetsVisible, isShown) == isShown)
        return;
    (isShown ? _hunterTargetsHide : _hunterTargetsShow)->Stop();
    (isShown ? _hunterTargetsShow : _hunterTargetsHide)->Run();
}

void HunterScreen::OnOrderComplete(const HunterOrderPtr& order)
{
    ShowTargets(false);
    _eventMachine->FireOrderComplete(OrderCompleteData::CreateFromOrder(game(), *order));
}

void HunterScreen::OnAccept() { _machine->HunterAcceptDecision(); }
void HunterScreen::OnReject() { _machine->HunterCancelDecision(); }

REFLECT(HunterCharacterItem, Component)
{
    FIELDS(HunterCharacterItem, healthSlider, characterImage, deadImage, deadTrigger, damageTrigger)
}
REFLECT(HunterTargets, Component) { FIELDS(HunterTargets, items) }
REFLECT(HunterScreen, CallJobScreen)
{
    type.Field("hunterTargets", &HunterScreen::_hunterTargets);
    type.Field("hunterTargetsShow", &HunterScreen::_hunterTargetsShow);
    type.Field("hunterTargetsHide", &HunterScreen::_hunterTargetsHide);
}

} // namespace game
