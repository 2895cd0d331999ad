/*
 * Plays timelines: a director advances its time once a frame and runs its tracks in four passes,
 * so that clips left behind stop before others prepare, show their frame and run nested timelines.
 * Tracks pose figures, choose camera shots, drive other directors or call playables made by the
 * game's own clips. Commands given while tracks run are only stored, since carrying them out would
 * change the list being walked. The tracks to run are picked at the start, so muting one takes
 * effect with the next start or rebuild.
 */
#include "platform/cutscenes/timeline.h"

#include "platform/game.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace platform
{
namespace
{

double LastEnd(const auto& clips)
{
    // Clips need no order here: spans of 0 to 5 and 1 to 3 give 5. Without clips the end is 0.
    double last = 0;
    for (const TimelineClip& clip : clips)
        last = std::max(last, clip.end());
    return last;
}

} // namespace

// ---- Figures ------------------------------------------------------------------------------------------------

void AnimationTrack::Bind(const Handle<Object>& object)
{
    // Stop works on the current animator, so it has to run before the handle changes.
    Stop();
    animator = object ? object->Find<Animator>() : Handle<Animator>();
}

double AnimationTrack::end() const { return LastEnd(clips); }

void AnimationTrack::Start(Director& director)
{
    _director = director;
    if (!animator)
        return;
    // Claims the animator. If another director claims it later, that one wins and EachFrame here
    // keeps out.
    animator->director = director;
    for (FigureClip& clip : clips)
    {
        // Bones are looked up once for each start. One that is not found still gets its entry,
        // because EachFrame pairs bone i with track i of the clip.
        clip.bones.clear();
        for (const PoseTrack& track : clip.clip->tracks)
        {
            Object& figure = animator->object();
            clip.bones.emplace_back(track.path.empty() ? &figure : figure.FindChild(track.path));
        }
    }
}

void AnimationTrack::EachFrame(const Moment& moment)
{
    if (!animator || (animator->director && !(animator->director == _director)))
        return;
    Animators& animators = animator->game().animators();
    const auto pose = [&](const FigureClip& played, float weight) {
        const AnimationClip& clip = *played.clip;
        // Past its end a clip holds its last pose. With start 2, duration 3 and speed 2, time 4
        // gives 4, and from time 5 on it stays 6; looped over a length of 4, that 6 shows second
        // 2.
        const double since = (std::min(moment.time, played.end()) - played.start) * double(played.speed);
        const float time = float(clip.looped && clip.length > 0 ? std::fmod(since, double(clip.length)) : since);
        for (std::size_t i = 0; i < played.bones.size(); ++i)
        {
            Object* const bone = played.bones[i].get();
            if (!bone)
                continue;
            const PoseTrack& track = clip.tracks[i];
            const Vector3 value = Evaluate(track.keys, time);
            switch (track.part)
            {
            case PosePart::Position:
                animators.Bend(*bone, Lerp(bone->localPosition(), value, weight), bone->localRotation());
                break;
            case PosePart::Rotation:
                animators.Bend(*bone, Slerp(bone->localRotation(), FromEuler(value), weight));
                break;
            case PosePart::Scale:
                animators.Bend(*bone, bone->localPosition(), bone->localRotation(),
                               Lerp(bone->localScale(), value, weight));
                break;
            }
        }
    };

    const FigureClip* before = nullptr;
    const FigureClip* last = nullptr;
    for (const FigureClip& clip : clips)
    {
        // The last clip in the list that has begun wins, and the one found before it is kept for
        // blending. This relies on clips being listed by their start.
        if (clip.start <= moment.time && !clip.bones.empty())
            before = std::exchange(last, &clip);
    }
    if (!last)
        return;
    // If the earlier clip ends at 5 and the later starts at 4, the overlap is 1, and at time 4.25
    // the later one has weight 0.25. From 5 on it stands alone with weight 1.
    const double overlap = before ? before->end() - last->start : 0;
    const bool blends = overlap > 0 && moment.time < before->end();
    // The earlier clip goes first and in full, because the later one mixes from the pose the bone
    // has by then.
    if (blends)
        pose(*before, 1);
    pose(*last, blends ? float((moment.time - last->start) / overlap) : 1);
}

void AnimationTrack::Stop()
{
    // Another director may have claimed the animator since; its claim stays.
    if (animator && animator->director == _director)
        animator->director = {};
}

// ---- Cameras ------------------------------------------------------------------------------------------------

void CameraTrack::Bind(const Handle<Object>& object)
{
    Stop();
    brain = object ? object->Find<CameraBrain>() : Handle<CameraBrain>();
}

double CameraTrack::end() const { return LastEnd(clips); }

void CameraTrack::EachFrame(const Moment& moment)
{
    // Where shots overlap the first in the list wins. In a gap the empty handle lets go of the
    // camera.
    const auto shot = std::ranges::find_if(clips, [&](const CameraShot& clip) { return moment.IsIn(clip); });
    Show(shot != clips.end() ? shot->camera : Handle<VirtualCamera>());
}

void CameraTrack::Show(const Handle<VirtualCamera>& camera)
{
    // The brain hears only of changes, not of a shot that simply goes on.
    if (!brain || _shown == camera || (!_shown && !camera))
        return;
    // Another timeline may show its own camera by now.
    if (camera || brain->shot() == _shown)
        brain->SetShot(camera);
    _shown = camera;
}

void CameraTrack::Stop() { Show({}); }

// ---- Timelines within timelines -----------------------------------------------------------------------------

double DirectorTrack::end() const { return LastEnd(clips); }

void DirectorTrack::StopLeft(const Moment& moment)
{
    // Nested timelines end in the first pass, before any track shows its frame, so they let go of
    // what they drove before others take it up.
    for (DirectorClip& clip : clips)
    {
        if (clip.plays && !moment.IsIn(clip))
            End(clip);
    }
}

void DirectorTrack::RunNested(const Moment& moment)
{
    for (DirectorClip& clip : clips)
    {
        Director* const director = clip.director.get();
        if (!director || !moment.IsIn(clip))
            continue;
        if (!clip.plays)
        {
            // A director that is switched off does not start, so the outcome is read back; while
            // it is false, the clip tries again in each frame. Being nested keeps the director's
            // own AfterFrame from moving its time as well.
            director->Play();
            director->_isNested = clip.plays = director->playing();
        }
        // If somebody stopped the nested timeline during its clip, plays is still set, so it is
        // not started again.
        if (!director->playing())
            continue;
        // The clip sets the nested time: one that starts at 10 shows second 2.5 at time 12.5. A
        // clip longer than its timeline holds the end of it.
        director->_time = std::min(moment.time - clip.start, director->duration());
        director->Evaluate(moment.isPaused);
    }
}

void DirectorTrack::Stop()
{
    for (DirectorClip& clip : clips)
    {
        if (clip.plays)
            End(clip);
    }
}

void DirectorTrack::End(DirectorClip& clip)
{
    clip.plays = false;
    if (Director* const director = clip.director.get())
    {
        director->_isNested = false;
        director->Stop();
    }
}

// ---- Clips of the game's own --------------------------------------------------------------------------------

Handle<TimelineRoot> Playable::root() const { return _director->root(); }

double PlayableTrack::end() const
{
    double last = 0;
    for (const auto& clip : clips)
        last = std::max(last, clip->end());
    return last;
}

void PlayableTrack::Start(Director& director)
{
    // Inputs borrow their clips, which must stay in the track's list while it plays. The mixer is
    // made once all inputs exist, and all playables are created before the first hears that the
    // graph started.
    for (const auto& clip : clips)
        _inputs.push_back({clip.get(), clip->CreatePlayable()});
    _mixer = CreateMixer();
    ForAll([&](Playable& playable) {
        // Set before the hook, which may already ask for the director or its root.
        playable._director = &director;
        playable.WhenCreated();
    });
    ForAll([](Playable& playable) { playable.WhenGraphStarted(); });
}

void PlayableTrack::StopLeft(const Moment& moment)
{
    for (Input& input : _inputs)
    {
        if (input.weight > 0 && !moment.IsIn(*input.clip))
        {
            // Cleared before the call, so a hook that throws is not called again for the same
            // stop.
            input.weight = 0;
            input.playable->WhenStopped();
        }
    }
}

void PlayableTrack::BeforeFrame(const Moment& moment)
{
    // While paused, clips keep their weights and wait, though StopLeft still ends those that the
    // time has left.
    if (moment.isPaused)
        return;
    for (Input& input : _inputs)
    {
        input.weight = moment.IsIn(*input.clip) ? 1 : 0;
        if (input.weight > 0)
            input.playable->BeforeFrame();
    }
    if (_mixer)
        _mixer->BeforeFrame();
}

void PlayableTrack::EachFrame(const Moment& moment)
{
    if (moment.isPaused)
        return;
    for (const Input& input : _inputs)
    {
        if (input.weight > 0)
            input.playable->EachFrame(input.weight);
    }
    if (_mixer)
        _mixer->EachFrame(1);
}

void PlayableTrack::Stop()
{
    for (Input& input : _inputs)
    {
        // Clips that StopLeft has ended have weight 0 and do not hear it twice.
        if (std::exchange(input.weight, 0.0f) > 0)
            input.playable->WhenStopped();
    }
    if (_mixer)
        _mixer->WhenStopped();
    // All playables hear this before the first of them is destroyed below.
    ForAll([](Playable& playable) { playable.WhenGraphStopped(); });
    _inputs.clear();
    _mixer.reset();
}

template <class Call>
void PlayableTrack::ForAll(Call call)
{
    for (const Input& input : _inputs)
        call(*input.playable);
    if (_mixer)
        call(*_mixer);
}

std::unique_ptr<Playable> ObjectClip::CreatePlayable() const
{
    class Showing : public Playable
    {
    public:
        explicit Showing(const Handle<Object>& object) : _object(object) {}
        // Switched off as soon as the timeline starts, even if the clip comes much later.
        void WhenCreated() override { SetActive(_object, false); }
        // Repeated in each frame that runs, so the object comes back on if somebody switches it
        // off during the clip.
        void EachFrame(float) override { SetActive(_object, true); }
        void WhenStopped() override { SetActive(_object, false); }

    private:
        Handle<Object> _object;
    };
    return std::make_unique<Showing>(object);
}

// ---- Director -----------------------------------------------------------------------------------------------

double Director::duration() const
{
    // Muted tracks count too, so muting does not shorten the timeline.
    double last = 0;
    for (const auto& track : tracks)
        last = std::max(last, track->end());
    return last;
}

void Director::SetTime(double time)
{
    _time = std::clamp(time, 0.0, duration());
    _isWritten = true;
}

TimelineTrack* Director::FindTrack(std::string_view name) const
{
    const auto found = std::ranges::find_if(tracks, [&](const auto& track) { return track->name == name; });
    return found != tracks.end() ? found->get() : nullptr;
}

// Holds one pending command. Play and Stop replace what is waiting, while Rebuild only takes an
// empty place: Stop then Rebuild stays Stop, Rebuild then Play becomes Play.
void Director::Give(Command command)
{
    // What stops or begins anew needs no rebuild.
    if (command != Command::Rebuild || _command == Command::None)
        _command = command;
    if (!_isBusy)
        Settle();
}

void Director::Settle()
{
    // Taken out before any hook runs, so a command given by a hook during the change is kept for
    // the next call.
    const Command command = std::exchange(_command, Command::None);
    if (command == Command::None)
        return;
    _isBusy = true;
    // Must be read before StopGraph, which resets the root that tells whether it plays.
    const bool played = playing();
    StopGraph();
    if (command != Command::Rebuild)
    {
        _time = 0;
        _isPaused = false;
        // Makes the first frame show time 0 rather than one frame time later.
        _isWritten = true;
    }
    if (activeAndEnabled() && (command == Command::Play || (command == Command::Rebuild && played)))
        StartGraph();
    _isBusy = false;
}

// Guards each track by itself: one that throws is logged, and the others still get their call.
template <class Call>
void Director::ForTracks(Call call)
{
    for (const auto& track : _playing)
    {
        try
        {
            call(*track);
        }
        catch (...)
        {
            game().log().Uncaught(std::current_exception(), object().name() + ", track " + track->name);
        }
    }
}

void Director::StartGraph()
{
    // The root comes before the tracks start, since their playables may ask for it at once.
    _root = std::make_unique<TimelineRoot>();
    for (const auto& track : tracks)
    {
        // Shared ownership keeps a track alive even if it is taken from the list while it plays.
        if (!track->muted)
            _playing.push_back(track);
    }
    ForTracks([this](TimelineTrack& track) { track.Start(*this); });
}

void Director::StopGraph()
{
    // Tracks stop while the root still lives, so their last hooks can reach it.
    ForTracks([](TimelineTrack& track) { track.Stop(); });
    _playing.clear();
    _root.reset();
}

void Director::AfterFrame()
{
    // A hook may have given a command while Settle was at work; it is carried out here.
    if (!_isBusy)
        Settle();
    if (!_root || _isNested)
        return;
    const float frameTime = game().clock().frameTime();
    const bool isWritten = std::exchange(_isWritten, false);
    // With a frame time of 0.02 and speed 0.5 the time grows by 0.01, up to the duration and no
    // further.
    if (!isWritten && !_isPaused)
        _time = std::min(_time + double(frameTime) * _root->speed, duration());
    // A written time counts as a running frame even while paused, so the game's own clips show it
    // once and then wait again.
    Evaluate(!isWritten && (_isPaused || frameTime <= 0));
}

void Director::Evaluate(bool isPaused)
{
    const TimelineTrack::Moment moment{_time, _time >= duration(), isPaused};
    _isBusy = true;
    // Who ends or restarts the timeline within it ends this frame of it too.
    const auto run = [&](auto call) {
        ForTracks([&](TimelineTrack& track) {
            if (_command == Command::None)
                call(track);
        });
    };
    run([&](TimelineTrack& track) { track.StopLeft(moment); });
    run([&](TimelineTrack& track) { track.BeforeFrame(moment); });
    run([&](TimelineTrack& track) { track.EachFrame(moment); });
    run([&](TimelineTrack& track) { track.RunNested(moment); });
    _isBusy = false;
    // No track is being walked any more, so what the hooks asked for can be done.
    Settle();
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT_FIELDS(TimelineClip, start, duration, displayName)
REFLECT_FIELDS(TimelineTrack, name, muted)

REFLECT(FigureClip, TimelineClip) { FIELDS(FigureClip, clip, speed) }
REFLECT(AnimationTrack, TimelineTrack)
{
    // Whoever plays it may bind it.
    type.Field("animator", &AnimationTrack::animator).Optional();
    FIELDS(AnimationTrack, clips)
}
REFLECT(CameraShot, TimelineClip) { FIELDS(CameraShot, camera) }
REFLECT(CameraTrack, TimelineTrack)
{
    type.Field("brain", &CameraTrack::brain).Optional();
    FIELDS(CameraTrack, clips)
}
REFLECT(DirectorClip, TimelineClip) { FIELDS(DirectorClip, director) }
REFLECT(DirectorTrack, TimelineTrack) { FIELDS(DirectorTrack, clips) }
REFLECT(PlayableClip, TimelineClip) {}
REFLECT(PlayableTrack, TimelineTrack) { FIELDS(PlayableTrack, clips) }

REFLECT(ObjectClip, PlayableClip) { FIELDS(ObjectClip, object) }

REFLECT(Director, Component)
{
    FIELDS(Director, tracks)
    type.Operation("Play", &Director::Play);
    type.Operation("Stop", &Director::Stop);
}

} // namespace platform
