/*
 * Lets scenery break under a hard touch and lets the body that broke it move on. Touch turns mass
 * and closing speed into a force, Destruct compares it with the material, and on success the
 * hitter's Restore puts back the motion that EachStep last recorded.
 */
#include "flow/damage/destructible.h"

#include "core/helpers/virtual_values.h"
#include "flow/damage/physics_handler.h"
#include "flow/game_play_handler.h"
#include "platform/game.h"

namespace game
{

bool Destructible::Destruct(float force, Vector3 position, const Handle<Object>& actor)
{
    if (_destroyed)
        return true;
    // A force equal to the limit breaks it: 20 kilograms at 5 metres a second just reach 100.
    if (force < destructibleMaterial->breakingForce)
        return false;
    // Set before anything is raised, so that further touches cannot play the effect or register it
    // again.
    _destroyed = true;
    if (destructibleMaterial->effectEvent)
        destructibleMaterial->effectEvent->Raise({destructibleMaterial->effectName, position, {0, 0, 0, 0}});
    object().SetActive(false);
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->physicsHandler().RegisterDestructObject(actor, *this);
    return true;
}

void Destructible::Touch(const Contact& contact)
{
    if (!contact.otherBody)
        return;
    // Whichever way the touch faces: who is fast is deep inside before it is noticed, and the way out may lead up.
    const float force = VirtualValues::GetMass(*contact.otherBody) * Length(contact.relativeVelocity());
    if (!Destruct(force, contact.point + Vector3::Up * HeightOffset, *contact.transform))
        return;
    if (const Handle<IDestructor> destructor = contact.otherBody->object().Find<IDestructor>())
        destructor->Restore();
}

void Destructor::EachStep()
{
    if (!_rigidbody)
        return;
    _velocity = _rigidbody->velocity();
    _angularVelocity = _rigidbody->angularVelocity();
    _rotation = object().rotation();
    _position = object().position();
}

void Destructor::Restore()
{
    if (!_rigidbody)
        return;
    const float step = game().clock().stepLength();
    // Moves on by the step that the collision cost: 20 metres a second over 0.02 seconds is 0.4
    // metres.
    object().SetPose(_position + _velocity * step, _rotation * FromEuler(_angularVelocity * step));
    _rigidbody->SetVelocity(_velocity);
    _rigidbody->SetAngularVelocity(_angularVelocity);
}

REFLECT(DestructibleMaterial, Asset) { FIELDS(DestructibleMaterial, breakingForce, effectName, effectEvent) }

REFLECT(Destructible, Component) { FIELDS(Destructible, destructibleMaterial) }

REFLECT(Destructor, Component) {}

} // namespace game
