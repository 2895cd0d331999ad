/*
 * Collects lines and solids during a frame and shows them through pooled renderers. Drawers get
 * the shared component from Of and queue shapes; AfterFrame then hands each shape to the renderer
 * with the same index and empties the queues. It has to run after the drawers, or their shapes
 * would wait for the next frame. The pools grow to the largest number of shapes needed so far and
 * don't shrink.
 */
#include "devtools/drawing_aids.h"

#include "core/start/provider_container.h"
#include "platform/game.h"

namespace game
{

// Null as soon as there is a ProviderContainer, so callers must test the result. Otherwise the
// component is searched for before one is created, so that later calls share the first one.
DrawingAids* DrawingAids::Of(Game& game)
{
    if (ProviderContainer::Instance)
        return nullptr;
    if (const Handle<DrawingAids> aids = game.world().Find<DrawingAids>())
        return aids.get();
    return &game.world().Create("DrawingAids").Add<DrawingAids>();
}

void DrawingAids::WireBox(const Bounds& bounds, Color color)
{
    const Vector3 low = bounds.min();
    const Vector3 high = bounds.max();
    // 1 takes the high side of an axis and 0 the low one: corner(1, 0, 1) is (high.x, low.y,
    // high.z).
    const auto corner = [&](int x, int y, int z) {
        return Vector3{x ? high.x : low.x, y ? high.y : low.y, z ? high.z : low.z};
    };
    // Around the ground, up, around the top; then the three uprights that are left.
    _lines.push_back({{corner(0, 0, 0), corner(1, 0, 0), corner(1, 0, 1), corner(0, 0, 1), corner(0, 0, 0),
                       corner(0, 1, 0), corner(1, 1, 0), corner(1, 1, 1), corner(0, 1, 1), corner(0, 1, 0)},
                      color});
    // The strip's ten points make nine edges; these three complete the twelve.
    Line(corner(1, 0, 0), corner(1, 1, 0), color);
    Line(corner(1, 0, 1), corner(1, 1, 1), color);
    Line(corner(0, 0, 1), corner(0, 1, 1), color);
}

void DrawingAids::Sphere(Vector3 center, float radius, Color color)
{
    // A solid's size is its full width, so a radius of 3.6 becomes 7.2.
    _solids.push_back({Shape::Sphere, center, Vector3::One * (2 * radius), color});
}

void DrawingAids::AfterFrame()
{
    while (_lineRenderers.size() < _lines.size())
        _lineRenderers.push_back(Handle<LineRenderer>(object().AddChild("Line").Add<LineRenderer>()));
    for (std::size_t i = 0; i < _lineRenderers.size(); ++i)
    {
        LineRenderer& renderer = *_lineRenderers[i];
        // With five renderers and three strips, those at 3 and 4 go off but stay in the pool.
        renderer.SetEnabled(i < _lines.size());
        if (i < _lines.size())
        {
            renderer.points = std::move(_lines[i].points);
            renderer.from = renderer.to = _lines[i].color;
        }
    }
    _lines.clear();

    while (_meshRenderers.size() < _solids.size())
    {
        MeshRenderer& renderer = object().AddChild("Solid").Add<MeshRenderer>();
        renderer.material = &game().assets().Get<Material>("DrawingAid");
        renderer.shadows = ShadowMode::Off;
        renderer.OwnMesh();
        _meshRenderers.push_back(Handle<MeshRenderer>(renderer));
    }
    for (std::size_t i = 0; i < _meshRenderers.size(); ++i)
    {
        MeshRenderer& renderer = *_meshRenderers[i];
        renderer.SetEnabled(i < _solids.size());
        if (i >= _solids.size())
            continue;
        const Solid& solid = _solids[i];
        Mesh& mesh = renderer.OwnMesh();
        // Building the mesh is needed only when shape or colour differ from what this renderer
        // showed last; place and size are set on its object below. A new mesh has no parts, so
        // that is tested before parts[0] is read.
        if (mesh.parts.empty() || mesh.parts[0].shape != solid.shape || mesh.parts[0].color != solid.color)
        {
            mesh.parts = {MeshPart{.shape = solid.shape, .color = solid.color}};
            mesh.Build();
            renderer.Refresh();
        }
        renderer.object().SetPosition(solid.center);
        renderer.object().SetLocalScale(solid.size);
    }
    _solids.clear();
}

REFLECT(DrawingAids, Component) {}

} // namespace game
