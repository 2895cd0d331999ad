/*
 * Declares a relay between the observers of kills and stunts and whoever wants to hear of them
 * once they are counted.
 */
#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace game
{

class PaycheckHandler;
class PlayerKillsObserver;
class PlayerProvider;
class PlayerVehicleStuntsObserver;
struct PlayerKillEvent;
struct StuntData;

/// Counts what the player has done in his life.
class PlayerLifetimeObserver
{
public:
    // The provider is kept as a reference and has to outlive this object.
    explicit PlayerLifetimeObserver(PlayerProvider& playerProvider) : _playerProvider(playerProvider) {}
    void Init(PaycheckHandler& paycheckHandler, PlayerVehicleStuntsObserver& stuntsObserver,
              PlayerKillsObserver& killsObserver);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    // Raised for each kill that the kills observer reports, after it has been counted.
    Event<const PlayerKillEvent&> OnKillEvent;
    /// Only stunts that are worth something.
    Event<const StuntData&> OnStuntEvent;

private:
    void OnKill(const PlayerKillEvent& kill);
    void OnStuntComplete(const StuntData& stunt);

    PlayerProvider& _playerProvider;
    // This and the two observers below are borrowed and stay null until Init.
    PaycheckHandler* _paycheckHandler = nullptr;
    PlayerVehicleStuntsObserver* _stuntsObserver = nullptr;
    PlayerKillsObserver* _killsObserver = nullptr;
    // Holds the subscriptions to both sources, so one Clear ends them together.
    Subscriptions _listeners;
};

} // namespace game
