#pragma once

#include "core/names.h"
#include "platform/picture/render.h"

#include <vector>

namespace game
{

/// Lines, boxes and spheres that show developers what can't be seen. Each lasts for the frame in which it is drawn.
class DrawingAids : public Component
{
    REFLECTED(DrawingAids)
public:
    /// After everybody who draws.
    static constexpr int Order = 10000;

    /// Null while somebody plays: they are seen only where a scene is shown alone.
    static DrawingAids* Of(Game& game);

    void Line(Vector3 from, Vector3 to, Color color) { _lines.push_back({{from, to}, color}); }
    /// Its edges.
    void WireBox(const Bounds& bounds, Color color);
    void Box(Vector3 center, Vector3 size, Color color) { _solids.push_back({Shape::Box, center, size, color}); }
    void Sphere(Vector3 center, float radius, Color color);

    void AfterFrame() override;

private:
    struct Strip
    {
        std::vector<Vector3> points;
        Color color;
    };
    struct Solid
    {
        Shape shape;
        Vector3 center;
        Vector3 size;
        Color color;
    };

    // Of this frame.
    std::vector<Strip> _lines;
    std::vector<Solid> _solids;
    // Kept from frame to frame; those that are left over are off.
    std::vector<Handle<LineRenderer>> _lineRenderers;
    std::vector<Handle<MeshRenderer>> _meshRenderers;
};

} // namespace game
