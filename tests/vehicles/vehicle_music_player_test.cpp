/*
 * Runs a car radio against simulated time and checks which track plays, from where and how loudly.
 * Driving and walking events of the player machine start and stop it, the input's toggle switches
 * it off and on, and job events lower its volume. The fixture fills the playlist before it makes
 * the radio, then calls Init and AddListeners, after which the tests only raise events and let
 * time pass.
 */
#include "vehicles/radio/vehicle_music_player.h"

#include "flow/machines/player_machine.h"
#include "platform/game.h"
#include "tests/jobs/plain_jobs.h"
#include "tests/vehicles/plain_vehicle.h"
#include "vehicles/controls/vehicle_inputs.h"
#include "world/sounds_catalog.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// A radio with three tracks of 100 seconds.
struct Radio : testing::Test
{
    // Members are built in the order they are declared, so the game comes first and the radio,
    // which is given the others, last. It is therefore destroyed before them.
    Game game;
    AudioSource& source = game.world().Create("Radio").Add<AudioSource>();
    PlayerVehicleInput& input = game.world().Create("Input").Add<PlayerVehicleInput>();
    PlayerMachine machine{game};
    PlainJobs plainJobs{source, machine};
    MiniGameMachine& jobs = plainJobs.machine;
    Storage<VehicleMusicPlayerStorage> storage{game, "vehicle.music.storage"};
    WorkerSettings worker;
    SoundsCatalog playlist;
    std::vector<std::unique_ptr<SoundInfo>> sounds;
    VehicleMusicPlayerData data;
    VehicleMusicPlayerBindings bindings{source};
    std::unique_ptr<VehicleMusicPlayer> radio;

    Radio()
    {
        worker.enabled = true;
        worker.rate = 0.5f;
        for (const char* const name : {"a", "b", "c"})
        {
            AudioClip& clip = game.assets().Add<AudioClip>(name);
            clip.layers = {{.hold = 100}};
            sounds.push_back(std::make_unique<SoundInfo>());
            sounds.back()->audioClip = &clip;
            sounds.back()->length = 100;
            playlist.sounds.push_back(sounds.back().get());
        }
        data.playlist = &playlist;
        data.playerWorker = &worker;
        radio = std::make_unique<VehicleMusicPlayer>(source, data, storage, bindings);
        radio->Init(machine, jobs, input);
        radio->AddListeners();
    }
    void Drive(float seconds)
    {
        machine.explorationState().OnDrivingEvent.Raise();
        Wait(seconds);
    }
    void Walk(float seconds)
    {
        machine.explorationState().OnWalkingEvent.Raise();
        Wait(seconds);
    }
    // Ten frames a second: 2.5 seconds are 25 frames, and 0.2 seconds are two.
    void Wait(float seconds) { game.Frames(RoundToInt(seconds * 10), 0.1); }
};

} // namespace

TEST_F(Radio, GoesOnWhereItWasLeft)
{
    Drive(40);
    const AudioClip* const first = source.clip;
    // The track begins about half a second after driving does, hence 39.5 and not 40.
    EXPECT_NEAR(source.time(), 39.5f, 0.4f);
    EXPECT_FLOAT_EQ(source.volume, 0.14f);
    Walk(20);
    EXPECT_FALSE(source.playing());
    Drive(10);
    EXPECT_EQ(source.clip, first);
    // The 20 seconds on foot do not count: 39.5 plus 10 seconds, less the short pause at the
    // start.
    EXPECT_NEAR(source.time(), 49, 0.8f);
    // 49 + 55 passes the 100 seconds of the track.
    Wait(55);
    EXPECT_NE(source.clip, first) << "the next track";
    // Left in the pause before a track, it stays silent.
    Walk(5);
    // Shorter than the half second before a track starts, so the start is still pending when the
    // driver leaves.
    Drive(0.2f);
    Walk(5);
    EXPECT_FALSE(source.playing());
}

TEST_F(Radio, IsSwitchedOffAndOnToTheNextTrack)
{
    Drive(20);
    const AudioClip* const first = source.clip;
    input.ToggleMusic().Raise();
    EXPECT_FALSE(storage.GetData()->isOn);
    // Back on while the old track still fades out.
    Wait(1);
    input.ToggleMusic().Raise();
    Wait(6);
    EXPECT_NE(source.clip, first);
    // Switching on begins another track from its start, about 0.7 s after the toggle, and does not
    // resume the old one.
    EXPECT_NEAR(source.time(), 5.3f, 0.5f);
    EXPECT_FLOAT_EQ(source.volume, 0.14f);
    input.ToggleMusic().Raise();
    Wait(4);
    EXPECT_FALSE(source.playing());
    // Getting in again must not start a radio that was switched off.
    Drive(5);
    EXPECT_FALSE(source.playing());

    // The radio's data points to this playlist, so emptying it takes the tracks from the radio
    // already made. Switching on then must log no failure.
    playlist.sounds.clear();
    input.ToggleMusic().Raise();
    Drive(5);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Radio, IsQuietWhileAJobSpeaks)
{
    jobs.hunterState().OnEnterWaitingAcceptanceEvent.Raise({});
    // The job began to speak before the drive, and two seconds in the volume is still rising; the
    // second event falls into that fade.
    Drive(2);
    // Still fading in.
    jobs.hunterState().OnEnterWaitingAcceptanceEvent.Raise({});
    Wait(10);
    EXPECT_FLOAT_EQ(source.volume, 0.03f);
    jobs.hunterState().OnExitWaitingAcceptanceEvent.Raise(true);
    // No time passes after the event, so the full volume has to be back at once.
    EXPECT_FLOAT_EQ(source.volume, 0.14f);

    jobs.taxiState().OnCompleteOrderEvent.Raise({});
    Wait(2.5f);
    // A completed order keeps the radio low for a while that ends between 2.5 and 3.5 seconds.
    EXPECT_FLOAT_EQ(source.volume, 0.03f);
    Wait(1);
    EXPECT_FLOAT_EQ(source.volume, 0.14f);

    input.ToggleMusic().Raise();
    Wait(4);
    jobs.ambulanceState().OnExitWaitingAcceptanceEvent.Raise(false);
    // The end of a job's speech must not bring back the volume of a radio that is off.
    EXPECT_FLOAT_EQ(source.volume, 0);
}
