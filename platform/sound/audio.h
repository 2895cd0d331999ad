#pragma once

#include "platform/base/curve.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"
#include "platform/sound/mixer.h"
#include "platform/sound/synthesis.h"

#include <memory>
#include <optional>
#include <vector>

namespace platform
{

class Body;

/// A sound, generated from its data.
class AudioClip : public Asset
{
    REFLECTED(AudioClip)
public:
    std::vector<SoundLayer> layers;
    /// 0..1, what the loudest moment reaches.
    float peak = 0.7f;
    /// Seconds after which the sound runs into its own beginning; 0 for one that ends.
    float loopLength = 0;
    /// How much each play differs from the others: 1 for 5 % in tone and 2 dB in loudness. Only the ear notices.
    float variety = 0;
    /// Made anew for each ear, so that it is heard all around. For sources that are not in space.
    bool wide = false;
    /// Share that the walls of a street give back.
    float echo = 0;

    /// Seconds.
    float length() const;
    /// For the left ear, or the right one.
    std::vector<float> Render(int ear = 0) const;

    void WhenLoaded(Game& game) override;
};

/// Where the speed of a moving source is taken from: it shifts the tone of what comes and goes.
ENUMERATION(VelocityUpdate,
            /// From where it is seen.
            EachFrame,
            /// From the physics step of the body that carries it.
            EachStep)

/// Plays sounds from its object's place. What plays ends when the source is switched off.
class AudioSource : public Component
{
    REFLECTED(AudioSource)
public:
    /// What Play plays.
    AudioClip* clip = nullptr;
    float volume = 1;
    /// Factor on speed and tone.
    float pitch = 1;
    bool loop = false;
    bool mute = false;
    bool playWhenEnabled = false;
    /// Otherwise it is heard alike from everywhere, like the interface's sounds.
    bool inSpace = true;
    VelocityUpdate velocityUpdate = VelocityUpdate::EachFrame;
    /// Strength of the shift in tone that its speed makes.
    float dopplerLevel = 1;
    /// Up to here it is at its full loudness, which halves with each doubling of the distance (metres).
    float minDistance = 1;
    /// Silent from here on (metres).
    float maxDistance = 500;
    /// Loudness over the distance, as shares of the greatest; takes the place of the law above.
    Curve rollOff;
    /// Made louder and faster with others; without one it also sounds while the game's time stands still.
    AudioMixerGroup* group = nullptr;

    /// From the beginning or the place that was set, also when it plays already.
    void Play();
    /// Over what plays already; nothing for none.
    void PlayOnce(const AudioClip* sound, float loudness = 1);
    /// Everything that plays on the source.
    void Stop();
    bool playing() const;
    /// Seconds in the clip; those at which the next Play begins while it does not play.
    float time() const;
    void SetTime(float seconds);
    /// Share of its loudness at a distance.
    float LoudnessAt(float distance) const;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    float _start = 0;
};

/// The ears of the player; belongs on the main camera.
class AudioListener : public Component
{
    REFLECTED(AudioListener)
public:
    void WhenEnabled() override;
};

/// Lets the sources of a game be heard. Whether and how long something plays follows from the clock alone:
/// the game runs the same with and without a sound device.
class Audio
{
public:
    explicit Audio(Game& game);
    ~Audio();

    /// Sounds are heard from now on, or as soon as there is a device. One that is lost is sought again.
    void Open();
    /// Sounds go to whoever calls Mix: so many seconds of pairs of samples, left and right.
    void OpenInMemory();
    std::vector<float> Mix(float seconds);

    /// While the listener is switched off, the ears stay where they were.
    void SetListener(const Handle<Object>& listener) { _listener = listener; }

    /// The loop's side.
    void Update();

private:
    friend AudioClip;
    friend AudioSource;
    class Device;

    /// How fast something moves from call to call.
    struct Motion
    {
        Vector3 position;
        Vector3 velocity;
        double time = 0;

        /// Keeps the velocity while the time stands still.
        void Follow(Vector3 to, double at);
    };
    struct Voice
    {
        AudioSource* source;
        const AudioClip* clip;
        /// Of the clip, in seconds.
        float length;
        /// One of PlayOnce, which never loops.
        bool once;
        float loudness;
        /// Seconds in the clip that it had reached at this unscaled time.
        double position = 0;
        double since;
        Motion motion;
        /// Whose velocity it has; none for one that is followed.
        Handle<Body> body;
        /// The device's number for it; 0 when it is not heard.
        unsigned sound = 0;
        /// Factors by which this play differs.
        float tone = 1;
        float strength = 1;
        /// At a pitch of 0.
        bool isHeld = false;

        bool loops() const { return source->loop && !once; }
        float pitch() const;
    };

    /// Now and then, while the one before has gone.
    void SeekDevice();
    /// On the device, from where the voice is.
    void LetHear(Voice& voice);
    void Start(AudioSource& source, const AudioClip& clip, bool once, float loudness, float from = 0);
    /// Of the source's own clip, or null.
    Voice* FindVoice(const AudioSource& source);
    void SetPosition(Voice& voice, double seconds);
    void Stop(const AudioSource& source, bool onlyItsClip);
    double PositionOf(const Voice& voice) const;
    bool HasEnded(const Voice& voice) const;
    bool IsPlaying(const AudioSource& source) const;

    Game& _game;
    std::unique_ptr<Device> _device;
    /// Unscaled time at which it is looked after; none without Open.
    std::optional<double> _nextSeek;
    Handle<Object> _listener;
    Motion _ears;
    std::vector<Voice> _voices;
};

} // namespace platform
