#pragma once

#include "platform/gl/program.h"
#include "platform/interface/ui_drawing.h"
#include "platform/painter/brush.h"
#include "platform/painter/by_life.h"

namespace platform
{

class Camera;
class Textures;
struct Targets;

/// Screens, buttons and letters.
class InterfacePass
{
public:
    /// `views` are those of cameras with a texture, by its life.
    InterfacePass(const std::filesystem::path& shaders, Textures& textures, const ByLife<Targets>& views, Brush& brush);

    /// Over the finished picture. Things before the camera cover what hangs in its world; without one there are none.
    void Draw(const UiDrawing& drawing, const UiAtlas& atlas, const Targets& targets, const Camera* camera);

private:
    GLuint TextureOf(const UiCommand& command);

    Textures& _textures;
    const ByLife<Targets>& _views;
    Brush& _brush;
    GlPrograms _programs;
    GlVertices _vertices{&UiVertex::position, &UiVertex::uv, &UiVertex::color, &UiVertex::nearness};
    GlTexture _atlas;
    unsigned _atlasVersion = 0;
};

} // namespace platform
