/*
 * Turns a hit or a blast into its effect on one collider. A hit first tries to break the target
 * and then pushes its body; an explosion tries a ragdoll, then breaking, then pushing. Each stops
 * at the first that takes it.
 */
#include "flow/damage/physics_handler.h"

#include "flow/damage/destructible.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "platform/people/ragdoll.h"
#include "platform/physics/physics.h"

namespace game
{

bool PhysicsHandler::ProcessHit(Collider& target, float force, Vector3 direction, Vector3 hitPoint)
{
    if (TryDestruct(target, force, hitPoint))
        return true;
    Body* const body = target.body();
    // A kinematic body does not answer to forces, so nothing is reported as pushed.
    if (!body || body->kinematic())
        return false;
    TryHitBodyAtPosition(*body, force, direction, hitPoint);
    return true;
}

bool PhysicsHandler::TryDestruct(Collider& target, float force, Vector3 hitPoint)
{
    const Handle<IDestructible> destructible = target.object().FindUp<IDestructible>();
    if (!destructible)
        return false;
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    return destructible->Destruct(force, hitPoint, root ? root->playerHandler().GetMovingTransform() : nullptr);
}

void PhysicsHandler::TryHitBodyAtPosition(Body& body, float force, Vector3 direction, Vector3 hitPoint)
{
    // The height of the hit is replaced by 1 before normalising: (1, 0, 0) becomes about (0.71,
    // 0.71, 0), a push at 45 degrees. The mass factor gives light and heavy bodies the same
    // acceleration.
    body.AddForceAt(Normalized(Vector3{direction.x, 1, direction.z}) * (body.mass() * force), hitPoint);
}

bool PhysicsHandler::TryHitPuppet(Collider& target, Vector3 direction, float force, Vector3 hitPoint)
{
    const Handle<Muscle> muscle = target.body() ? target.body()->object().Find<Muscle>() : nullptr;
    const Handle<Ragdoll> ragdoll = muscle ? muscle->ragdoll() : nullptr;
    if (!ragdoll)
        return false;
    ragdoll->SetMode(RagdollMode::Active);
    const Vector3 way = Normalized(Vector3{direction.x, PuppetUpwardsModifier, direction.z});
    muscle->Hit(UnpinPower, way * (force * UnpinForceMultiplier), hitPoint);
    return true;
}

void PhysicsHandler::TryExplode(Collider& target, Vector3 explosionSource, float maxForce, float radius)
{
    const Vector3 point = target.object().position();
    // Linear falloff: 5 metres from the source with a radius of 10 leaves half of maxForce, and at
    // the radius or beyond nothing is left. A radius of zero skips the division and keeps the full
    // force at any distance.
    const float share = radius > 0 ? Clamp01(Distance(point, explosionSource) / radius) : 0;
    const float force = (1 - share) * maxForce;
    const Vector3 direction = Normalized(point - explosionSource);
    if (TryHitPuppet(target, direction, force * PuppetExplosionMultiplier, point) ||
        TryDestruct(target, force * DestructibleExplosionMultiplier, point))
        return;
    if (Body* const body = target.body())
        body->AddExplosion(force * body->mass(), explosionSource, radius, ExplosionUpwardsModifier);
}

} // namespace game
