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
class DriverSettings;

/// What a driver makes of the others on his way.
struct RoadAhead
{
    /// Metres a second at which he can still stop in time.
    float SafeSpeed = INFINITY;
    /// He is held up by somebody, or by a car that stands in his way.
    bool IsHeldUp = false;
    /// That is, by whoever passes the crossing before him.
    bool IsAtLine = false;
    /// Who stands in his way.
    struct Blocker
    {
        /// On the way, beside the middle of it.
        Vector3 position;
        /// Of the way.
        Vector3 ahead;
        /// Metres across the way from there to its edges.
        float left = 0;
        float right = 0;
        /// Of its object.
        int id = 0;
        /// A car without a driver: nobody waits for it.
        bool isParked = false;
        /// Somebody drives it the same way.
        bool isInQueue = false;
        /// The car can't steer past without backing out first.
        bool isTooClose = false;
        /// It has come to a crossing and waits there, or has not got across.
        bool isAtCrossing = false;
    };
    /// None for those who move, and at a line.
    std::optional<Blocker> Obstacle;

    /// What he is about to do.
    struct Intent
    {
        /// Gives way to nobody, but runs into nobody either.
        bool insists = false;
        /// Otherwise he leaves the next crossing to others until he drives on.
        bool claimsCrossing = true;
        /// It is his turn: people who would step into his way wait.
        bool asksPeople = false;
        /// Metres to the left of the route at which he drives.
        float aside = 0;
    };

    /// Looks along the route as far as the car may need to stop.
    static RoadAhead Look(const Body& car, const CarDriverWaypoints& route, const DriverSettings& settings,
                          const Intent& intent);
};

} // namespace game
