#pragma once

#include "platform/people/animation.h"
#include "platform/picture/camera.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform
{

class Director;

// ---- Clips of the game's own --------------------------------------------------------------------------------

/// Holds a timeline that plays: at speed 0 all of it stands still. Lives from the start of playing to its end.
class TimelineRoot
{
public:
    const Life& life() const { return _life; }
    double speed = 1;

private:
    OwnLife _life;
};

/// What a clip or the mixer of its track does while the timeline plays. Each clip has one, and each track may have one
/// more, its mixer. In a frame first the clips left behind hear WhenStopped, then all tracks BeforeFrame, then all
/// EachFrame, a mixer after its clips.
class Playable
{
public:
    virtual ~Playable() = default;

    virtual void WhenCreated() {}
    virtual void WhenGraphStarted() {}
    virtual void BeforeFrame() {}
    /// Only clips that play; mixers have the weight 1.
    virtual void EachFrame(float /*weight*/) {}
    /// A clip's time is over, or that of the whole timeline.
    virtual void WhenStopped() {}
    virtual void WhenGraphStopped() {}

    Director& director() const { return *_director; }
    Handle<TimelineRoot> root() const;

private:
    friend class Director;
    friend class PlayableTrack;
    Director* _director = nullptr;
};

// ---- Tracks -------------------------------------------------------------------------------------------------

struct TimelineClip
{
    REFLECTED(TimelineClip)
    virtual ~TimelineClip() = default;

    double start = 0;
    double duration = 1;
    std::string displayName;

    double end() const { return start + duration; }
};

/// What a timeline does to one thing.
class TimelineTrack
{
    REFLECTED(TimelineTrack)
public:
    virtual ~TimelineTrack() = default;

    std::string name;
    bool muted = false;

    /// What the track drives from the next rebuild on; an object without the fitting component leaves it with nothing.
    virtual void Bind(const Handle<Object>& /*object*/) {}
    virtual double end() const = 0;

protected:
    friend class Director;

    /// Where the timeline is.
    struct Moment
    {
        double time;
        /// At the end the last clips still play.
        bool isLast;
        /// Time stands still: clips of the game's own wait.
        bool isPaused;

        bool IsIn(const TimelineClip& clip) const
        {
            return clip.start <= time && (time < clip.end() || (isLast && clip.end() >= time));
        }
    };

    virtual void Start(Director& /*director*/) {}
    virtual void StopLeft(const Moment& /*moment*/) {}
    virtual void BeforeFrame(const Moment& /*moment*/) {}
    virtual void EachFrame(const Moment& moment) = 0;
    /// After the frames of all tracks.
    virtual void RunNested(const Moment& /*moment*/) {}
    /// Lets go what it drove.
    virtual void Stop() = 0;
};

struct FigureClip : TimelineClip
{
    REFLECTED(FigureClip)
    AnimationClip* clip = nullptr;
    float speed = 1;

    /// For each track of the clip.
    std::vector<Handle<Object>> bones;
};

/// Moves a figure or a camera over its own animation. Clips that overlap blend; after a clip its last pose stays until
/// the next one.
class AnimationTrack : public TimelineTrack
{
    REFLECTED(AnimationTrack)
public:
    Handle<Animator> animator;
    std::vector<FigureClip> clips;

    void Bind(const Handle<Object>& object) override;
    double end() const override;

protected:
    void Start(Director& director) override;
    void EachFrame(const Moment& moment) override;
    void Stop() override;

private:
    Handle<Director> _director;
};

struct CameraShot : TimelineClip
{
    REFLECTED(CameraShot)
    Handle<VirtualCamera> camera;
};

/// Shows a camera for the length of each shot.
class CameraTrack : public TimelineTrack
{
    REFLECTED(CameraTrack)
public:
    Handle<CameraBrain> brain;
    std::vector<CameraShot> clips;

    void Bind(const Handle<Object>& object) override;
    double end() const override;

protected:
    void EachFrame(const Moment& moment) override;
    void Stop() override;

private:
    void Show(const Handle<VirtualCamera>& camera);

    Handle<VirtualCamera> _shown;
};

struct DirectorClip : TimelineClip
{
    REFLECTED(DirectorClip)
    Handle<Director> director;
    bool plays = false;
};

/// Plays other timelines within this one.
class DirectorTrack : public TimelineTrack
{
    REFLECTED(DirectorTrack)
public:
    std::vector<DirectorClip> clips;

    double end() const override;

protected:
    void StopLeft(const Moment& moment) override;
    void EachFrame(const Moment&) override {}
    void RunNested(const Moment& moment) override;
    void Stop() override;

private:
    static void End(DirectorClip& clip);
};

/// A clip of the game's own: says what it does while it plays.
class PlayableClip : public TimelineClip
{
    REFLECTED(PlayableClip)
public:
    virtual std::unique_ptr<Playable> CreatePlayable() const = 0;
};

/// Clips of the game's own; they never blend.
class PlayableTrack : public TimelineTrack
{
    REFLECTED(PlayableTrack)
public:
    std::vector<std::shared_ptr<PlayableClip>> clips;

    struct Input
    {
        const PlayableClip* clip;
        std::unique_ptr<Playable> playable;
        /// 1 while it plays.
        float weight = 0;
    };
    /// What the clips do, in their order, while the timeline plays.
    std::span<const Input> inputs() const { return _inputs; }

    /// None for a track whose clips are enough.
    virtual std::unique_ptr<Playable> CreateMixer() { return nullptr; }
    double end() const override;

protected:
    void Start(Director& director) override;
    void StopLeft(const Moment& moment) override;
    void BeforeFrame(const Moment& moment) override;
    void EachFrame(const Moment& moment) override;
    void Stop() override;

private:
    template <class Call>
    void ForAll(Call call);

    std::vector<Input> _inputs;
    std::unique_ptr<Playable> _mixer;
};

/// Its object is on while it plays.
class ObjectClip : public PlayableClip
{
    REFLECTED(ObjectClip)
public:
    Handle<Object> object;

    std::unique_ptr<Playable> CreatePlayable() const override;
};

// ---- Director -----------------------------------------------------------------------------------------------

/// Plays a timeline in the game's time, after the animators. It never starts by itself. At the end it holds time and
/// last pose until it is stopped, also by being switched off.
class Director : public Component
{
    REFLECTED(Director)
public:
    /// Before all who follow what it moves.
    static constexpr int Order = -10000;

    std::vector<std::shared_ptr<TimelineTrack>> tracks;

    bool hasTimeline() const { return !tracks.empty(); }
    /// The end of the last clip.
    double duration() const;

    /// From the start.
    void Play() { Give(Command::Play); }
    void Stop() { Give(Command::Stop); }
    void Pause() { _isPaused = true; }
    void Resume() { _isPaused = false; }
    /// Also at its end, until it is stopped.
    bool playing() const { return _root != nullptr; }
    bool paused() const { return _isPaused; }

    double time() const { return _time; }
    /// What the next frame shows, also when it is written while this one runs.
    void SetTime(double time);

    /// Null without a track of that name.
    TimelineTrack* FindTrack(std::string_view name) const;
    /// After a change of bindings or muted tracks. Keeps time and play state.
    void Rebuild() { Give(Command::Rebuild); }

    Handle<TimelineRoot> root() const { return _root ? Handle<TimelineRoot>(*_root) : Handle<TimelineRoot>(); }

    void WhenDisabled() override { Stop(); }
    void AfterFrame() override;

private:
    friend DirectorTrack;

    enum class Command
    {
        None,
        Stop,
        Rebuild,
        Play,
    };

    /// At once, but from within the timeline only when its frame is over.
    void Give(Command command);
    void Settle();
    void StartGraph();
    void StopGraph();
    void Evaluate(bool isPaused);
    template <class Call>
    void ForTracks(Call call);

    std::unique_ptr<TimelineRoot> _root;
    /// Those that were not muted when it started.
    std::vector<std::shared_ptr<TimelineTrack>> _playing;
    double _time = 0;
    bool _isPaused = false;
    /// The time was written: it is shown before it runs on.
    bool _isWritten = false;
    /// Another director says when it plays.
    bool _isNested = false;
    bool _isBusy = false;
    Command _command = Command::None;
};

} // namespace platform
