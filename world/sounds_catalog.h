#pragma once

#include "core/names.h"
#include "platform/sound/audio.h"
#include "world/meme_info.h"

namespace platform
{
class Random;
}

namespace game
{

/// A sound with what is to be known of it.
class SoundInfo : public Asset
{
    REFLECTED(SoundInfo)
public:
    AudioClip* audioClip = nullptr;
    /// Seconds; the clip's own unless it is set.
    float length = 0;
    /// Null for most.
    MemeInfo* memeInfo = nullptr;
    /// Speech, which gets a bubble.
    bool isVoice = false;

    void WhenLoaded(Game&) override;
};

class SoundsCatalog : public Asset
{
    REFLECTED(SoundsCatalog)
public:
    std::vector<SoundInfo*> sounds;

    bool HasSounds() const { return !sounds.empty(); }
    // Null without any.
    const SoundInfo* GetRandomSoundInfo(Random& random) const;
    AudioClip* GetRandom(Random& random) const;
};

} // namespace game
