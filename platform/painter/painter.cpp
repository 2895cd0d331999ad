/*
 * Leads the passes through a frame. Draw first serves the cameras whose textures the interface
 * shows, then the main camera, and lays outlines and interface over its picture. Both kinds of
 * camera go through DrawWorld, which gathers what is in sight, draws the shadows, then the world,
 * and finishes the picture. Sight, lamps, things and shadows are shared and overwritten by each
 * camera in turn. Show and Capture read the picture that Draw leaves in `_screen`, so they belong
 * after it.
 */
#include "platform/painter/painter.h"

#include "platform/effects/effects.h"
#include "platform/game.h"
#include "platform/gl/texture.h"
#include "platform/painter/lighting.h"
#include "platform/painter/shader_constants.h"
#include "platform/picture/camera.h"

#include <algorithm>

namespace platform
{

Painter::Painter(const std::filesystem::path& shaders)
    : _shadows(shaders, _forms, _brush), _things(shaders, _forms, _brush), _sprites(shaders, _textures, _brush),
      _sky(shaders, _brush), _lines(shaders, _brush), _particles(shaders, _brush), _shade(shaders, _brush),
      _finish(shaders, _brush), _spots(shaders, _brush), _outlines(shaders, _forms, _brush),
      _interface(shaders, _textures, _views, _brush), _copyProgram(shaders, "screen.vert", "copy.frag")
{
    // Of the front of meshes.
    glFrontFace(GL_CW);
}

void Painter::Draw(Game& game, const UiDrawing& interface, const UiAtlas& atlas)
{
    const Rendering& rendering = game.rendering();
    _brush.Begin(rendering.drawnBy != DrawnBy::GraphicsCard);
    FreeUnused();
    _screen.picture.Resize(game.screen().width(), game.screen().height(), GL_RGBA8, 1);
    game.rendering().Update(game.world());
    // Before the main camera for two reasons: the interface needs these textures at the end, and
    // the spots and outlines below need `_sight` as the main camera leaves it.
    DrawViews(game, interface);
    const Camera* const camera = game.screen().mainCamera();
    if (camera)
    {
        DrawWorld(game, *camera, _screen, worldShare);
        if (!rendering.settings.shadows && !_sight.isMap())
            _spots.Draw(rendering, _sight, _screen);
        _outlines.Draw(rendering, _sight, _screen);
    }
    else
    {
        _screen.picture.Use();
        // Otherwise the world of an earlier frame would stay behind the interface.
        glClear(GL_COLOR_BUFFER_BIT);
    }
    _interface.Draw(interface, atlas, _screen, camera);
}

void Painter::DrawViews(Game& game, const UiDrawing& interface)
{
    for (const Camera* const camera : game.screen().cameras())
    {
        const CameraTexture* const texture = camera->texture;
        const auto shows = [=](const UiCommand& command) { return command.texture == texture; };
        // A camera whose texture no command shows is skipped, and its view keeps what it had.
        if (!texture || std::ranges::none_of(interface.commands, shows))
            continue;
        // Made at the first use; the interface pass finds it by the same life.
        Targets& view = _views[texture->life];
        view.picture.Resize(texture->width, texture->height, GL_RGBA8, 1);
        DrawWorld(game, *camera, view, 1);
    }
}

void Painter::DrawWorld(Game& game, const Camera& camera, Targets& targets, float share)
{
    const Rendering& rendering = game.rendering();
    const RenderingSettings& settings = rendering.settings;
    // Only the world is drawn at this share, the picture keeps its size. Rounding up leaves at
    // least one pixel: 1366 at a share of 0.75 gives 1025.
    const int width = CeilToInt(float(targets.picture.width()) * share);
    const int height = CeilToInt(float(targets.picture.height()) * share);
    const int samples = settings.quality == 0 ? 1 : 4;
    const float time = game.clock().time();

    const Lighting lighting(rendering, camera);
    // The order counts from here on: lamps, things and shadows all read the sight, and the shadows
    // also need the lowest() of the things just collected.
    _sight.Begin(camera, rendering, _forms);
    _lamps.Place(rendering, _sight, width, height);
    _things.Collect(rendering, _sight, height, samples);
    _shadows.Draw(rendering, _sight, lighting, _things.lowest(), game.screen().height());

    targets.BeginWorld(width, height, samples, lighting.sky->colors().horizon);
    _things.Draw(_sight, lighting, _lamps, _shadows, time, isPatient);
    _sprites.Draw(rendering.sprites(), _sight, samples);
    _sky.Draw(_sight, lighting, time);
    // Lines are laid over what is there already, so things and sky have to come first.
    _lines.Draw(rendering.lines(), _sight);
    _particles.Draw(rendering.effects().particles(), _sight, lighting, game.clock().exactTime());
    targets.EndWorld();

    const bool hasEffects = settings.postProcessing && camera.postProcessing;
    // Shade needs more than one sample, the last flag given to the finish exactly one. So at most
    // one of them is set, and on a map neither.
    const bool hasShade = hasEffects && samples > 1 && !_sight.isMap();
    if (hasShade)
        _shade.Draw(camera, targets, settings.quality);
    _finish.Draw(rendering, targets, {hasEffects, hasShade, hasEffects && samples == 1 && !_sight.isMap()});
}

void Painter::FreeUnused()
{
    _forms.FreeUnused();
    _textures.FreeUnused();
    _views.FreeUnused();
}

void Painter::Show(int width, int height)
{
    // 0 is the window's own framebuffer.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, width, height);
    const bool isWhole = width == _screen.picture.width() && height == _screen.picture.height();
    // At equal size each pixel is copied as it is; at another size neighbours are blended.
    SetFilter(_screen.picture.texture(), isWhole ? GL_NEAREST : GL_LINEAR);
    _copyProgram.Use();
    _copyProgram.SetTexture("picture", TextureNumbers::Own, _screen.picture.texture());
    _brush.Cover();
}

Picture Painter::Capture() const
{
    Picture picture{_screen.picture.width(), _screen.picture.height(), {}};
    const std::size_t row = std::size_t(picture.width) * 4;
    std::vector<std::uint8_t> rows(row * std::size_t(picture.height));
    _screen.picture.Use();
    // Rows follow each other without padding, as the steps of `row` below expect.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    // OpenGL's lowest row comes first.
    picture.pixels.reserve(rows.size());
    // Turns the picture upside down, so that its top row comes first: rows 0, 1, 2 are stored as
    // 2, 1, 0.
    for (int y = picture.height - 1; y >= 0; --y)
    {
        const auto begin = rows.begin() + std::ptrdiff_t(row) * y;
        picture.pixels.insert(picture.pixels.end(), begin, begin + std::ptrdiff_t(row));
    }
    return picture;
}

} // namespace platform
