#pragma once

#include "platform/physics/physics.h"

#include <span>

namespace platform
{

/// What a tyre gives for its slip, as a share of its load. From no slip it rises to the extremum, and falls to the
/// asymptote.
struct FrictionCurve
{
    REFLECTED(FrictionCurve)
    /// Metres a second by which the tyre slides over the ground.
    float extremumSlip = 0.4f;
    float extremumValue = 1;
    float asymptoteSlip = 0.8f;
    float asymptoteValue = 0.5f;
    float stiffness = 1;

    float At(float slip) const;
};

/// A wheel on its spring: what every kind of car stands on.
struct SprungWheel
{
    // ---- Set by the owner

    /// The hub with the spring pressed together, relative to the body's object.
    Vector3 mount;
    /// Metres that the hub can move.
    float travel = 0.2f;
    /// Where the weight of the resting car holds it: 0 pressed together, 1 hanging.
    float rest = 0.5f;
    /// Newtons a metre, and for each metre a second.
    float spring = 30000;
    float damper = 3000;
    float radius = 0.33f;
    float mass = 20;
    FrictionCurve forwardFriction;
    FrictionCurve sidewaysFriction;
    /// How much of their real lever tyre forces have: at 0 no bend tilts the body.
    float lever = 1;
    /// Degrees to the right.
    float steerAngle = 0;
    // Newton metres.
    float motorTorque = 0;
    float brakeTorque = 0;

    // ---- Found in the last step

    /// None while it hangs in the air.
    Handle<Collider> ground;
    Vector3 contact;
    Vector3 normal;
    /// Metres below the mount.
    float drop = 0;
    /// Newtons on the ground.
    float load = 0;
    /// Metres a second at which the tyre slid, to its front and to its right.
    float forwardSlip = 0;
    float sidewaysSlip = 0;
    /// Radians a second.
    float spin = 0;
};

/// One step of a body on its wheels, before the solver: springs first, then the tyres, which hold each other. A tyre
/// pushes no more than what ends its slip within the step, so a car stands still on a slope however long the step is.
void StepWheels(Body& body, std::span<SprungWheel* const> wheels, int groundMask, float step);

} // namespace platform
