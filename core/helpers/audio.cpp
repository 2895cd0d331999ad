/*
 * Gives a whole group of sound sources the same velocity update mode.
 */
#include "core/helpers/audio.h"

namespace game
{

void Audio::SetVelocityUpdateMode(const Object& parent, VelocityUpdate mode)
{
    for (const Handle<AudioSource>& source : parent.FindAllDown<AudioSource>())
        source->velocityUpdate = mode;
}

} // namespace game
