#pragma once

#include "vehicles/ai/standstill.h"

namespace platform
{
class Random;
}

namespace game
{

class DriverManners;
struct RoadAhead;

/// For how long others have kept a driver waiting. All times are in seconds.
class DriverPatience
{
public:
    /// Once a frame, before he looks ahead.
    void CountHeldUp(float deltaTime, bool stands, const RoadAhead& road, const DriverManners& manners, Random& random);
    /// And after it.
    void CountBlocked(float deltaTime, Vector3 position, const RoadAhead& road, const DriverManners& manners);

    /// For which he has stood because of others.
    float heldUpTime() const { return _heldUpTime; }
    /// For which somebody has stood in his way.
    float obstacleTime() const { return _obstacleTime; }
    /// Since he last got on.
    float blockedTime() const { return _standstill.time(); }
    /// He gives way no longer.
    bool insists() const { return _insistTime > 0; }

    /// Has a way past who stood in his.
    void ForgetObstacle() { _obstacleTime = 0; }
    /// And drives on at once.
    void DriveOn() { _heldUpTime = _obstacleTime = 0; }
    /// Makes room, and will do so again after a pause.
    void MakeRoom(const DriverManners& manners);

private:
    float _heldUpTime = 0;
    /// Drawn anew each time.
    float _insistsAfter = 0;
    float _insistTime = 0;
    float _obstacleTime = 0;
    Standstill _standstill;
};

} // namespace game
