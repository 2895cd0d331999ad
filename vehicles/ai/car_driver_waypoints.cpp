#include "vehicles/ai/car_driver_waypoints.h"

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
