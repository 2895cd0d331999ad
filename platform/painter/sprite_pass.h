#pragma once

#include "platform/gl/program.h"
#include "platform/painter/brush.h"

namespace platform
{

class Sight;
class SpriteRenderer;
class Textures;
struct Picture;

/// Flat pictures that stand in the world.
class SpritePass
{
public:
    SpritePass(const std::filesystem::path& shaders, Textures& textures, Brush& brush);

    /// Each pixel is the mean of so many samples.
    void Draw(const std::vector<SpriteRenderer*>& sprites, const Sight& sight, int samples);

private:
    struct Corner
    {
        Vector3 position;
        Vector2 uv;
        Color color;
    };
    void Add(const SpriteRenderer& sprite, const Picture& picture, const Sight& sight);

    Textures& _textures;
    Brush& _brush;
    GlProgram _program;
    /// Equal pictures side by side.
    std::vector<std::pair<const Picture*, const SpriteRenderer*>> _sprites;
    /// Of those with one picture.
    std::vector<Corner> _corners;
    GlVertices _vertices{&Corner::position, &Corner::uv, &Corner::color};
};

} // namespace platform
