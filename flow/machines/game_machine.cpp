/*
 * Implements the wanted state and wires the machine that moves the game between exploring,
 * escaping, being arrested and being killed. While escaping, most triggers are internal: they call
 * a method of the wanted state, which updates its level or zones and raises events, without
 * leaving the state. Other triggers switch states and run the exit and entry methods. Values are
 * stored before their events are raised, so listeners can read them back.
 */
#include "flow/machines/game_machine.h"

#include "platform/game.h"

namespace game
{

void WantedState::OnEnterState()
{
    // Set before the base raises the entry events, so their listeners see level 1 and not the 0 of
    // the time before.
    _level = MinLevel;
    BaseState::OnEnterState();
    OnLevelUpdated.Raise(_level);
}

void WantedState::OnExitState()
{
    // Kept before the level is cleared. Leaving at level 3 makes lastLevel 3 and level 0, which
    // the exit listeners then find.
    _lastLevel = _level;
    _level = 0;
    // Both zones are reset without raising their leave events; whoever follows a zone must listen
    // to the state's exit as well.
    _arrest = {};
    _vanish = {};
    BaseState::OnExitState();
    OnLevelUpdated.Raise(_level);
}

void WantedState::OnLevelIncremented(int value)
{
    // At level 4, a value of 2 gives 6 and the level stays 4, without an event; a value of 1 gives
    // 5 and is taken.
    const int level = _level + value;
    if (level < MinLevel || level > MaxLevel)
        return;
    _level = level;
    OnLevelUpdated.Raise(_level);
}

void WantedState::Enter(Zone& zone, Event<>& entered, Event<float>& updated)
{
    // Entering twice keeps the first enterTime and raises nothing.
    if (zone.active)
        return;
    // Active, percent 0, entered now. The percent event follows so that displays start from 0.
    zone = {true, 0, _clock.time()};
    entered.Raise();
    updated.Raise(0);
}

void WantedState::Exit(Zone& zone, Event<>& left, Event<float>& updated)
{
    if (!zone.active)
        return;
    zone.percent = 0;
    zone.active = false;
    left.Raise();
    updated.Raise(0);
}

void WantedState::OnArrestPercentUpdated(float value)
{
    _arrest.percent = value;
    OnArrestPercentUpdatedEvent.Raise(value);
}

void WantedState::OnVanishPercentUpdated(float value)
{
    _vanish.percent = value;
    OnVanishPercentUpdatedEvent.Raise(value);
}

GameMachine::GameMachine(Game& game)
    : _stateMachine("The game machine", GameState::Init, game.log()), _explorationState(game.clock()),
      _wantedState(game.clock()), _killedState(game.clock()), _arrestedState(game.clock())
{
    using State = GameState;
    using Trigger = GameTrigger;

    _stateMachine.Configure(State::Init).Permit(Trigger::Start, State::Exploration);

    // OnVanished runs only when the state is entered by Vanish, in addition to the usual entry
    // method. A return by Heal or Release does not raise it.
    _stateMachine.Configure(State::Exploration)
        .OnEntry(_explorationState, &BaseState::OnEnterState)
        .OnEntryFrom(Trigger::Vanish, _explorationState, &GameStates::ExplorationState::OnVanished)
        .OnExit(_explorationState, &BaseState::OnExitState)
        .Permit(Trigger::Wanted, State::Escaping)
        .Permit(Trigger::Kill, State::Killed);

    // The pointers name BaseState's virtual methods, so the calls reach the overrides of
    // WantedState.
    _stateMachine.Configure(State::Escaping)
        .OnEntry(_wantedState, &BaseState::OnEnterState)
        .OnExit(_wantedState, &BaseState::OnExitState)
        .Internal(Trigger::EnterArrestZone, _wantedState, &WantedState::OnEnterArrestZone)
        .Internal(Trigger::LeaveArrestZone, _wantedState, &WantedState::OnExitArrestZone)
        .Internal(Trigger::WantedLevelIncrement, _wantedState, &WantedState::OnLevelIncremented)
        .Internal(Trigger::ArrestPercentUpdate, _wantedState, &WantedState::OnArrestPercentUpdated)
        .Internal(Trigger::EnterVanishZone, _wantedState, &WantedState::OnEnterVanishZone)
        .Internal(Trigger::LeaveVanishZone, _wantedState, &WantedState::OnExitVanishZone)
        .Internal(Trigger::VanishPercentUpdate, _wantedState, &WantedState::OnVanishPercentUpdated)
        .Permit(Trigger::Vanish, State::Exploration)
        .Permit(Trigger::Arrest, State::Arrested)
        .Permit(Trigger::Kill, State::Killed);

    // An arrested player cannot be wanted again or killed: these triggers are dropped, and Release
    // is the way out.
    _stateMachine.Configure(State::Arrested)
        .OnEntry(_arrestedState, &BaseState::OnEnterState)
        .OnExit(_arrestedState, &BaseState::OnExitState)
        .Ignore(Trigger::Wanted)
        .Ignore(Trigger::WantedLevelIncrement)
        .Ignore(Trigger::Vanish)
        .Ignore(Trigger::Kill)
        .Permit(Trigger::Release, State::Exploration);

    // Mirrors the arrested state, with Arrest ignored in place of Kill and Heal as the way out.
    _stateMachine.Configure(State::Killed)
        .OnEntry(_killedState, &BaseState::OnEnterState)
        .OnExit(_killedState, &BaseState::OnExitState)
        .Ignore(Trigger::Wanted)
        .Ignore(Trigger::WantedLevelIncrement)
        .Ignore(Trigger::Vanish)
        .Ignore(Trigger::Arrest)
        .Permit(Trigger::Heal, State::Exploration);
}

} // namespace game
