#include "flow/scenarios/timeline_tracks.h"

#include "flow/game_play_handler.h"
#include "flow/scenarios/dialogue_controller.h"
#include "platform/base/text.h"

#include <algorithm>

namespace game
{
namespace
{

class TimeMachineBehaviour : public Playable
{
public:
    explicit TimeMachineBehaviour(const TimeMachineData& data) : data(data) {}
    bool ConditionMet() const { return data.condition == TimeMachineCondition::Always; }

    const TimeMachineData& data;
    bool executed = false;
};

class TimeMachineMixerBehaviour : public Playable
{
public:
    TimeMachineMixerBehaviour(const TimeMachineTrack& track) : _track(track)
    {
        for (const auto& clip : track.clips)
        {
            const auto* const marker = dynamic_cast<const TimeMachineClip*>(clip.get());
            if (marker && marker->data.action == TimeMachineAction::Marker && !Find(marker->data.markerLabel))
                _markers.push_back({marker->data.markerLabel, clip->start});
        }
    }

    void WhenGraphStarted() override
    {
        const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
        if (_track.controlType == TimeMachineControlType::None || !root)
            return;
        TimelineHandler& handler = root->timelineHandler();
        _listeners.Add(handler.OnNextMarker.Subscribe([this] { Step(1); }));
        _listeners.Add(handler.OnPreviousMarker.Subscribe([this] { Step(-1); }));
        handler.ActivateTimeControl(_track.controlType);
    }

    void WhenGraphStopped() override
    {
        _listeners.Clear();
        if (_track.controlType != TimeMachineControlType::None && GamePlayHandler::Instance)
            GamePlayHandler::Instance->timelineHandler().DeactivateTimeControl();
    }

    void BeforeFrame() override
    {
        for (const PlayableTrack::Input& input : _track.inputs())
        {
            auto* const clip = dynamic_cast<TimeMachineBehaviour*>(input.playable.get());
            if (clip && input.weight > 0 && !clip->executed && clip->ConditionMet())
                Execute(*clip);
        }
    }

private:
    struct Marker
    {
        std::string label;
        double time;
    };

    const Marker* Find(const std::string& label) const
    {
        const auto found = std::ranges::find(_markers, label, &Marker::label);
        return found != _markers.end() ? &*found : nullptr;
    }

    void Execute(TimeMachineBehaviour& clip)
    {
        switch (clip.data.action)
        {
        case TimeMachineAction::Marker: break;
        case TimeMachineAction::JumpToTime: director().SetTime(clip.data.timeToJump); break;
        case TimeMachineAction::JumpToMarker:
            if (const Marker* const marker = Find(clip.data.markerToJump))
                director().SetTime(marker->time);
            break;
        case TimeMachineAction::Pause:
            clip.executed = true;
            if (GamePlayHandler::Instance)
                GamePlayHandler::Instance->timelineHandler().Pause(root(), clip.data.pauseType);
            break;
        }
    }

    void Step(int by)
    {
        if (_markers.empty())
            return;
        const int count = int(_markers.size());
        _index = (_index + by + count) % count;
        director().SetTime(_markers[std::size_t(_index)].time);
    }

    const TimeMachineTrack& _track;
    std::vector<Marker> _markers;
    int _index = 0;
    Subscriptions _listeners;
};

class DialogueBehaviour : public Playable
{
public:
    explicit DialogueBehaviour(const DialogueData& data) : _data(data) {}

    void EachFrame(float) override
    {
        if (std::exchange(_playing, true))
            return;
        if (GamePlayHandler::Instance)
            GamePlayHandler::Instance->dialogueController().Show(_data.title, _data.text, _data.type);
    }

    void WhenStopped() override
    {
        if (!std::exchange(_playing, false) || !GamePlayHandler::Instance)
            return;
        if ((_stays = _data.pause))
            GamePlayHandler::Instance->timelineHandler().Pause(root(), PauseType::None);
        else
            GamePlayHandler::Instance->dialogueController().Hide();
    }

    void WhenGraphStopped() override
    {
        if (std::exchange(_stays, false) && GamePlayHandler::Instance)
            GamePlayHandler::Instance->dialogueController().Hide();
    }

private:
    const DialogueData& _data;
    bool _playing = false;
    /// The line is seen beyond its clip.
    bool _stays = false;
};

} // namespace

std::unique_ptr<Playable> TimeMachineClip::CreatePlayable() const
{
    return std::make_unique<TimeMachineBehaviour>(data);
}

std::string TimeMachineClip::Title() const
{
    switch (data.action)
    {
    case TimeMachineAction::Marker: return "(●) " + data.markerLabel;
    case TimeMachineAction::JumpToTime: return "↩ " + Format("{0}", data.timeToJump);
    case TimeMachineAction::JumpToMarker: return "↩ " + data.markerToJump;
    case TimeMachineAction::Pause: return "[||]";
    }
    return {};
}

std::unique_ptr<Playable> TimeMachineTrack::CreateMixer()
{
    for (const auto& clip : clips)
    {
        if (const auto* const own = dynamic_cast<const TimeMachineClip*>(clip.get()))
            clip->displayName = own->Title();
    }
    return std::make_unique<TimeMachineMixerBehaviour>(*this);
}

std::unique_ptr<Playable> DialogueClip::CreatePlayable() const { return std::make_unique<DialogueBehaviour>(data); }

REFLECT_FIELDS(TimeMachineData, action, condition, pauseType, markerLabel, markerToJump, timeToJump)
REFLECT(TimeMachineClip, PlayableClip) { FIELDS(TimeMachineClip, data) }
REFLECT(TimeMachineTrack, PlayableTrack) { FIELDS(TimeMachineTrack, controlType) }

REFLECT_FIELDS(DialogueData, type, title, text, pause)
REFLECT(DialogueClip, PlayableClip) { FIELDS(DialogueClip, data) }
REFLECT(DialogueTrack, PlayableTrack) {}

} // namespace game
