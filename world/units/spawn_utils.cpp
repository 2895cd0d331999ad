#include "world/units/spawn_utils.h"

#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/scene/layers.h"
#include "world/paths/path_handler.h"
#include "world/units/view.h"

#include <algorithm>
#include <array>

namespace game
{

namespace
{

/// Metres from which nobody notices that somebody or a car appears: the finest picture draws none so far away. Not asked
/// of the camera, or the city would be another one at each quality.
constexpr float PersonSight = 180;
constexpr float CarSight = 257;
/// Of what must be hidden, seen from the one side of a head and from the other (m).
constexpr float SeenHeights[] = {0.9f, 1.7f};
constexpr float HalfPerson = 0.5f;
constexpr float HalfCar = 2.2f;
constexpr float HalfHead = 0.3f;
/// What must be free around a new vehicle (m).
constexpr float VehicleRoom = 3;
constexpr float HalfParkedCar = 0.9f;
/// What is no higher lies under a car (m).
constexpr float Kerb = 0.3f;
/// Degrees to each side of the player's back.
constexpr float BehindRange = 90;
/// Metres between the place beside a vehicle and the ground on which somebody can stand.
constexpr float StandError = 5;
/// Between the vehicle and who has got out.
constexpr float Clearance = 1.5f;
/// From the middle of the vehicle to where somebody stands before or behind it.
constexpr float Beyond = 5;

/// Metres from the vehicle's body.
float Away(const Object& vehicle, Vector3 place)
{
    float nearest = INFINITY;
    for (const Handle<Collider>& part : vehicle.FindAllDown<Collider>())
    {
        if (!part->trigger())
            nearest = std::min(nearest, Length(Flat(part->ClosestPoint(place + Vector3::Up * 0.5f) - place)));
    }
    return nearest;
}

/// Whether a new vehicle there would touch any of them.
bool Touches(Game& game, Vector3 place, int layers)
{
    std::array<Collider*, 1> other;
    return game.physics().OverlapSphere(place, VehicleRoom, layers, other) > 0;
}

/// Whether a car of usual length that stands there, with its middle at that height, would.
bool Touches(Game& game, Vector3 place, Quaternion rotation, int layers)
{
    std::array<Collider*, 1> other;
    return std::ranges::any_of(std::array{-1.3f, 0.0f, 1.3f}, [&](float ahead) {
        return game.physics().OverlapSphere(place + rotation * Vector3{0, 0, ahead}, HalfParkedCar, layers, other) > 0;
    });
}

/// Whether anything else is near enough to the vehicle to hold it on this ground.
bool IsHeld(const Object& vehicle, Vector3 ground)
{
    constexpr float Reach = 1.5f;
    constexpr float HalfLength = 2.5f;
    Game& game = vehicle.game();
    const Vector3 middle = ground + Vector3::Up * (Reach + Kerb);
    const Vector3 ahead = Normalized(Flat(vehicle.forward())) * HalfLength;
    const Body* const body = vehicle.Find<Body>().get();
    std::array<Collider*, 32> near;
    return std::ranges::any_of(std::array{-ahead, Vector3::Zero, ahead}, [&](Vector3 part) {
        const int count = game.physics().OverlapSphere(middle + part, Reach, game.layers().rayMask(), near);
        return std::ranges::any_of(std::span(near).first(std::size_t(count)),
                                   [&](const Collider* other) { return other->body() != body; });
    });
}

} // namespace

SpawnPoint SpawnUtils::GetSpawnPosition(const Object& mover, float angleRange, float fov, float normalSpawnDistance,
                                        float frontSpawnDistance, bool findOnlyBackwardPoint)
{
    Random& random = mover.game().random();
    float angle = random.Float(-angleRange, angleRange);
    if (findOnlyBackwardPoint)
        angle = random.Float(180 - angleRange, 180 + angleRange);
    const bool inFront = std::fabs(angle) <= fov;
    const Vector3 direction = AngleAxis(mover.eulerAngles().y + angle, Vector3::Up) * Vector3::Forward;
    Vector3 place = mover.position() + direction * (inFront ? frontSpawnDistance : normalSpawnDistance);
    if (const RayHit ground = mover.game().physics().Ray(place + Vector3::Up, {0, -1, 0}, 50))
        place = ground.point + Vector3{0, 0.1f, 0};
    return {inFront, place, angle};
}

std::optional<Vector3> SpawnUtils::GetPlaceBehind(const Object& camera, const PathHandler& paths, float distance,
                                                  float maxErrorShare)
{
    const SpawnPoint point = GetSpawnPosition(camera, BehindRange, BehindRange, distance, distance, true);
    Vector3 place;
    if (!paths.GetNearestPedestrianPosition(point.Position, place, distance * maxErrorShare))
        return {};
    return place;
}

Vector3 SpawnUtils::GetPlaceBeside(const Object& vehicle, const PathHandler& paths, Vector3 door)
{
    // In a narrow place only the other side, the front or the back is free.
    const Vector3 middle = vehicle.position();
    const Vector3 ahead = vehicle.forward() * Beyond;
    Vector3 best = door;
    float most = 0;
    for (const Vector3 wish : {door, middle * 2 - door, middle - ahead, middle + ahead})
    {
        Vector3 ground;
        if (!paths.GetNearestPedestrianPosition(wish, ground, StandError))
            continue;
        const float away = Away(vehicle, ground);
        if (away >= Clearance)
            return ground;
        if (away > most)
            best = ground;
        most = std::max(most, away);
    }
    return best;
}

std::optional<FreePlace> SpawnUtils::GetWayOut(const Object& vehicle, const PathHandler& paths)
{
    // Metres: to the road, from there to a free place, between two places that are tried, and how far each may be off.
    constexpr float MostToRoad = 30;
    constexpr float MostAlong = 15;
    constexpr float CarLength = 5;
    constexpr float Error = 1;

    Game& game = vehicle.game();
    Vector3 road;
    if (!paths.GetNearestVehiclePosition(vehicle.position(), road, MostToRoad))
        return {};
    if (Length(Flat(road - vehicle.position())) < Error && !IsHeld(vehicle, road))
        return {};
    const bool isRoad = PathHandler::IsRoad(game, road, Error);
    // Turned it looks to where the roads are: on a pier nobody could turn round.
    const Vector3 roads = paths.GetNearestRoadNode(road).value_or(road) - road;
    for (const float turned : {0.0f, Dot(vehicle.right(), roads) < 0 ? -90.0f : 90.0f})
    {
        const Quaternion heading = FromEuler({0, vehicle.eulerAngles().y + turned, 0});
        for (float away = 0; away <= MostAlong; away += CarLength)
        {
            for (float turn = 0; turn < 360; turn += 45)
            {
                const Vector3 wish = road + heading * AngleAxis(turn, Vector3::Up) * Vector3::Forward * away;
                Vector3 place;
                if (paths.GetNearestVehiclePosition(wish, place, Error) &&
                    PathHandler::IsRoad(game, place, Error) == isRoad && CanDriveOff(game, place, heading))
                    return FreePlace{place, heading};
            }
        }
    }
    return {};
}

bool SpawnUtils::CanDriveOff(Game& game, Vector3 ground, Quaternion heading)
{
    /// Ahead or back (m).
    constexpr float Start = 2.5f;
    const Vector3 middle = ground + Vector3::Up * (HalfParkedCar + Kerb);
    const auto isFree = [&](float ahead) {
        return !Touches(game, middle + heading * Vector3{0, 0, ahead}, heading, game.layers().rayMask());
    };
    return isFree(0) && (isFree(Start) || isFree(-Start));
}

bool SpawnUtils::IsInSight(const Object& camera, Vector3 place, float fov, UnitCategory category)
{
    Game& game = camera.game();
    const bool isCar = category == UnitCategory::Car;
    const Vector3 eyes = camera.position();
    const Vector3 way = place - eyes;
    if (Length(way) > (isCar ? CarSight : PersonSight) || !View::IsFacingInAngle(eyes, camera.forward(), place, fov))
        return false;
    const int mask = game.layers().rayMask() & ~game.layers().Mask({"Vehicles", "BodyParts"});
    const Vector3 right = Normalized(Cross(Vector3::Up, way));
    const float halfWidth = isCar ? HalfCar : HalfPerson;
    for (const float side : {0.0f, -1.0f, 1.0f})
    {
        for (const float height : SeenHeights)
        {
            const Vector3 seen = place + right * (side * halfWidth) + Vector3{0, height, 0};
            if (!View::IsViewBlocked(game.physics(), eyes + right * (side * HalfHead), seen, mask))
                return true;
        }
    }
    return false;
}

bool SpawnUtils::IsTaken(Game& game, Vector3 place) { return Touches(game, place, game.layers().Mask({"Vehicles"})); }

bool SpawnUtils::IsTaken(Game& game, Vector3 place, Quaternion rotation)
{
    return Touches(game, place, rotation, game.layers().Mask({"Vehicles"}));
}

bool SpawnUtils::IsEmpty(Game& game, Vector3 place)
{
    return !Touches(game, place, game.layers().Mask({"Vehicles", "BodyParts"}));
}

} // namespace game
