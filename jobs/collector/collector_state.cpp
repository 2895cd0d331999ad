/*
 * Keeps the start, count and end of one run and raises an event after each accepted step; steps
 * that come out of order are dropped.
 */
#include "jobs/collector/collector_state.h"

#include <algorithm>

namespace game
{

void CollectorState::OnEnterState()
{
    _startData.reset();
    _finishData.reset();
    _collectedCount = 0;
    BaseState::OnEnterState();
}

float CollectorState::RemainingTime() const
{
    return _startData ? std::max(_startData->TimeLimit - (_clock.time() - _startData->StartTime), 0.0f) : 0;
}

void CollectorState::OnStartCollecting(const CollectorStartData& data)
{
    if (_startData || _finishData)
        return;
    _startData = data;
    OnStartCollectingEvent.Raise(data);
}

void CollectorState::OnCollect(const CollectorCollectData& data)
{
    if (!IsCollectingActive() || IsAllCollected() || RemainingTime() <= 0)
        return;
    // Moving the start forward lengthens the remaining time: with limit 120, start 50 and clock
    // 100, 70 seconds remain; a bonus of 3 makes them 73.
    _startData->StartTime += data.BonusTime;
    _collectedCount = std::min(_collectedCount + data.Delta, _startData->CurrentMaximum);
    OnCollectEvent.Raise(data);
}

void CollectorState::OnFinishCollecting(const CollectorFinishData& data)
{
    if (!IsCollectingActive())
        return;
    _finishData = data;
    OnFinishCollectingEvent.Raise(data);
}

} // namespace game
