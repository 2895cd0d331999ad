#pragma once

#include "platform/base/name_id.h"
#include "platform/picture/light.h"
#include "platform/picture/mesh.h"
#include "platform/picture/postprocess.h"
#include "platform/picture/sprite.h"
#include "platform/scene/scene.h"

#include <array>
#include <map>
#include <memory>
#include <span>
#include <tuple>
#include <vector>

namespace platform
{

class Effects;
class HighlightEffect;

/// What covers a surface. Patterns are drawn from numbers, in metres, so that they fit every size.
ENUMERATION(Surface,
            /// One colour with a little life in it.
            Plain,
            /// A house wall with rows of windows that fit it, with dark rooms in `detail`.
            Windows,
            /// Courses with joints in `detail`.
            Bricks, Paving,
            /// With worn patches.
            Asphalt, Grass, Water,
            /// Panes, with rooms behind them of which some are lit by night, as bright as `detail`.
            Glass,
            /// Of plants, in `detail` towards the top.
            Leaves,
            /// On the slopes of a roof; its gables are walls in `detail`.
            Tiles,
            /// Its own light, whatever the sun does.
            Glow,
            /// The ground floor of a house: shops with doors, panes and signs, with dark rooms in `detail`.
            Shops,
            /// Nothing but its colour, by day and night: a map.
            Flat,
            /// Plain, for awnings, balconies and the like: as leaves they never hide whom the camera follows.
            Cloth)

/// A number that shaders read from a material.
using PropertyId = NameId;

class Material : public Asset
{
    REFLECTED(Material)
public:
    /// Seconds that move the surface in place of the game's time, unless they are 0.
    static constexpr PropertyId UnscaledTime = "_UnscaledTime";

    Surface surface = Surface::Plain;
    Color color;
    Color detail{0.5f, 0.5f, 0.5f, 1};
    /// Metres between windows, joints and the like.
    float scale = 1;
    /// 0 for chalk, 1 for a mirror.
    float gloss = 0.1f;

    void SetFloat(PropertyId property, float value);
    /// 0 for one that was never set.
    float GetFloat(PropertyId property) const;

private:
    std::vector<std::pair<PropertyId, float>> _floats;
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
    /// Nothing that stands nearer covers it: hands before the player's eyes, which would reach through walls.
    bool inFront = false;
    /// Of all renderers on an object and below it.
    static void SetInFront(const Object& object, bool inFront);

    /// After a change of these fields while it is on.
    void Refresh();
    /// A copy of the mesh for this renderer alone, made by the first call and shown from then on. Refresh when it has
    /// another form.
    Mesh& OwnMesh();
    /// What it draws: the own copy, if there is one.
    const Mesh* shownMesh() const { return _ownMesh ? _ownMesh.get() : mesh; }
    /// Along the world's axes, right after any move.
    Bounds bounds() const;

protected:
    /// The object that carries the mesh's parts of this number.
    virtual const Object& Carrier(int /*bone*/) const { return object(); }

private:
    friend class Rendering;
    /// Its place in the lists of Rendering; none while it is off.
    int _batch = -1;
    int _place = -1;
    std::unique_ptr<Mesh> _ownMesh;
};

/// Draws a mesh whose parts follow the objects of a figure.
class SkinnedRenderer : public MeshRenderer
{
    REFLECTED(SkinnedRenderer)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    /// Carries the parts whose own bone is missing.
    Handle<Object> rootBone;
    /// By the numbers that the mesh's parts name.
    std::vector<Handle<Object>> bones;

protected:
    const Object& Carrier(int bone) const override;
};

/// A line through points, between two colours.
class LineRenderer : public Component
{
    REFLECTED(LineRenderer)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    std::vector<Vector3> points;
    float width = 0.05f;
    Color from;
    Color to;
};

/// A line along the way that its object has come in the last seconds. Switched on again, it begins anew.
class Trail : public LineRenderer
{
    REFLECTED(Trail)
public:
    /// How long it takes a point of it to fade.
    float seconds = 0.5f;

    void WhenEnabled() override;
    void AfterFrame() override;

private:
    /// When the object was at each of the points.
    std::vector<double> _times;
};

/// Shows a sprite in the world.
class SpriteRenderer : public Component
{
    REFLECTED(SpriteRenderer)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

    Sprite* sprite = nullptr;
    Color color;
    /// Its height at scale 1, in metres.
    float size = 1;
    /// Otherwise it stands as its object does.
    bool facesCamera = true;
};

/// What the player's machine can bear; quality levels are named 0 to 2.
struct RenderingSettings
{
    int quality = 1;
    bool shadows = true;
    bool postProcessing = true;
};

/// Who draws the pictures of a run, and in what time.
enum class DrawnBy
{
    /// It has the game to run as well.
    Processor,
    GraphicsCard,
    /// The processor, which has all the time it needs for a single one.
    ProcessorAtLeisure,
};

/// Equal things are drawn together: one mesh with one material in many places.
struct Batch
{
    /// A ball around it.
    struct Place
    {
        Vector3 center;
        float radius = 0;
        int layer = 0;
    };
    /// The first three rows of a matrix to the world.
    struct Pose
    {
        Vector4 rows[3];
    };

    const Mesh* mesh = nullptr;
    /// Of the mesh.
    int bones = 1;
    const Material* material = nullptr;
    ShadowMode shadows = ShadowMode::On;
    bool inFront = false;
    std::vector<Place> places;
    /// One for each bone of each place.
    std::vector<Pose> poses;
    /// Whose places they are.
    std::vector<MeshRenderer*> renderers;
};

/// What there is to draw. The picture reads it; the game never waits for the picture.
class Rendering
{
public:
    explicit Rendering(Game& game);
    ~Rendering();

    RenderingSettings settings;
    DrawnBy drawnBy = DrawnBy::Processor;
    /// Of the screen's width and height, for the world where a processor draws it.
    float worldShare = 1;
    /// Of the present scene; its sky sets it when it is switched on.
    AmbientLight ambient;
    static constexpr std::array<const char*, 3> QualityNames{"Low", "Medium", "High"};

    Effects& effects() const { return *_effects; }
    /// Follows what has moved since the last call.
    void Update(World& world);
    const std::vector<Batch>& batches() const { return _batches; }
    /// The places of the batches, those of one mesh side by side.
    const std::vector<int>& batchesByMesh() const { return _byMesh; }
    const std::vector<LineRenderer*>& lines() const { return _lines; }
    const std::vector<SpriteRenderer*>& sprites() const { return _sprites; }
    const std::vector<Light*>& lights() const { return _lights; }
    const std::vector<HighlightEffect*>& highlights() const { return _highlights; }
    /// Of one renderer's bones; none while it is off.
    std::span<const Batch::Pose> PosesOf(const MeshRenderer& renderer) const;
    // The latest that was switched on, or null.
    const Sky* sky() const { return _skies.empty() ? nullptr : _skies.back(); }
    const Volume* volume() const { return _volumes.empty() ? nullptr : _volumes.back(); }

private:
    friend HighlightEffect;
    friend Light;
    friend LineRenderer;
    friend MeshRenderer;
    friend SkinnedRenderer;
    friend Sky;
    friend SpriteRenderer;
    friend Volume;
    void Add(MeshRenderer& renderer);
    void Remove(MeshRenderer& renderer);
    void Place(const MeshRenderer& renderer);

    std::vector<Batch> _batches;
    std::map<std::tuple<const Mesh*, int, const Material*, ShadowMode, bool>, int> _numbers;
    std::vector<int> _byMesh;
    /// Their bones move all the time.
    std::vector<SkinnedRenderer*> _skinned;
    std::vector<LineRenderer*> _lines;
    std::vector<SpriteRenderer*> _sprites;
    std::vector<Light*> _lights;
    std::vector<HighlightEffect*> _highlights;
    std::vector<Sky*> _skies;
    std::unique_ptr<Effects> _effects;
    std::vector<Volume*> _volumes;
};

} // namespace platform
