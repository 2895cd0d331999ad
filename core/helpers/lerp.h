#pragma once

#include "core/names.h"
#include "platform/base/math.h"

namespace game
{

/// Approaches a target the same way at every frame rate: `rate` is the share of the remaining distance that
/// is covered in a sixtieth of a second. In files that include this the plain blend is `platform::Lerp`.
class Lerp
{
public:
    /// The share of the distance that remains after `deltaTime`.
    static float LerpRate(float rate, float deltaTime);
    static float Value(float value, float target, float rate, float deltaTime);
    static Vector2 Value(Vector2 value, Vector2 target, float rate, float deltaTime);
    static Vector3 Value(Vector3 value, Vector3 target, float rate, float deltaTime);
    /// In degrees, the shorter way round.
    static float Angle(float value, float target, float rate, float deltaTime);
};

} // namespace game
