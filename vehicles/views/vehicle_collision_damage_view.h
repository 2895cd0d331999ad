#pragma once

#include "flow/damage/damage.h"
#include "platform/physics/physics.h"

namespace game
{

/// Collisions cost a vehicle its health.
class VehicleCollisionDamageView : public Component, public ContactListener
{
    REFLECTED(VehicleCollisionDamageView)
public:
    void WhenCreated() override { _damage = object().Find<IDamage>(); }
    void OnContactBegin(const Contact& contact) override;

private:
    /// Seconds between two hits that count.
    static constexpr float CollisionTimeCooldown = 0.3f;
    // Metres a second.
    static constexpr float MinimumSpeed = 5;
    static constexpr float MaximumSpeed = 200;
    /// Houses hurt less than what comes flying.
    static constexpr float StaticDamageMultiplier = 0.2f;
    /// For each metre a second.
    static constexpr float DamagePerMeter = 0.65f;
    /// Kilograms that count once.
    static constexpr float MassPerMultiplier = 80;

    static int DamageOf(const Contact& contact);

    Handle<IDamage> _damage;
    float _lastHitTime = -CollisionTimeCooldown;
};

} // namespace game
