#pragma once

#include "platform/picture/light.h"

namespace platform
{

class Camera;
class GlProgram;
class Rendering;

/// What falls on a white wall that faces the light, as far as nothing weakens it.
Vector3 LightOf(const Light& light, float share = 1);

/// What lights one picture, but for its lamps.
struct Lighting
{
    Lighting(const Rendering& rendering, const Camera& camera);
    /// Which is in use.
    void ApplyTo(const GlProgram& program) const;
    /// Grows from the evening on.
    float night() const { return Clamp01(sky->timeOfDay * 2 - 1); }
    bool isUnderwater() const { return water != Vector3::Zero; }

    const Sky* sky;
    /// Those that shine from everywhere, the one with shadows first.
    const Light* sun = nullptr;
    const Light* second = nullptr;
    LightShadows shadows = LightShadows::None;
    Vector3 sunLight;
    Vector3 secondLight;
    /// From all around.
    Vector3 ambient;
    /// Of the sea around the camera; black in the air.
    Vector3 water;
    /// Metres at which it takes half of the colour.
    float hazeDistance;
};

} // namespace platform
