/*
 * Times the calls of a shift by the game clock: Restart notes the present time and picks a delay,
 * against which the wait is measured.
 */
#include "jobs/driving/call_schedule.h"

#include "platform/game.h"

#include <algorithm>

namespace game
{
namespace
{

/// Seconds until the first call of a shift.
constexpr float FirstCallDelay = 0.5f;

} // namespace

void CallSchedule::BeginShift()
{
    _rejectCount = 0;
    _isFirstOrderCreated = false;
}

void CallSchedule::Restart(Game& game, LevelType job, MinMaxValue delay, float extraRejectDelay)
{
    _lastTime = game.clock().time();
    // The first refusal adds nothing: with 5 extra seconds, one refusal adds 0 and three add 10.
    if (MasteringHandler::GetConfig(job)->autoOrder && !_isFirstOrderCreated)
        _delay = FirstCallDelay;
    else
        _delay = delay.Random(game.random()) + extraRejectDelay * float(std::max(1, _rejectCount) - 1);
}

float CallSchedule::Waited(Game& game) const { return game.clock().time() - _lastTime; }

} // namespace game
