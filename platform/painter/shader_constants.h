#pragma once

namespace platform
{

/// Numbers of the textures that programs read side by side.
struct TextureNumbers
{
    /// What nobody else reads.
    static constexpr int Own = 0;
    static constexpr int Poses = 1;
    static constexpr int LampTiles = 2;
    static constexpr int Depth = 3;
    static constexpr int Shade = 4;
};

/// What world.vert is told for programs that draw things without their light.
inline constexpr const char* Unlit = "const int shadows = 0;\n";

} // namespace platform
