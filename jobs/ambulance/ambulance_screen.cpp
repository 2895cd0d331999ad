/*
 * Puts the ambulance's calls on the job panel. When the state starts waiting for acceptance, the
 * offer opens with the order's details, and when that waiting ends it closes. Accepting and
 * rejecting go to the machine. A completed order is passed on as an event for the payout.
 */
#include "jobs/ambulance/ambulance_screen.h"

#include "flow/event_machine.h"
#include "jobs/mini_game_machine.h"

namespace game
{

void AmbulanceScreen::Init(MiniGameMachine& machine, EventMachine& eventMachine, PaycheckHandler& paycheck,
                           MasteringHandler& mastering, AdvertsProvider& adverts)
{
    InitCalls("ambulance", machine, eventMachine, adverts);
    DrivingJobScreen::Init(machine.ambulanceState(), PaymentService::RepairAmbulance, paycheck, mastering);
}

void AmbulanceScreen::AddListeners()
{
    CallJobScreen::AddListeners();
    AmbulanceState& state = _machine->ambulanceState();
    _listeners.Add(state.OnEnterWaitingAcceptanceEvent.Subscribe([this, &state](const AmbulanceOrderPtr& order) {
        // Region, distance and price come from the drive to the patient, not from the one to the
        // hospital.
        ShowCall(order->Title, *order->PickingOrder, state.GetIncomeCallExpireTime());
    }));
    // Whether the call was rejected does not matter here: the offer goes away either way.
    _listeners.Add(state.OnExitWaitingAcceptanceEvent.Subscribe([this](bool) { HideCall(); }));
    _listeners.Add(state.OnCompleteOrderEvent.Subscribe([this](const AmbulanceOrderPtr& order) {
        _eventMachine->FireOrderComplete(OrderCompleteData::CreateFromOrder(game(), *order));
    }));
}

void AmbulanceScreen::OnAccept() { _machine->AmbulanceAccept(); }
void AmbulanceScreen::OnReject() { _machine->AmbulanceCancelAcceptance(); }

REFLECT(AmbulanceScreen, CallJobScreen) {}

} // namespace game
