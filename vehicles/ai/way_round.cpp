#include "vehicles/ai/way_round.h"

#include "platform/game.h"
#include "vehicles/ai/car_driver_waypoints.h"
#include "vehicles/ai/crossings.h"
#include "vehicles/ai/driver_patience.h"
#include "vehicles/ai/driver_settings.h"
#include "vehicles/ai/road_user.h"
#include "vehicles/ai/typical_car.h"
#include "vehicles/ai/way_ahead.h"
#include "world/paths/path_handler.h"

#include <algorithm>
#include <array>

namespace game
{

namespace
{

/// From the lane on the right to the one on the left (m).
constexpr float LaneWidth = 3.3f;
/// He may pass so far beside the ground on which cars usually drive (m).
constexpr float RoadEdge = 1;

/// From the middle of the way to where a car clears an edge of the obstacle (m).
float Clear(float edge, const DriverManners& manners) { return edge + TypicalCar::HalfWidth + manners.roomToPass; }

/// Whoever is there.
float OnTheLeft(const RoadAhead::Blocker& obstacle, const DriverManners& manners)
{
    return std::max(LaneWidth, Clear(obstacle.left, manners));
}

/// For who stands at the edge of the lane, so that a little more than the car already drives aside is enough.
std::optional<float> FindInLane(const Body& car, const RoadAhead::Blocker& obstacle, float aside,
                                const DriverManners& manners)
{
    /// So far beside its way a car still is in its lane (m).
    constexpr float RoomInLane = 1;
    /// The same to the left on a crossing, where nobody comes towards who may drive.
    constexpr float RoomOnCrossing = 2.2f;

    const float toTheLeft = Clear(obstacle.left, manners);
    const bool isOnCrossing = Crossings::Instance && Crossings::Instance->At(obstacle.position, Crossings::Radius) >= 0;
    if (aside >= 0 && toTheLeft > 0 && aside + toTheLeft < (isOnCrossing ? RoomOnCrossing : RoomInLane))
        return aside + toTheLeft;
    const float toTheRight = Clear(obstacle.right, manners);
    const Vector3 there = obstacle.position + Cross(Vector3::Up, obstacle.ahead) * toTheRight;
    if (aside > 0 || toTheRight <= 0 || toTheRight - aside > RoomInLane ||
        !PathHandler::IsRoad(car.object().game(), there, RoadEdge))
        return {};
    return aside - toTheRight;
}

/// Past it and back onto the route: nobody is there, and who comes towards the car is far enough away. Unless he insists, a
/// crossing behind the obstacle is free, too.
std::optional<float> FindBesideLane(const Body& car, const RoadAhead::Blocker& obstacle, const DriverSettings& settings,
                                    bool insists)
{
    constexpr float LaneRadius = 1;
    /// Metres beyond the obstacle until he has left the other lane, and those that must be free in his own.
    constexpr float WayBack = 14;
    constexpr float ShortWayBack = 6;
    constexpr float Gap = 4.5f;
    constexpr float Room = 14;
    /// Seconds that it takes, and how far he looks for who comes.
    constexpr float PassingTime = 6;
    constexpr float LongestSight = 90;

    Game& game = car.object().game();
    const auto isFree = [&](Vector3 from, float needed, float sight) {
        const RayHit hit = game.physics().SphereCast(from, LaneRadius, obstacle.ahead, sight, settings.giveWayMask());
        if (!hit)
            return true;
        const RoadUser other = RoadUser::Recognise(*hit.collider);
        const float approach = std::max(-Dot(other.velocity, obstacle.ahead), 0.0f);
        return !other.counts() || hit.distance > needed + approach * PassingTime;
    };
    const float way = Dot(obstacle.position - car.object().position(), obstacle.ahead);
    const Vector3 left = Cross(obstacle.ahead, Vector3::Up);
    const auto isFreeAside = [&](float aside, float wayBack) {
        return isFree(obstacle.position - obstacle.ahead * way + left * aside, way + wayBack, LongestSight);
    };
    if (!isFree(obstacle.position + obstacle.ahead * Gap, Room, Room))
        return {};
    // Beside the lane on the right there may be room, too, and there nobody comes towards him.
    const float toTheRight = -std::max(Clear(obstacle.right, *settings.manners), 0.0f);
    const float toTheLeft = OnTheLeft(obstacle, *settings.manners);
    if (-toTheRight < LaneWidth && PathHandler::IsRoad(game, obstacle.position + left * toTheRight, RoadEdge) &&
        isFreeAside(toTheRight, ShortWayBack))
        return toTheRight;
    if ((toTheLeft > LaneWidth && !PathHandler::IsRoad(game, obstacle.position + left * toTheLeft, RoadEdge)) ||
        !isFreeAside(toTheLeft, WayBack))
        return {};
    // Before a crossing he also waits for those who would turn into his way.
    const Handle<Crossings>& crossings = Crossings::Instance;
    for (float beyond = 0; crossings && !insists && beyond < WayBack + Crossings::Radius; beyond += WayAhead::Step)
    {
        const int crossing = crossings->At(obstacle.position + obstacle.ahead * beyond);
        if (crossing >= 0 && !crossings->Enter(crossing, car, obstacle.ahead, obstacle.ahead))
            return {};
    }
    return toTheLeft;
}

/// Whether a car beside its route can come back to it.
bool IsFreeToReturn(const Body& car, const CarDriverWaypoints& route, const DriverSettings& settings)
{
    /// Metres from the car's middle that must be free behind and before it.
    constexpr float Behind = 3;
    constexpr float Ahead = 9;
    const Object& own = car.object();
    const Vector3 direction = route.Index == 0 ? Normalized(Flat(own.forward())) : route.Direction();
    const Vector3 middle = WayAhead::OnRoute(own, route);
    const WayAhead way(own, route, Ahead, 0);
    std::array<Collider*, 64> forms;
    const int count = own.game().physics().OverlapSphere(middle, Ahead, settings.giveWayMask(), forms);
    return std::none_of(forms.begin(), forms.begin() + count, [&](const Collider* form) {
        if (form->body() == &car)
            return false;
        const RoadUser other = RoadUser::Recognise(*form);
        if (!other.counts())
            return false;
        const auto isOn = [&](Vector3 place) {
            return other.IsInWay(place, *settings.manners, other.RoomForStep(*settings.manners));
        };
        return isOn(middle - direction * Behind) || isOn(middle - direction * (Behind / 2)) || isOn(middle) ||
               std::ranges::any_of(way, isOn, &WayAhead::Place::position);
    });
}

} // namespace

bool WayRound::Choose(const Body& car, const CarDriverWaypoints& route, const RoadAhead& road,
                      const DriverSettings& settings, DriverPatience& patience)
{
    /// Cosine of the angle to the way within which he can steer past somebody.
    constexpr float AlignedDot = 0.6f;
    const DriverManners& manners = *settings.manners;
    if (_aside != 0 && IsFreeToReturn(car, route, settings))
        _aside = 0;
    if (!road.Obstacle)
        return false;
    const RoadAhead::Blocker& obstacle = *road.Obstacle;
    const std::optional<float> inLane = settings.insists ? std::nullopt : FindInLane(car, obstacle, _aside, manners);
    if (inLane)
    {
        _aside = *inLane;
        patience.ForgetObstacle();
    }
    if (_aside != 0)
        return false;
    const bool waits = patience.obstacleTime() < manners.shortestStand || patience.blockedTime() < settings.patience;
    if (!obstacle.isParked && waits)
        return false;
    if (settings.insists)
        _aside = OnTheLeft(obstacle, manners);
    else if (!obstacle.isAtCrossing && !obstacle.isTooClose && Dot(car.object().forward(), obstacle.ahead) > AlignedDot)
        _aside = FindBesideLane(car, obstacle, settings, patience.blockedTime() > manners.longestBlock).value_or(0);
    if (_aside == 0)
        return false;
    patience.DriveOn();
    return true;
}

} // namespace game
