/*
 * Lets a shut-in player choose his way out, while subclasses supply the place, the prices and the
 * act of leaving. Begin works out the price and connects the buttons; it runs as soon as the
 * services are set and the object is on, from Init or from WhenEnabled. A click leads to an advert
 * or to the shop, and the adverts' callbacks meet in Exit, which lets one of them through for each
 * stay, books a payment and releases the player.
 */
#include "ui/screens/confinement_screen.h"

#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/interface/widgets.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

void ConfinementScreen::Init(PlayerMachine& playerMachine, InventoryMachine& inventoryMachine,
                             PaycheckHandler& paycheckHandler, UniteShopProvider& shop, EventMachine& eventMachine)
{
    _playerMachine = &playerMachine;
    _inventoryMachine = &inventoryMachine;
    _paycheckHandler = &paycheckHandler;
    _shop = &shop;
    _eventMachine = &eventMachine;
    _moneyObservable->Init(inventoryMachine);
    // An object that is already on had its WhenEnabled before the services were there and skipped
    // the start, so it is made up for here. One that is off starts when it is enabled.
    if (activeAndEnabled())
        Begin();
}

void ConfinementScreen::WhenEnabled()
{
    // What is on when the scene loads is initialised later.
    if (_playerMachine)
        Begin();
}

void ConfinementScreen::WhenDisabled()
{
    // Begin adds the clicks at each enabling; if they stayed, a click in the next stay would be
    // handled twice.
    _clicks.Clear();
    _priceColorRunnable->Stop();
}

void ConfinementScreen::Begin()
{
    // Exit leaves this true. Without the reset each way out of the next stay would be refused.
    _hasLeft = false;
    _moneyObservable->Refresh();
    InitPrices();
    _clicks.Add(_escapeButton->onClick, this, &ConfinementScreen::OnEscape);
    _clicks.Add(_paymentButton->onClick, this, &ConfinementScreen::OnPayment);
    _clicks.Add(_superpowerButton->onClick, this, &ConfinementScreen::OnSuperpower);
}

void ConfinementScreen::InitPrices()
{
    // Comes first because the report sends the _price that is set in there.
    UpdateData();
    _eventMachine->FireImprisonment(place(), _price, _inventoryMachine->GetMoneyAmount());
}

void ConfinementScreen::UpdateData()
{
    const Prices prices = GetPrices(*_paycheckHandler);
    _price = prices.SimplePrice;
    // With a price of 500, a player with 499 is too poor: he is offered the escape and sees the
    // price marked. With exactly 500 he can pay and the escape is hidden.
    const bool isTooPoor = _inventoryMachine->GetMoneyAmount() < _price;
    SetActive(_superpowerContainer, prices.HasDiscount);
    SetActive(_escapeContainer, isTooPoor);
    SetActive(_paymentContainer, true);
    _priceText->SetText(std::to_string(_price));
    if (isTooPoor)
        _priceColorRunnable->Run();
    else
        _priceColorRunnable->SetStartState();
}

void ConfinementScreen::OnSuperpower()
{
    _paycheckHandler->ShowRewarded(life(), place() + "_exit",
                                   [this] { Exit(LeaveState::SuperPower, OptionSuperpower); });
}

void ConfinementScreen::OnPayment()
{
    // The money is counted again at the click, as it may have changed since the price was shown.
    // If it falls short the stay goes on after the shop, and the button can be pressed again.
    if (_inventoryMachine->GetMoneyAmount() < _price)
        _shop->ShowBalance(place());
    else
        _paycheckHandler->ShowInterstitial(life(), place() + "_exit",
                                           [this] { Exit(LeaveState::Payment, OptionPayment); });
}

void ConfinementScreen::OnEscape()
{
    _paycheckHandler->ShowInterstitial(life(), place() + "_exit", [this] { Exit(LeaveState::Escape, OptionEscape); });
}

void ConfinementScreen::Exit(LeaveState state, const char* option)
{
    // The order matters: on a disabled screen the first test returns before the flag is touched,
    // so a late callback does not use up the way out.
    if (!activeAndEnabled() || std::exchange(_hasLeft, true))
        return;
    // Booked as a negative amount, so a price of 500 becomes -500. The other two ways cost no
    // money.
    if (state == LeaveState::Payment)
        _paycheckHandler->DelayServicePaycheck(-_price, service(), PaymentType::Simple);
    Leave(*_playerMachine, state);
    _eventMachine->FireExitOptionSelected(place(), option);
}

REFLECT(ConfinementScreen, Component)
{
    type.Field("moneyObservable", &ConfinementScreen::_moneyObservable);
    type.Field("escapeContainer", &ConfinementScreen::_escapeContainer);
    type.Field("paymentContainer", &ConfinementScreen::_paymentContainer);
    type.Field("superpowerContainer", &ConfinementScreen::_superpowerContainer);
    type.Field("priceText", &ConfinementScreen::_priceText);
    type.Field("escapeButton", &ConfinementScreen::_escapeButton);
    type.Field("paymentButton", &ConfinementScreen::_paymentButton);
    type.Field("superpowerButton", &ConfinementScreen::_superpowerButton);
    type.Field("priceColorRunnable", &ConfinementScreen::_priceColorRunnable);
}

// Neither subclass has fields of its own to register; they differ in their overrides.
REFLECT(HospitalScreen, ConfinementScreen) {}
REFLECT(PrisonScreen, ConfinementScreen) {}

} // namespace game
