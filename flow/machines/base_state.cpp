/*
 * Stamps the times and the active flag of a state before raising the prepare event and then the
 * main one, so listeners already read the new values.
 */
#include "flow/machines/base_state.h"

namespace game
{

void BaseState::OnEnterState()
{
    _stateEnterTime = _clock.time();
    _stateEnterTimeUnscaled = _clock.unscaledTime();
    _isActive = true;
    OnEnterPrepareStateEvent.Raise();
    OnEnterStateEvent.Raise();
}

void BaseState::OnExitState()
{
    _stateDuration = _clock.time() - _stateEnterTime;
    _stateDurationUnscaled = _clock.unscaledTime() - _stateEnterTimeUnscaled;
    _isActive = false;
    OnExitPrepareStateEvent.Raise();
    OnExitStateEvent.Raise();
}

} // namespace game
