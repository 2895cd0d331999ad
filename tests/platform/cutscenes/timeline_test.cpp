/*
 * Plays timelines half a second or so at a time and checks what their clips were told, in which
 * order. `NotingClip` writes each call to the global `heard`, and its `does` hook lets a test act
 * on the director from inside a frame. `AddTrack` and `AddClip` build timelines in code; the last
 * test loads a scene from the assets instead. Two further tests deal with directors that share a
 * figure and a camera, and with one director playing another.
 */
#include "platform/cutscenes/timeline.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

/// Everything that clips hear, in order.
std::vector<std::string> heard;

struct NotingClip : PlayableClip
{
    REFLECTED(NotingClip)
    /// Called with each frame of the clip.
    std::function<void(Director&)> does;

    std::unique_ptr<Playable> CreatePlayable() const override
    {
        class Noting : public Playable
        {
        public:
            explicit Noting(const NotingClip& clip) : _clip(clip) {}
            void WhenCreated() override { heard.push_back("+" + _clip.displayName); }
            void BeforeFrame() override { heard.push_back("before " + _clip.displayName); }
            void EachFrame(float) override
            {
                // Noted before the hook runs, so that whatever the hook sets off, such as the end
                // of the timeline, comes later in the list.
                heard.push_back(_clip.displayName);
                if (_clip.does)
                    _clip.does(director());
            }
            void WhenStopped() override { heard.push_back("stopped " + _clip.displayName); }
            void WhenGraphStopped() override { heard.push_back("-" + _clip.displayName); }

        private:
            // A reference, not a copy: the track's shared pointer has to keep the clip alive while
            // its playable exists.
            const NotingClip& _clip;
        };
        return std::make_unique<Noting>(*this);
    }
};
REFLECT(NotingClip, PlayableClip) {}

class Timelines : public testing::Test
{
public:
    // The list is global and outlives a test, so each one starts by emptying it.
    Timelines() { heard.clear(); }
    // Every test of this fixture also fails if anything was logged as a failure, even when its own
    // checks pass.
    ~Timelines() override { EXPECT_EQ(game.log().failures(), 0); }

    Director& Make() { return game.world().Create("director").Add<Director>(); }
    template <class Track>
    static Track& AddTrack(Director& director, std::string_view name = "")
    {
        const auto track = std::make_shared<Track>();
        track->name = name;
        director.tracks.push_back(track);
        // The director's list keeps the track alive; the reference is good for as long as it stays
        // there.
        return *track;
    }
    static NotingClip& AddClip(PlayableTrack& track, std::string_view name, double start, double duration)
    {
        const auto clip = std::make_shared<NotingClip>();
        clip->displayName = name;
        clip->start = start;
        clip->duration = duration;
        track.clips.push_back(clip);
        return *clip;
    }
    /// What was heard since the last call.
    static std::vector<std::string> Heard() { return std::exchange(heard, {}); }
    using Texts = std::vector<std::string>;

    Game game;
};

TEST_F(Timelines, ClipsHearOfTheirTimeAndTheirEnd)
{
    Director& director = Make();
    auto& first = AddTrack<PlayableTrack>(director);
    auto& second = AddTrack<PlayableTrack>(director);
    AddClip(first, "b", 1, 1);
    AddClip(second, "a", 0, 1);
    game.Frame(0.5);
    EXPECT_FALSE(director.playing()) << "never by itself";
    director.Play();
    // Playables are created in the order of the tracks, not of their start times, and for the
    // whole timeline at once.
    EXPECT_EQ(Heard(), Texts({"+b", "+a"}));
    game.Frame(0.5);
    // The first frame shows time 0 and does not advance.
    EXPECT_EQ(director.time(), 0);
    EXPECT_EQ(Heard(), Texts({"before a", "a"}));
    game.Frames(2, 0.5);
    // At 1.0 clip a is over and b begins: the end of a clip no longer belongs to it. a hears of
    // its end first, although b is on the earlier track.
    EXPECT_EQ(Heard(), Texts({"before a", "a", "stopped a", "before b", "b"}))
        << "the old line goes before the new one";
    director.Pause();
    game.Frames(3, 0.5);
    EXPECT_EQ(director.time(), 1);
    EXPECT_EQ(Heard(), Texts());
    director.Resume();
    game.Frames(5, 0.5);
    // At its end the timeline keeps playing its last clip, so b is still heard in every frame.
    EXPECT_EQ(director.time(), 2) << "holds its end";
    EXPECT_EQ(heard.back(), "b");
    Heard();
    director.Rebuild();
    // The old playables are taken down completely before new ones are made, while the time stays.
    EXPECT_EQ(Heard(), Texts({"stopped b", "-b", "-a", "+b", "+a"}));
    EXPECT_EQ(director.time(), 2);
    game.Frame(0.5);
    Heard();
    director.object().SetActive(false);
    // Switching the object off takes everything down and resets the time. Switching it on again
    // does not start it.
    EXPECT_EQ(Heard(), Texts({"stopped b", "-b", "-a"}));
    EXPECT_EQ(director.time(), 0);
    director.object().SetActive(true);
    game.Frame(0.5);
    EXPECT_EQ(Heard(), Texts());
}

TEST_F(Timelines, JumpEachTimeTheyReachTheClip)
{
    Director& director = Make();
    auto& track = AddTrack<PlayableTrack>(director);
    AddClip(track, "jump", 8, 2).does = [](Director& playing) { playing.SetTime(2); };
    director.Play();
    // The first frame shows 0, so the 17th reaches 16 * 0.5 = 8, where the clip sends the director
    // back to 2.
    game.Frames(17, 0.5);
    EXPECT_EQ(director.time(), 2);
    for (int i = 0; i < 3; ++i)
    {
        game.Frame(0.5);
        EXPECT_EQ(director.time(), 2) << "is shown before it runs on";
        Heard();
        // Eleven frames lead from 2 to 7.5, just short of the clip; the one after it reaches 8 and
        // jumps again. The loop shows that a jump works more than once.
        game.Frames(11, 0.5);
        EXPECT_EQ(director.time(), 7.5);
        EXPECT_EQ(Heard(), Texts());
        game.Frame(0.5);
        EXPECT_EQ(director.time(), 2);
    }
}

TEST_F(Timelines, EndFromWithinAndStandStillByTheirRoot)
{
    Director& director = Make();
    auto& track = AddTrack<PlayableTrack>(director);
    // With the root at speed 0 the time stays at 0, and the hold clip is run again in each frame.
    // Setting the time by hand still works.
    AddClip(track, "hold", 0, 1).does = [](Director& playing) { playing.root()->speed = 0; };
    AddClip(track, "end", 1, 1).does = [](Director& playing) { playing.Stop(); };
    director.Play();
    game.Frames(5, 0.5);
    EXPECT_EQ(director.time(), 0);
    // A handle, because stopping destroys the root; it must then test as empty rather than point
    // at it.
    const Handle<TimelineRoot> root = director.root();
    director.SetTime(1);
    Heard();
    game.Frame(0.5);
    EXPECT_FALSE(director.playing());
    EXPECT_FALSE(root);
    // Stopped from within its own frame, the clip still hears of its end before the playables are
    // taken down in order.
    EXPECT_EQ(Heard(), Texts({"stopped hold", "before end", "end", "stopped end", "-hold", "-end"}));
}

TEST_F(Timelines, LetGoWhatTheyDroveButNotWhatAnotherDrivesByNow)
{
    AnimationClip& clip = game.assets().Add<AnimationClip>("lift");
    // The height is 1 plus the time, so a timeline that holds its end leaves the figure at 1 plus
    // the length of its clip: 1.25 for `death`, 1.5 for `bed`.
    clip.tracks = {
        {"",
         PosePart::Position,
         {{0, {0, 1, 0}, KeyShape::Linear, KeyShape::Linear}, {1, {0, 2, 0}, KeyShape::Linear, KeyShape::Linear}}}};
    clip.length = 1;
    Animator& figure = game.world().Create("figure").Add<Animator>();
    CameraBrain& brain = game.world().Create("brain").Add<CameraBrain>();
    VirtualCamera& usual = game.world().Create("usual").Add<VirtualCamera>();
    // Despite this priority the camera must not show while a timeline drives the brain.
    usual.priority = 100;
    const auto make = [&](float height) -> Director& {
        Director& director = Make();
        auto& movement = AddTrack<AnimationTrack>(director, "Character");
        movement.Bind(figure.object());
        movement.clips.emplace_back().clip = &clip;
        movement.clips.back().duration = double(height);
        auto& shots = AddTrack<CameraTrack>(director);
        shots.brain = brain;
        shots.clips.emplace_back().camera = game.world().Create("shot").Add<VirtualCamera>();
        return director;
    };
    Director& death = make(0.25f);
    Director& bed = make(0.5f);
    // Created first, but begun last.
    bed.Play();
    game.Frames(10, 0.25);
    EXPECT_EQ(figure.object().position().y, 1.5f);
    death.Play();
    game.Frames(10, 0.25);
    EXPECT_EQ(figure.object().position().y, 1.25f) << "the last pose stays";
    EXPECT_FALSE(brain.Shows(usual));
    // `death` began last and has taken over figure and camera, so stopping `bed` must change
    // neither. Stopping `death` then gives both back: the figure returns to height 0 and the usual
    // camera shows.
    bed.Stop();
    game.Frame(0.25);
    EXPECT_EQ(figure.object().position().y, 1.25f);
    EXPECT_FALSE(brain.Shows(usual));
    death.Stop();
    game.Frame(0.25);
    EXPECT_EQ(figure.object().position().y, 0);
    EXPECT_TRUE(brain.Shows(usual));
    // A muted track leaves the figure where it was, even though the director plays.
    death.FindTrack("Character")->muted = true;
    death.Play();
    game.Frame(0.25);
    EXPECT_EQ(figure.object().position().y, 0);
}

TEST_F(Timelines, PlayOthersWithinTheirFrame)
{
    Director& inner = Make();
    // Five seconds long, so that it is the outer clip's end, not its own, that stops the inner
    // director.
    AddClip(AddTrack<PlayableTrack>(inner), "inner", 0, 5);
    Director& outer = Make();
    auto& nested = AddTrack<DirectorTrack>(outer);
    nested.clips.emplace_back().director = inner;
    nested.clips.back().start = 1;
    AddClip(AddTrack<PlayableTrack>(outer), "outer", 0, 3);
    outer.Play();
    game.Frames(2, 0.5);
    EXPECT_FALSE(inner.playing());
    Heard();
    game.Frame(0.5);
    // The outer time reaches 1 in this frame. The inner director is started and shown within the
    // same frame, at its time 0, with no frame of delay.
    EXPECT_EQ(Heard(), Texts({"before outer", "outer", "+inner", "before inner", "inner"}));
    EXPECT_EQ(inner.time(), 0);
    game.Frame(0.5);
    EXPECT_EQ(inner.time(), 0.5);
    game.Frame(0.5);
    // The outer time is now 2. The nested clip, begun at 1 with its default length, was last shown
    // at 1.5.
    EXPECT_FALSE(inner.playing()) << "its clip is over";
}

TEST(TimelineSample, ShowsItsTextAndHoldsItsLastPose)
{
    Game game({.assets = ASSETS_FOLDER});
    game.scenes().LoadNow("TimelineSample");
    const Object& line = *game.world().FindObject("Screen/Line");
    const Director& director = *game.world().FindObject("Scene")->Find<Director>();
    const Animator& hero = *game.world().FindObject("Hero")->Find<Animator>();
    // The checks fall at 1 s, 2.5 s and 7.5 s: before the line, during it, and after the end.
    game.Frames(30, 1.0 / 30);
    EXPECT_FALSE(line.active());
    game.Frames(45, 1.0 / 30);
    EXPECT_TRUE(line.active());
    game.Frames(150, 1.0 / 30);
    EXPECT_FALSE(line.active());
    EXPECT_EQ(director.time(), director.duration());
    // Low hips after the end show that the hero keeps the last pose instead of going back to the
    // one before.
    EXPECT_LT(hero.Bone(HumanBone::Hips)->position().y, 0.7f);
    EXPECT_EQ(game.log().failures(), 0);
}

} // namespace
