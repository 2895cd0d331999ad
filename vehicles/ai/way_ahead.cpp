/*
 * Walks the route leg by leg and sets a place every Step metres, each shifted sideways from where
 * the car is now to where it wants to drive. OnRoute gives the start of the walk.
 */
#include "vehicles/ai/way_ahead.h"

#include "platform/scene/scene.h"
#include "vehicles/ai/car_driver_waypoints.h"

namespace game
{

Vector3 WayAhead::OnRoute(const Object& car, const CarDriverWaypoints& route)
{
    /// Who is farther away drives straight to the next waypoint (m).
    constexpr float Astray = 6;
    const Vector3 left = Cross(route.Direction(), Vector3::Up);
    const float aside = Dot(car.position() - route.CurrentWaypoint(), left);
    return std::fabs(aside) < Astray ? car.position() - left * aside : car.position();
}

WayAhead::WayAhead(const Object& car, const CarDriverWaypoints& route, float length, float aside)
{
    constexpr float ChangeOfLane = 3;
    Vector3 from = OnRoute(car, route);
    const Vector3 start = car.position() - from;
    Vector3 direction = Normalized(Flat(car.forward()));
    float begun = 0;
    float leg = 0;
    std::size_t next = std::size_t(route.Index);
    for (float way = Step; way <= length && _count < _places.size(); way += Step)
    {
        // One step may pass several short legs: after legs of 1 and 4 m, the place at 1.5 m lies
        // 0.5 m into the second.
        while (way > begun + leg)
        {
            from += direction * leg;
            begun += leg;
            const Vector3 ahead = next < route.Waypoints.size() ? Flat(route.Waypoints[next++] - from) : Vector3::Zero;
            leg = Length(ahead);
            // A waypoint on the same spot keeps the last direction. Behind the last one the leg
            // becomes endless, which also ends this loop.
            if (leg > 0.01f)
                direction = ahead / leg;
            else if (next == route.Waypoints.size())
                leg = INFINITY;
        }
        const Vector3 shift = Lerp(start, Cross(direction, Vector3::Up) * aside, Clamp01(way / ChangeOfLane));
        _places[_count++] = {from + direction * (way - begun) + shift, direction, way};
    }
}

} // namespace game
