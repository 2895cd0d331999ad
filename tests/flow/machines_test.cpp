/*
 * Checks which moves the game and player state machines accept, which they ignore and which they
 * refuse with a warning in the log. The fixtures and tests subscribe to the states and collect
 * what they hear in a string, so the order of events is checked too. GameMachine is tried on
 * wanted levels, arrest and death; PlayerMachine on walking, hospital, cut scenes and the pauses
 * that PlayerPause objects hold on its current state.
 */
#include "flow/machines/game_machine.h"
#include "flow/machines/player_machine.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class GameMachines : public testing::Test
{
public:
    GameMachines()
    {
        _heard.Add(machine.wantedState().OnLevelUpdated.Subscribe(
            [this](int level) { trace += "level" + std::to_string(level) + " "; }));
        _heard.Add(machine.explorationState().OnEnterStateEvent.Subscribe([this] { trace += "free "; }));
        _heard.Add(machine.explorationState().OnVanishedEvent.Subscribe([this] { trace += "vanished "; }));
        machine.Start();
        trace.clear();
    }
    std::string Taken() { return std::exchange(trace, {}); }

    Game game;
    GameMachine machine{game};
    std::string trace;

private:
    Subscriptions _heard;
};

TEST_F(GameMachines, RaiseTheWantedLevelAndDropItWithTheEscape)
{
    machine.Wanted();
    // The -1 is ignored, 1 + 3 gives 4, and the further 2 changes nothing, so just two levels are
    // reported.
    machine.IncrementWantedLevel(-1);
    machine.IncrementWantedLevel(3);
    machine.IncrementWantedLevel(2);
    machine.EnterArrestZone();
    game.Frame(3);
    // A second entry 3 s later keeps the time of the first, which is 0.
    machine.EnterArrestZone();
    EXPECT_EQ(machine.wantedState().arrestEnterTime(), 0);
    EXPECT_EQ(Taken(), "level1 level4 ");
    // The level falls to 0 before exploration begins, and the vanishing is told last. lastLevel
    // still keeps the 4.
    machine.Vanish();
    EXPECT_EQ(Taken(), "level0 free vanished ");
    EXPECT_EQ(machine.wantedState().lastLevel(), 4);
    EXPECT_FALSE(machine.wantedState().isArrestActive());
    EXPECT_EQ(machine.wantedState().stateDuration(), 3);
}

TEST_F(GameMachines, IgnoreCrimesOfTheArrestedAndTheDead)
{
    machine.Wanted();
    machine.Arrest();
    // While he is arrested, neither death nor a new crime moves the machine, and the log stays
    // silent. The same holds below for an arrest of the dead, but a Release() of the dead is
    // refused with a warning.
    machine.Kill();
    machine.Wanted();
    EXPECT_TRUE(machine.arrestedState().isActive());
    machine.Release();
    machine.Kill();
    machine.Arrest();
    EXPECT_TRUE(machine.killedState().isActive());
    EXPECT_EQ(game.log().Count(LogKind::Warning), 0);
    machine.Release();
    EXPECT_EQ(game.log().Count(LogKind::Warning), 1);
}

class PlayerMachines : public testing::Test
{
public:
    PlayerMachines()
    {
        machine.AddListeners();
        machine.Start();
    }
    Game game;
    PlayerMachine machine{game};
};

TEST_F(PlayerMachines, WalkOnFootOnly)
{
    EXPECT_TRUE(machine.explorationState().isWalking());
    EXPECT_TRUE(machine.walkingNormalState().isActive());
    machine.Drive();
    EXPECT_FALSE(machine.walkingNormalState().isActive());
    machine.Walk();
    machine.SelfieWalking();
    machine.MakePhotoWalking();
    EXPECT_TRUE(machine.walkingMakePhotoState().isActive());
    machine.Kill();
    EXPECT_TRUE(machine.hospitalState().isActive());
    EXPECT_TRUE(machine.explorationState().isWalking()) << "a death on foot";
    machine.NormalWalking();
    EXPECT_FALSE(machine.walkingNormalState().isActive()) << "the phone closed late";
    // Leaving the bed does not yet leave the hospital. Heal() does, and a second Heal() is ignored
    // without a warning.
    machine.LeaveBed(LeaveState::Payment);
    EXPECT_TRUE(machine.hospitalState().isActive());
    machine.Heal();
    machine.Heal();
    EXPECT_TRUE(machine.walkingNormalState().isActive());
    EXPECT_EQ(game.log().Count(LogKind::Warning), 0);
}

/// Writes down what the states tell of pauses.
class PlayerPauses : public PlayerMachines
{
public:
    PlayerPauses()
    {
        Follow(machine.explorationState());
        Follow(machine.hospitalState());
    }
    void Follow(PausableState& state)
    {
        _heard.Add(state.OnPauseEvent.Subscribe([this](PlayerPauseType type) { trace += NameOf(type) + " "; }));
        _heard.Add(state.OnUnPauseEvent.Subscribe([this] { trace += "on "; }));
    }
    // The pause lasts until End() or until the returned object dies, so the caller has to keep it.
    PlayerPause Pause(PlayerPauseType type = PlayerPauseType::Shop) { return {machine, type}; }
    std::string Taken() { return std::exchange(trace, {}); }

    std::string trace;

private:
    Subscriptions _heard;
};

TEST_F(PlayerPauses, EndInAnyOrderAndAreLeftOutOfTheWalk)
{
    game.Frame(10);
    PlayerPause shop = Pause();
    PlayerPause rewards = Pause();
    game.Frame(5);
    shop.End();
    // Ending twice must not use up the other pause, which still holds.
    shop.End();
    EXPECT_TRUE(machine.explorationState().isPause());
    game.Frame(10);
    // The frames of 5 s and 10 s fell into the pause, so of 25 s just the first 10 count as
    // walking.
    EXPECT_EQ(machine.explorationState().GetWalkingDuration(), 10);
    {
        // The second Shop pause was not reported again, but one of another type is, and when that
        // goes Shop is reported anew.
        const PlayerPause other = Pause(PlayerPauseType::None);
        EXPECT_EQ(Taken(), "Shop None ");
    }
    EXPECT_EQ(Taken(), "Shop ");
    // The new one begins before the old one ends.
    rewards = Pause();
    EXPECT_EQ(Taken(), "");
    rewards = {};
    EXPECT_EQ(Taken(), "on ");
    game.Frame(5);
    EXPECT_EQ(machine.explorationState().GetWalkingDuration(), 15);
}

TEST_F(PlayerPauses, EndWithTheStateAndTouchNoLaterOne)
{
    PlayerPause shop = Pause();
    machine.Kill();
    EXPECT_EQ(Taken(), "Shop on ");
    PlayerPause rewards = Pause();
    // This pause belonged to the exploration that death ended, so it must leave the hospital's own
    // pause alone.
    shop.End();
    EXPECT_TRUE(machine.hospitalState().isPause());
    machine.LeaveBed(LeaveState::Payment);
    EXPECT_EQ(Taken(), "Shop on ");
    const PlayerPause onTheWayOut = Pause();
    machine.Heal();
    EXPECT_EQ(Taken(), "Shop on ");
    machine.StartCinematic(Cinematic::Outro);
    // The fixture does not follow the cinematic state, so this pause leaves no trace, and it must
    // not carry over into exploration.
    const PlayerPause inTheFilm = Pause();
    machine.FinishCinematic();
    EXPECT_FALSE(machine.explorationState().isPause());
    EXPECT_EQ(Taken(), "");
}

TEST(PlayerPause, MayOutliveTheScene)
{
    Game game;
    auto machine = std::make_unique<PlayerMachine>(game);
    machine->Start();
    PlayerPause pause(*machine, PlayerPauseType::Shop);
    machine.reset();
    // The pause may still be held when its machine is gone, so End() has to cope with that.
    pause.End();
}

TEST_F(PlayerMachines, CloseWhatACutSceneLeavesOpen)
{
    std::string trace;
    Subscriptions heard;
    CutSceneState& cutScene = machine.cutSceneState();
    heard.Add(cutScene.OnDialogueExitEvent.Subscribe([&] { trace += "dialogue "; }));
    heard.Add(cutScene.OnExitStateEvent.Subscribe([&] { trace += "scene "; }));
    machine.StartDialogueCutScene(nullptr);
    machine.StartDialogueCutScene(nullptr);
    // Death closes the dialogue first and then the scene, and the two calls after it add no
    // events.
    machine.Kill();
    machine.ProgressDialogue(0.5f);
    machine.FinishDialogueCutScene();
    EXPECT_EQ(trace, "dialogue scene ");
    EXPECT_TRUE(machine.hospitalState().isActive());
    EXPECT_EQ(game.log().Count(LogKind::Warning), 2) << "two refusals, each told once";

    machine.Heal();
    Object& object = game.world().Create("rig");
    PropertyOverviewRig& rig = object.Add<PropertyOverviewRig>();
    heard.Add(cutScene.OnOverviewCameraChangedEvent.Subscribe(
        [&](Handle<OverviewCameraRig> camera) { trace += camera->object().name(); }));
    trace.clear();
    machine.StartOverviewProperty(rig);
    machine.NextOverviewPropertyCamera();
    machine.FinishOverviewProperty();
    EXPECT_EQ(trace, "scene ") << "a rig without cameras";
    for (const char* const name : {"a", "b", "c"})
        rig.cameras.push_back(object.AddChild(name).Add<OverviewCameraRig>());
    // The start reports a, and the three steps report b, c and again a, since the list wraps
    // round. The leading scene in the trace is left from the rig without cameras.
    machine.StartOverviewProperty(rig);
    for (int i = 0; i < 3; ++i)
        machine.NextOverviewPropertyCamera();
    EXPECT_EQ(trace, "scene abca");
}

} // namespace
