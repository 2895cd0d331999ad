#include "platform/picture/picture.h"

#include <stdexcept>

#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_JPEG
#define STBI_ONLY_PNG
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wall"
#pragma clang diagnostic ignored "-Wextra"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop

namespace platform
{

std::string ToPng(const Picture& picture)
{
    std::string bytes;
    const auto append = [](void* to, void* data, int size) {
        static_cast<std::string*>(to)->append(static_cast<const char*>(data), std::size_t(size));
    };
    stbi_write_png_to_func(append, &bytes, picture.width, picture.height, 4, picture.pixels.data(), picture.width * 4);
    return bytes;
}

Picture ReadPicture(std::string_view bytes)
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

} // namespace platform
