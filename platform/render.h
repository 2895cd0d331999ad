#pragma once

#include "platform/mesh.h"
#include "platform/scene.h"

#include <array>
#include <vector>

namespace platform
{

/// What covers a surface. Patterns are drawn from numbers, in metres, so that they fit every size.
ENUMERATION(Surface,
            /// One colour with a little life in it.
            Plain,
            /// A house wall with rows of windows in `detail`.
            Windows,
            /// Courses with joints in `detail`.
            Bricks, Paving,
            /// With worn patches.
            Asphalt, Grass, Water, Glass, Leaves, Tiles,
            /// Its own light, whatever the sun does.
            Glow)

class Material : public Asset
{
    REFLECTED(Material)
public:
    Surface surface = Surface::Plain;
    Color color;
    Color detail{0.5f, 0.5f, 0.5f, 1};
    /// Metres between windows, joints and the like.
    float scale = 1;
    /// 0 for chalk, 1 for a mirror.
    float gloss = 0.1f;
};

ENUMERATION(ShadowMode, On, Off,
            /// Casts a shadow and is not seen itself.
            Only)

/// Draws a mesh where its object stands.
class MeshRenderer : public Component
{
    REFLECTED(MeshRenderer)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    Mesh* mesh = nullptr;
    /// Shared by all that name it, and compared by identity.
    Material* material = nullptr;
    ShadowMode shadows = ShadowMode::On;

    /// After a change of the fields while it is on.
    void Refresh();
    /// Along the world's axes, right after any move.
    Bounds bounds() const;
};

/// The sun, seen from everywhere: shines along its object's forward direction.
class Sun : public Component
{
    REFLECTED(Sun)
public:
    Color color{1, 0.95f, 0.85f, 1};
    float intensity = 3;
};

/// What lies between and behind things.
class Sky : public Component
{
    REFLECTED(Sky)
public:
    Color zenith{0.25f, 0.47f, 0.8f, 1};
    Color horizon{0.75f, 0.84f, 0.92f, 1};
    Color ground{0.36f, 0.34f, 0.32f, 1};
    /// Share of light that comes from the whole sky.
    float ambient = 1;
    /// Metres at which the haze takes half of the colour.
    float hazeDistance = 600;
};

/// A line through points, between two colours.
class LineRenderer : public Component
{
    REFLECTED(LineRenderer)
public:
    std::vector<Vector3> points;
    float width = 0.05f;
    Color from;
    Color to;
};

/// What the player's machine can bear; quality levels are named 0 to 2.
struct RenderingSettings
{
    int quality = 1;
    bool shadows = true;
    bool postProcessing = true;
};

/// What there is to draw. The picture reads it; the game never waits for the picture.
class Rendering
{
public:
    RenderingSettings settings;
    static constexpr std::array<const char*, 3> QualityNames{"Low", "Medium", "High"};

    /// Renderers that were switched on, off, moved or changed since the last call.
    const std::vector<MeshRenderer*>& renderers() const { return _renderers; }
    /// Grows with every change to the list or to a renderer's fields.
    unsigned version() const { return _version; }

private:
    friend MeshRenderer;
    std::vector<MeshRenderer*> _renderers;
    unsigned _version = 0;
};

} // namespace platform
