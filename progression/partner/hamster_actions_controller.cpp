/*
 * Reports useful actions of the player to the hamster provider, at most one for each cooldown.
 * Victims, exits from states, missions, stunts, rewarded adverts and mini-game orders all meet in
 * RegisterUsefulEvent, which alone decides whether one counts. What falls within the cooldown is
 * dropped, not kept for later.
 */
#include "progression/partner/hamster_actions_controller.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/start/registration_provider.h"
#include "core/time/times.h"
#include "flow/machines/game_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "jobs/mini_game_machine.h"
#include "missions/chain/mission.h"
#include "progression/partner/hamster_provider.h"
#include "world/wanted/victims_handler.h"

namespace game
{

HamsterActionsController::HamsterActionsController(const Clock& clock, HamsterProvider& hamsterProvider,
                                                   const RegistrationProvider& registrationProvider,
                                                   const HamsterActionSources& sources)
    : _clock(clock), _hamsterProvider(hamsterProvider), _sources(sources)
{
    // A first session begins with a pause: the time is set ahead, and nothing counts until it is
    // reached.
    if (registrationProvider.GetSessions() <= RegistrationProvider::FirstSession)
        _lastEventTime =
            Times::UtcNowDateTimeSeconds(clock) + ConfigProvider::config()->HamsterFirstSessionTrackCooldown;
}

void HamsterActionsController::AddListeners()
{
    // The generic lambda accepts events with different arguments, as only the fact that they were
    // raised matters.
    const auto count = [this](auto& event) {
        _listeners.Add(event.Subscribe([this](const auto&...) { RegisterUsefulEvent(); }));
    };
    _listeners.Add(_sources.victimsHandler.OnVictimDetected, this, &HamsterActionsController::OnVictimDetected);
    // Out of prison, back from death, rid of the police.
    count(_sources.gameMachine.arrestedState().OnExitStateEvent);
    count(_sources.gameMachine.killedState().OnExitStateEvent);
    count(_sources.gameMachine.explorationState().OnVanishedEvent);
    count(_sources.missionsHandler.OnCompleteEvent);
    _listeners.Add(
        _sources.paycheckHandler.OnSoftTransactionEvent.Subscribe([this](const std::string& reason, int /*amount*/) {
            // Other payments arrive through the same event and must not count.
            if (reason == "stunt")
                RegisterUsefulEvent();
        }));
    count(_sources.advertsProvider.OnRewardedCompleteEvent);
    count(_sources.miniGameMachine.ambulanceState().OnCompleteOrderEvent);
    count(_sources.miniGameMachine.taxiState().OnCompleteOrderEvent);
    count(_sources.miniGameMachine.hunterState().OnCompleteOrderEvent);
    count(_sources.miniGameMachine.kitchenState().OnCompleteOrderEvent);
}

void HamsterActionsController::OnVictimDetected(IRoleVictim& victim)
{
    const UnitCategory category = victim.GetUnitCategory();
    // Victims of others and of other categories are announced here too, so both the kind and the
    // last attacker are tested.
    if ((category == UnitCategory::Human || category == UnitCategory::Car) &&
        _sources.playerHandler.IsRelatesToPlayer(victim.GetLastAttacker()))
        RegisterUsefulEvent();
}

void HamsterActionsController::RegisterUsefulEvent()
{
    const std::int64_t now = Times::UtcNowDateTimeSeconds(_clock);
    // The field holds the moment from which the next event counts. With a cooldown of 30, an event
    // at 1000 sets it to 1030: one at 1029 is dropped, one at 1030 counts.
    if (now < _lastEventTime)
        return;
    // Moved only by an event that counts, so a run of dropped ones does not prolong the pause.
    _lastEventTime = now + ConfigProvider::config()->HamsterTrackCooldown;
    _hamsterProvider.RegisterEvent();
}

} // namespace game
