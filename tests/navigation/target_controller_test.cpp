#include "flow/event_machine.h"
#include "navigation/objective/target_item.h"
#include "platform/interface/widgets.h"
#include "tests/flow/game_play.h"

using namespace game;

namespace
{

struct Goal : ITargetItem
{
    Goal(std::string id, std::string step = {}) : id(std::move(id)), step(std::move(step)) {}
    std::string GetId() const override { return id; }
    std::string GetTitle() const override { return "Do " + id; }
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
    Object& At(const std::string& path) { return *root->object().FindChild("GamePlayScreen/Area/Target" + path); }
    std::string Text(const std::string& path) { return At(path).Find<Label>()->text(); }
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
    void Run(float seconds) { game.Frames(int(seconds / Frame), Frame); }

    EventMachine& events = services.eventMachine();
};

} // namespace

TEST_F(Objectives, ComeWithTheirNextStepAndCountdownAndLeaveWhenDone)
{
    EXPECT_FALSE(At("").active());
    const auto job = Tell(std::make_shared<Goal>("job", "wait"));
    Run(0.5f);
    EXPECT_TRUE(Seen("/Panel/Submission"));
    EXPECT_EQ(Text("/Panel/Line/Title") + "|" + Text("/Panel/Submission/Title"), "Do job|Do wait");
    events.FireTargetTimerUpdated("another", 10);
    Run(0.5f);
    EXPECT_FALSE(Seen("/Panel/Timer"));
    events.FireTargetTimerUpdated("job", 95);
    Run(0.5f);
    EXPECT_TRUE(Seen("/Panel/Timer"));
    EXPECT_EQ(Text("/Panel/Timer/Title"), "01:35");

    const auto secret = std::make_shared<Goal>("secret");
    secret->isSilent = true;
    Tell(secret);
    job->isComplete = true;
    Tell(job);
    // Waits until the last one has gone.
    Tell(std::make_shared<Goal>("next"));
    Run(0.5f);
    EXPECT_EQ(Text("/Panel/Line/Title"), "Do job");
    EXPECT_FALSE(Seen("/Panel/Timer"));
    Run(1.5f);
    EXPECT_EQ(Text("/Panel/Line/Title"), "Do next");
    EXPECT_TRUE(Seen("/Panel/Line"));
    EXPECT_FALSE(Seen("/Panel/Submission"));
    events.FireTargetChanged(nullptr);
    EXPECT_FALSE(At("").active());
}

TEST_F(Objectives, ChangeAtOnceWhileNobodySeesThem)
{
    root->object().FindChild("GamePlayScreen")->SetActive(false);
    const auto job = Tell(std::make_shared<Goal>("job"));
    job->isFailed = true;
    Tell(job);
    Tell(std::make_shared<Goal>("next"));
    root->object().FindChild("GamePlayScreen")->SetActive(true);
    EXPECT_EQ(Text("/Panel/Line/Title"), "Do next");
    EXPECT_TRUE(Seen("/Panel/Line"));
}
