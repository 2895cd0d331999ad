#pragma once

#include "core/helpers/min_max_value.h"
#include "jobs/levels/mastering_handler.h"

namespace game
{

/// When the calls of a job come in: the first of a shift soon, if the job wants that, and later ones the later the more
/// of them the player has refused in a row. Times are in seconds.
class CallSchedule
{
public:
    void BeginShift();
    void OnCall() { _isFirstOrderCreated = true; }
    void OnReject() { ++_rejectCount; }
    void OnComplete() { _rejectCount = 0; }

    /// Counts anew, until the next call or for the answer to one that has just come.
    void Restart(Game& game, LevelType job, MinMaxValue delay, float extraRejectDelay);
    float Waited(Game& game) const;
    bool IsDue(Game& game) const { return Waited(game) >= _delay; }

private:
    float _lastTime = 0;
    float _delay = 0;
    int _rejectCount = 0;
    bool _isFirstOrderCreated = false;
};

} // namespace game
