#include "platform/painter/sprite_pass.h"

#include "platform/gl/switches.h"
#include "platform/painter/shader_constants.h"
#include "platform/painter/sight.h"
#include "platform/painter/textures.h"

#include <algorithm>

namespace platform
{

SpritePass::SpritePass(const std::filesystem::path& shaders, Textures& textures, Brush& brush)
    : _textures(textures), _brush(brush), _program(shaders, "sprite.vert", "sprite.frag")
{
}

void SpritePass::Draw(const std::vector<SpriteRenderer*>& sprites, const Sight& sight, int samples)
{
    _sprites.clear();
    for (const SpriteRenderer* const sprite : sprites)
    {
        if (sprite->sprite && sight.Shows(sprite->object().layer()))
            _sprites.emplace_back(&sprite->sprite->WorldPicture(), sprite);
    }
    if (_sprites.empty())
        return;
    std::ranges::sort(_sprites);
    _program.Use();
    _program.Set("toClip", sight.toClip());
    // Transparency decides how many of a pixel's samples are covered, so that sprites need no order among each other
    // and with things. With one sample it is all or nothing.
    _program.Set("least", samples > 1 ? 0.0f : 0.5f);
    const GlSwitch depthTest(GL_DEPTH_TEST);
    const GlSwitch coverage(GL_SAMPLE_ALPHA_TO_COVERAGE);
    _corners.clear();
    for (std::size_t i = 0; i < _sprites.size(); ++i)
    {
        const auto [picture, sprite] = _sprites[i];
        Add(*sprite, *picture, sight);
        if (i + 1 < _sprites.size() && _sprites[i + 1].first == picture)
            continue;
        _program.SetTexture("picture", TextureNumbers::Own, _textures.Of(*picture));
        _vertices.Fill(_corners);
        _brush.Draw(_vertices);
        _corners.clear();
    }
}

void SpritePass::Add(const SpriteRenderer& sprite, const Picture& picture, const Sight& sight)
{
    const Object& object = sprite.object();
    const Quaternion rotation = sprite.facesCamera ? sight.camera().object().rotation() : object.rotation();
    const Vector3 scale = object.scale() * (sprite.size / 2);
    const Vector3 right = rotation * Vector3::Right * scale.x * (float(picture.width) / float(picture.height));
    const Vector3 up = rotation * Vector3::Up * scale.y;
    const Color own = sprite.sprite->color;
    const Color color{sprite.color.r * own.r, sprite.color.g * own.g, sprite.color.b * own.b, sprite.color.a * own.a};
    for (const Vector2 corner : {Vector2{-1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, 1}, {1, -1}})
        _corners.push_back(
            {object.position() + right * corner.x + up * corner.y, {corner.x / 2 + 0.5f, 0.5f - corner.y / 2}, color});
}

} // namespace platform
