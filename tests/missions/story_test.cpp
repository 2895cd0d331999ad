#include "core/start/scene_provider.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "flow/records.h"
#include "missions/chain/missions_provider.h"
#include "missions/kinds/collecting_missions.h"
#include "missions/kinds/fighting_missions.h"
#include "missions/kinds/mission_composition.h"
#include "missions/kinds/mission_dialogue.h"
#include "missions/kinds/mission_steal_vehicle.h"
#include "platform/interface/interface.h"
#include "player/controls/ui_manager.h"
#include "tests/in_city.h"
#include "tests/missions/story.h"
#include "world/interactions/interactive_pickups.h"
#include "world/interactions/simple_interactions.h"
#include "world/units/human_bot_unit.h"

using namespace game;

TEST_F(Story, GoesFromMissionToMissionAndRepeatsWhatFailed)
{
    Begin({&Write<MissionFoodData>("first"), &Write<MissionFoodData>("second")});
    handler.FireMissionFail();
    EXPECT_EQ(Told(), "begin first failed first ");
    EXPECT_FALSE(handler.GetCurrentMission());
    Run(data.startupMissionDelay + 0.1f);
    EXPECT_EQ(finished(), 0);
    Eat();
    EXPECT_EQ(Told(), "begin first done first ");
    // Whoever leaves now does not find it again.
    EXPECT_EQ(finished(), 1);
    Run(data.startupMissionDelay + 0.1f);
    handler.Starting(true);
    Eat();
    Run(data.startupMissionDelay + 0.1f);
    EXPECT_EQ(Told(), "begin second done second ");
    EXPECT_EQ(services.missionsProvider().GetActiveMissionsCount(), 0);
}

TEST_F(Story, PaysAClosingMissionOnceAndThenCountsItAsDone)
{
    MissionFoodData& meal = Write<MissionFoodData>("meal");
    meal.closingMission = true;
    meal.reward.amount = 300;
    const int money = services.inventoryMachine().GetMoneyAmount();
    Begin({&meal});
    Eat();
    EXPECT_EQ(finished(), 0);
    handler.FireMissionFail();
    Run(data.missionWithRewardCompleteDelay - 0.2f);
    EXPECT_EQ(Told(), "begin meal ");
    services.saveMachine().missionsStorage().Load();
    EXPECT_EQ(finished(), 1) << "a crash now may not pay it twice";
    Run(0.4f);
    EXPECT_EQ(Told(), "done meal ");
    EXPECT_EQ(services.inventoryMachine().GetMoneyAmount(), money + 300);
}

TEST_F(Story, WonIsWonForWhoLeavesAtOnce)
{
    MissionFoodData& meal = Write<MissionFoodData>("meal");
    meal.closingMission = true;
    meal.reward.amount = 300;
    const int money = services.inventoryMachine().GetMoneyAmount();
    const int moneyId = services.inventoryMachine().GetMoneyItem().id;
    Begin({&meal});
    Eat();
    services.sceneProvider().OnLeavingEvent.Raise();
    game.Close();
    SaveMachine saved(game);
    saved.LoadAll();
    EXPECT_EQ(saved.missionsStorage().GetData()->GetMission(), 1);
    EXPECT_EQ(saved.inventoryStorage().GetData()->inventory[moneyId], money + 300) << "once";
}

TEST_F(Story, CountsAMealSinceItsGoalStandsThere)
{
    MissionInventoryData& search = Write<MissionInventoryData>("search");
    search.items = {&game.assets().Get<ItemObject>("Pistol")};
    MissionCompositionData& both = Write<MissionCompositionData>("both");
    both.submissions = {&search, &Write<MissionFoodData>("meal")};
    Begin({&both});
    Eat();
    EXPECT_EQ(Told(), "begin both ");
    services.inventoryMachine().AddItem(*search.items.front(), 1);
    EXPECT_EQ(Told(), "done both ");
}

TEST_F(Story, LeadsFromParcelToParcelAndThenToTheCoach)
{
    Begin({&game.assets().Get<AbstractMission>("M11")});
    const auto left = [&] { return handler.GetCurrentMission()->GetTargets()->GetVisibleTargets(); };
    const auto title = [&] { return handler.GetCurrentMission()->GetTitle().text(); };
    EXPECT_EQ(left().size(), 3);
    for (const char* const parcel : {"ParcelOnPlaza", "ParcelInNorth"})
        At(parcel).Find<MissionPickup>()->Interact();
    EXPECT_TRUE(title().ends_with("2/3</color>")) << title();
    ASSERT_EQ(left().size(), 1);
    EXPECT_EQ(left().front().target, Handle<Object>(At("ParcelInHarbour")));
    At("ParcelInHarbour").Find<MissionPickup>()->Interact();
    ASSERT_EQ(left().size(), 1);
    EXPECT_EQ(left().front().target, Handle<Object>(At("CoachAtCourt")));
}

TEST_F(Story, LeadsToWhateverItAsksFor)
{
    const auto check = [](const auto& self, const AbstractMission& mission) -> void {
        if (const auto* const parts = dynamic_cast<const MissionCompositionData*>(&mission))
        {
            for (const AbstractMission* const part : parts->submissions)
                self(self, *part);
            return;
        }
        // Vehicles lead to themselves, and from the police one goes anywhere.
        const bool needsNone = dynamic_cast<const MissionStealVehicleData*>(&mission) ||
                               dynamic_cast<const MissionExplodeVehicleData*>(&mission) ||
                               dynamic_cast<const MissionZeroStarsData*>(&mission);
        EXPECT_TRUE(needsNone || !mission.targets.empty() || !mission.zones.empty()) << mission.id;
    };
    for (const AbstractMission* const mission : data.missions)
        check(check, *mission);
}

TEST_F(Story, WhoIsWhereAMissionSendsHimHasArrived)
{
    AbstractMission& site = game.assets().Get<AbstractMission>("M12Site");
    Begin({&site, &site, &Write<MissionFoodData>("meal")});
    At("BuildingSiteArea").SetPosition({0, 0, -45});
    root->playerHandler().PlayerTeleport({0, 0.1f, -45}, {});
    Run(data.startupMissionDelay + 1);
    EXPECT_EQ(Told(), "begin m12_site done m12_site begin m12_site done m12_site ");
}

TEST_F(Story, ReportsFaultsOfListenersAndGoesOn)
{
    const Subscription faulty =
        handler.OnCompleteEvent.Subscribe([](const MissionPtr&) { throw std::runtime_error("report"); });
    Begin({&Write<MissionFoodData>("first"), &Write<MissionFoodData>("second")});
    Eat();
    Run(data.startupMissionDelay + 0.1f);
    EXPECT_EQ(Told(), "begin first done first begin second ");
}

TEST_F(Story, FailsWhenItsTimeIsOver)
{
    MissionFoodData& meal = Write<MissionFoodData>("meal");
    meal.limitedByTimer = meal.timerAutostart = true;
    meal.timerTime = 2;
    float left = 0;
    const Subscription timer =
        handler.OnTimerUpdatedEvent.Subscribe([&](const MissionPtr&, float seconds) { left = seconds; });
    Begin({&meal});
    Run(1);
    EXPECT_NEAR(left, 1, 0.7f);
    Run(1.6f);
    EXPECT_EQ(left, 0);
    EXPECT_EQ(Told(), "begin meal failed meal ");
}

TEST_F(Story, TakesBackAllPartsOfAMissionThatFails)
{
    MissionDialogueData& talk = Write<MissionDialogueData>("talk");
    talk.character = MissionCharacterId::Friend;
    talk.meetingPointId = &game.assets().Get<WorldId>("FriendAtHome");
    talk.dialogue = &game.assets().Get<DialogueTreeData>("FriendHello");
    MissionInventoryData& search = Write<MissionInventoryData>("search");
    search.items = {&game.assets().Get<ItemObject>("Pistol")};
    search.objects = {&game.assets().Get<WorldId>("CartAtGym")};
    MissionCompositionData& both = Write<MissionCompositionData>("both");
    both.submissions = {&talk, &search};
    both.failOnDeath = true;
    At("CartAtGym").SetActive(false);
    Begin({&both});
    MissionCharacter& character = handler.GetCharacterController().GetCharacter(MissionCharacterId::Friend);
    ASSERT_TRUE(character.GetDialogue());
    // As after the last line.
    const std::shared_ptr<DialogueTree> dialogue = character.GetDialogue();
    dialogue->Complete();
    EXPECT_FALSE(character.GetDialogue() || character.icon);
    EXPECT_TRUE(At("CartAtGym").active());

    root->machine().Kill();
    EXPECT_EQ(Told(), "begin both failed both ");
    EXPECT_FALSE(At("CartAtGym").active());
    services.inventoryMachine().AddItem(*search.items.front(), 1);
    EXPECT_EQ(Told(), "");
    Run(data.startupMissionDelay + 0.1f);
    // He is not heard out a second time, and the pistol is there.
    EXPECT_EQ(Told(), "done both ");
}

TEST_F(Story, PeopleTurnToWhoComesAndTalkToWhoLooksAtThem)
{
    MissionDialogueData& talk = Write<MissionDialogueData>("talk");
    talk.character = MissionCharacterId::Friend;
    talk.meetingPointId = &game.assets().Get<WorldId>("FriendAtHome");
    talk.dialogue = &game.assets().Get<DialogueTreeData>("FriendHello");
    At("FriendAtHome").SetPose({0, 0.1f, 10}, FromEuler({0, 180, 0}));
    struct Case
    {
        float z;
        float yaw;
        bool talks;
    };
    PlayerHandler& player = root->playerHandler();
    Begin({&talk});
    CutSceneState& scene = root->playerMachine().cutSceneState();
    // The last one comes from behind: he turns round.
    for (const Case& one : {Case{5.5f, 0, false}, Case{7.5f, 180, false}, Case{12, 0, false}, Case{12, 180, true}})
    {
        player.PlayerTeleport({0, 0.1f, one.z}, FromEuler({0, one.yaw, 0}));
        Run(1.2f);
        EXPECT_EQ(scene.isDialoguePresented(), one.talks) << one.z << " " << one.yaw;
    }
    // Whoever goes to prison in the middle of it hears it anew.
    root->playerMachine().Arrest();
    Run(0.5f);
    EXPECT_TRUE(handler.GetCharacterController().GetCharacter(MissionCharacterId::Friend).GetDialogue());
    EXPECT_EQ(Told(), "begin talk ");
}

TEST(StoryInCity, FriendTakesThePlayerWhereHeSendsHim)
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 3}};
    StartInCity(game);
    GamePlayHandler& root = *GamePlayHandler::Instance;
    MissionsHandler& handler = root.missions().missionsHandler();
    const auto placeOf = [&](const std::string& place) -> const Object& {
        return *root.missions().object().FindChild("StoryPlaces/" + place);
    };
    game.assets().Get<MissionsServiceData>("MissionsServiceData").missions = {
        &game.assets().Get<AbstractMission>("M12Site")};
    game.assets().Get<WorkerSettings>("MissionsWorker").enabled = true;
    const Object& home = placeOf("FriendAtHome");
    root.playerHandler().PlayerTeleport(home.position() + home.forward() * 2, LookRotation(-home.forward()));
    handler.Starting(true);
    game.Frames(120, 0.02);
    const MissionCharacter& friendly = handler.GetCharacterController().GetCharacter(MissionCharacterId::Friend);
    FastTravelInteraction& offer = *root.uiManager().fastTravelWidget;
    EXPECT_TRUE(offer.object().active());
    offer.Interact();
    game.Frames(150, 0.02);
    EXPECT_LT(Distance(root.playerHandler().GetFeetPosition(), placeOf("NearBuildingSite").position()), 1);
    EXPECT_TRUE(friendly.icon);
    handler.FireMissionComplete();
    EXPECT_FALSE(friendly.icon);
}

TEST(StoryInCity, WhomAMissionSendsOntoForbiddenGroundIsNotHuntedForIt)
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 3}};
    StartInCity(game);
    GamePlayHandler& root = *GamePlayHandler::Instance;
    MissionsHandler& handler = root.missions().missionsHandler();
    game.assets().Get<MissionsServiceData>("MissionsServiceData").missions = {
        &game.assets().Get<AbstractMission>("M12"), &game.assets().Get<AbstractMission>("M13")};
    game.assets().Get<WorkerSettings>("MissionsWorker").enabled = true;
    handler.Starting(true);
    root.playerHandler().SetImmortal(true);
    const Vector3 onSite = root.missions().object().FindChild("StoryPlaces/DocumentsOnSite")->position() + Vector3::Up;
    // He still stands there when he has found all.
    for (const std::string mission : {"m12", "m13"})
    {
        const auto runs = [&] {
            const MissionPtr current = handler.GetCurrentMission();
            return current && current->GetID() == mission;
        };
        for (int i = 0; i < 1000 && !runs(); ++i)
            game.Frame(0.02);
        ASSERT_TRUE(runs()) << mission;
        root.playerHandler().PlayerTeleport(onSite, {});
        game.Frames(60, 0.02);
        EXPECT_FALSE(root.machine().wantedState().isActive()) << mission;
        handler.FireMissionComplete();
    }
    game.Frames(250, 0.02);
    EXPECT_TRUE(root.machine().wantedState().isActive());
}
