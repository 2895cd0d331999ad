#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"
#include "world/units/unit_settings.h"

namespace game
{

struct SpawnPoint
{
    bool InFront = false;
    Vector3 Position;
    /// Degrees from where the mover faces.
    float Angle = 0;
};

class SpawnUtils
{
public:
    /// A place on the ground around somebody who moves: within `angleRange` of his direction, or of the opposite one,
    /// and farther away where he sees it, within `fov` to each side.
    static SpawnPoint GetSpawnPosition(const Object& mover, float angleRange, float fov, float normalSpawnDistance,
                                       float frontSpawnDistance, bool findOnlyBackwardPoint);
    /// Whether a camera that moves about would show somebody or a car appear there, so many degrees to each side. What
    /// is thinner than he is hides nobody.
    static bool IsInSight(const Object& camera, Vector3 place, float fov, UnitCategory category);
    /// Another vehicle stands there.
    static bool IsTaken(Game& game, Vector3 place);
};

} // namespace game
