#pragma once

#include "core/names.h"
#include "vehicles/ai/road_ahead.h"

namespace game
{

class DriverPatience;
class WayRound;

/// Takes a car backwards, away from somebody or out of where it is stuck.
class BackingOut
{
public:
    /// Makes room where nobody gets on, and lets the others go first then.
    void TryMakeRoom(const Body& car, const RoadAhead::Blocker& obstacle, const DriverSettings& settings,
                     DriverPatience& patience, WayRound& wayRound);
    /// Once a frame while he drives forwards.
    bool LetsOthersGo(float deltaTime) { return (_yieldTime -= deltaTime) > 0; }

    /// To both sides in turn, for longer each time. False once that has not helped: the car must be put right.
    bool TryFree(float deltaTime, bool isStuck, const DriverSettings& settings);

    bool isUnderWay() const { return _timeLeft > 0; }
    float steering() const { return _steering; }
    void GoOn(float deltaTime) { _timeLeft -= deltaTime; }
    /// By somebody behind the car.
    void StopIfBlocked(const Body& car, int othersMask);

private:
    float _timeLeft = 0;
    float _steering = 1;
    float _yieldTime = 0;
    float _stuckTime = 0;
    int _attempts = 0;
};

} // namespace game
