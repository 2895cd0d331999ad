/*
 * Checks playback, mixing and synthesis of sounds by numbers instead of by ear. Without a device,
 * sounds simply last by the frames' time; after OpenInMemory the tests draw samples with Mix, left
 * and right in turn, and measure energy, peaks or passages through zero. Tests usually run a frame
 * after changing a source and throw away a short mix, since earlier sound fades out instead of
 * breaking off. The last two tests render clips directly, without playing them.
 */
#include "platform/base/files.h"
#include "platform/data/json_reader.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/sound/audio.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace platform;

namespace
{

// The clip lasts 0.1 + 0.8 + 0.1 = 1 second, so that the lengths of frames in the tests read as
// parts of it.
class Sounds : public testing::Test
{
public:
    Sounds()
    {
        clip.layers = {{.wave = Wave::Sine, .attack = 0.1f, .hold = 0.8f, .fade = 0.1f}};
        source.clip = &clip;
    }

    Game game;
    // Both references point at things the game owns, so the game has to be declared before them.
    AudioClip& clip = game.assets().Add<AudioClip>("second");
    AudioSource& source = game.world().Create("radio").Add<AudioSource>();
};

TEST_F(Sounds, LastByTheClockWithoutADevice)
{
    // Sounds must go on while the game's time stands still.
    game.clock().SetTimeScale(0);
    source.Play();
    game.Frame(0.75);
    EXPECT_TRUE(source.playing());
    // Playing again starts over: 0.75 seconds later the clip stands at 0.75, not at 1.5, and
    // another 0.25 ends it.
    source.Play();
    game.Frame(0.75);
    EXPECT_TRUE(source.playing()) << "from the beginning again";
    game.Frame(0.25);
    EXPECT_FALSE(source.playing());

    // At half the pitch the clip lasts two seconds. The first runs from 0 to 2 and the second from
    // 1 to 3, so at 2.5 only the second is left, and at 3 none.
    source.pitch = 0.5f;
    source.PlayOnce(&clip);
    game.Frame(1);
    source.PlayOnce(&clip);
    game.Frame(1.5);
    EXPECT_TRUE(source.playing()) << "the second over the first";
    game.Frame(0.5);
    EXPECT_FALSE(source.playing());

    source.pitch = 1;
    source.loop = true;
    source.Play();
    // Stands at 0.25 in the thirteenth round. Once the loop is off, that round still runs to its
    // end: 0.75 after the next frame, 1 after the last.
    game.Frame(12.25);
    EXPECT_TRUE(source.playing());
    source.loop = false;
    game.Frame(0.5);
    EXPECT_TRUE(source.playing()) << "the last round ends first";
    game.Frame(0.25);
    EXPECT_FALSE(source.playing());
}

TEST_F(Sounds, EndWhenTheirSourceIsSwitchedOff)
{
    // The source is already enabled, so this takes effect only when its object is switched on
    // again.
    source.playWhenEnabled = true;
    source.Play();
    source.PlayOnce(&clip);
    source.object().SetActive(false);
    EXPECT_FALSE(source.playing());
    // Neither way of playing may start anything while the object is off.
    source.Play();
    source.PlayOnce(&clip);
    EXPECT_FALSE(source.playing());
    source.object().SetActive(true);
    EXPECT_TRUE(source.playing());
    // A source may vanish while it is playing; the frame after it has to cope.
    source.object().Destroy();
    game.Frame(0.1);
}

TEST_F(Sounds, AreHeardFromWhereTheyAre)
{
    game.audio().OpenInMemory();
    Object& camera = game.world().Create("camera");
    camera.Add<AudioListener>();
    const auto hear = [&] {
        source.Play();
        game.Frame(0);
        // What played before fades.
        game.audio().Mix(0.1f);
        // Samples come in pairs, left then right, so x gathers the energy of the left ear and y
        // that of the right.
        const std::vector<float> samples = game.audio().Mix(0.5f);
        Vector2 energy;
        for (std::size_t i = 0; i < samples.size(); i += 2)
            energy += {samples[i] * samples[i], samples[i + 1] * samples[i + 1]};
        return energy;
    };
    // Looking along +x, what lies at -z is on the right.
    camera.SetEulerAngles({0, 90, 0});
    source.object().SetPosition({1, 0, -3});
    const Vector2 onTheRight = hear();
    EXPECT_GT(onTheRight.y, 4 * onTheRight.x);
    source.object().SetPosition({1, 0, 3});
    const Vector2 onTheLeft = hear();
    EXPECT_GT(onTheLeft.x, 4 * onTheLeft.y);
    // Who stands beside him is heard by both ears.
    source.object().SetPosition({0, 0, -1});
    const Vector2 near = hear();
    EXPECT_GT(near.y, near.x * 1.5f);
    EXPECT_GT(near.x, near.y / 20);
    // The same direction as before at ten times the distance, so only distance can account for the
    // loss.
    source.object().SetPosition({10, 0, 30});
    EXPECT_LT(hear().x, onTheLeft.x / 10);
    // The ears stay where they were.
    camera.SetActive(false);
    // The camera moves to the very place of the source. If a switched-off listener still led the
    // ears, this would be loud.
    camera.SetPosition({10, 0, 30});
    EXPECT_LT(hear().x, onTheLeft.x / 10);
    // Outside space neither place nor distance counts: both ears get the same, and more than from
    // three units away.
    source.inSpace = false;
    const Vector2 everywhere = hear();
    EXPECT_NEAR(everywhere.x, everywhere.y, everywhere.x / 100);
    EXPECT_GT(everywhere.x, onTheLeft.x);
    source.mute = true;
    EXPECT_LT(hear().x, everywhere.x / 100);
}

// Among sources that loop the same clip only the two nearest are heard in full. Stopping one lets
// the next move up.
TEST_F(Sounds, OfOneLoopStandOutInPairs)
{
    game.audio().OpenInMemory();
    game.world().Create("camera").Add<AudioListener>();
    clip.loopLength = 1;
    AudioSource& second = game.world().Create("second").Add<AudioSource>();
    AudioSource& third = game.world().Create("third").Add<AudioSource>();
    for (AudioSource* const siren : {&source, &second, &third})
    {
        siren->clip = &clip;
        siren->loop = true;
        // All three lie within this distance, where loudness does not fall off, so any difference
        // comes from their rank alone.
        siren->minDistance = 100;
        siren->volume = 0;
        siren->Play();
    }
    source.object().SetPosition({0, 0, 10});
    second.object().SetPosition({0, 0, 20});
    third.object().SetPosition({0, 0, 40});
    // Turns up one source just for the measurement. The others play on at volume 0 and keep their
    // rank, which is why the third stays quiet even though nothing else can be heard.
    const auto hear = [&](AudioSource& siren) {
        siren.volume = 0.2f;
        game.Frame(0.01);
        game.audio().Mix(0.1f);
        const float loudest = std::ranges::max(game.audio().Mix(0.1f));
        siren.volume = 0;
        return loudest;
    };
    const float nearest = hear(source);
    EXPECT_GT(nearest, 0.05f);
    EXPECT_NEAR(hear(second), nearest, nearest / 50);
    EXPECT_LT(hear(third), nearest / 20);
    second.Stop();
    EXPECT_NEAR(hear(third), nearest, nearest / 50) << "now it is the second";
    source.Stop();
    EXPECT_NEAR(hear(third), nearest, nearest / 50) << "alone";
    EXPECT_LT(std::ranges::max(game.audio().Mix(0.1f)), nearest * 1.1f);
}

TEST_F(Sounds, FollowTheirGroup)
{
    // A second game with the real assets, since the mixer comes from there. It plays the fixture's
    // clip, whose owner outlives it.
    Game city({.assets = ASSETS_FOLDER});
    city.audio().OpenInMemory();
    AudioMixer& mixer = city.assets().Get<AudioMixer>("GameMixer");
    AudioSource& engine = city.world().Create("engine").Add<AudioSource>();
    clip.loopLength = 1;
    engine.clip = &clip;
    engine.loop = true;
    engine.inSpace = false;
    engine.volume = 0.05f;
    const auto hear = [&] {
        engine.Play();
        city.Frame(0.01);
        // What played before fades.
        city.audio().Mix(0.1f);
        const std::vector<float> samples = city.audio().Mix(1);
        float loudest = 0;
        int waves = 0;
        for (std::size_t i = 2; i < samples.size(); i += 2)
        {
            loudest = std::max(loudest, samples[i]);
            // Counts the rises through zero in the left channel. Over one second of sound that is
            // the frequency in Hz.
            waves += samples[i - 2] < 0 && samples[i] >= 0;
        }
        return std::pair(loudest, waves);
    };
    const auto [loudness, waves] = hear();
    EXPECT_NEAR(waves, 440, 2);

    engine.volume /= 2;
    engine.group = &city.assets().Get<AudioMixerGroup>("PlayerVehicleSounds");
    // 20 decibels are ten times the amplitude, and with the volume halved five times remains. Half
    // the pitch turns 440 Hz into 220.
    EXPECT_TRUE(mixer.Set("VehicleVolume", 20));
    EXPECT_TRUE(mixer.Set("MasterPitch", 0.5f));
    EXPECT_FALSE(mixer.Set("Volume", 3));
    const auto [amplified, slower] = hear();
    EXPECT_NEAR(amplified / loudness, 5, 0.1f);
    EXPECT_NEAR(slower, 220, 2);

    // Held with the game's time, it goes on from where it was.
    AudioClip& song = city.assets().Add<AudioClip>("song");
    song.layers = {{.wave = Wave::Sine, .hold = 4}};
    engine.clip = &song;
    engine.loop = false;
    engine.Play();
    // At half the pitch, two seconds bring the song to 1. At pitch 0 even 500 seconds leave it
    // there, and at full pitch one more second brings it to 2.
    city.Frame(2);
    mixer.Set("MasterPitch", 0);
    city.Frame(500);
    EXPECT_NEAR(engine.time(), 1, 0.02f);
    city.audio().Mix(0.1f);
    EXPECT_EQ(std::ranges::max(city.audio().Mix(0.5f)), 0);
    mixer.Set("MasterPitch", 1);
    city.Frame(1);
    EXPECT_NEAR(engine.time(), 2, 0.02f);
    EXPECT_GT(std::ranges::max(city.audio().Mix(0.5f)), 0);
}

TEST_F(Sounds, GoOnFromAPlaceAndFadeWithTheDistance)
{
    // A place set before playing is where it begins: 0.6 + 0.25 = 0.85. Set while playing, it
    // moves the sound at once: 0.1 + 0.5 still plays, and another 0.5 passes the end.
    source.SetTime(0.6f);
    source.Play();
    game.Frame(0.25);
    EXPECT_NEAR(source.time(), 0.85f, 0.001f);
    source.SetTime(0.1f);
    game.Frame(0.5);
    EXPECT_TRUE(source.playing());
    game.Frame(0.5);
    EXPECT_FALSE(source.playing());

    source.minDistance = 5;
    source.maxDistance = 50;
    // Full up to the least distance and silent beyond the greatest. In between, the value matches
    // 5 / 10 * (50 - 10) / (50 - 5) = 0.444.
    EXPECT_EQ(source.LoudnessAt(4), 1);
    EXPECT_NEAR(source.LoudnessAt(10), 0.444f, 0.001f);
    EXPECT_EQ(source.LoudnessAt(60), 0);
    // Keys of its own replace the built-in fall. They are read at the share of the greatest
    // distance: 10 / 50 = 0.2, where the straight line from 1 to 0 gives 0.8.
    source.rollOff.keys = {{0, 1, KeyShape::Linear, KeyShape::Linear}, {1, 0, KeyShape::Linear, KeyShape::Linear}};
    EXPECT_NEAR(source.LoudnessAt(10), 0.8f, 0.001f);
}

/// A camera that stays with what it films.
class Follower : public Component
{
public:
    // Keeps the same offset from the followed object, so neither moves relative to the other.
    void AfterFrame() override { object().SetPosition(followed->position() - Vector3{0, 0, 5}); }
    Handle<Object> followed;
};

TEST_F(Sounds, RiseInToneWhenTheyComeNearerAndHoldItBesideTheEars)
{
    game.audio().OpenInMemory();
    Object& camera = game.world().Create("camera");
    game.audio().SetListener(camera);
    clip.loopLength = 1;
    source.loop = true;
    source.velocityUpdate = VelocityUpdate::EachStep;
    Body& car = source.object().Add<Body>();
    car.SetUsesGravity(false);
    car.SetDrag(0);
    source.Play();
    // Lowest and highest tone (Hz) in frames that are no multiple of a physics step.
    const auto hear = [&](float speed) {
        // 45 frames of 0.014 seconds at speed 34 cover about 21 of the 60 units, so with the
        // camera at the origin the car is still approaching when the measurement ends.
        source.object().SetPosition({0, 0, 60});
        car.SetVelocity({0, 0, -speed});
        game.Frames(5, 0.014);
        game.audio().Mix(0.1f);
        // The first tone measured replaces both bounds.
        std::pair tones{INFINITY, 0.0f};
        for (int i = 0; i < 40; ++i)
        {
            game.Frame(0.014);
            const std::vector<float> samples = game.audio().Mix(0.05f);
            // Starts afresh with each mix, so no period is measured across two of them.
            float last = 0;
            for (std::size_t at = 2; at < samples.size(); at += 2)
            {
                if (samples[at - 2] >= 0 || samples[at] < 0)
                    continue;
                // Places the passage between two samples along a straight line: from -0.1 at 9 to
                // 0.3 at 10 it is 10 - 0.3 / 0.4 = 9.25. This makes the period finer than whole
                // samples.
                const float passed = float(at / 2) - samples[at] / (samples[at] - samples[at - 2]);
                if (last > 0)
                {
                    const float tone = SampleRate / (passed - last);
                    tones = {std::min(tones.first, tone), std::max(tones.second, tone)};
                }
                last = passed;
            }
        }
        return tones;
    };
    const auto [low, high] = hear(34);
    // The Doppler effect with sound at 343 units a second: 440 * 343 / 309 is about 488 Hz. Lowest
    // and highest must both be near it, so the tone may not waver between frames.
    EXPECT_NEAR(low, 440 * 343 / (343 - 34), 5);
    EXPECT_NEAR(high, 440 * 343 / (343 - 34), 5);
    // Now the listener moves along with the car, so there is no speed between them and the tone
    // stays at 440 Hz.
    camera.Add<Follower>().followed = source.object();
    const auto [lowBeside, highBeside] = hear(34);
    EXPECT_NEAR(lowBeside, 440, 5);
    EXPECT_NEAR(highBeside, 440, 5);
}

TEST_F(Sounds, FadeWhenTheyAreStopped)
{
    game.audio().OpenInMemory();
    clip.loopLength = 1;
    source.loop = true;
    source.inSpace = false;
    source.Play();
    game.Frame(0.01);
    // At 440 Hz this is about 44.13 periods, not a whole number, so the stop should not fall where
    // the wave is at zero anyway.
    const std::vector<float> before = game.audio().Mix(0.1003f);
    source.Stop();
    EXPECT_FALSE(source.playing());
    const std::vector<float> after = game.audio().Mix(0.2f);
    // The greatest jump between neighbouring samples of the left channel. It starts from a given
    // last sample, so the seam between two mixes counts as well.
    const auto steepest = [](const std::vector<float>& samples, float last) {
        float most = 0;
        for (std::size_t i = 0; i < samples.size(); i += 2)
            most = std::max(most, std::fabs(samples[i] - std::exchange(last, samples[i])));
        return most;
    };
    EXPECT_LT(steepest(after, before[before.size() - 2]), steepest(before, before[0]) * 1.1f) << "without a click";
    EXPECT_EQ(after.back(), 0);
}

TEST_F(Sounds, FallSilentAfterTheirLastRound)
{
    game.audio().OpenInMemory();
    source.loop = true;
    source.Play();
    // Still in the first round when the loop is switched off; at 1.1 the clock has passed its end.
    // The mixer must not begin another round either.
    game.Frame(0.9);
    source.loop = false;
    game.Frame(0.2);
    EXPECT_FALSE(source.playing());
    game.audio().Mix(2);
    EXPECT_EQ(std::ranges::max(game.audio().Mix(1)), 0);
}

TEST(Synthesis, LoopsRunIntoTheirBeginning)
{
    AudioClip engine;
    engine.loopLength = 0.5f;
    engine.peak = 0.8f;
    engine.layers = {
        {.wave = Wave::Saw, .frequency = 55, .filter = SoundFilter::LowPass, .cutoff = 400},
        {.wave = Wave::Noise,
         .volume = 0.5f,
         .filter = SoundFilter::LowPass,
         .cutoff = 500,
         .beats = 28,
         .scatter = 0.2f},
        {.filter = SoundFilter::LowPass, .cutoff = 500, .beats = 5, .scatter = 1, .rise = 0.4f},
    };
    const std::vector<float> samples = engine.Render();
    float steepest = 0;
    for (std::size_t i = 1; i < samples.size(); ++i)
        steepest = std::max(steepest, std::fabs(samples[i] - samples[i - 1]));
    // The step from the last sample back to the first may be no greater than the steepest inside,
    // so the seam does not stand out. The limit after it keeps that measure itself small.
    EXPECT_LE(std::fabs(samples.front() - samples.back()), steepest);
    EXPECT_LT(steepest, 0.2f);
}

TEST(Synthesis, MakesEverySoundOfTheGame)
{
    Game game({.assets = ASSETS_FOLDER});
    const Json sounds = ParseJson(ReadFile(std::filesystem::path(ASSETS_FOLDER) / "collections/sounds/sounds.json"));
    for (const auto& [name, json] : sounds.items())
    {
        const AudioClip& clip = game.assets().Get<AudioClip>(name);
        const std::vector<float> samples = clip.Render();
        float loudest = 0;
        double energy = 0;
        for (const float sample : samples)
        {
            loudest = std::max(loudest, std::fabs(sample));
            energy += double(sample * sample);
        }
        // Rendering has to bring the loudest sample to the clip's peak, whatever its layers add up
        // to.
        EXPECT_NEAR(loudest, clip.peak, 0.001f) << name;
        EXPECT_LE(loudest, 1) << name;
        // The root of the mean square, which stays low for a clip that is one short spike and
        // otherwise silence, even if its peak is right.
        EXPECT_GT(std::sqrt(energy / double(samples.size())), 0.02) << name << " is all but silent";
        // Only a sound that does not loop has to end near zero; a loop goes on with its beginning.
        if (clip.loopLength == 0)
            EXPECT_LT(std::fabs(samples.back()), 0.005f) << name << " ends with a click";
    }
    EXPECT_EQ(game.log().failures(), 0);
}

} // namespace
