#include "vehicles/ai/car_driver_waypoints.h"

#include <algorithm>
#include <cmath>

namespace game
{

namespace
{

float TurnBetween(Vector3 before, Vector3 after)
{
    return std::fabs(SignedAngle(Normalized(before), Normalized(after), Vector3::Up));
}

} // namespace

void CarDriverWaypoints::SetWaypoints(std::vector<Vector3> waypoints, bool looped)
{
    Waypoints = std::move(waypoints);
    IsLooped = looped;
    Index = 0;
}

void CarDriverWaypoints::Update(Vector3 follower)
{
    if (HasWaypoints() && HasNextWaypoint() && Distance(follower, CurrentWaypoint()) <= _switchingDistance)
        Index = (Index + 1) % int(Waypoints.size());
}

Vector3 CarDriverWaypoints::PointAhead(Vector3 follower, float distance) const
{
    if (Index == 0)
        return CurrentWaypoint();
    const Vector3 begin = Waypoints[std::size_t(Index - 1)];
    const Vector3 leg = CurrentWaypoint() - begin;
    const float length = Length(leg);
    const float along = length > 0 ? Dot(follower - begin, leg) / length + distance : 0;
    return along >= length ? CurrentWaypoint() : begin + leg * (std::max(along, 0.0f) / length);
}

Vector3 CarDriverWaypoints::Direction() const
{
    return Index == 0 ? Vector3::Zero : Normalized(Flat(CurrentWaypoint() - Waypoints[std::size_t(Index - 1)]));
}

TurnPrediction CarDriverWaypoints::GetTurnPrediction(Vector3 follower, Vector3 direction, float turnsSearchingDistance,
                                                     float cautiousAngle) const
{
    Vector3 leg = CurrentWaypoint() - follower;
    TurnPrediction prediction{.Distance = Length(leg), .Angle = TurnBetween(direction, leg)};
    for (std::size_t i = std::size_t(Index);
         prediction.Angle < cautiousAngle && prediction.Distance < turnsSearchingDistance && i + 1 < Waypoints.size();
         ++i)
    {
        const Vector3 next = Waypoints[i + 1] - Waypoints[i];
        prediction.Angle += TurnBetween(leg, next);
        prediction.Distance += Length(next);
        leg = next;
    }
    return prediction;
}

} // namespace game
