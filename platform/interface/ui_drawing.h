#pragma once

#include "platform/base/math.h"
#include "platform/picture/picture.h"

#include <cstdint>
#include <vector>

namespace platform
{

class CameraTexture;

struct UiVertex
{
    /// Pixels from the lower left.
    Vector2 position;
    Vector2 uv;
    /// Red in the lowest byte, alpha in the highest.
    std::uint32_t color = 0xffffffff;
    /// One over the metres ahead of the camera: what stands nearer covers it. 0 on the screen, above everything.
    float nearness = 0;
};

/// As vertices keep it.
constexpr std::uint32_t Pack(Color color)
{
    const auto part = [](float value) { return std::uint32_t(Clamp01(value) * 255 + 0.5f); };
    return part(color.r) | part(color.g) << 8 | part(color.b) << 16 | part(color.a) << 24;
}
constexpr Color Unpack(std::uint32_t color)
{
    const auto part = [=](int bits) { return float(color >> bits & 0xff) / 255; };
    return {part(0), part(8), part(16), part(24)};
}

/// Triangles with one texture and one clipping rectangle.
struct UiCommand
{
    Rect clip;
    int firstIndex = 0;
    int indexCount = 0;
    /// Instead of the atlas; lives until the interface has been drawn.
    const Picture* picture = nullptr;
    /// The same with what a camera sees.
    const CameraTexture* texture = nullptr;
};

/// The interface of one frame, ready to be drawn over the picture.
struct UiDrawing
{
    std::vector<UiVertex> vertices;
    std::vector<std::uint32_t> indices;
    std::vector<UiCommand> commands;

    void Clear()
    {
        vertices.clear();
        indices.clear();
        commands.clear();
    }
};

/// The one texture of the interface: letters, icons and a white spot. Coverage only.
struct UiAtlas
{
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> coverage;
    /// Grows when something was added.
    unsigned version = 0;
};

} // namespace platform
