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
    /// He is held up by somebody who will go on by himself.
    bool IsHeldUp = false;
    /// That is, by whoever passes the crossing before him.
    bool IsAtLine = false;
    /// Where who holds him up stands; none for those who move, and at a line.
    std::optional<Vector3> Obstacle;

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
};

} // namespace game
