#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace platform
{
class Body;
class Collider;
} // namespace platform

namespace game
{

class Destructible;

/// Answers hits and explosions: breaks things, throws people down, pushes bodies.
class PhysicsHandler
{
public:
    static constexpr float UnpinPower = 1000;
    static constexpr float UnpinForceMultiplier = 20;
    static constexpr float PuppetUpwardsModifier = 1;
    static constexpr float ExplosionUpwardsModifier = 2;
    static constexpr float PuppetExplosionMultiplier = 1;
    static constexpr float DestructibleExplosionMultiplier = 0.35f;

    /// True when something broke or was pushed.
    bool ProcessHit(Collider& target, float force, Vector3 direction, Vector3 hitPoint);
    /// Whatever a weapon or an explosion breaks counts as the player's work.
    bool TryDestruct(Collider& target, float force, Vector3 hitPoint);
    /// Forwards and up.
    void TryHitBodyAtPosition(Body& body, float force, Vector3 direction, Vector3 hitPoint);
    /// True when a ragdoll took the hit.
    bool TryHitPuppet(Collider& target, Vector3 direction, float force, Vector3 hitPoint);
    void TryExplode(Collider& target, Vector3 explosionSource, float maxForce, float radius);

    void RegisterDestructObject(const Handle<Object>& actor, Destructible& destroyed)
    {
        OnObjectDestroyed.Raise(actor, destroyed);
    }
    /// With the transform of who did it.
    OwnedEvent<PhysicsHandler, const Handle<Object>&, Destructible&> OnObjectDestroyed;
};

} // namespace game
