/*
 * Resets the player's input when he is teleported, when an interstitial or rewarded advert starts
 * and when an advert is hidden. Init must come before AddListeners, which uses the stored pointers
 * unchecked.
 */
#include "player/controls/player_input_observer.h"

#include "core/adverts/adverts_provider.h"
#include "flow/player_handler.h"
#include "player/controls/input_manager.h"

namespace game
{

void PlayerInputObserver::Init(PlayerHandler& playerHandler, InputManager& inputManager,
                               AdvertsProvider& advertsProvider)
{
    _player = &playerHandler;
    _input = inputManager;
    _adverts = &advertsProvider;
}

void PlayerInputObserver::AddListeners()
{
    // The callbacks capture this object, so RemoveListeners has to clear them before it goes away.
    _listeners.Add(_player->OnPlayerTeleportedEvent.Subscribe([this](Vector3) { Reset(); }));
    _listeners.Add(_adverts->OnInterstitialStartedEvent.Subscribe([this](const std::string&) { Reset(); }));
    _listeners.Add(_adverts->OnRewardedStartedEvent.Subscribe([this](const std::string&) { Reset(); }));
    _listeners.Add(_adverts->OnAdHiddenEvent.Subscribe([this](const AdEvent&) { Reset(); }));
}

void PlayerInputObserver::Reset()
{
    if (_input)
        _input->ResetInput();
}

} // namespace game
