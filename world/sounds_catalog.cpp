/*
 * Fills in sound lengths on loading and draws sounds at random from a catalogue, giving null when
 * it is empty.
 */
#include "world/sounds_catalog.h"

#include "platform/base/random.h"

namespace game
{

void SoundInfo::WhenLoaded(Game&)
{
    // A positive length from the data wins over the clip's. Without a clip it stays as it was.
    if (length <= 0 && audioClip)
        length = audioClip->length();
}

const SoundInfo* SoundsCatalog::GetRandomSoundInfo(Random& random) const
{
    return sounds.empty() ? nullptr : sounds[std::size_t(random.Index(int(sounds.size())))];
}

AudioClip* SoundsCatalog::GetRandom(Random& random) const
{
    const SoundInfo* const info = GetRandomSoundInfo(random);
    return info ? info->audioClip : nullptr;
}

REFLECT(SoundInfo, Asset)
{
    FIELDS(SoundInfo, audioClip, isVoice)
    OPTIONAL_FIELDS(SoundInfo, length)
    type.Field("memeInfo", &SoundInfo::memeInfo).Optional();
}

REFLECT(SoundsCatalog, Asset) { FIELDS(SoundsCatalog, sounds) }

} // namespace game
