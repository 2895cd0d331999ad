#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"
#include "world/units/unit_settings.h"

#include <optional>

namespace game
{

class PathHandler;

struct SpawnPoint
{
    bool InFront = false;
    Vector3 Position;
    /// Degrees from where the mover faces.
    float Angle = 0;
};

struct FreePlace
{
    Vector3 Position;
    Quaternion Rotation;
};

class SpawnUtils
{
public:
    /// A place on the ground around somebody who moves: within `angleRange` of his direction, or of the opposite one,
    /// and farther away where he sees it, within `fov` to each side.
    static SpawnPoint GetSpawnPosition(const Object& mover, float angleRange, float fov, float normalSpawnDistance,
                                       float frontSpawnDistance, bool findOnlyBackwardPoint);
    /// For somebody who comes from behind the player: ground on which people walk, so far from the camera, give or take a
    /// share of that.
    static std::optional<Vector3> GetPlaceBehind(const Object& camera, const PathHandler& paths, float distance,
                                                 float maxErrorShare);
    /// For somebody who gets out of a vehicle: ground near its door on which he stands, clear of its body.
    static Vector3 GetPlaceBeside(const Object& vehicle, const PathHandler& paths, Vector3 door);
    /// For a vehicle that is wedged in: the nearest road, or else open ground, from which it can drive off as it is
    /// turned, or else by a quarter round. Null also where nothing holds it.
    static std::optional<FreePlace> GetWayOut(const Object& vehicle, const PathHandler& paths);
    /// A car of usual length has room there, and to roll on ahead or back.
    static bool CanDriveOff(Game& game, Vector3 ground, Quaternion heading);
    /// Whether a camera that moves about would show somebody or a car appear there, so many degrees to each side. What
    /// is thinner than he is hides nobody.
    static bool IsInSight(const Object& camera, Vector3 place, float fov, UnitCategory category);
    /// Another vehicle stands there.
    static bool IsTaken(Game& game, Vector3 place);
    /// Or a part of one, where a car is to be parked: others may stand close beside it.
    static bool IsTaken(Game& game, Vector3 place, Quaternion rotation);
    /// Neither a vehicle nor anybody on foot stands there: for traffic that comes unasked.
    static bool IsEmpty(Game& game, Vector3 place);
};

} // namespace game
