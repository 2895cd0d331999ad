#pragma once

#include "platform/base/life.h"

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace platform
{

/// Pixels in memory: four bytes each for red, green, blue and alpha, the top row first.
struct Picture
{
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
    /// By which its texture is known, also when another picture has taken its place in memory.
    OwnLife life;

    const std::uint8_t* At(int x, int y) const { return &pixels[std::size_t(y * width + x) * 4]; }
};

std::string ToPng(const Picture& picture);
/// Of a PNG or JPEG file. Throws std::runtime_error for what is no picture.
Picture ReadPicture(std::string_view bytes);

} // namespace platform
