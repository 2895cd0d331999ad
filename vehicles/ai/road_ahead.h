#pragma once

#include "core/names.h"
#include "platform/base/math.h"

#include <optional>

namespace platform
{
class Body;
}

namespace game
{

class CarDriverWaypoints;

/// What a driver makes of the others on his way.
struct RoadAhead
{
    /// Metres a second at which he can still stop in time.
    float SafeSpeed = INFINITY;
    /// He is held up by somebody, or by a car that stands in his way.
    bool IsHeldUp = false;
    /// That is, by whoever passes the crossing before him.
    bool IsAtLine = false;
    /// Where on his way who holds him up stands; none for those who move or wait at a crossing, and at a line.
    struct Blocker
    {
        Vector3 position;
        /// Of the way.
        Vector3 ahead;
        /// A car without a driver: nobody waits for it.
        bool isParked = false;
    };
    std::optional<Blocker> Obstacle;

    struct Manner
    {
        /// Gives way to nobody, but runs into nobody either.
        bool insists = false;
        /// Comes no faster to the player on foot than he could stop: he may turn at any moment.
        bool hunts = false;
        /// Otherwise he leaves the next crossing to others until he drives on.
        bool claimsCrossing = true;
    };

    /// Looks along the route as far as the car may need to stop.
    static RoadAhead Look(Body& car, const CarDriverWaypoints& route, int othersMask, const Manner& manner);

    /// Whether the car can pass an obstacle so far to the left and come back before it: nobody is there, and who comes
    /// towards it is far enough away.
    static bool IsFreeRound(const Body& car, const Blocker& obstacle, float aside, int othersMask);
};

} // namespace game
