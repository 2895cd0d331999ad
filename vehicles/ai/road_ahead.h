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

    struct Manner
    {
        /// Gives way to nobody, but runs into nobody either.
        bool insists = false;
        /// Comes no faster to the player on foot than he could stop: he may turn at any moment.
        bool hunts = false;
        /// Otherwise he leaves the next crossing to others until he drives on.
        bool claimsCrossing = true;
        /// It is his turn: people who would step into his way wait.
        bool asksPeople = false;
        /// Metres to the left of the route at which he drives.
        float aside = 0;
    };

    /// Looks along the route as far as the car may need to stop.
    static RoadAhead Look(Body& car, const CarDriverWaypoints& route, int othersMask, const Manner& manner);

    /// The same for who stands at the edge of the lane, so that a little more than the car already drives aside is enough.
    static std::optional<float> FindWayInLane(const Body& car, const Blocker& obstacle, float aside);
    /// How far to the left of its way the car can pass an obstacle and come back before it, or to the right, below 0:
    /// nobody is there, and who comes towards it is far enough away. Unless it insists, a crossing behind the obstacle is
    /// free, too.
    static std::optional<float> FindWayRound(const Body& car, const Blocker& obstacle, int othersMask, bool insists);
    /// Whether a car beside its route can come back to it.
    static bool IsFreeToReturn(const Body& car, const CarDriverWaypoints& route, int othersMask);
    /// Metres to the left that it takes to pass.
    static float WidthOfDetour(const Blocker& obstacle);
    /// Nobody stands where the car would back out to.
    static bool IsFreeBehind(const Body& car, int othersMask);
};

} // namespace game
