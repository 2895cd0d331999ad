#pragma once

#include "core/names.h"
#include "platform/sound/audio.h"

namespace game
{

/// For sources in groups. In files that include this the engine layer's own is `platform::Audio`.
class Audio
{
public:
    /// Of all sources on and below the object that are not switched off with their objects.
    static void SetVelocityUpdateMode(const Object& parent, VelocityUpdate mode);
};

} // namespace game
