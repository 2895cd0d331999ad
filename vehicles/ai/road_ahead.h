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

    /// Looks along the route as far as the car may need to stop. Who insists gives way to nobody, but runs into nobody
    /// either. Who does not claim the next crossing leaves it to others until he drives on.
    static RoadAhead Look(Body& car, const CarDriverWaypoints& route, int othersMask, bool insists,
                          bool claimsCrossing);
};

} // namespace game
