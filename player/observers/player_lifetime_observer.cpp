/*
 * Adds the player's kills and paid stunts to his totals in the provider and passes each on through
 * its own event. Init supplies the two sources before AddListeners subscribes to them.
 */
#include "player/observers/player_lifetime_observer.h"

#include "flow/paycheck_handler.h"
#include "player/observers/player_kills_observer.h"
#include "shop/player_provider.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"

namespace game
{

void PlayerLifetimeObserver::Init(PaycheckHandler& paycheckHandler, PlayerVehicleStuntsObserver& stuntsObserver,
                                  PlayerKillsObserver& killsObserver)
{
    _paycheckHandler = &paycheckHandler;
    _stuntsObserver = &stuntsObserver;
    _killsObserver = &killsObserver;
}

void PlayerLifetimeObserver::AddListeners()
{
    _listeners.Add(_killsObserver->OnKillEvent, this, &PlayerLifetimeObserver::OnKill);
    _listeners.Add(_stuntsObserver->OnCompleteEvent, this, &PlayerLifetimeObserver::OnStuntComplete);
}

void PlayerLifetimeObserver::OnKill(const PlayerKillEvent& kill)
{
    // The provider is told first, so whoever hears the event comes after the count.
    _playerProvider.AddKills(1);
    OnKillEvent.Raise(kill);
}

void PlayerLifetimeObserver::OnStuntComplete(const StuntData& stunt)
{
    // A stunt that pays less than 1 is neither counted nor passed on.
    if (_paycheckHandler->GetStuntPayment(stunt) < 1)
        return;
    _playerProvider.AddStunts(1);
    OnStuntEvent.Raise(stunt);
}

} // namespace game
