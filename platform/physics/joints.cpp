/*
 * Turns each enabled limb joint into a library constraint that pins two bodies together at a point
 * and limits their turning. Enabling only adds an empty entry; Solve connects it once both bodies
 * are in the world and then refreshes its strength. Disconnect empties the entry, so a later Solve
 * can build it anew.
 */
#include "platform/physics/bullet_world.h"

namespace platform
{

void LimbJoint::WhenEnabled() { game().physics()._bullet->limbs.push_back({this, nullptr}); }

void LimbJoint::WhenDisabled()
{
    Physics::Bullet& bullet = *game().physics()._bullet;
    const auto limb = std::ranges::find(bullet.limbs, this, &Physics::Bullet::Limb::joint);
    bullet.Disconnect(*limb);
    bullet.limbs.erase(limb);
}

void Physics::Bullet::Connect(Limb& limb)
{
    const LimbJoint& joint = *limb.joint;
    const Body* const own = joint.object().Find<Body>().get();
    const Body* const other = joint.connectedBody.get();
    if (!own || !other || !own->_solid || !other->_solid || !own->_solid->inWorld || !other->_solid->inWorld)
        return;
    const Solid& limbSolid = *own->_solid;
    const Solid& otherSolid = *other->_solid;
    // Both sides meet where the limb's object stands, and agree when it stands like the other body's.
    const Pose place{Inverse(otherSolid.pose.rotation) * (limbSolid.pose.position - otherSolid.pose.position), {}};
    // The library counts from the centre of mass, not from the object: a joint 0.5 above the
    // object, with the centre 0.2 above it, lies at 0.3 if nothing is turned.
    auto constraint = std::make_unique<btGeneric6DofSpring2Constraint>(
        *otherSolid.rigid, *limbSolid.rigid, ToBullet(otherSolid.centerOfMass.inverse() * place),
        ToBullet(limbSolid.centerOfMass.inverse()));
    constraint->setLinearLowerLimit({0, 0, 0});
    constraint->setLinearUpperLimit({0, 0, 0});
    constraint->setAngularLowerLimit(ToBullet(joint.minAngles * DegreesToRadians));
    constraint->setAngularUpperLimit(ToBullet(joint.maxAngles * DegreesToRadians));
    // Axes 3 to 5 are the turns; a motor aiming at zero speed brakes them like friction, up to the
    // limit that Solve sets.
    for (int axis = 3; axis < 6; ++axis)
    {
        constraint->enableMotor(axis, true);
        constraint->setTargetVelocity(axis, 0);
    }
    constraint->setOverrideNumSolverIterations(joint.iterations);
    world.addConstraint(constraint.get(), true);
    limb.constraint = std::move(constraint);
}

void Physics::Bullet::Solve(Limb& limb)
{
    if (!limb.constraint)
        Connect(limb);
    if (!limb.constraint)
        return;
    for (int axis = 3; axis < 6; ++axis)
        limb.constraint->setMaxMotorForce(axis, limb.joint->stiffness);
}

void Physics::Bullet::Disconnect(Limb& limb)
{
    // The world holds a bare pointer, so it must let go before the constraint is destroyed.
    if (limb.constraint)
        world.removeConstraint(limb.constraint.get());
    limb.constraint.reset();
}

REFLECT(LimbJoint, Component)
{
    FIELDS(LimbJoint, minAngles, maxAngles, stiffness, iterations)
    type.Field("connectedBody", &LimbJoint::connectedBody).Optional();
}

} // namespace platform
