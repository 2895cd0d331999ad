/*
 * Plays the game's scenes from dialogue and film to hospital, prison and property tour, and checks
 * what is said, which camera is live and what state the player is in. A test starts a scene, runs
 * the game to just before or just after a time limit, and looks again. What the dialogue
 * controller shows and hides is gathered in one string, which is emptied when read, so the order
 * of events can be compared as text. Several scenes are cut short by a death, because the end of
 * an older scene must not take the view or the player from a newer one.
 */
#include "core/adverts/consent_provider.h"
#include "core/saving/save_machine.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/game_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "flow/records.h"
#include "flow/scenarios/dialogue_controller.h"
#include "flow/scenarios/outro_story_scenario.h"
#include "flow/scenarios/property_rigs.h"
#include "flow/scenarios/timeline_tracks.h"
#include "missions/chain/missions_handler.h"
#include "missions/missions_module.h"
#include "platform/base/text.h"
#include "platform/interface/interface.h"
#include "platform/services/adverts.h"
#include "player/figures/player_skin.h"
#include "player/health/health_manager.h"
#include "player/observers/player_location_observer.h"
#include "player/observers/player_trigger.h"
#include "tests/flow/game_play.h"
#include "tests/missions/plain_mission.h"
#include "tests/tap.h"
#include "tests/temporary_folder.h"
#include "vehicles/stunts/stunt_data.h"

using namespace game;

namespace
{

/// The gameplay scene with somebody who notes what is said.
struct Scenarios : GamePlay
{
    // A shown line adds its name, a hidden one adds a dash, and the callbacks of a test add their
    // own words. "dialogue_coach_hello_1 - complete " thus means shown, hidden, completed, in that
    // order.
    std::string said;
    Subscriptions ears;

    explicit Scenarios(bool withFilm = false) : GamePlay(withFilm)
    {
        DialogueController& dialogues = root->dialogueController();
        ears.Add(
            dialogues.OnShow.Subscribe([this](WordIDs, WordIDs text, DialogueType) { said += NameOf(text) + " "; }));
        ears.Add(dialogues.OnHide.Subscribe([this] { said += "- "; }));
    }
    // A test on this fixture also fails if the game has logged a failure, even when its own checks
    // hold. The base, and the game with it, still exists while this body runs.
    ~Scenarios() override { EXPECT_EQ(game.log().failures(), 0); }

    // The time is rounded to a whole number of frames, so checks keep some distance from a limit:
    // 1.9 s and then 0.2 s more for a limit at 2 s.
    void Run(float seconds) { game.Frames(RoundToInt(seconds / float(Frame)), Frame); }
    // The qualified name is needed, since this member hides the free function of the same name.
    void Tap(const char* control) { EXPECT_TRUE(::game::Tap(game, control)) << control; }
    // Hands over the text and empties it, so the next check sees only what came since. Some tests
    // call it just to throw old lines away.
    std::string Said() { return std::exchange(said, {}); }
    // The result is dereferenced at once, so the path has to exist below the root object.
    Object& At(const char* path) { return *root->object().FindChild(path); }
    Handle<VirtualCamera> Shown() { return root->mainCamera->live(); }
    bool Shows(const char* path) { return Shown() == At(path).Find<VirtualCamera>(); }
    PlayerMachine& machine() { return root->playerMachine(); }
    void Die() { root->playerHandler().GetHealthManager()->Damage(1000, {}); }
    /// Of the actor who plays the player.
    Vector3 Actor() { return root->playerHandler().GetActorAnimator()->object().position(); }

    // Builds a mission dialogue in which each line stays for the given seconds. The tree notes its
    // own completion, which is separate from the end callback given to StartDialogue, so a test
    // can tell the two apart.
    std::shared_ptr<DialogueTree> Tree(std::vector<WordIDs> lines, float duration)
    {
        std::vector<DialogueItem> items;
        for (const WordIDs line : lines)
            items.emplace_back(WordIDs::dialogue_name_coach, line, DialogueType::Mission).SetDuration(duration);
        const auto tree = std::make_shared<DialogueTree>(std::move(items));
        tree->OnCompleteEvent.AddFor(root->life(), [this] { said += "complete "; });
        return tree;
    }
};

struct FirstGame : Scenarios
{
    // The film starts with the scene, so a test on this fixture begins in the middle of the intro
    // and not in free play.
    FirstGame() : Scenarios(true) {}
};

constexpr auto Hello = WordIDs::dialogue_coach_hello_1;
constexpr auto Burger = WordIDs::dialogue_coach_hello_2;
constexpr auto Later = WordIDs::dialogue_coach_hello_3;

} // namespace

// ---- Dialogues

TEST_F(Scenarios, DialoguesGoLineByLine)
{
    DialogueController& dialogues = root->dialogueController();
    const auto tree = Tree({Hello, Burger, Later}, 2);
    tree->SetTarget(At("EventActionPlace"));
    // The first line is shown before the start callback runs. At the other end the line is hidden
    // first, then the end callback runs, and the tree's completion comes last.
    dialogues.StartDialogue(tree, [this] { said += "start "; }, [this] { said += "end "; });
    EXPECT_EQ(Said(), "dialogue_coach_hello_1 start ");
    EXPECT_TRUE(machine().cutSceneState().isDialoguePresented());
    EXPECT_TRUE(Shows("Scenarios/CinematicCamera"));
    Run(1.9f);
    EXPECT_EQ(Said(), "");
    const Vector3 towards = At("EventActionPlace").position() - Shown()->object().position();
    EXPECT_LT(Angle(Shown()->object().forward(), towards), 1) << "he looks at who speaks";
    Run(0.2f);
    EXPECT_EQ(Said(), "- dialogue_coach_hello_2 ");
    // The second line is cut off at about 2.1 s, and the third gets its full 2 s from there. It
    // therefore ends at about 4.1 s, and the runs below reach 4.2 s.
    dialogues.NextDialogueItem();
    Run(0.1f);
    EXPECT_EQ(Said(), "- dialogue_coach_hello_3 ");
    Run(2);
    EXPECT_EQ(Said(), "- end complete ");
    EXPECT_FALSE(dialogues.IsDialogueInProgress());
    // The dialogue is over before the player is free: the view needs about a second to come back
    // to the head camera.
    Run(1.1f);
    EXPECT_FALSE(root->playerHandler().IsCutSceneActive());
    EXPECT_EQ(Shown(), view().headCamera);
}

TEST_F(Scenarios, OneDialogueRunsAtATime)
{
    DialogueController& dialogues = root->dialogueController();
    dialogues.StartDialogue(std::make_shared<DialogueTree>(std::vector<DialogueItem>()));
    EXPECT_FALSE(dialogues.IsDialogueInProgress()) << "nobody says anything";

    dialogues.StartDialogue(Tree({Hello, Burger}, 2));
    Run(1);
    // Starting a dialogue during another one completes the old one first, so its dash and
    // "complete" stand before the new line. Burger is never said.
    dialogues.StartDialogue(Tree({Later}, 2));
    EXPECT_EQ(Said(), "dialogue_coach_hello_1 - complete dialogue_coach_hello_3 ");
    // The new line counts its own 2 s. If the old line's clock still ran, it would hide something
    // after 1 s and the text would not be empty.
    Run(1.9f);
    EXPECT_EQ(Said(), "");

    // Broken off, it lets the player go and tells nobody.
    dialogues.StopDialogue();
    EXPECT_EQ(Said(), "- ");
    Run(1.2f);
    EXPECT_FALSE(root->playerHandler().IsCutSceneActive());
    EXPECT_TRUE(machine().explorationState().isActive());

    // A death takes the scene away; the rest is said to nobody, and ends nobody's scene.
    dialogues.StartDialogue(Tree({Hello, Burger}, 1));
    Run(0.5f);
    Die();
    EXPECT_FALSE(Shows("Scenarios/CinematicCamera"));
    // Together with the half second before the death this is 2.5 s, more than the 2 s both lines
    // would take. Burger would have shown up by now, yet only the completion is told.
    Run(2);
    EXPECT_EQ(Said(), "dialogue_coach_hello_1 - complete ");
    EXPECT_TRUE(machine().hospitalState().isActive() && root->playerHandler().IsCutSceneActive());
}

// ---- Death and arrest

TEST_F(Scenarios, WhoDiesInTheAirLiesOnTheGroundWakesInBedAndWalksOut)
{
    // He dies 30 m up. The actor must lie at the same x and z but at height 0.1, so the place of
    // the death cannot be used as it is.
    root->playerHandler().Teleport({4, 30, 3}, AngleAxis(90, Vector3::Up));
    Die();
    Run(2);
    EXPECT_TRUE(Shows("Scenarios/BustedCamera"));
    EXPECT_LT(Distance(Actor(), {4, 0.1f, 3}), 0.05f);
    const Object& hips = *root->playerHandler().GetActorAnimator()->Bone(HumanBone::Hips);
    EXPECT_LT(hips.position().y, 0.4f) << "he has fallen";

    // Waits for the button and not for a fixed time. The limit of 1500 frames lets the checks
    // below fail instead of hanging the test when the button does not come.
    for (int i = 0; i < 1500 && !game.interface().FindTouchable("Escape"); ++i)
        game.Frame(Frame);
    const Object& bed = At("Scenarios/Hospital/StartPosition");
    EXPECT_LT(Distance(Actor(), bed.position()), 0.01f);
    EXPECT_TRUE(Shows("Scenarios/Hospital/Camera"));
    // The hips tell whether he lies on the bed, which the position of the actor's root alone would
    // not show.
    EXPECT_NEAR(hips.position().y, bed.position().y + 0.13f, 0.02f);
    EXPECT_FALSE(At("Scenarios/DeathProcess").Find<Director>()->playing());

    // He gets up where he fell, since there is no hospital here.
    root->playerHandler().Teleport({0, 1.1f, 0}, {});
    machine().LeaveBed(LeaveState::Escape);
    Run(6);
    EXPECT_EQ(Shown(), view().headCamera);
    EXPECT_FALSE(At("Scenarios/Hospital").active());
    EXPECT_FALSE(root->playerHandler().GetActorAnimator()->object().active());
    EXPECT_EQ(root->playerHandler().GetHealth(), 30);

    Die();
    for (int i = 0; i < 1500 && !game.interface().FindTouchable("Escape"); ++i)
        game.Frame(Frame);
    // The 30 he had after the first escape is a lower bound. With 45 healed in bed he leaves with
    // 45, neither set back to 30 nor raised to 75.
    root->playerHandler().Heal(45, EffectName::None);
    machine().LeaveBed(LeaveState::Escape);
    Run(6);
    EXPECT_EQ(root->playerHandler().GetHealth(), 45) << "he has eaten in bed";
}

TEST_F(Scenarios, WhoIsCaughtGivesUpAndSitsInTheCell)
{
    root->machine().Wanted();
    root->machine().Arrest();
    Run(3);
    EXPECT_TRUE(Shows("Scenarios/BustedCamera"));
    for (int i = 0; i < 1500 && !Shows("Scenarios/Prison/Camera"); ++i)
        game.Frame(Frame);
    // The cell's camera can be live before the actor is in his place, so his position is checked
    // only after a further 4.5 s.
    Run(4.5f);
    EXPECT_LT(Distance(Actor(), At("Scenarios/Prison/StartPosition").position()), 0.01f);
    EXPECT_TRUE(At("PrisonScreen").active());
    machine().LeaveCage(LeaveState::SuperPower);
    Run(6);
    EXPECT_TRUE(machine().explorationState().isActive());
    EXPECT_FALSE(At("Scenarios/Prison").active());
}

TEST_F(Scenarios, EveryFallLeavesAWayOut)
{
    services.consentProvider().RequireConsent();
    struct Choice
    {
        // Chooses the way in, by arrest or by death, and later the matching way out, LeaveCage or
        // LeaveBed.
        bool isArrest;
        // Seconds between the fall and the tap on the control.
        float after;
        const char* control;
    };
    // Early, late and in the last moment; an advert is closed at once.
    for (const auto& [isArrest, after, control] : {Choice{false, 1, "HospitalButton"},
                                                   {false, 4, "HospitalButton"},
                                                   {true, 4, "PrisonButton"},
                                                   {true, 1, "Respawn"},
                                                   {false, 4, "Respawn"},
                                                   {false, 5.98f, "HospitalButton"},
                                                   {true, 5.98f, "Respawn"}})
    {
        SCOPED_TRACE(Format("{0} after {1} s", control, after));
        if (isArrest)
        {
            root->machine().Wanted();
            root->machine().Arrest();
        }
        else
        {
            Die();
        }
        Run(after);
        Tap(control);
        Run(0.5f);
        game.adverts().Close();
        Run(20);
        // An assertion and not an expectation: the cases share one game, so when one gets stuck
        // the later ones would start from the wrong state and say nothing useful.
        ASSERT_TRUE(game.interface().FindTouchable("Payment"));
        isArrest ? machine().LeaveCage(LeaveState::SuperPower) : machine().LeaveBed(LeaveState::SuperPower);
        Run(10);
        ASSERT_TRUE(game.interface().FindTouchable("Joystick"));
        // Takes away any immortality left from the way out, since the next case may have to kill
        // him again.
        root->playerHandler().SetImmortal(false);
    }
}

// ---- Properties

TEST_F(Scenarios, ATourShowsEachCameraForAWhile)
{
    PropertyOverviewRig& rig = game.world().Create("Rig").Add<PropertyOverviewRig>();
    const WordIDs texts[] = {Hello, Burger, Later};
    for (int i = 0; i < 3; ++i)
    {
        OverviewCameraRig& camera = game.world().Create("Camera").Add<OverviewCameraRig>();
        // The cameras stand at x 0, 10 and 20, so a tenth of the live camera's x is its index in
        // the tour.
        camera.object().SetPosition({float(i) * 10, 5, 0});
        camera.text = texts[i];
        rig.cameras.push_back(camera);
    }
    const auto camera = [this] { return RoundToInt(Shown()->object().position().x / 10); };
    const auto after = [&](float seconds) {
        Run(seconds);
        return camera();
    };
    // A camera has 12 s. The checks fall at about 0.1 and 11.9 s for the first, 12.2 s for the
    // second and 24.2 s for the third, and at 36.2 s the tour has come round to the first again.
    rig.Overview();
    EXPECT_EQ(after(0.1f), 0);
    EXPECT_EQ(Said(), "- dialogue_coach_hello_1 ");
    EXPECT_TRUE(At("PropertyOverviewScreen").active());
    EXPECT_EQ(after(11.8f), 0);
    EXPECT_EQ(after(0.3f), 1);
    EXPECT_EQ(after(12), 2);
    EXPECT_EQ(after(12), 0);
    // Whoever goes on by hand has the next one for its whole time.
    Run(5);
    // The first camera has been live for about 5 s here. If the step by hand did not restart the
    // clock, the second would give way after some 7 s and the check at 11.8 s would find the
    // third.
    machine().NextOverviewPropertyCamera();
    EXPECT_EQ(after(11.8f), 1);
    EXPECT_EQ(after(0.4f), 2);
    Said();
    machine().FinishOverviewProperty();
    EXPECT_EQ(Said(), "- ");
    Run(0.1f);
    EXPECT_EQ(Shown(), view().headCamera);
}

TEST_F(Scenarios, APropertyPresentsItselfForFiveSeconds)
{
    PropertyPresentRig& rig = game.world().Create("Rig").Add<PropertyPresentRig>();
    rig.cameraPosition = rig.object();
    // While the view comes back from a dialogue, whose end takes nothing from it.
    root->dialogueController().StartDialogue(Tree({Hello}, 1));
    // The line ends after 1 s, so half a second of the way back has passed when the rig takes
    // over. If the dialogue let the player go at the end of that way, the check at 4.9 s would
    // fail.
    Run(1.5f);
    ASSERT_FALSE(root->dialogueController().IsDialogueInProgress());
    rig.Present();
    Run(4.9f);
    EXPECT_TRUE(root->playerHandler().IsCutSceneActive());
    Run(0.2f);
    EXPECT_FALSE(root->playerHandler().IsCutSceneActive());
    EXPECT_TRUE(machine().explorationState().isActive());

    // Its end takes nothing from the death that came in between.
    rig.Present();
    // The death comes 4 s into the 5, and the 2 s after it run past the moment when the
    // presentation would have ended.
    Run(4);
    Die();
    Run(2);
    EXPECT_TRUE(root->playerHandler().IsCutSceneActive());
    EXPECT_TRUE(Shows("Scenarios/BustedCamera"));
}

// ---- Timelines

TEST_F(Scenarios, TimelinesJumpPauseAndSpeak)
{
    Director& director = game.world().Create("Director").Add<Director>();
    const auto time = std::make_shared<TimeMachineTrack>();
    time->controlType = TimeMachineControlType::All;
    const auto add = [&](double start, double duration, TimeMachineData data) {
        const auto clip = std::make_shared<TimeMachineClip>();
        clip->start = start;
        clip->duration = duration;
        clip->data = std::move(data);
        time->clips.push_back(clip);
    };
    add(0, 1, {.markerLabel = "A"});
    add(4, 1, {.markerLabel = "B"});
    add(9, 0.5, {.markerLabel = "C"});
    // No clip carries this label, so the time has to run on through the clip and reach the next
    // one at 10.
    add(9.5, 0.2, {.action = TimeMachineAction::JumpToMarker, .markerToJump = "Nowhere"});
    add(10, 1, {.action = TimeMachineAction::JumpToTime, .timeToJump = 2});
    const auto lines = std::make_shared<DialogueTrack>();
    const auto line = std::make_shared<DialogueClip>();
    line->start = 2;
    line->data.text = Hello;
    lines->clips.push_back(line);
    director.tracks = {time, lines};

    TimelineHandler& handler = root->timelineHandler();
    director.Play();
    Run(2.5f);
    EXPECT_EQ(Said(), "dialogue_coach_hello_1 ");
    // Reaches 9.5 s. The line that began at 2 has been hidden on the way, and the jump at 10 is
    // still ahead.
    Run(7);
    EXPECT_EQ(Said(), "- ");
    EXPECT_NEAR(director.time(), 9.5, 0.1);
    Run(1);
    EXPECT_NEAR(director.time(), 2.5, 0.1) << "from 10 back to 2";
    // The fifth clip added is the jump to 2; it gets its label from the time it jumps to.
    EXPECT_EQ(time->clips[4]->displayName, "↩ 2");
    // The markers go round in a ring. At 2.5 s the time stands between A and B, so the one before
    // A is C at 9, and the one after C is A at 0.
    handler.OnPreviousMarker.Raise();
    EXPECT_NEAR(director.time(), 9, 0.01);
    handler.OnNextMarker.Raise();
    EXPECT_NEAR(director.time(), 0, 0.01);
    director.Stop();
    Said();

    // A pause holds everything once.
    int pauses = 0;
    // The time stands inside the pause clip for about 2 of the 3 s, so an event raised on each
    // frame there would be counted many times.
    const Subscription paused = handler.OnPause.Subscribe([&](PauseType) { ++pauses; });
    // This removes the markers as well, which the last step of the test relies on.
    time->clips.clear();
    add(1, 1, {.action = TimeMachineAction::Pause});
    director.Play();
    Run(3);
    EXPECT_NEAR(director.time(), 1, 0.05);
    EXPECT_EQ(pauses, 1);
    handler.OnNextMarker.Raise();
    EXPECT_NEAR(director.time(), 1, 0.05) << "there is none";
}

// ---- Films

TEST_F(FirstGame, BeginsWithAFilmThatCanBeSkipped)
{
    std::string told;
    ears.Add(services.eventMachine().OnSimpleEvent.Subscribe([&](const std::string& name) { told += name + " "; }));
    EXPECT_FALSE(root->isReady());
    EXPECT_TRUE(machine().cutSceneState().isCinematicPresented());
    EXPECT_TRUE(root->playerHandler().IsCutSceneActive());
    Run(2);
    EXPECT_EQ(Said(), "intro_line_1 ");
    Tap("SkipButton");
    Run(0.5f);
    // A skipped film reports the skip and then the normal finish, so a listener for the finish
    // need not know about skipping.
    EXPECT_EQ(told, "intro_skipped intro_finished ");
    EXPECT_EQ(Said(), "- ");
    EXPECT_TRUE(root->isReady());
    EXPECT_TRUE(machine().explorationState().isWalking() && machine().explorationState().isActive());
    EXPECT_EQ(Shown(), view().headCamera);
    // Skipping counts as having seen it.
    EXPECT_TRUE(root->saveMachine().cinematicStorage().GetData()->sawIntro);
    EXPECT_FALSE(game.interface().FindTouchable("SkipButton"));
}

TEST_F(Scenarios, TheLastMissionEndsWithAFilmOfThePlayer)
{
    MissionsHandler& story = root->missions().missionsHandler();
    // Raises the completion by hand with a plain mission that bears only the id of the story's
    // one, so no mission has to be played. The film must therefore be chosen by the id.
    const auto complete = [&](const AbstractMission& mission) {
        story.OnCompleteEvent.Raise(std::make_shared<PlainMission>(mission.id));
    };
    complete(*story.GetData().missions.front());
    Run(0.2f);
    EXPECT_FALSE(root->playerHandler().IsCutSceneActive()) << "it goes on";

    // The last mission is completed while this pause is held. The film has to wait for its end and
    // must not be lost.
    PlayerPause shop(machine(), PlayerPauseType::Shop);
    complete(*story.GetData().missions.back());
    Run(1);
    EXPECT_FALSE(root->playerHandler().IsCutSceneActive()) << "he is in the shop";
    shop.End();
    Run(3);
    EXPECT_TRUE(machine().cutSceneState().isCinematicPresented());
    EXPECT_TRUE(root->playerHandler().GetActorAnimator()->object().active());
    EXPECT_LT(Actor().z, 239) << "he walks across the square";
    // With the 3 s above this makes 26 s since the shop was left, enough for the whole film.
    Run(23);
    EXPECT_TRUE(machine().explorationState().isActive());
    EXPECT_EQ(Shown(), view().headCamera);
    EXPECT_TRUE(root->saveMachine().cinematicStorage().GetData()->sawOutro);
}

TEST(Outro, ComesAgainUntilItIsSeen)
{
    struct Visit : GamePlay
    {
        explicit Visit(const std::filesystem::path& data) : GamePlay(false, data) {}
        // The test framework leaves this function pure virtual, so a fixture made by hand needs a
        // body for it, even an empty one.
        void TestBody() override {}
    };
    // The visits share this folder, so each one starts from what the one before it has saved. The
    // inner block ends the first visit before the next one opens the same data.
    const TemporaryFolder folder;
    {
        const Visit last(folder.path());
        const MissionsServiceData& story = last.root->missions().missionsHandler().GetData();
        // The number of missions is one past the last index, which stands for a story played to
        // its end while the outro has not been seen.
        last.root->saveMachine().missionsStorage().GetData()->SetMission(int(story.missions.size()));
        last.root->SilentSave();
    }
    for (const bool isSeen : {false, true})
    {
        Visit next(folder.path());
        EXPECT_EQ(next.root->playerMachine().cutSceneState().isCinematicPresented(), !isSeen);
        // Runs 26 s in steps of one second, long enough for the outro. Nothing is saved by hand
        // here, so the film itself must see to it that the second round no longer shows it.
        next.game.Frames(26, 1);
    }
}

TEST_F(Scenarios, TheScannerLooksFromAboveAndComesBack)
{
    machine().StartCinematic(Cinematic::CityScanner);
    Run(1.2f);
    EXPECT_LT(Distance(Shown()->object().position(), At("Scenarios/CityScannerLook").position()), 0.1f);
    // At 5.2 s the scene still holds the player and at 6.2 s it has let him go. The head camera is
    // checked another second later, to leave time for the way back.
    Run(4);
    EXPECT_TRUE(machine().cutSceneState().isActive());
    Run(1);
    EXPECT_TRUE(machine().explorationState().isActive());
    Run(1);
    EXPECT_EQ(Shown(), view().headCamera);

    // A death ends it at once.
    machine().StartCinematic(Cinematic::CityScanner);
    Run(3);
    Die();
    // This reaches 7 s after the start, when an undisturbed scan would be over. Its end must not
    // take the view from the death scene.
    Run(4);
    EXPECT_TRUE(Shows("Scenarios/BustedCamera"));
    EXPECT_FALSE(At("CityScannerScreen").Find<Canvas>()->enabled());
}

// ---- Money, and what is noted of the player

TEST_F(Scenarios, StuntsAndJobsArePaidAtOnce)
{
    PaycheckHandler& cashier = root->paycheckHandler();
    // One is paid for each full 120 points, rounded down: 119 gives 0, 120 gives 1, and 359, one
    // short of three times 120, gives 2.
    for (const auto& [score, payment] : {std::pair(119, 0), {120, 1}, {359, 2}})
        EXPECT_EQ(cashier.GetStuntPayment({"", float(score), 1}), payment) << score;

    std::string moved;
    const auto note = [&](const std::string& name, int amount) { moved += name + " " + std::to_string(amount) + " "; };
    // Both events write into one string, so the check also covers their order relative to each
    // other.
    ears.Add(cashier.OnSoftTransactionEvent.Subscribe(note));
    ears.Add(cashier.OnHardTransactionEvent.Subscribe(note));
    const int money = cashier.GetMoney();
    cashier.Pay({"", 240, 1});
    cashier.AddMiniGameReward(MiniGameType::Taxi, 50, 0, 2);
    // The amounts told below add up to 54, but the money grows by 52: one of the payments of 2
    // does not count towards GetMoney. The reward's 0 raises no event.
    EXPECT_EQ(cashier.GetMoney(), money + 52);
    EXPECT_EQ(moved, "stunt 2 Taxi_pay 50 Taxi_pay 2 ");
}

TEST_F(Scenarios, PlacesAreToldByCells)
{
    struct Case
    {
        Vector2 place;
        Vector2Int cell;
    };
    // Cells are 150 wide and count from 1 at x -1200 and y 800, with rows growing as y falls. For
    // {310, 73}, 1510 / 150 gives 10 and 727 / 150 gives 4, hence {11, 5}. A place beyond the
    // corner gets -1 for both.
    for (const auto& [place, cell] :
         {Case{{-1200, 800}, {1, 1}}, {{-1201, 801}, {-1, -1}}, {{-1050, 650}, {2, 2}}, {{310, 73}, {11, 5}}})
        EXPECT_EQ(PlayerLocationObserver::GetCellPosition(place.x, place.y), cell) << place.x;
    Object& place = game.world().Create("Place");
    // Halves go to the even number, so 2.5 becomes 2 and 3.5 becomes 4. PositionY is taken from z,
    // not from the height.
    place.SetPosition({2.5f, 0, 3.5f});
    EXPECT_EQ(PlayerLocationObserver::GetLocation(place).PositionX, 2);
    EXPECT_EQ(PlayerLocationObserver::GetLocation(place).PositionY, 4);
}

TEST_F(Scenarios, ATriggerNoticesThePlayer)
{
    int entered = 0;
    // Two triggers stand on the same spot and differ only in the flag. The player comes on foot,
    // so a count of 2 would mean that the vehicle-only one noticed him too.
    for (const bool onlyVehicle : {false, true})
    {
        Object& place = game.world().Create("Trigger");
        place.SetPosition({0, 1, 8});
        BoxCollider& box = place.Add<BoxCollider>();
        box.size = {2, 2, 2};
        box.SetTrigger(true);
        PlayerTrigger& trigger = place.Add<PlayerTrigger>();
        trigger.triggerOnlyVehicle = onlyVehicle;
        ears.Add(trigger.OnPlayerEnterEvent().Subscribe([&] { ++entered; }));
    }
    root->playerHandler().Teleport({0, 1.1f, 8}, {});
    Run(0.3f);
    EXPECT_EQ(entered, 1);
}
