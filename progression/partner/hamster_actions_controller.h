#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <cstdint>

namespace game
{

class AdvertsProvider;
class GameMachine;
class HamsterProvider;
class IMissionChain;
class IRoleVictim;
class MiniGameMachine;
class PaycheckHandler;
class PlayerHandler;
class RegistrationProvider;
class VictimsHandler;

struct HamsterActionSources
{
    IMissionChain& missionsHandler;
    const PlayerHandler& playerHandler;
    VictimsHandler& victimsHandler;
    GameMachine& gameMachine;
    PaycheckHandler& paycheckHandler;
    AdvertsProvider& advertsProvider;
    MiniGameMachine& miniGameMachine;
};

/// Tells the partner of what the player does in the city: one action at a time, with a pause after it.
class HamsterActionsController
{
public:
    /// A beginner is left in peace for a while.
    HamsterActionsController(const Clock& clock, HamsterProvider& hamsterProvider,
                             const RegistrationProvider& registrationProvider, const HamsterActionSources& sources);

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    void RegisterUsefulEvent();

private:
    void OnVictimDetected(IRoleVictim& victim);

    const Clock& _clock;
    HamsterProvider& _hamsterProvider;
    const HamsterActionSources _sources;
    /// Nothing counts before it, unix seconds.
    std::int64_t _lastEventTime = 0;
    Subscriptions _listeners;
};

} // namespace game
