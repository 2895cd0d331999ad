#include "platform/picture/photograph.h"

#include "platform/base/files.h"
#include "platform/game.h"

#include <stdexcept>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_JPEG
#define STBI_ONLY_PNG
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wall"
#pragma clang diagnostic ignored "-Wextra"
#include <stb/stb_image.h>
#pragma clang diagnostic pop

namespace platform
{
namespace
{

Picture Read(std::string_view bytes)
{
    Picture picture;
    int channels = 0;
    std::uint8_t* const pixels =
        stbi_load_from_memory(reinterpret_cast<const std::uint8_t*>(bytes.data()), int(bytes.size()), &picture.width,
                              &picture.height, &channels, 4);
    if (!pixels)
        throw std::runtime_error(std::string("no picture: ") + stbi_failure_reason());
    picture.pixels.assign(pixels, pixels + std::size_t(picture.width) * std::size_t(picture.height) * 4);
    stbi_image_free(pixels);
    return picture;
}

} // namespace

void Photograph::WhenLoaded(Game& game)
{
    picture = std::make_shared<const Picture>(Read(ReadFile(game.assets().FileOf("pictures", assetName()))));
}

REFLECT(Photograph, Sprite) {}

} // namespace platform
