#pragma once

#include "platform/gl/buffers.h"
#include "platform/gl/program.h"

#include <vector>

namespace platform
{

class Light;
class Rendering;
class Sight;

/// The lamps that shine into a picture.
class Lamps
{
public:
    /// Those whose light may be seen, the nearest ones if they are too many. The picture has so many pixels.
    void Place(const Rendering& rendering, const Sight& sight, int width, int height);
    bool empty() const { return _near.empty(); }
    /// Which is in use.
    void ApplyTo(const GlProgram& program) const;

private:
    /// As the shaders read it.
    struct Lamp
    {
        Vector3 position;
        /// 1 / range².
        float fall;
        Vector3 light;
        /// Cosine at the edge of its cone, and how quickly it grows bright from there.
        float edge;
        Vector3 direction;
        float rise;
    };
    static Lamp LampOf(const Light& light);

    /// With their distances.
    std::vector<std::pair<float, const Light*>> _near;
    std::vector<Lamp> _lamps;
    GlBuffer _buffer = GlBuffer::Make();
    /// For each tile of the picture how many lamps shine there, and their numbers.
    std::vector<std::uint8_t> _tiles;
    GlList _tileList{GL_R8UI};
    Vector2 _tilesPerPixel;
};

} // namespace platform
