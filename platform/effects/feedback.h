#pragma once

#include "platform/scene/scene.h"

#include <vector>

namespace platform
{

class AudioSource;
class ParticleSystem;

/// Moves the picture about its place.
struct ShakeFeedback
{
    REFLECTED(ShakeFeedback)
    float metres = 0.1f;
    float seconds = 0.4f;
    /// Metres from the camera at which nothing is left of it; 0 for one that is felt everywhere.
    float reach = 0;
};

/// Lays a colour over the picture.
struct FlashFeedback
{
    REFLECTED(FlashFeedback)
    Color color;
    float seconds = 0.2f;
    /// As of a shake.
    float reach = 0;
};

/// Answers something that happens with one call: plays the particles and sounds on its object and below it, shakes the
/// picture and lights it up. Made from a template and used again.
class FeedbackPlayer : public Component
{
    REFLECTED(FeedbackPlayer)
public:
    std::vector<ShakeFeedback> shakes;
    std::vector<FlashFeedback> flashes;

    /// From the beginning, also while it plays. At intensity 1 it is as its data says, at less it is weaker.
    void Play(Vector3 position, float intensity = 1);
    /// Where it stands.
    void Play() { Play(object().position()); }
    /// Particles that live end by themselves.
    void Stop();
    /// Plays to its end though the object that it belongs to goes, then goes too.
    void PlayApart();
    /// Until the longest effect has ended.
    bool playing() const;

    void WhenCreated() override;
    void WhenDisabled() override;

private:
    Routine Ending();

    std::vector<Handle<ParticleSystem>> _particles;
    std::vector<Handle<AudioSource>> _sounds;
    /// Of its shakes and flashes, in game time.
    double _end = 0;
};

} // namespace platform
