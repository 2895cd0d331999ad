#include "platform/cars/tyres.h"

#include "platform/game.h"

#include <algorithm>
#include <array>

namespace platform
{

float FrictionCurve::At(float slip) const
{
    // Values above the extremum would make a tyre grip best while it slides.
    const float beyond = Lerp(extremumValue, std::min(asymptoteValue, extremumValue),
                              InverseLerp(extremumSlip, asymptoteSlip, std::fabs(slip)));
    // Settings divide by a slip that may be 0.
    return beyond * std::min(stiffness, 1e6f);
}

namespace
{

constexpr std::size_t MostWheels = 8;
/// So often each tyre answers to what the others have done: enough for a car to stand still on a slope.
constexpr int Rounds = 4;
/// A hard landing gives no endless grip.
constexpr float MostGripLoad = 3;

/// A wheel on the ground within one step.
struct Tyre
{
    SprungWheel* wheel = nullptr;
    /// Where its forces act on the body.
    Vector3 point;
    Vector3 forward;
    Vector3 right;
    Vector3 groundVelocity;
    float forwardResponse = 0;
    float sidewaysResponse = 0;
    /// Newton seconds that it can give, and has given so far.
    float forwardLimit = 0;
    float sidewaysLimit = 0;
    float forwardPush = 0;
    float sidewaysPush = 0;
    /// With the motor's push.
    float spin = 0;
};

float Inertia(const SprungWheel& wheel) { return std::max(wheel.mass, 0.1f) * wheel.radius * wheel.radius / 2; }

void TurnFreely(SprungWheel& wheel, float step)
{
    const float inertia = Inertia(wheel);
    const float driven = wheel.spin + wheel.motorTorque * step / inertia;
    wheel.spin = MoveTowards(driven, 0, (wheel.brakeTorque + 1) * step / inertia);
    wheel.drop = MoveTowards(wheel.drop, wheel.travel, step * 2);
    wheel.load = wheel.forwardSlip = wheel.sidewaysSlip = 0;
}

/// The spring's push, solved for the end of the step: an explicit one would throw light bodies into the air.
float Spring(SprungWheel& wheel, const Motion& motion, float weight, float step)
{
    const float approach = -Dot(motion.VelocityAt(wheel.contact) + motion.acceleration * step, wheel.normal);
    const float response = motion.ResponseAt(wheel.contact, wheel.normal);
    const float stiffness = wheel.spring * step + wheel.damper;
    const float pressed = wheel.rest * wheel.travel - wheel.drop;
    wheel.load =
        std::max((weight + wheel.spring * pressed + stiffness * approach) / (1 + stiffness * step * response), 0.0f);
    if (wheel.drop >= 0)
        return wheel.load * step;
    // At its end the spring gives way no further. The wheels share the blow.
    const float deeper = approach - wheel.load * step * response + std::min(-wheel.drop * 10, 1.0f);
    return wheel.load * step + std::max(deeper, 0.0f) / response / 2;
}

void Grip(Tyre& tyre, Motion& motion, float step)
{
    SprungWheel& wheel = *tyre.wheel;
    const float inertia = Inertia(wheel);
    const float radius = wheel.radius;
    const float brake = wheel.brakeTorque * step;
    const Vector3 velocity = motion.VelocityAt(tyre.point) + motion.acceleration * step - tyre.groundVelocity;
    const float ahead = Dot(velocity, tyre.forward) - tyre.forwardPush * tyre.forwardResponse;
    const float aside = Dot(velocity, tyre.right) - tyre.sidewaysPush * tyre.sidewaysResponse;

    // The brake does what holds the wheel still, as far as it can.
    const auto brakePush = [&](float push) { return Clamp(push * radius - inertia * tyre.spin, -brake, brake); };
    const float locked = Clamp(-ahead / tyre.forwardResponse, -tyre.forwardLimit, tyre.forwardLimit);
    const float spin = tyre.spin + brakePush(locked) / inertia;
    const float rolling = -(ahead - spin * radius) / (tyre.forwardResponse + radius * radius / inertia);
    float forwardPush = Clamp(rolling, -tyre.forwardLimit, tyre.forwardLimit);
    float sidewaysPush = Clamp(-aside / tyre.sidewaysResponse, -tyre.sidewaysLimit, tyre.sidewaysLimit);
    // Who brakes with all his grip has less left for the bend.
    const float used = std::hypot(tyre.forwardLimit > 0 ? forwardPush / tyre.forwardLimit : 0,
                                  tyre.sidewaysLimit > 0 ? sidewaysPush / tyre.sidewaysLimit : 0);
    if (used > 1)
    {
        forwardPush /= used;
        sidewaysPush /= used;
    }
    motion.Push(tyre.forward * (forwardPush - tyre.forwardPush) + tyre.right * (sidewaysPush - tyre.sidewaysPush),
                tyre.point);
    tyre.forwardPush = forwardPush;
    tyre.sidewaysPush = sidewaysPush;
    wheel.spin = tyre.spin + (brakePush(forwardPush) - forwardPush * radius) / inertia;
}

/// Down through the wheel, from above it, so that a kerb is not missed.
Segment ThroughWheel(const SprungWheel& wheel, Vector3 position, Quaternion rotation)
{
    const Vector3 up = rotation * Vector3::Up;
    return {position + rotation * wheel.mount + up * wheel.radius, -up * (2 * wheel.radius + wheel.travel)};
}

/// False where the wheel hangs in the air or stands against a wall.
bool StandsOn(SprungWheel& wheel, const RayHit& hit, Vector3 up)
{
    const bool isWall = Dot(hit.normal, up) < 0.3f;
    if (!hit || isWall)
        return false;
    wheel.ground = hit.collider;
    wheel.contact = hit.point;
    wheel.normal = hit.normal;
    wheel.drop = hit.distance - 2 * wheel.radius;
    return true;
}

/// Which way the tyre rolls and how much it can hold, now that the springs have pushed.
void Aim(Tyre& tyre, const Motion& motion, Quaternion rotation, float mostLoad, float step)
{
    const SprungWheel& wheel = *tyre.wheel;
    const Vector3 normal = wheel.normal;
    const Vector3 heading = rotation * (AngleAxis(wheel.steerAngle, Vector3::Up) * Vector3::Forward);
    tyre.forward = Normalized(ProjectOnPlane(heading, normal));
    tyre.right = Cross(normal, tyre.forward);
    tyre.point = wheel.contact + normal * (Dot(motion.center - wheel.contact, normal) * (1 - wheel.lever));
    tyre.forwardResponse = motion.ResponseAt(tyre.point, tyre.forward);
    tyre.sidewaysResponse = motion.ResponseAt(tyre.point, tyre.right);
    const float push = std::min(wheel.load, mostLoad) * step;
    tyre.forwardLimit = push * wheel.forwardFriction.At(wheel.forwardSlip);
    tyre.sidewaysLimit = push * wheel.sidewaysFriction.At(wheel.sidewaysSlip);
    tyre.spin = wheel.spin + wheel.motorTorque * step / Inertia(wheel);
}

} // namespace

void StepWheels(Body& body, std::span<SprungWheel* const> wheels, int groundMask, float step)
{
    Motion motion = body.motion();
    if (motion.inverseMass <= 0)
        return;
    const float weight = body.mass() * Length(body.game().physics().gravity()) / float(wheels.size());

    const Vector3 position = body.object().position();
    const Quaternion rotation = body.object().rotation();
    std::array<Segment, MostWheels> rays;
    std::array<RayHit, MostWheels> grounds;
    const std::size_t rayCount = std::min(wheels.size(), MostWheels);
    for (std::size_t i = 0; i < rayCount; ++i)
        rays[i] = ThroughWheel(*wheels[i], position, rotation);
    body.game().physics().Rays(std::span(rays).first(rayCount), groundMask, body, grounds);

    std::array<Tyre, MostWheels> tyres;
    std::size_t count = 0;
    for (std::size_t i = 0; i < wheels.size(); ++i)
    {
        SprungWheel* const wheel = wheels[i];
        const RayHit ground = i < rayCount ? grounds[i] : RayHit();
        if (!StandsOn(*wheel, ground, rotation * Vector3::Up))
        {
            wheel->ground = {};
            TurnFreely(*wheel, step);
            continue;
        }
        Tyre& tyre = tyres[count++];
        tyre.wheel = wheel;
        if (ground.body)
            tyre.groundVelocity = ground.body->VelocityAt(ground.point);
    }

    const std::span<Tyre> standing(tyres.data(), count);
    const Motion before = motion;
    for (const Tyre& tyre : standing)
        motion.Push(tyre.wheel->normal * Spring(*tyre.wheel, before, weight, step), tyre.wheel->contact);
    for (Tyre& tyre : standing)
        Aim(tyre, motion, rotation, weight * MostGripLoad, step);
    for (int round = 0; round < Rounds; ++round)
    {
        for (Tyre& tyre : standing)
            Grip(tyre, motion, step);
    }
    for (const Tyre& tyre : standing)
    {
        const Vector3 velocity = motion.VelocityAt(tyre.point) + motion.acceleration * step - tyre.groundVelocity;
        tyre.wheel->forwardSlip = tyre.wheel->spin * tyre.wheel->radius - Dot(velocity, tyre.forward);
        tyre.wheel->sidewaysSlip = Dot(velocity, tyre.right);
    }
    body.SetMotion(motion);
}

REFLECT_FIELDS(FrictionCurve, extremumSlip, extremumValue, asymptoteSlip, asymptoteValue, stiffness)

} // namespace platform
