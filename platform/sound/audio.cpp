#include "platform/sound/audio.h"

#include "platform/game.h"
#include "platform/physics/physics.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <limits>
#include <random>
#include <sys/socket.h>
#include <sys/un.h>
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

bool Answers(const std::string& server)
{
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    server.copy(address.sun_path, sizeof(address.sun_path) - 1);
    const int line = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const bool answers = connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
    close(line);
    return answers;
}

bool HasSoundCard()
{
    std::error_code error;
    return std::ranges::any_of(std::filesystem::directory_iterator("/dev/snd", error), [](const auto& device) {
        const std::string name = device.path().filename();
        return name.starts_with("pcm") && name.ends_with('p');
    });
}

/// When it is first asked, the sound library chooses a server or the cards for good. Too early, it would never find a
/// server that starts later.
bool CanChoose()
{
    const char* const session = std::getenv("XDG_RUNTIME_DIR");
    // Who names one knows what he does.
    if (!session || std::getenv("PULSE_SERVER") || std::getenv("ALSOFT_DRIVERS"))
        return true;
    return Answers(std::string(session) + "/pulse/native") || HasSoundCard();
}

ALCdevice* OpenQuietly()
{
    static bool hasChosen = false;
    if (!hasChosen && !CanChoose())
        return nullptr;
    hasChosen = true;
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

std::vector<float> AudioClip::Render(int ear) const
{
    // Sounds of one kind differ in their noise too.
    const auto seed = unsigned(std::hash<std::string>()(assetName())) + unsigned(ear);
    // The other ear hears tones a little higher: they come from no one place.
    constexpr float Width = 1.0025f;
    std::vector<SoundLayer> heard = layers;
    for (SoundLayer& layer : heard)
        layer.frequency *= ear == 0 ? 1 : Width;
    return Synthesise(heard, length(), loopLength > 0, peak, seed);
}

// ---- AudioSource --------------------------------------------------------------------------------------------

void AudioSource::Play()
{
    game().audio().Stop(*this, true);
    if (clip && activeAndEnabled())
        game().audio().Start(*this, *clip, false, 1, std::exchange(_start, 0.0f));
}

void AudioSource::PlayOnce(const AudioClip* sound, float loudness)
{
    if (sound && activeAndEnabled())
        game().audio().Start(*this, *sound, true, loudness);
}

void AudioSource::Stop() { game().audio().Stop(*this, false); }

bool AudioSource::playing() const { return game().audio().IsPlaying(*this); }

float AudioSource::time() const
{
    Audio& audio = game().audio();
    const Audio::Voice* const voice = audio.FindVoice(*this);
    return voice ? float(audio.PositionOf(*voice)) : _start;
}

void AudioSource::SetTime(float seconds)
{
    if (Audio::Voice* const voice = game().audio().FindVoice(*this))
        game().audio().SetPosition(*voice, double(seconds));
    else
        _start = seconds;
}

float AudioSource::LoudnessAt(float distance) const
{
    if (!rollOff.keys.empty())
        return rollOff.Evaluate(maxDistance > 0 ? std::min(distance / maxDistance, 1.0f) : 1);
    if (distance <= minDistance)
        return 1;
    if (distance >= maxDistance)
        return 0;
    // The law of nature, shifted so that it ends in silence and not in a step.
    const float last = minDistance / maxDistance;
    return (minDistance / distance - last) / (1 - last);
}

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
        // Distance and speed are reckoned here, for each source by its own settings.
        alDistanceModel(AL_NONE);
        alDopplerFactor(0);
        MakeStreet();
    }
    ~Device()
    {
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(_context);
        alcCloseDevice(_device);
    }

    /// False once the server has stopped or the headphones are out.
    bool connected() const
    {
        ALCint connected = ALC_TRUE;
        if (alcIsExtensionPresent(_device, "ALC_EXT_disconnect"))
            alcGetIntegerv(_device, ALC_CONNECTED, 1, &connected);
        return connected == ALC_TRUE;
    }

    /// Makes the clip's samples, the first time.
    ALuint BufferOf(const AudioClip& clip)
    {
        const auto [place, isNew] = _buffers.try_emplace(&clip, 0);
        if (isNew)
        {
            const int ears = clip.wide ? 2 : 1;
            std::vector<std::int16_t> whole;
            for (int ear = 0; ear < ears; ++ear)
            {
                const std::vector<float> samples = clip.Render(ear);
                whole.resize(samples.size() * std::size_t(ears));
                for (std::size_t i = 0; i < samples.size(); ++i)
                    whole[i * std::size_t(ears) + std::size_t(ear)] =
                        std::int16_t(std::lround(Clamp(samples[i], -1, 1) * 32767));
            }
            alGenBuffers(1, &place->second);
            alBufferData(place->second, clip.wide ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, whole.data(),
                         ALsizei(whole.size() * sizeof(std::int16_t)), SampleRate);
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
        // Groups amplify: as far as the library goes.
        alSourcef(sound, AL_MAX_GAIN, alGetFloat(AL_GAIN_LIMIT_SOFT));
        // As wide as a person, else one ear alone would hear who stands beside him.
        constexpr float Radius = 1;
        alSourcef(sound, AL_SOURCE_RADIUS, Radius);
        if (clip.echo > 0 && _street != 0)
        {
            alFilterf(_echo, AL_LOWPASS_GAIN, clip.echo);
            alSource3i(sound, AL_AUXILIARY_SEND_FILTER, ALint(_street), 0, ALint(_echo));
        }
        return sound;
    }
    /// By a chance of its own: the run must not depend on what is heard.
    void Vary(Voice& voice, float variety)
    {
        const auto draw = [&] { return std::uniform_real_distribution<float>(-variety, variety)(_chance); };
        voice.tone = 1 + 0.05f * draw();
        voice.strength = std::pow(10.0f, 2 * draw() / 20);
    }
    /// In the middle of a wave it would click: the device fades it out with the next samples that it mixes.
    void Cut(ALuint sound)
    {
        // Two rounds of mixing, of which the first may have begun.
        constexpr ALCint64SOFT Fading = 100'000'000;
        if (sound == 0)
            return;
        alSourcef(sound, AL_GAIN, 0);
        _ending.push_back({sound, mixedTime() + Fading});
    }
    /// The clock says that it is over; the device plays its last moments, for it began a little later.
    void LetEnd(ALuint sound)
    {
        if (sound == 0)
            return;
        // It may have been a loop until this frame.
        alSourcei(sound, AL_LOOPING, AL_FALSE);
        _ending.push_back({sound, std::numeric_limits<ALCint64SOFT>::max()});
    }
    void FreeEnded()
    {
        if (_ending.empty())
            return;
        const ALCint64SOFT now = mixedTime();
        std::erase_if(_ending, [now](const Ending& one) {
            ALint state = 0;
            alGetSourcei(one.sound, AL_SOURCE_STATE, &state);
            if (state == AL_PLAYING && now < one.latest)
                return false;
            alDeleteSources(1, &one.sound);
            return true;
        });
    }

    void Place(Voice& voice)
    {
        const AudioSource& source = *voice.source;
        float loudness = source.mute ? 0 : source.volume * voice.loudness * voice.strength;
        float pitch = voice.pitch() * voice.tone;
        Vector3 position;
        if (source.inSpace)
        {
            position = source.object().position();
            const Vector3 toEars = _ears - position;
            loudness *= source.LoudnessAt(Length(toEars)) * ShareInCrowd(voice);
            pitch *= Doppler(Normalized(toEars), voice.motion.velocity * source.dopplerLevel,
                             _earsVelocity * source.dopplerLevel);
        }
        if (source.group)
            loudness *= source.group->loudness();
        alSourcef(voice.sound, AL_GAIN, std::max(loudness, 0.0f));
        alSourcei(voice.sound, AL_LOOPING, voice.loops());
        alSourcei(voice.sound, AL_SOURCE_RELATIVE, !source.inSpace);
        alSourcefv(voice.sound, AL_POSITION, Mirrored(position).data());
        if (pitch > 0)
            alSourcef(voice.sound, AL_PITCH, pitch);
        if (voice.isHeld != (pitch <= 0))
        {
            voice.isHeld = !voice.isHeld;
            (voice.isHeld ? alSourcePause : alSourcePlay)(voice.sound);
        }
    }
    /// Finds out where the nearest sources of each loop are.
    void LookAtCrowds(const std::vector<Voice>& voices)
    {
        _crowds.clear();
        for (const Voice& voice : voices)
        {
            if (voice.sound == 0 || !IsInCrowd(voice))
                continue;
            auto crowd = std::ranges::find_if(_crowds, [&](const Crowd& one) { return one.Holds(voice); });
            if (crowd == _crowds.end())
                crowd = _crowds.insert(crowd, {voice.source->clip, voice.source->group});
            const float distance = Length(_ears - voice.source->object().position());
            crowd->second = std::min(crowd->second, std::max(crowd->first, distance));
            crowd->first = std::min(crowd->first, distance);
        }
    }
    void PlaceEars(const Object& listener, Vector3 velocity)
    {
        _ears = listener.position();
        _earsVelocity = velocity;
        const auto [forwardX, forwardY, forwardZ] = Mirrored(listener.forward());
        const auto [upX, upY, upZ] = Mirrored(listener.up());
        const float orientation[] = {forwardX, forwardY, forwardZ, upX, upY, upZ};
        alListenerfv(AL_ORIENTATION, orientation);
        alListenerfv(AL_POSITION, Mirrored(_ears).data());
    }
    /// What is set while it lives is heard at once and costs one lock.
    struct Together
    {
        Together() { alDeferUpdatesSOFT(); }
        ~Together() { alProcessUpdatesSOFT(); }
    };

    std::vector<float> Mix(int count)
    {
        std::vector<float> samples(std::size_t(count) * 2);
        alcRenderSamplesSOFT(_device, samples.data(), count);
        return samples;
    }

private:
    /// What is heard no more once it has played to its end, or the device has mixed so many nanoseconds.
    struct Ending
    {
        ALuint sound;
        ALCint64SOFT latest;
    };
    /// All that play one loop, as the sirens of a chase do.
    struct Crowd
    {
        const AudioClip* clip;
        const AudioMixerGroup* group;
        /// Metres to the nearest and to the next.
        float first = INFINITY;
        float second = INFINITY;

        bool Holds(const Voice& voice) const { return clip == voice.source->clip && group == voice.source->group; }
    };

    static bool IsInCrowd(const Voice& voice) { return voice.loops() && voice.source->inSpace; }
    /// More than two would only be louder: the others grow faint fast behind the second.
    float ShareInCrowd(const Voice& voice) const
    {
        constexpr float Nearest = 5;
        if (!IsInCrowd(voice))
            return 1;
        const auto crowd = std::ranges::find_if(_crowds, [&](const Crowd& one) { return one.Holds(voice); });
        if (crowd == _crowds.end() || std::isinf(crowd->second))
            return 1;
        const float second = std::max(crowd->second, Nearest);
        const float distance = std::max(Length(_ears - voice.source->object().position()), second);
        return std::pow(second / distance, 6.0f);
    }

    /// Nanoseconds.
    ALCint64SOFT mixedTime() const
    {
        ALCint64SOFT time = 0;
        alcGetInteger64vSOFT(_device, ALC_DEVICE_CLOCK_SOFT, 1, &time);
        return time;
    }
    /// Walls some way off on both sides, open above.
    void MakeStreet()
    {
        if (!alcIsExtensionPresent(_device, "ALC_EXT_EFX"))
            return;
        ALuint reverb = 0;
        alGenEffects(1, &reverb);
        alEffecti(reverb, AL_EFFECT_TYPE, AL_EFFECT_REVERB);
        alEffectf(reverb, AL_REVERB_DIFFUSION, 0.5f);
        alEffectf(reverb, AL_REVERB_GAIN, 1);
        alEffectf(reverb, AL_REVERB_GAINHF, 0.35f);
        alEffectf(reverb, AL_REVERB_DECAY_TIME, 1.8f);
        alEffectf(reverb, AL_REVERB_DECAY_HFRATIO, 0.5f);
        alEffectf(reverb, AL_REVERB_REFLECTIONS_GAIN, 0.5f);
        alEffectf(reverb, AL_REVERB_REFLECTIONS_DELAY, 0.06f);
        alEffectf(reverb, AL_REVERB_LATE_REVERB_GAIN, 1);
        alEffectf(reverb, AL_REVERB_LATE_REVERB_DELAY, 0.08f);
        alGenAuxiliaryEffectSlots(1, &_street);
        alAuxiliaryEffectSloti(_street, AL_EFFECTSLOT_EFFECT, ALint(reverb));
        alDeleteEffects(1, &reverb);
        alGenFilters(1, &_echo);
        alFilteri(_echo, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    }

    /// Factor on the tone by the speeds (m/s) along the way from the source to the ears.
    static float Doppler(Vector3 toEars, Vector3 source, Vector3 ears)
    {
        constexpr float Sound = 343.3f;
        const float approach = std::min(Dot(source, toEars), Sound / 2);
        const float retreat = std::min(Dot(ears, toEars), Sound / 2);
        return (Sound - retreat) / (Sound - approach);
    }

    ALCdevice* _device;
    ALCcontext* _context;
    /// What gives loud sounds back, and how strongly the next one goes there.
    ALuint _street = 0;
    ALuint _echo = 0;
    std::unordered_map<const AudioClip*, ALuint> _buffers;
    /// Of this frame; kept for its memory.
    std::vector<Crowd> _crowds;
    std::vector<Ending> _ending;
    std::minstd_rand _chance;
    Vector3 _ears;
    Vector3 _earsVelocity;
};

// ---- Audio --------------------------------------------------------------------------------------------------

Audio::Audio(Game& game) : _game(game) {}

Audio::~Audio() = default;

void Audio::Open()
{
    if (ALCdevice* const device = OpenQuietly())
        _device = std::make_unique<Device>(device);
    else
        _game.log().Warning("no sound device: the game is silent until there is one");
    _nextSeek = _game.clock().exactUnscaledTime();
}

void Audio::SeekDevice()
{
    constexpr double SeekEvery = 1;
    const double now = _game.clock().exactUnscaledTime();
    if (!_nextSeek || now < *_nextSeek)
        return;
    _nextSeek = now + SeekEvery;
    if (_device && _device->connected())
        return;
    _device.reset();
    for (Voice& voice : _voices)
        voice.sound = 0;
    ALCdevice* const device = OpenQuietly();
    if (!device)
        return;
    _device = std::make_unique<Device>(device);
    for (Voice& voice : _voices)
        LetHear(voice);
}

void Audio::OpenInMemory()
{
    const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT,
                                 ALC_FREQUENCY, SampleRate,
                                 // As devices have it: many loud sounds together are held down, not cut off.
                                 ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};
    _device = std::make_unique<Device>(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
}

std::vector<float> Audio::Mix(float seconds) { return _device->Mix(RoundToInt(seconds * SampleRate)); }

float Audio::Voice::pitch() const
{
    return std::max(source->pitch, 0.0f) * (source->group ? source->group->pitch() : 1);
}

Audio::Voice* Audio::FindVoice(const AudioSource& source)
{
    const auto found = std::ranges::find_if(
        _voices, [&](const Voice& voice) { return voice.source == &source && !voice.once && !HasEnded(voice); });
    return found == _voices.end() ? nullptr : &*found;
}

void Audio::SetPosition(Voice& voice, double seconds)
{
    voice.position = std::clamp(seconds, 0.0, double(voice.length));
    if (voice.loops() && voice.length > 0)
        voice.position = std::fmod(std::max(seconds, 0.0), double(voice.length));
    voice.since = _game.clock().exactUnscaledTime();
    if (voice.sound != 0)
        alSourcef(voice.sound, AL_SEC_OFFSET, float(voice.position));
}

void Audio::Start(AudioSource& source, const AudioClip& clip, bool once, float loudness, float from)
{
    Voice voice{.source = &source,
                .clip = &clip,
                .length = clip.length(),
                .once = once,
                .loudness = loudness,
                .since = _game.clock().exactUnscaledTime()};
    voice.motion = {.position = source.object().position(), .time = _game.clock().exactTime()};
    if (source.velocityUpdate == VelocityUpdate::EachStep)
        voice.body = source.object().FindUp<Body>();
    if (_device)
        LetHear(voice);
    if (from > 0)
        SetPosition(voice, double(from));
    _voices.push_back(voice);
}

void Audio::LetHear(Voice& voice)
{
    voice.isHeld = false;
    voice.sound = _device->MakeSound(*voice.clip);
    if (voice.sound == 0)
        return;
    _device->Vary(voice, voice.clip->variety);
    if (voice.position > 0)
        alSourcef(voice.sound, AL_SEC_OFFSET, float(voice.position));
    alSourcePlay(voice.sound);
    _device->Place(voice);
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
    return voice.position + passed * double(voice.pitch());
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

void Audio::Update()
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
    SeekDevice();
    if (!_device)
        return;

    _device->FreeEnded();
    if (_listener && _listener->active())
    {
        _ears.Follow(_listener->position(), clock.exactTime());
        _device->PlaceEars(*_listener, _ears.velocity);
    }
    _device->LookAtCrowds(_voices);
    const Device::Together together;
    for (Voice& voice : _voices)
    {
        if (voice.sound == 0)
            continue;
        if (voice.body)
            voice.motion.velocity = voice.body->VelocityAt(voice.source->object().position());
        else
            voice.motion.Follow(voice.source->object().position(), clock.exactTime());
        _device->Place(voice);
    }
}

void AudioClip::WhenLoaded(Game& game)
{
    // Not at the first shot, where it would cost the frame.
    if (game.audio()._device)
        game.audio()._device->BufferOf(*this);
}

REFLECT(AudioClip, Asset)
{
    type.HasDefaults();
    FIELDS(AudioClip, layers, peak, loopLength, variety, wide, echo)
}

REFLECT(AudioListener, Component) {}

REFLECT(AudioSource, Component)
{
    type.Field("clip", &AudioSource::clip).Optional();
    type.Field("group", &AudioSource::group).Optional();
    FIELDS(AudioSource, volume, pitch, loop, mute, playWhenEnabled, inSpace, velocityUpdate, dopplerLevel, minDistance,
           maxDistance, rollOff)
    type.Operation("Play", &AudioSource::Play);
    type.Operation("Stop", &AudioSource::Stop);
}

} // namespace platform
