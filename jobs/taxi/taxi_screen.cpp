#include "jobs/taxi/taxi_screen.h"

#include "flow/event_machine.h"
#include "jobs/taxi/taxi_state.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

void TaxiScreen::Init(TaxiState& state, EventMachine& eventMachine, PaycheckHandler& paycheck,
                      MasteringHandler& mastering)
{
    _taxiState = &state;
    _eventMachine = &eventMachine;
    DrivingJobScreen::Init(state, PaymentService::RepairTaxi, paycheck, mastering);
}

void TaxiScreen::AddListeners()
{
    DrivingJobScreen::AddListeners();
    _listeners.Add(_taxiState->OnEnterOrderEvent, this, &TaxiScreen::OnEnterOrder);
    _listeners.Add(_taxiState->OnCompleteOrderEvent, this, &TaxiScreen::OnOrderComplete);
    _listeners.Add(_taxiState->OnCancelOrderEvent.Subscribe([this](const OrderPtr&) { HideOrder(); }));
}

void TaxiScreen::PrepareElements()
{
    DrivingJobScreen::PrepareElements();
    HideOrder();
}

void TaxiScreen::OnEnterOrder(const OrderPtr& order)
{
    WriteOrder(*order, *_region, *_address, *_price);
    _orderShow->Run();
}

void TaxiScreen::OnOrderComplete(const OrderPtr& order)
{
    HideOrder();
    _eventMachine->FireOrderComplete(OrderCompleteData::CreateFromOrder(game(), *order));
}

void TaxiScreen::HideOrder()
{
    _orderShow->Stop();
    _orderShow->SetStartState();
}

REFLECT(TaxiScreen, DrivingJobScreen)
{
    type.Field("region", &TaxiScreen::_region);
    type.Field("address", &TaxiScreen::_address);
    type.Field("price", &TaxiScreen::_price);
    type.Field("orderShow", &TaxiScreen::_orderShow);
}

} // namespace game
