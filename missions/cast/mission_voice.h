#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/sound/audio.h"

namespace game
{

class MissionsServiceData;

/// The voice of whoever of the story speaks now.
class MissionVoice
{
public:
    MissionVoice(const Handle<AudioSource>& source, const MissionsServiceData& data) : _source(source), _data(data) {}

    void PlaySpeak(Vector3 position, AudioClip* clip);
    void StopSpeak();

private:
    void Fade(float volume, std::function<void()> onComplete);

    Handle<AudioSource> _source;
    const MissionsServiceData& _data;
    /// The last one: the end of an older one would silence who speaks now.
    Tween _fade;
};

} // namespace game
