#pragma once

#include "core/names.h"
#include "platform/base/math.h"

#include <vector>

namespace game
{

/// How much a route turns, and how far away.
struct TurnPrediction
{
    float Distance = 0;
    /// Degrees, of all turns together.
    float Angle = 0;
};

/// A route, and how far somebody has followed it.
class CarDriverWaypoints
{
public:
    std::vector<Vector3> Waypoints;
    int Index = 0;
    bool IsLooped = false;

    void SetWaypoints(std::vector<Vector3> waypoints, bool looped);
    /// Within it a waypoint counts as passed.
    void SetSwitchingDistance(float distance) { _switchingDistance = distance; }

    bool HasWaypoints() const { return !Waypoints.empty(); }
    bool HasNextWaypoint() const { return IsLooped || Index + 1 < int(Waypoints.size()); }
    Vector3 CurrentWaypoint() const { return Waypoints[std::size_t(Index)]; }
    Vector3 LastWaypoint() const { return Waypoints.back(); }

    void Update(Vector3 follower);
    /// Where to steer: so far ahead on the way, which brings back who has left it, at most at the current waypoint.
    Vector3 PointAhead(Vector3 follower, float distance) const;
    /// Of the part of the way on which he is; none before the first waypoint.
    Vector3 Direction() const;
    /// Looks ahead until the turns add up to the angle or the way to the distance.
    TurnPrediction GetTurnPrediction(Vector3 follower, Vector3 direction, float turnsSearchingDistance,
                                     float cautiousAngle) const;

private:
    float _switchingDistance = 0;
};

} // namespace game
