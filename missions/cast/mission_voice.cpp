/*
 * Plays one voice at a time through a single source, with its volume faded in from zero and out
 * again.
 */
#include "missions/cast/mission_voice.h"

#include "missions/chain/missions_service_data.h"
#include "platform/game.h"

namespace game
{

void MissionVoice::PlaySpeak(Vector3 position, AudioClip* clip)
{
    _source->object().SetPosition(position);
    _source->clip = clip;
    _source->volume = 0;
    _source->Play();
    Fade(_data.voiceVolume, {});
}

void MissionVoice::StopSpeak()
{
    // Stops only when the fade is over. The callback holds the source itself, so it does not
    // depend on this object.
    Fade(0, [source = _source] { source->Stop(); });
}

void MissionVoice::Fade(float volume, std::function<void()> onComplete)
{
    _fade.Stop();
    _fade = _source->game().tweens().Volume(
        _source, volume,
        {.duration = _data.voiceFadeDuration, .ease = Ease::Linear, .onComplete = std::move(onComplete)});
}

} // namespace game
