#include "platform/sound/audio.h"

#include "platform/game.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fcntl.h>
#include <unistd.h>
#include <unordered_map>

namespace platform
{
namespace
{

/// The sound libraries write pages to the standard error stream about every device that is missing. While
/// this lives, they go nowhere.
class Hush
{
public:
    Hush() : _stream(dup(STDERR_FILENO))
    {
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    ~Hush()
    {
        dup2(_stream, STDERR_FILENO);
        close(_stream);
    }

private:
    int _stream;
};

ALCdevice* OpenQuietly()
{
    const Hush hush;
    return alcOpenDevice(nullptr);
}

/// The library's space is right-handed.
std::array<float, 3> Mirrored(Vector3 vector) { return {vector.x, vector.y, -vector.z}; }

} // namespace

// ---- AudioClip ----------------------------------------------------------------------------------------------

float AudioClip::length() const
{
    float length = loopLength;
    if (loopLength <= 0)
    {
        for (const SoundLayer& layer : layers)
            length = std::max(length, layer.length());
    }
    return length;
}

std::vector<float> AudioClip::Render() const
{
    // Sounds of one kind differ in their noise too.
    const auto seed = unsigned(std::hash<std::string>()(assetName()));
    return Synthesise(layers, length(), loopLength > 0, peak, seed);
}

// ---- AudioSource --------------------------------------------------------------------------------------------

void AudioSource::Play()
{
    game().audio().Stop(*this, true);
    if (clip && activeAndEnabled())
        game().audio().Start(*this, *clip, false, 1);
}

void AudioSource::PlayOnce(const AudioClip* sound, float loudness)
{
    if (sound && activeAndEnabled())
        game().audio().Start(*this, *sound, true, loudness);
}

void AudioSource::Stop() { game().audio().Stop(*this, false); }

bool AudioSource::playing() const { return game().audio().IsPlaying(*this); }

void AudioSource::WhenEnabled()
{
    if (playWhenEnabled)
        Play();
}

void AudioSource::WhenDisabled() { Stop(); }

void AudioListener::WhenEnabled() { game().audio().SetListener(object()); }

// ---- Device -------------------------------------------------------------------------------------------------

/// The sound library's side: plays copies of the clips until they have faded out.
class Audio::Device
{
public:
    explicit Device(ALCdevice* device, const ALCint* attributes = nullptr)
        : _device(device), _context(alcCreateContext(device, attributes))
    {
        alcMakeContextCurrent(_context);
    }
    ~Device()
    {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(_context);
        alcCloseDevice(_device);
    }

    /// Makes the clip's samples, the first time.
    ALuint BufferOf(const AudioClip& clip)
    {
        const auto [place, isNew] = _buffers.try_emplace(&clip, 0);
        if (isNew)
        {
            const std::vector<float> samples = clip.Render();
            std::vector<std::int16_t> whole(samples.size());
            std::ranges::transform(samples, whole.begin(), [](float sample) {
                return std::int16_t(std::lround(Clamp(sample, -1, 1) * 32767));
            });
            alGenBuffers(1, &place->second);
            alBufferData(place->second, AL_FORMAT_MONO16, whole.data(), ALsizei(whole.size() * sizeof(std::int16_t)),
                         SampleRate);
        }
        return place->second;
    }

    /// 0 when the device plays all that it can.
    ALuint MakeSound(const AudioClip& clip)
    {
        const ALuint buffer = BufferOf(clip);
        ALuint sound = 0;
        alGetError();
        alGenSources(1, &sound);
        if (alGetError() != AL_NO_ERROR)
            return 0;
        alSourcei(sound, AL_BUFFER, ALint(buffer));
        return sound;
    }
    void Cut(ALuint sound)
    {
        if (sound != 0)
            alDeleteSources(1, &sound);
    }
    /// The clock says that it is over; the device plays its last moments, for it began a little later.
    void LetEnd(ALuint sound)
    {
        if (sound == 0)
            return;
        // It may have been a loop until this frame.
        alSourcei(sound, AL_LOOPING, AL_FALSE);
        _ending.push_back(sound);
    }
    void FreeEnded()
    {
        std::erase_if(_ending, [this](ALuint sound) {
            ALint state = 0;
            alGetSourcei(sound, AL_SOURCE_STATE, &state);
            if (state == AL_PLAYING)
                return false;
            Cut(sound);
            return true;
        });
    }

    void Place(const Voice& voice)
    {
        const AudioSource& source = *voice.source;
        alSourcef(voice.sound, AL_GAIN, source.mute ? 0 : std::max(source.volume * voice.loudness, 0.0f));
        alSourcef(voice.sound, AL_PITCH, std::max(source.pitch, 0.0f));
        alSourcei(voice.sound, AL_LOOPING, voice.loops());
        alSourcei(voice.sound, AL_SOURCE_RELATIVE, !source.inSpace);
        const Vector3 position = source.inSpace ? source.object().position() : Vector3::Zero;
        const Vector3 velocity = source.inSpace ? voice.motion.velocity : Vector3::Zero;
        alSourcefv(voice.sound, AL_POSITION, Mirrored(position).data());
        alSourcefv(voice.sound, AL_VELOCITY, Mirrored(velocity).data());
    }
    void PlaceEars(const Object& listener, Vector3 velocity)
    {
        const auto [forwardX, forwardY, forwardZ] = Mirrored(listener.forward());
        const auto [upX, upY, upZ] = Mirrored(listener.up());
        const float orientation[] = {forwardX, forwardY, forwardZ, upX, upY, upZ};
        alListenerfv(AL_ORIENTATION, orientation);
        alListenerfv(AL_POSITION, Mirrored(listener.position()).data());
        alListenerfv(AL_VELOCITY, Mirrored(velocity).data());
    }

    std::vector<float> Mix(int count)
    {
        std::vector<float> samples(std::size_t(count) * 2);
        alcRenderSamplesSOFT(_device, samples.data(), count);
        return samples;
    }

private:
    ALCdevice* _device;
    ALCcontext* _context;
    std::unordered_map<const AudioClip*, ALuint> _buffers;
    std::vector<ALuint> _ending;
};

// ---- Audio --------------------------------------------------------------------------------------------------

Audio::Audio(Game& game) : _game(game) {}

Audio::~Audio() = default;

void Audio::Open()
{
    if (ALCdevice* const device = OpenQuietly())
        _device = std::make_unique<Device>(device);
    else
        _game.log().Warning("no sound device: the game is silent");
}

void Audio::OpenInMemory()
{
    const ALCint attributes[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT, ALC_FREQUENCY, SampleRate, 0};
    _device = std::make_unique<Device>(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
}

std::vector<float> Audio::Mix(float seconds) { return _device->Mix(RoundToInt(seconds * SampleRate)); }

void Audio::Start(AudioSource& source, const AudioClip& clip, bool once, float loudness)
{
    Voice voice{.source = &source,
                .length = clip.length(),
                .once = once,
                .loudness = loudness,
                .since = _game.clock().exactUnscaledTime()};
    voice.motion = {.position = source.object().position(), .time = _game.clock().exactTime()};
    if (_device)
    {
        voice.sound = _device->MakeSound(clip);
        if (voice.sound != 0)
        {
            _device->Place(voice);
            alSourcePlay(voice.sound);
        }
    }
    _voices.push_back(voice);
}

void Audio::Stop(const AudioSource& source, bool onlyItsClip)
{
    std::erase_if(_voices, [&](const Voice& voice) {
        if (voice.source != &source || (onlyItsClip && voice.once))
            return false;
        if (_device)
            _device->Cut(voice.sound);
        return true;
    });
}

double Audio::PositionOf(const Voice& voice) const
{
    const double passed = _game.clock().exactUnscaledTime() - voice.since;
    return voice.position + passed * double(std::max(voice.source->pitch, 0.0f));
}

bool Audio::HasEnded(const Voice& voice) const
{
    return !voice.loops() && PositionOf(voice) + TimeTolerance >= double(voice.length);
}

bool Audio::IsPlaying(const AudioSource& source) const
{
    return std::ranges::any_of(_voices,
                               [&](const Voice& voice) { return voice.source == &source && !HasEnded(voice); });
}

void Audio::Motion::Follow(Vector3 to, double at)
{
    if (at <= time)
        return;
    /// Metres a second: what seems faster was put there.
    constexpr float Fastest = 100;
    const Vector3 speed = (to - position) / float(at - time);
    velocity = Length(speed) < Fastest ? speed : Vector3::Zero;
    position = to;
    time = at;
}

void Audio::Update(double steppedTime)
{
    const Clock& clock = _game.clock();
    std::erase_if(_voices, [this](const Voice& voice) {
        const bool ended = HasEnded(voice);
        if (ended && _device)
            _device->LetEnd(voice.sound);
        return ended;
    });
    for (Voice& voice : _voices)
    {
        voice.position = PositionOf(voice);
        voice.since = clock.exactUnscaledTime();
        if (voice.loops() && voice.length > 0)
            voice.position = std::fmod(voice.position, double(voice.length));
    }
    if (!_device)
        return;

    _device->FreeEnded();
    if (_listener && _listener->active())
    {
        _ears.Follow(_listener->position(), clock.exactTime());
        _device->PlaceEars(*_listener, _ears.velocity);
    }
    for (Voice& voice : _voices)
    {
        if (voice.sound == 0)
            continue;
        const bool inStep = voice.source->velocityUpdate == VelocityUpdate::EachStep;
        voice.motion.Follow(voice.source->object().position(), inStep ? steppedTime : clock.exactTime());
        _device->Place(voice);
    }
}

void AudioClip::WhenLoaded(Game& game)
{
    // Not at the first shot, where it would cost the frame.
    if (game.audio()._device)
        game.audio()._device->BufferOf(*this);
}

REFLECT(AudioClip, Asset) { FIELDS(AudioClip, layers, peak, loopLength) }

REFLECT(AudioListener, Component) {}

REFLECT(AudioSource, Component)
{
    type.Field("clip", &AudioSource::clip).Optional();
    FIELDS(AudioSource, volume, pitch, loop, mute, playWhenEnabled, inSpace, velocityUpdate)
    type.Operation("Play", &AudioSource::Play);
    type.Operation("Stop", &AudioSource::Stop);
}

} // namespace platform
