/*
 * Adds a repair banner to the screen of a job and writes orders into labels. The banner follows
 * the state's vehicle event: Broken fetches prices and brings it in, another condition sends it
 * away. Either repair button leads to Repair, which asks PaycheckHandler for the payment and
 * leaves the repair itself to the state. Init has to come before AddListeners, which subscribes to
 * the state stored there.
 */
#include "jobs/driving/driving_job_screen.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/words.h"
#include "jobs/orders/place_settings.h"
#include "ui/tween/abstract_runnable.h"

#include <utility>

namespace game
{

void DrivingJobScreen::Init(DrivingJobState& state, PaymentService repairService, PaycheckHandler& paycheck,
                            MasteringHandler& mastering)
{
    _state = &state;
    _repairService = repairService;
    _paycheck = &paycheck;
    // The base comes last, so that anything it sets off already finds the members above.
    JobScreen::Init(state, mastering);
}

void DrivingJobScreen::AddListeners()
{
    JobScreen::AddListeners();
    _listeners.Add(_state->OnVehicleStateUpdatedEvent, this, &DrivingJobScreen::OnVehicleStateUpdated);
    _listeners.Add(_repairSimpleButton->onClick, this, &DrivingJobScreen::OnRepairSimpleClicked);
    _listeners.Add(_repairDiscountButton->onClick, this, &DrivingJobScreen::OnRepairDiscountClicked);
}

void DrivingJobScreen::PrepareElements()
{
    JobScreen::PrepareElements();
    // Flag and animation are set back together; if they disagreed, the next change could be taken
    // for none and the banner would not move.
    _repairVisible = false;
    _repairingShow->SetStartState();
}

void DrivingJobScreen::WriteOrder(const Order& order, Label& region, Label& address, Label& price)
{
    // Place and difficulty are used without a test, so the order must have both.
    const PlaceSettings& place = *order.Destination.Place;
    region.SetText(place.GetRegion(game()));
    address.SetText(place.GetTitle(game()) + " " + Strings::FormatDistance(game(), RoundToInt(order.Distance)));
    price.SetText(Strings::FormatAmountSigned(order.Price));
    price.SetColor(order.Difficulty->GetColor());
}

void DrivingJobScreen::OnVehicleStateUpdated(VehicleState state)
{
    const bool isBroken = state == VehicleState::Broken;
    if (isBroken)
    {
        // The prices are kept because the click handlers pay from this copy, which is also the one
        // the simple price label shows.
        _repairPrices = _paycheck->GetVehicleRepairPrices();
        _repairSimplePrice->SetText(Strings::FormatMoney(_repairPrices.SimplePrice, false));
        _repairDiscountPrice->SetText(Ln::Get(game(), WordIDs::free));
        SetActive(_repairDiscountButton, _repairPrices.HasDiscount);
    }
    // The exchange stores the new value and returns the old one, so equal values mean that nothing
    // changes. A first Serviceable after PrepareElements ends here, and no hiding animation runs
    // for a banner that was never shown.
    if (std::exchange(_repairVisible, isBroken) == isBroken)
        return;
    (isBroken ? _repairingHide : _repairingShow)->Stop();
    (isBroken ? _repairingShow : _repairingHide)->Run();
}

// The vehicle is repaired in the callback given to TryPayMoney, not here. It captures the state
// and not the screen, so the state has to be alive when it runs.
void DrivingJobScreen::Repair(int price, PaymentType type)
{
    // The banner can still be pressed while it leaves.
    if (_state->GetVehicleState() == VehicleState::Broken)
        _paycheck->TryPayMoney(price, _repairService, type, [state = _state] { state->RepairVehicle(); });
}

REFLECT(DrivingJobScreen, JobScreen)
{
    type.Field("repairingShow", &DrivingJobScreen::_repairingShow);
    type.Field("repairingHide", &DrivingJobScreen::_repairingHide);
    type.Field("repairSimplePrice", &DrivingJobScreen::_repairSimplePrice);
    type.Field("repairDiscountPrice", &DrivingJobScreen::_repairDiscountPrice);
    type.Field("repairSimpleButton", &DrivingJobScreen::_repairSimpleButton);
    type.Field("repairDiscountButton", &DrivingJobScreen::_repairDiscountButton);
}

} // namespace game
