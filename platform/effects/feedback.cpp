#include "platform/effects/feedback.h"

#include "platform/sound/audio.h"

namespace platform
{

void FeedbackPlayer::WhenCreated() { _sounds = object().FindAllDown<AudioSource>(Inactive::Included); }

void FeedbackPlayer::WhenDisabled() { Stop(); }

void FeedbackPlayer::Play(Vector3 position, float intensity)
{
    Stop();
    object().SetPosition(position);
    for (const Handle<AudioSource>& sound : _sounds)
    {
        if (!sound)
            continue;
        if (sound->loop)
            sound->Play();
        else
            sound->PlayOnce(sound->clip, intensity);
    }
}

void FeedbackPlayer::Stop()
{
    for (const Handle<AudioSource>& sound : _sounds)
    {
        if (sound)
            sound->Stop();
    }
}

bool FeedbackPlayer::playing() const
{
    return std::ranges::any_of(_sounds, [](const Handle<AudioSource>& sound) { return sound && sound->playing(); });
}

REFLECT(FeedbackPlayer, Component)
{
    type.Operation("Play", static_cast<void (FeedbackPlayer::*)()>(&FeedbackPlayer::Play));
    type.Operation("Stop", &FeedbackPlayer::Stop);
}

} // namespace platform
