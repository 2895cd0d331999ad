/*
 * Declares the machine that tracks how the law sees the player, together with the state objects it
 * drives. Callers use the short methods of GameMachine, each of which fires one trigger; the
 * machine's configuration decides whether that switches the state, calls a method of the current
 * state or is ignored. Other code follows the game by subscribing to the events of the state
 * objects. The wanted state adds a level and two zones, arrest and vanish, which share the same
 * enter and exit logic.
 */
#pragma once

#include "flow/machines/base_state.h"
#include "platform/base/state_machine.h"

namespace platform
{
class Game;
}

namespace game
{

namespace GameStates
{

// Sits in a namespace of its own because the player machine has another ExplorationState directly
// in game.
class ExplorationState : public BaseState
{
public:
    using BaseState::BaseState;
    /// The game came back from an escape.
    Event<> OnVanishedEvent;
    // Called on entry by the Vanish trigger only.
    void OnVanished() { OnVanishedEvent.Raise(); }
};

} // namespace GameStates

// Adds nothing to the base, but its own type and events let others follow arrests apart from
// deaths.
class ArrestedState : public BaseState
{
public:
    using BaseState::BaseState;
};

class KilledState : public BaseState
{
public:
    using BaseState::BaseState;
};

/// The police are after the player: how hard, and how close either side is to its end.
class WantedState : public BaseState
{
public:
    // The level stays within these bounds while the state is active; outside it is 0, which lies
    // below the minimum on purpose of telling the two apart.
    static constexpr int MinLevel = 1;
    static constexpr int MaxLevel = 5;

    using BaseState::BaseState;
    void OnEnterState() override;
    void OnExitState() override;

    // The four zone methods differ only in the zone and events they hand over. The two zones are
    // independent, so both can be active at once.
    void OnEnterArrestZone() { Enter(_arrest, OnEnterArrestZoneEvent, OnArrestPercentUpdatedEvent); }
    void OnExitArrestZone() { Exit(_arrest, OnExitArrestZoneEvent, OnArrestPercentUpdatedEvent); }
    void OnEnterVanishZone() { Enter(_vanish, OnEnterVanishZoneEvent, OnVanishPercentUpdatedEvent); }
    void OnExitVanishZone() { Exit(_vanish, OnExitVanishZoneEvent, OnVanishPercentUpdatedEvent); }
    /// A step beyond the lowest or highest level is dropped whole.
    void OnLevelIncremented(int value);
    // Stores the value as given, without clamping, and then raises the event.
    void OnArrestPercentUpdated(float value);
    void OnVanishPercentUpdated(float value);
    /// Time that the player spent paused does not count.
    void IncrementArrestEnterTime(float delta) { _arrest.enterTime += delta; }

    /// 0 while nobody is after the player.
    int level() const { return _level; }
    /// Of the last escape that is over.
    int lastLevel() const { return _lastLevel; }
    /// 0 to 1, as the pursuit says.
    float arrestPercent() const { return _arrest.percent; }
    float vanishPercent() const { return _vanish.percent; }
    // The percentage alone does not tell whether a zone is active, as it is 0 right after entering
    // too.
    bool isArrestActive() const { return _arrest.active; }
    bool isVanishActive() const { return _vanish.active; }
    // Game time of the last entry; it remains after leaving the zone and goes back to 0 when the
    // escape ends.
    float arrestEnterTime() const { return _arrest.enterTime; }
    float vanishEnterTime() const { return _vanish.enterTime; }

    Event<> OnEnterArrestZoneEvent;
    Event<> OnExitArrestZoneEvent;
    Event<> OnEnterVanishZoneEvent;
    Event<> OnExitVanishZoneEvent;
    Event<int> OnLevelUpdated;
    Event<float> OnArrestPercentUpdatedEvent;
    Event<float> OnVanishPercentUpdatedEvent;

private:
    // Progress towards one end of the escape. The order of the fields matters, as Enter fills them
    // by position.
    struct Zone
    {
        bool active = false;
        float percent = 0;
        float enterTime = 0;
    };
    // Does nothing when the zone is already active, and Exit does nothing when it is not, so enter
    // and leave events alternate within an escape.
    void Enter(Zone& zone, Event<>& entered, Event<float>& updated);
    void Exit(Zone& zone, Event<>& left, Event<float>& updated);

    int _level = 0;
    // Written on leaving the state only, so during an escape it still holds the level of the one
    // before.
    int _lastLevel = 0;
    Zone _arrest;
    Zone _vanish;
};

/// The game as the law sees the player: free, wanted, arrested or dead.
class GameMachine
{
public:
    // Internal triggers such as ArrestPercentUpdate stand beside those that switch states; the
    // configuration tells them apart.
    ENUMERATION_IN_CLASS(GameState, Init, Exploration, Escaping, Arrested, Killed)
    ENUMERATION_IN_CLASS(GameTrigger, Start, Wanted, EnterArrestZone, LeaveArrestZone, EnterVanishZone, LeaveVanishZone,
                         WantedLevelIncrement, ArrestPercentUpdate, VanishPercentUpdate, Vanish, Arrest, Kill, Heal,
                         Release)

    explicit GameMachine(Game& game);

    void Start() { _stateMachine.Fire(GameTrigger::Start); }
    void Wanted() { _stateMachine.Fire(GameTrigger::Wanted); }
    // The value travels with the trigger to OnLevelIncremented, and only while escaping; when
    // arrested or killed the trigger is ignored.
    void IncrementWantedLevel(int value) { _stateMachine.Fire(GameTrigger::WantedLevelIncrement, value); }
    void EnterArrestZone() { _stateMachine.Fire(GameTrigger::EnterArrestZone); }
    void LeaveArrestZone() { _stateMachine.Fire(GameTrigger::LeaveArrestZone); }
    void EnterVanishZone() { _stateMachine.Fire(GameTrigger::EnterVanishZone); }
    void LeaveVanishZone() { _stateMachine.Fire(GameTrigger::LeaveVanishZone); }
    void UpdateArrestPercent(float value) { _stateMachine.Fire(GameTrigger::ArrestPercentUpdate, value); }
    void UpdateVanishPercent(float value) { _stateMachine.Fire(GameTrigger::VanishPercentUpdate, value); }
    void Arrest() { _stateMachine.Fire(GameTrigger::Arrest); }
    void Vanish() { _stateMachine.Fire(GameTrigger::Vanish); }
    void Kill() { _stateMachine.Fire(GameTrigger::Kill); }
    void Heal() { _stateMachine.Fire(GameTrigger::Heal); }
    void Release() { _stateMachine.Fire(GameTrigger::Release); }

    // References to members: they stay valid as long as the machine does, and subscribers should
    // not outlive it.
    GameStates::ExplorationState& explorationState() { return _explorationState; }
    WantedState& wantedState() { return _wantedState; }
    KilledState& killedState() { return _killedState; }
    ArrestedState& arrestedState() { return _arrestedState; }

private:
    // Its configuration is given the state objects below by reference, as states cannot be copied.
    StateMachine<GameState, GameTrigger> _stateMachine;
    GameStates::ExplorationState _explorationState;
    WantedState _wantedState;
    KilledState _killedState;
    ArrestedState _arrestedState;
};

} // namespace game
