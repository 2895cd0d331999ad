#include "vehicles/ai/car_driver_waypoints.h"

#include <algorithm>
#include <cmath>

namespace game
{

namespace
{

/// Metres before and behind an obstacle where a detour runs straight past it, and behind it where the route goes on.
constexpr float BesideObstacle = 2.5f;
constexpr float LengthOfDetour = 13;
/// Metres to the side within which a waypoint lies in the lane of the obstacle.
constexpr float SameLane = 2;
/// Metres before a corner of it at which a driver turns to the next one.
constexpr float CornerOfDetour = 1.5f;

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
    _detourEnd = 0;
}

void CarDriverWaypoints::Update(Vector3 follower)
{
    if (!HasWaypoints() || !HasNextWaypoint())
        return;
    // Who cuts the corners of a detour hits the obstacle.
    const bool isPassed = IsOnDetour() ? Dot(CurrentWaypoint() - follower, _detourDirection) < CornerOfDetour
                                       : Distance(follower, CurrentWaypoint()) <= _switchingDistance;
    if (isPassed)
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

void CarDriverWaypoints::GoRound(Vector3 obstacle, Vector3 ahead, float aside)
{
    const Vector3 left = Cross(ahead, Vector3::Up);
    const auto isBesideDetour = [&](Vector3 waypoint) {
        const Vector3 way = waypoint - obstacle;
        return Dot(way, ahead) < LengthOfDetour && std::fabs(Dot(way, left)) < SameLane;
    };
    while (HasNextWaypoint() && Index + 1 < int(Waypoints.size()) && isBesideDetour(CurrentWaypoint()))
        ++Index;
    const Vector3 beside = obstacle + left * aside;
    const Vector3 detour[] = {beside - ahead * BesideObstacle, beside + ahead * BesideObstacle,
                              obstacle + ahead * LengthOfDetour};
    // Where the route turns off before, he turns at once.
    const int count = Dot(CurrentWaypoint() - obstacle, ahead) < LengthOfDetour ? 2 : 3;
    Waypoints.insert(Waypoints.begin() + Index, detour, detour + count);
    _detourEnd = Index + count;
    _detourDirection = ahead;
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
