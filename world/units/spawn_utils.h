#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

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
    /// Who looks so many degrees to each side would see somebody or something appear there.
    static bool IsInSight(const Object& viewer, Vector3 place, float fov);
    /// Another vehicle stands there.
    static bool IsTaken(Game& game, Vector3 place);
};

} // namespace game
