#pragma once

#include "flow/damage/effect_name.h"
#include "platform/physics/physics.h"

namespace game
{

/// Breaks when it is hit hard enough.
class IDestructible
{
public:
    virtual ~IDestructible() = default;
    /// True when it is broken now, also when it was already.
    virtual bool Destruct(float force, Vector3 position, const Handle<Object>& actor) = 0;
    virtual bool IsDestroyed() const = 0;
};

/// Carries on through what it breaks.
class IDestructor
{
public:
    virtual ~IDestructor() = default;
    virtual void Restore() = 0;
};

class DestructibleMaterial : public Asset
{
    REFLECTED(DestructibleMaterial)
public:
    /// Kilograms of the hitting body times its metres a second.
    float breakingForce = 100;
    EffectName effectName = EffectName::None;
    EffectEventEvent* effectEvent = nullptr;
};

/// Scenery that breaks: its object is gone for the rest of the scene, and the material's effect plays in its place.
class Destructible : public Component, public IDestructible, public ContactListener
{
    REFLECTED(Destructible)
public:
    /// Metres by which the effect lies above the touch.
    static constexpr float HeightOffset = 0.3f;

    DestructibleMaterial* destructibleMaterial = nullptr;

    bool Destruct(float force, Vector3 position, const Handle<Object>& actor) override;
    bool IsDestroyed() const override { return _destroyed; }
    void OnContactBegin(const Contact& contact) override { Touch(contact); }
    /// A slight touch may lead to a hard one.
    void OnContactStay(const Contact& contact) override { Touch(contact); }

private:
    void Touch(const Contact& contact);

    bool _destroyed = false;
};

/// On a heavy body: remembers how it moved before the solver let it bounce off.
class Destructor : public Component, public IDestructor
{
    REFLECTED(Destructor)
public:
    void WhenCreated() override { _rigidbody = object().Find<Body>(); }
    void EachStep() override;
    /// Goes on as if nothing had been in the way.
    void Restore() override;

private:
    Handle<Body> _rigidbody;
    Vector3 _velocity;
    Vector3 _angularVelocity;
    Quaternion _rotation;
    Vector3 _position;
};

} // namespace game
