#pragma once

#include "platform/interface/ui_drawing.h"

#include <array>
#include <map>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace platform
{

class Log;
class Sprite;

/// Draws letters, icons and round corners into the interface's atlas, each when it is first asked for, at
/// exactly the size in which it is shown.
class Lettering
{
public:
    explicit Lettering(Log& log);

    struct Glyph
    {
        /// Pixels from the pen on the base line; from the lower left of an icon.
        Rect place;
        /// In the atlas, the upper edge at `y`.
        Rect uv;
        float advance = 0;
    };
    const Glyph& Letter(char32_t letter, int pixels, bool bold);
    const Glyph& Icon(const Sprite& sprite, int pixels);
    /// A quarter of a disc, its middle at the lower left.
    const Glyph& Corner(int radius);
    /// A spot that is covered wholly.
    Vector2 white() const { return _white; }
    const UiAtlas& atlas() const { return _atlas; }
    /// How often the atlas was full and everything in it had to go.
    int restarts() const { return _restarts; }

    /// A line of bold letters as faces of four corners, for signs in the world. Capitals are 1 high, the
    /// middle of the line is at 0.
    static std::vector<std::array<Vector2, 4>> Cut(std::string_view text);

    /// Part of a font's size that lies above the base line.
    static constexpr float Ascent = 0.93f;
    static constexpr float LineHeight = 1.2f;
    /// Pixels of anything in the atlas; what is shown larger is a little blurred.
    static constexpr int Largest = 512;

private:
    /// Empty but for the white spot.
    void Clear();
    /// Finds room in the atlas and returns its first pixel.
    std::uint8_t* Reserve(Glyph& glyph, int width, int height);

    Log& _log;
    std::unordered_map<std::uint64_t, Glyph> _letters;
    std::map<std::pair<const Sprite*, int>, Glyph> _icons;
    std::unordered_map<int, Glyph> _corners;
    UiAtlas _atlas;
    int _restarts = 0;
    Vector2 _white;
    // Rows fill from the upper left.
    int _x = 0;
    int _y = 0;
    int _rowHeight = 0;
};

} // namespace platform
