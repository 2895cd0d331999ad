#pragma once

#include "platform/gl/program.h"
#include "platform/picture/render.h"

namespace platform
{

struct Lighting;

/// The programs that draw things: one for each surface, as the light of a picture needs it.
class ThingPrograms
{
public:
    explicit ThingPrograms(const std::filesystem::path& shaders);

    /// For the next picture. At nightfall one program after the other is made, since each of them halts the game for a
    /// moment; until then a similar one draws. Unless all are wanted at once.
    void Begin(const Lighting& lighting, bool hasLamps, bool atOnce);
    /// The second tells whether it has drawn nothing of this picture yet.
    std::pair<const GlProgram&, bool> For(Surface surface, bool isGlossy);

private:
    struct Kind
    {
        /// Of the shadow along each axis; 0 without.
        int shadowReads;
        /// Lamps burn or night falls.
        bool isDark;
    };
    Kind KindFor(Surface surface, bool isGlossy);

    GlPrograms _programs;
    Kind _wanted{};
    bool _isUnderwater = false;
    bool _atOnce = true;
    /// Pictures until one may be made although there is a similar one.
    int _untilNext = 0;
    /// Those that have drawn something of this picture.
    std::vector<const GlProgram*> _used;
};

} // namespace platform
