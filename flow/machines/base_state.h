#pragma once

#include "core/names.h"
#include "platform/base/clock.h"
#include "platform/base/events.h"

namespace game
{

/// One state of a state machine, as the rest of the game follows it. Machines do not tell their state otherwise: ask
/// `isActive`.
class BaseState
{
public:
    explicit BaseState(const Clock& clock) : _clock(clock) {}
    BaseState(const BaseState&) = delete;
    virtual ~BaseState() = default;

    virtual void OnEnterState();
    virtual void OnExitState();

    /// The prepare events come first, for who must act before the others.
    Event<> OnEnterPrepareStateEvent;
    Event<> OnEnterStateEvent;
    Event<> OnExitPrepareStateEvent;
    Event<> OnExitStateEvent;

    bool isActive() const { return _isActive; }
    /// Game time of the last entry.
    float stateEnterTime() const { return _stateEnterTime; }
    float stateEnterTimeUnscaled() const { return _stateEnterTimeUnscaled; }
    /// Game time of the last stay that is over.
    float stateDuration() const { return _stateDuration; }
    float stateDurationUnscaled() const { return _stateDurationUnscaled; }

protected:
    const Clock& _clock;

private:
    bool _isActive = false;
    float _stateEnterTime = 0;
    float _stateEnterTimeUnscaled = 0;
    float _stateDuration = 0;
    float _stateDurationUnscaled = 0;
};

} // namespace game
