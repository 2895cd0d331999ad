/*
 * Guards the steps of a stunt's state: a change is stored before its event is raised, so listeners
 * see the new state and may change it again.
 */
#include "vehicles/stunts/stunt_strategy.h"

namespace game
{

// Also works from Complete or Canceled, without a Reset between.
void StateController::Start()
{
    if (_state == StuntState::Started)
        return;
    _state = StuntState::Started;
    OnStarted.Raise();
}

void StateController::Complete()
{
    if (_state != StuntState::Started)
        return;
    _state = StuntState::Complete;
    OnComplete.Raise();
}

void StateController::Cancel()
{
    if (_state != StuntState::Started)
        return;
    _state = StuntState::Canceled;
    OnCanceled.Raise();
}

void StateController::Reset()
{
    if (_state == StuntState::None)
        return;
    _state = StuntState::None;
    OnReset.Raise();
}

REFLECT_FIELDS(StuntData, Title, Score, Count)

} // namespace game
