#include "world/units/spawn_utils.h"

#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/scene/layers.h"
#include "world/units/view.h"

#include <array>

namespace game
{

namespace
{

/// Metres from which nobody notices that something appears, and the height at which it is seen.
constexpr float SightDistance = 160;
constexpr float SeenHeight = 2;
/// What must be free around a new vehicle (m).
constexpr float VehicleRoom = 3;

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

bool SpawnUtils::IsInSight(const Object& viewer, Vector3 place, float fov)
{
    Game& game = viewer.game();
    const Vector3 eyes = viewer.position();
    const Vector3 seen = place + Vector3{0, SeenHeight, 0};
    return Distance(eyes, seen) < SightDistance && View::IsFacingInAngle(eyes, viewer.forward(), seen, fov) &&
           !View::IsViewBlocked(game.physics(), eyes, seen,
                                game.layers().rayMask() & ~game.layers().Mask({"Vehicles", "BodyParts"}));
}

bool SpawnUtils::IsTaken(Game& game, Vector3 place)
{
    std::array<Collider*, 1> other;
    return game.physics().OverlapSphere(place, VehicleRoom, game.layers().Mask({"Vehicles"}), other) > 0;
}

} // namespace game
