#include "world/npc/vehicle_npc_damage_collider.h"

#include "flow/world_markers.h"
#include "platform/game.h"
#include "platform/scene/layers.h"

namespace game
{

namespace
{

/// No vehicle gets on so far in one step (m): it was put there.
constexpr float Jump = 3;

} // namespace

void VehicleNpcDamageCollider::WhenCreated()
{
    _vehicle = object().Find<Body>();
    Object& copy = game().world().Instantiate(*target, target->position(), target->rotation());
    copy.SetActive(false);
    copy.SetLayer(game().layers().Number("VehiclesRagdollDamager"));
    _copy = copy;
    _rigidbody = copy.Find<Body>();
    if (!_rigidbody)
        _rigidbody = copy.Add<Body>();
    Handle<VirtualParent> parent = copy.Find<VirtualParent>();
    if (!parent)
        parent = copy.Add<VirtualParent>();
    parent->parent = object();
    if (const Handle<VirtualMass> mass = object().Find<VirtualMass>())
        _rigidbody->SetMass(mass->mass);
    _rigidbody->SetUsesGravity(false);
    _rigidbody->SetKinematic(true);
    _rigidbody->SetContinuous(true);
    _rigidbody->SetDetectsCollisions(false);
}

void VehicleNpcDamageCollider::WhenEnabled()
{
    _teleported = false;
    _rigidbody->SetDetectsCollisions(false);
    SetActive(_copy, true);
}

void VehicleNpcDamageCollider::WhenDisabled() { SetActive(_copy, false); }

void VehicleNpcDamageCollider::WhenDestroyed() { Destroy(_copy); }

void VehicleNpcDamageCollider::EachStep()
{
    // A parked vehicle throws nobody down.
    if (_teleported && _vehicle && _vehicle->sleeping())
        return;
    if (_teleported && Distance(_copy->position(), target->position()) < Jump)
        return _rigidbody->MoveTo(target->position(), target->rotation());
    // It jumps along instead of sweeping the way there, or it would shoot away whoever stands on it.
    _copy->SetPose(target->position(), target->rotation());
    _rigidbody->SetDetectsCollisions(true);
    _teleported = true;
}

REFLECT(VehicleNpcDamageCollider, Component) { FIELDS(VehicleNpcDamageCollider, target) }

} // namespace game
