/*
 * Drives the objective widget of the gameplay scene and checks the texts, opacities and guidance
 * it shows. Goals reach the widget through the event machine; the second fixture also binds it to
 * a scripted story and to the quests provider. A test raises an event, runs frames so that the
 * change can play out, then reads labels back by object path. The frames between matter: a new
 * objective waits for the old one to leave, so a check made too early still reads the old title.
 */
#include "core/time/timer_provider.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "jobs/orders/targets.h"
#include "navigation/map/mini_map_module.h"
#include "navigation/objective/target_controller.h"
#include "navigation/objective/target_item.h"
#include "platform/interface/widgets.h"
#include "progression/quests/daily_quests_provider.h"
#include "tests/flow/game_play.h"
#include "tests/missions/plain_mission.h"
#include "tests/progression/plain_quest.h"

using namespace game;

namespace
{

// A goal that answers from plain fields, so a test can complete, fail or silence it after it was
// shown and send the same pointer again.
struct Goal : ITargetItem
{
    Goal(std::string id, std::string step = {}) : id(std::move(id)), step(std::move(step)) {}
    std::string GetId() const override { return id; }
    Phrase GetTitle() const override { return "Do " + id; }
    // Makes a new goal on each call, without a step of its own: Goal("job", "wait") gives "wait",
    // and "wait" gives null.
    TargetItemPtr GetNextSubmission() const override { return step.empty() ? nullptr : std::make_shared<Goal>(step); }
    bool IsFailed() const override { return isFailed; }
    bool IsComplete() const override { return isComplete; }
    bool IsSilent() const override { return isSilent; }
    bool HasTimer() const override { return true; }

    std::string id;
    std::string step;
    bool isFailed = false;
    bool isComplete = false;
    bool isSilent = false;
};

/// The gameplay scene with the widget that tells what to do next.
struct Objectives : GamePlay
{
    // The path is glued on as it is, so "" means the widget's root and a longer path must begin
    // with a slash. The child has to exist, as the result is dereferenced at once.
    Object& At(const std::string& path) { return *root->object().FindChild("GamePlayScreen/Area/Target" + path); }
    std::string Text(const std::string& path) { return At(path).Find<Label>()->text(); }
    // Wants exactly full opacity of both the panel and the element, so a line in mid-fade does not
    // count as seen.
    bool Seen(const std::string& path)
    {
        return At("").active() && At("/Panel").Find<Element>()->opacity() == 1 &&
               At(path).Find<Element>()->opacity() == 1;
    }
    std::shared_ptr<Goal> Tell(const std::shared_ptr<Goal>& goal)
    {
        events.FireTargetChanged(goal);
        return goal;
    }
    // The quotient is cut to whole frames, so a rest shorter than one frame is not run.
    void Run(float seconds) { game.Frames(int(seconds / Frame), Frame); }

    EventMachine& events = services.eventMachine();
};

/// The widget with the story's missions and the player's quests on it.
struct StoryObjectives : Objectives
{
    StoryObjectives()
    {
        TargetController& widget = *At("").Find<TargetController>();
        // The order matters: the old listeners go while the widget still holds its old sources,
        // Init then swaps these, and the new listeners land on the test's story. Members are built
        // before this body runs, so story is ready here.
        widget.RemoveListeners();
        widget.Init(story, quests, root->miniMapModule(), events, root->playerMachine());
        widget.AddListeners();
    }
    void Begin(const std::string& id, const std::function<void(PlainMission&)>& change = {})
    {
        story.current = std::make_shared<PlainMission>(id);
        Object& place = game.world().Create("Place of " + id);
        place.SetPosition({0, 0, 40});
        story.current->targets->AddTarget(place);
        // Runs before the event, so that listeners already find the changed flags when they hear
        // of the start.
        if (change)
            change(*story.current);
        story.OnStartedEvent.Raise(story.current);
    }
    void End(bool isFailed = false)
    {
        // The story has no current mission by the time the event is raised. The local pointer
        // keeps the ended one alive until the listeners are through.
        const auto ended = std::exchange(story.current, nullptr);
        ended->isFailed = isFailed;
        ended->targets->Release();
        (isFailed ? story.OnFailedEvent : story.OnCompleteEvent).Raise(ended);
    }
    void Tick(float seconds) { story.OnTimerUpdatedEvent.Raise(story.current, seconds); }
    // Reads the label even in mid-fade, as long as the root is active; timer() below wants full
    // opacity instead.
    std::string title() { return At("").active() ? Text("/Panel/ObjectiveButton/Title") : ""; }
    std::string timer() { return Seen("/Panel/Timer") ? Text("/Panel/Timer/Title") : ""; }
    NavigatorModule& navigator() { return root->miniMapModule().navigator(); }
    /// The way is known, and the player wants to be led.
    bool isLed() { return navigator().IsEnabled() && navigator().IsVisible(); }

    PlainStory story;
    DailyQuestsProvider& quests = services.dailyQuestsProvider();
};

} // namespace

TEST_F(Objectives, ComeWithTheirNextStepAndCountdownAndLeaveWhenDone)
{
    EXPECT_FALSE(At("").active());
    const auto job = Tell(std::make_shared<Goal>("job", "wait"));
    Run(0.5f);
    EXPECT_TRUE(Seen("/Panel/Submission"));
    EXPECT_EQ(Text("/Panel/ObjectiveButton/Title") + "|" + Text("/Panel/Submission/Title"), "Do job|Do wait");
    // A countdown for an id that is not on show must leave the timer hidden.
    events.FireTargetTimerUpdated("another", 10);
    Run(0.5f);
    EXPECT_FALSE(Seen("/Panel/Timer"));
    events.FireTargetTimerUpdated("job", 95);
    Run(0.5f);
    EXPECT_TRUE(Seen("/Panel/Timer"));
    // 95 seconds are one minute and 35.
    EXPECT_EQ(Text("/Panel/Timer/Title"), "01:35");

    const auto secret = std::make_shared<Goal>("secret");
    secret->isSilent = true;
    // The silent goal must not replace the shown one: the title further down is still "Do job".
    Tell(secret);
    job->isComplete = true;
    Tell(job);
    // Waits until the last one has gone.
    Tell(std::make_shared<Goal>("next"));
    Run(0.5f);
    // Half a second in, the finished job still holds the title though its timer has gone. The next
    // goal needs the further 1.5 seconds.
    EXPECT_EQ(Text("/Panel/ObjectiveButton/Title"), "Do job");
    EXPECT_FALSE(Seen("/Panel/Timer"));
    Run(1.5f);
    EXPECT_EQ(Text("/Panel/ObjectiveButton/Title"), "Do next");
    EXPECT_TRUE(Seen("/Panel/ObjectiveButton"));
    EXPECT_FALSE(Seen("/Panel/Submission"));
    // No frame runs before the check, so a null goal has to hide the root at once.
    events.FireTargetChanged(nullptr);
    EXPECT_FALSE(At("").active());
}

TEST_F(Objectives, StandThereOnceAlsoWhileTimeStands)
{
    Tell(std::make_shared<Goal>("talk", "fight"));
    Run(0.5f);
    ASSERT_TRUE(Seen("/Panel/Submission"));
    game.clock().SetTimeScale(0);
    // This goal is the step that stood on the second line. It moves up, and the second line must
    // empty, or "fight" would stand there twice.
    Tell(std::make_shared<Goal>("fight"));
    Run(0.5f);
    EXPECT_EQ(Text("/Panel/ObjectiveButton/Title"), "Do fight");
    // Read directly, because Seen would also be false for a line that is only half faded.
    EXPECT_EQ(At("/Panel/Submission").Find<Element>()->opacity(), 0);
}

TEST_F(Objectives, ChangeAtOnceWhileNobodySeesThem)
{
    root->object().FindChild("GamePlayScreen")->SetActive(false);
    const auto job = Tell(std::make_shared<Goal>("job"));
    job->isFailed = true;
    Tell(job);
    // No frame runs in this test, so the failed job gets no time to leave and the next goal must
    // stand at full opacity as soon as the screen is back.
    Tell(std::make_shared<Goal>("next"));
    root->object().FindChild("GamePlayScreen")->SetActive(true);
    EXPECT_EQ(Text("/Panel/ObjectiveButton/Title"), "Do next");
    EXPECT_TRUE(Seen("/Panel/ObjectiveButton"));
}

TEST_F(StoryObjectives, LeadToMissionsOnceThePlayerWantsIt)
{
    Begin("m1", [](PlainMission& mission) {
        mission.isDialogue = true;
        mission.next = std::make_shared<PlainMission>("step");
    });
    Run(0.5f);
    EXPECT_EQ(title() + "|" + Text("/Panel/Submission/Title"), "Mission m1|Mission step");
    // The navigator is enabled but not visible: the way is known, yet nobody has asked for it.
    EXPECT_TRUE(navigator().IsEnabled());
    EXPECT_FALSE(isLed());
    End();
    Run(0.1f);
    Begin("m2");
    EXPECT_EQ(title(), "Mission m1") << "until it has gone";
    Run(2);
    EXPECT_EQ(title(), "Mission m2");
    EXPECT_FALSE(isLed()) << "a talk changes nothing";

    // The click is what turns guidance on. The wish then outlives the failed mission, so the
    // second "m2" is led without another click.
    At("/Panel/ObjectiveButton").Find<Button>()->onClick.Raise();
    EXPECT_TRUE(isLed());
    End(true);
    Run(2);
    EXPECT_FALSE(navigator().IsEnabled());
    Begin("m2");
    Run(0.5f);
    EXPECT_TRUE(isLed());
    // No frame runs between start, finish and check, so the end of the cinematic itself must leave
    // guidance visible.
    root->playerMachine().StartCinematic(Cinematic::CityScanner);
    root->playerMachine().FinishCinematic();
    EXPECT_TRUE(isLed());
}

TEST_F(StoryObjectives, GiveWayToJobsAndComeBack)
{
    Begin("m1", [](PlainMission& begun) { begun.hasTimer = true; });
    Run(0.5f);
    Tick(50);
    Run(0.5f);
    EXPECT_EQ(timer(), "00:50");
    const auto order = Tell(std::make_shared<Goal>("order"));
    Run(0.5f);
    events.FireTargetTimerUpdated("order", 95);
    // The mission goes on ticking and reporting below the order. Neither event may overwrite the
    // order's 01:35.
    Tick(49);
    story.OnUpdatedEvent.Raise(story.current, "stage");
    Run(1);
    EXPECT_EQ(title() + " " + timer(), "Do order 01:35") << "two countdowns may not alternate";
    order->isComplete = true;
    Tell(order);
    events.FireTargetChanged(nullptr);
    // While the order still leaves.
    End();
    Run(4);
    EXPECT_FALSE(Seen("/Panel/ObjectiveButton")) << "what is over may not come back";

    Begin("m2");
    Run(0.5f);
    Tell(std::make_shared<Goal>("order"));
    Run(0.5f);
    events.FireTargetChanged(nullptr);
    Run(0.5f);
    EXPECT_EQ(title(), "Mission m2");
    End();
    Run(2);
    Begin("secret", [](PlainMission& begun) { begun.isSilent = true; });
    Tell(std::make_shared<Goal>("order"));
    Run(0.5f);
    // With only a silent mission left the root must go inactive at once, which title() reports as
    // an empty text.
    events.FireTargetChanged(nullptr);
    EXPECT_EQ(title(), "") << "the order is gone, and the mission a secret";
}

TEST_F(StoryObjectives, WaitForTheEndOfAnOrderAndStandBelowAJobThatHasNone)
{
    Tell(std::make_shared<Goal>("order"));
    Begin("m1");
    Run(0.5f);
    EXPECT_EQ(title(), "Do order");
    EXPECT_FALSE(navigator().IsEnabled()) << "whoever sits in the taxi wants to get home";

    // Gives "" unless the line is fully visible, so text left over in a hidden label does not
    // count.
    const auto second = [&] { return Seen("/Panel/Submission") ? Text("/Panel/Submission/Title") : ""; };
    // Without a last argument the target leaves the second line to the mission; with false,
    // further down, that line must stay empty.
    events.FireTargetChanged(std::make_shared<MiniGameStateTarget>(game, "waiting", WordIDs::kitchen_wait_order));
    Run(1);
    EXPECT_EQ(second(), "Mission m1");
    End();
    Run(0.5f);
    EXPECT_EQ(second(), "");
    Begin("m2");
    Run(0.5f);
    EXPECT_EQ(second(), "Mission m2");
    events.FireTargetChanged(
        std::make_shared<MiniGameStateTarget>(game, "run", WordIDs::bp_ny25_collector_title, false));
    Run(1);
    EXPECT_EQ(second(), "") << "the clock runs";
    events.FireTargetChanged(nullptr);
    Run(0.5f);
    // The joined text shows that the mission stands on one line only: on both it would read
    // "Mission m2Mission m2".
    EXPECT_EQ(title() + second(), "Mission m2");
}

TEST_F(StoryObjectives, BeginWithTheQuestThatWasPinnedInAnotherScene)
{
    TargetController& widget = *At("").Find<TargetController>();
    // The quest is pinned while the widget is deaf, so AddListeners has to look up the active
    // quest itself instead of waiting for an event.
    widget.RemoveListeners();
    quests.SetActiveTracker(std::make_shared<PlainQuest>(game));
    widget.AddListeners();
    Run(1);
    EXPECT_EQ(title(), "Quest");
}

TEST_F(StoryObjectives, GiveWayToAPinnedQuestThatIsNoMission)
{
    Begin("m1");
    const auto pinned = std::make_shared<PlainQuest>(game);
    quests.SetActiveTracker(pinned);
    Run(1);
    EXPECT_EQ(title(), "Quest");
    End();
    // The change from m1 to m2 happens unseen below the quest; m2 must show once the quest is
    // unpinned.
    Begin("m2");
    Run(1);
    EXPECT_EQ(title(), "Quest");
    pinned->Skip();
    quests.SetActiveTracker(nullptr);
    Run(2);
    EXPECT_EQ(title(), "Mission m2");
    EXPECT_FALSE(isLed());

    // With true as its last argument the quest leaves the title to the mission and turns guidance
    // on. Unpinning it takes guidance away again.
    quests.SetActiveTracker(std::make_shared<PlainQuest>(game, "quest", 1, true));
    Run(0.5f);
    EXPECT_EQ(title(), "Mission m2");
    EXPECT_TRUE(isLed()) << "it counts missions";
    quests.SetActiveTracker(nullptr);
    Run(0.5f);
    EXPECT_FALSE(isLed());
    // Asking for the default target leads the player too, with no quest pinned and no click on the
    // button.
    events.FireTargetChooseDefault();
    Run(0.5f);
    EXPECT_TRUE(isLed());
}
