/*
 * Picks the program that draws a surface under a picture's light and spreads the making of new
 * ones over time. Begin must run before the first For of a picture, since it sets the wanted
 * light, counts down to the next new program and forgets which ones have drawn. For then takes
 * what KindFor chooses: the wanted variant or a similar one already made.
 */
#include "platform/painter/thing_programs.h"

#include "platform/painter/lighting.h"

#include <algorithm>

namespace platform
{
namespace
{

constexpr int PicturesBetweenPrograms = 30;
/// Reads that make the edges of shadows hard or soft.
constexpr int Hard = 2;
constexpr int Soft = 4;

} // namespace

ThingPrograms::ThingPrograms(const std::filesystem::path& shaders)
    : _programs(shaders, "world.vert", "world.frag", {"surface", "shadows", "dark", "glossy", "diving"})
{
}

void ThingPrograms::Begin(const Lighting& lighting, bool hasLamps, bool atOnce)
{
    const int reads = lighting.shadows == LightShadows::Soft ? Soft : Hard;
    _wanted = {lighting.shadows == LightShadows::None ? 0 : reads, hasLamps || lighting.night() > 0};
    _isUnderwater = lighting.isUnderwater();
    _atOnce = atOnce;
    --_untilNext;
    _used.clear();
}

std::pair<const GlProgram&, bool> ThingPrograms::For(Surface surface, bool isGlossy)
{
    const Kind kind = KindFor(surface, isGlossy);
    const GlProgram& program = _programs.With({int(surface), kind.shadowReads, kind.isDark, isGlossy, _isUnderwater});
    const bool isNew = std::ranges::find(_used, &program) == _used.end();
    if (isNew)
        _used.push_back(&program);
    return {program, isNew};
}

ThingPrograms::Kind ThingPrograms::KindFor(Surface surface, bool isGlossy)
{
    const auto isMade = [&](Kind kind) {
        return _programs.Has({int(surface), kind.shadowReads, kind.isDark, isGlossy, _isUnderwater});
    };
    if (_atOnce || isMade(_wanted))
        return _wanted;
    for (const bool isDark : {_wanted.isDark, !_wanted.isDark})
    {
        for (const int reads : {0, Hard, Soft})
        {
            // Once the sun is gone its shadows have no strength.
            const bool isSimilar = reads == _wanted.shadowReads || _wanted.shadowReads == 0;
            if (!isSimilar || !isMade({reads, isDark}))
                continue;
            if (_untilNext > 0)
                return {reads, isDark};
            // The wanted program is made now. Other surfaces keep their similar ones in this
            // picture and the next 29, and may ask again in the 30th.
            _untilNext = PicturesBetweenPrograms;
            return _wanted;
        }
    }
    // Nothing similar is there, so it is made whatever the count says.
    return _wanted;
}

} // namespace platform
