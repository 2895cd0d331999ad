/*
 * Moves numbers, vectors and angles towards a target by shrinking what remains of the distance by
 * a power of the elapsed time.
 */
#include "core/helpers/lerp.h"

namespace game
{
namespace
{

template <class T>
T Approach(T value, T target, float rate, float deltaTime)
{
    // Without the way there and back, which rounds.
    return deltaTime == 0 ? value : target + (value - target) * Lerp::LerpRate(rate, deltaTime);
}

} // namespace

// A rate of 0.1 leaves 0.9 after a sixtieth of a second and 0.81 after a thirtieth, just as two
// short steps would.
float Lerp::LerpRate(float rate, float deltaTime) { return std::pow(1 - Clamp01(rate), 60 * deltaTime); }

float Lerp::Value(float value, float target, float rate, float deltaTime)
{
    return Approach(value, target, rate, deltaTime);
}

Vector2 Lerp::Value(Vector2 value, Vector2 target, float rate, float deltaTime)
{
    return Approach(value, target, rate, deltaTime);
}

Vector3 Lerp::Value(Vector3 value, Vector3 target, float rate, float deltaTime)
{
    return Approach(value, target, rate, deltaTime);
}

float Lerp::Angle(float value, float target, float rate, float deltaTime)
{
    // From 350 to 10 the difference is -20; with half remaining the result is 0, not 180.
    return deltaTime == 0 ? value : target + DeltaAngle(target, value) * LerpRate(rate, deltaTime);
}

} // namespace game
