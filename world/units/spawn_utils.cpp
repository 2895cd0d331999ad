#include "world/units/spawn_utils.h"

#include "platform/game.h"
#include "platform/physics/physics.h"

namespace game
{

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

} // namespace game
