#include "player/observers/player_lifetime_observer.h"

#include "flow/paycheck_handler.h"
#include "shop/player_provider.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"

namespace game
{

void PlayerLifetimeObserver::Init(PaycheckHandler& paycheckHandler, PlayerVehicleStuntsObserver& stuntsObserver)
{
    _paycheckHandler = &paycheckHandler;
    _stuntsObserver = &stuntsObserver;
}

void PlayerLifetimeObserver::AddListeners()
{
    _listeners.Add(_stuntsObserver->OnCompleteEvent, this, &PlayerLifetimeObserver::OnStuntComplete);
}

void PlayerLifetimeObserver::OnStuntComplete(const StuntData& stunt)
{
    if (_paycheckHandler->GetStuntPayment(stunt) < 1)
        return;
    _playerProvider.AddStunts(1);
    OnStuntEvent.Raise(stunt);
}

} // namespace game
