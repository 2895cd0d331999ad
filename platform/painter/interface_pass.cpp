/*
 * Draws the commands of an interface in their order over a picture that is already there. The
 * atlas of letters is uploaded when its version differs from the last one, all corners go to the
 * graphics card in one go, and each command then draws its own range of indices. What a command
 * shows comes from a picture, from what another camera has drawn, or from the atlas.
 */
#include "platform/painter/interface_pass.h"

#include "platform/gl/switches.h"
#include "platform/gl/texture.h"
#include "platform/painter/shader_constants.h"
#include "platform/painter/targets.h"
#include "platform/painter/textures.h"
#include "platform/picture/camera.h"

#include <algorithm>
#include <span>

namespace platform
{
namespace
{

/// Whether some of it hangs in the world.
bool Hangs(const UiDrawing& drawing, const UiCommand& command)
{
    const auto indices =
        std::span(drawing.indices).subspan(std::size_t(command.firstIndex), std::size_t(command.indexCount));
    // One corner with a nearness above 0 is enough; a command without indices does not hang.
    return std::ranges::any_of(indices, [&](std::uint32_t index) { return drawing.vertices[index].nearness > 0; });
}

} // namespace

InterfacePass::InterfacePass(const std::filesystem::path& shaders, Textures& textures, const ByLife<Targets>& views,
                             Brush& brush)
    : _textures(textures), _views(views), _brush(brush),
      _programs(shaders, "interface.vert", "interface.frag", {"isPicture", "hangs"})
{
}

void InterfacePass::Draw(const UiDrawing& drawing, const UiAtlas& atlas, const Targets& targets, const Camera* camera)
{
    // The number kept here starts at 0, so an atlas counts as new from version 1 on.
    if (atlas.version != _atlasVersion)
    {
        // Letters that touch its first row or column fade there: the last ones are empty.
        _atlas = MakeTexture(atlas.width, atlas.height, GL_R8, atlas.coverage.data(), GL_REPEAT);
        _atlasVersion = atlas.version;
    }
    if (drawing.commands.empty())
        return;
    _vertices.Fill(drawing.vertices, drawing.indices);
    targets.picture.Use();
    const GlOverlay overlay;
    const GlSwitch clipping(GL_SCISSOR_TEST);
    for (const UiCommand& command : drawing.commands)
    {
        if (command.indexCount == 0)
            continue;
        // Without a camera there is no depth to compare with, so nothing counts as hanging and the
        // corners are not searched.
        const bool hangs = camera && Hangs(drawing, command);
        // The flags stand in the order of the names given to the constructor, "isPicture" before
        // "hangs".
        const GlProgram& program = _programs.With({command.picture || command.texture, hangs});
        program.Use();
        program.Set("size", Vector2{float(targets.picture.width()), float(targets.picture.height())});
        program.SetTexture("atlas", TextureNumbers::Own, TextureOf(command));
        if (hangs)
            targets.ApplyDepthTo(program, *camera);
        glScissor(int(command.clip.x), int(command.clip.y), int(command.clip.width), int(command.clip.height));
        _brush.DrawPart(_vertices, command.firstIndex, command.indexCount);
    }
}

GLuint InterfacePass::TextureOf(const UiCommand& command)
{
    // A picture goes before a texture, and the atlas serves commands that have neither.
    if (command.picture)
        return _textures.Of(*command.picture);
    if (!command.texture)
        return _atlas;
    // None before the camera has drawn it.
    const Targets* const view = _views.Find(command.texture->life);
    // 0 is OpenGL's name for no texture.
    return view ? view->picture.texture() : 0;
}

} // namespace platform
