#pragma once

#include "platform/scene/scene.h"

namespace platform
{

class AudioSource;

/// Answers something that happens with one call: plays the sounds on its object and below it together. Made from a
/// template and used again.
class FeedbackPlayer : public Component
{
    REFLECTED(FeedbackPlayer)
public:
    /// From the beginning, also while it plays. At intensity 1 it is as its data says, at less it is weaker.
    void Play(Vector3 position, float intensity = 1);
    /// Where it stands.
    void Play() { Play(object().position()); }
    void Stop();
    /// Until the longest effect has ended.
    bool playing() const;

    void WhenCreated() override;
    void WhenDisabled() override;

private:
    std::vector<Handle<AudioSource>> _sounds;
};

} // namespace platform
