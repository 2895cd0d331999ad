/*
 * Turns a vehicle's contacts into damage: a hit passes the cooldown, the layer and the speed
 * checks, then DamageOf gives the points that go to the vehicle's IDamage.
 */
#include "vehicles/views/vehicle_collision_damage_view.h"

#include "core/helpers/tags_layers.h"
#include "core/helpers/virtual_values.h"
#include "platform/game.h"

namespace game
{

int VehicleCollisionDamageView::DamageOf(const Contact& contact)
{
    const Vector3 direction = Normalized(contact.relativeVelocity());
    if (!contact.otherBody)
    {
        const float speed = std::min(Dot(contact.ownVelocity, direction), MaximumSpeed);
        return std::abs(FloorToInt(speed * DamagePerMeter * StaticDamageMultiplier));
    }
    const float speed = Dot(contact.otherVelocity, direction);
    if (speed < 0)
        return 0;
    // A started 80 kg counts whole: a 100 kg body at 10 m/s gives CeilToInt(1.25) = 2 times
    // FloorToInt(6.5) = 6, so 12 points.
    const int weight = CeilToInt(VirtualValues::GetMass(*contact.otherBody) / MassPerMultiplier);
    return weight * FloorToInt(std::min(speed, MaximumSpeed) * DamagePerMeter);
}

void VehicleCollisionDamageView::OnContactBegin(const Contact& contact)
{
    const float now = game().clock().time();
    if (!_damage || now - _lastHitTime < CollisionTimeCooldown ||
        !TagsLayers::IsVehicleDamageContainsLayer(game().layers(), contact.other->object().layer()))
        return;
    // Taken before the speed check, so a slow touch starts the cooldown too.
    _lastHitTime = now;
    if (Length(contact.relativeVelocity()) <= MinimumSpeed)
        return;
    if (const int damage = DamageOf(contact); damage > 0)
        _damage->DoDamage(damage, *contact.transform, false);
}

REFLECT(VehicleCollisionDamageView, Component) {}

} // namespace game
