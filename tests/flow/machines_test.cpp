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
    machine.IncrementWantedLevel(-1);
    machine.IncrementWantedLevel(3);
    machine.IncrementWantedLevel(2);
    machine.EnterArrestZone();
    game.Frame(3);
    machine.EnterArrestZone();
    EXPECT_EQ(machine.wantedState().arrestEnterTime(), 0);
    EXPECT_EQ(Taken(), "level1 level4 ");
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
    machine.LeaveBed(LeaveState::Payment);
    EXPECT_TRUE(machine.hospitalState().isActive());
    machine.Heal();
    machine.Heal();
    EXPECT_TRUE(machine.walkingNormalState().isActive());
    EXPECT_EQ(game.log().Count(LogKind::Warning), 0);
}

TEST_F(PlayerMachines, LeavePausesOutOfTheWalkAndEndThemWithTheState)
{
    int unpauses = 0;
    const Subscription heard = machine.explorationState().OnUnPauseEvent.Subscribe([&] { ++unpauses; });
    game.Frame(10);
    machine.Pause(PlayerPauseType::Shop);
    game.Frame(15);
    machine.UnPause();
    game.Frame(5);
    EXPECT_EQ(machine.explorationState().GetWalkingDuration(), 15);
    machine.Pause(PlayerPauseType::Shop);
    machine.StartCinematic(Cinematic::Outro);
    EXPECT_EQ(unpauses, 2);
    EXPECT_FALSE(machine.explorationState().isPause());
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
    machine.StartOverviewProperty(rig);
    for (int i = 0; i < 3; ++i)
        machine.NextOverviewPropertyCamera();
    EXPECT_EQ(trace, "scene abca");
}

} // namespace
