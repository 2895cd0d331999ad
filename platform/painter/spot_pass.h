#pragma once

#include "platform/gl/program.h"
#include "platform/painter/brush.h"
#include "platform/picture/render.h"

namespace platform
{

class Sight;
struct Targets;

/// Dark spots on the ground below people and vehicles, which would seem to float without shadows.
class SpotPass
{
public:
    SpotPass(const std::filesystem::path& shaders, Brush& brush);

    /// Over the finished picture.
    void Draw(const Rendering& rendering, const Sight& sight, const Targets& targets);

private:
    struct Spot
    {
        const Object* thing;
        /// Of its largest part.
        float radius;
        Bounds bounds;
        /// From the middle to its sides, on the ground.
        Vector3 right;
        Vector3 ahead;
    };
    struct Corner
    {
        Vector3 position;
        /// The middle of the spot, and how dark it is.
        Vector4 foot;
        /// Of the ground, into the spot's own measure.
        Vector4 axes;
    };
    void Collect(const Rendering& rendering, const Sight& sight);
    /// A thing has several parts.
    void Add(const Object& thing, const Batch& batch, std::size_t place);
    void AddBox(const Spot& spot, Vector3 eye);

    Brush& _brush;
    GlProgram _program;
    std::vector<Spot> _spots;
    std::vector<Corner> _corners;
    std::vector<std::uint32_t> _indices;
    GlVertices _vertices{&Corner::position, &Corner::foot, &Corner::axes};
};

} // namespace platform
