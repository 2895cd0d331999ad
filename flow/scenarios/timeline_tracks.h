#pragma once

#include "flow/scenarios/dialogue.h"
#include "flow/scenarios/timeline_handler.h"

namespace game
{

// ---- The time machine: markers, jumps and pauses within a timeline ------------------------------------------

ENUMERATION(TimeMachineAction, Marker, JumpToTime, JumpToMarker, Pause)
ENUMERATION(TimeMachineCondition, Always, Never)

struct TimeMachineData
{
    REFLECTED(TimeMachineData)
    TimeMachineAction action = TimeMachineAction::Marker;
    TimeMachineCondition condition = TimeMachineCondition::Always;
    PauseType pauseType = PauseType::None;
    std::string markerLabel;
    std::string markerToJump;
    /// Seconds.
    double timeToJump = 0;
};

class TimeMachineClip : public PlayableClip
{
    REFLECTED(TimeMachineClip)
public:
    TimeMachineData data;

    std::unique_ptr<Playable> CreatePlayable() const override;
    /// As timelines show it.
    std::string Title() const;
};

/// Jumps whenever the time comes to a jump, and pauses once at a pause.
class TimeMachineTrack : public PlayableTrack
{
    REFLECTED(TimeMachineTrack)
public:
    /// Lets the player step between the markers.
    TimeMachineControlType controlType = TimeMachineControlType::None;

    std::unique_ptr<Playable> CreateMixer() override;
};

// ---- Lines that are seen while their clips play -------------------------------------------------------------

struct DialogueData
{
    REFLECTED(DialogueData)
    DialogueType type = DialogueType::None;
    WordIDs title = NoText;
    WordIDs text = NoText;
    /// Afterwards the line stays, and the timeline holds.
    bool pause = false;
};

class DialogueClip : public PlayableClip
{
    REFLECTED(DialogueClip)
public:
    DialogueData data;

    std::unique_ptr<Playable> CreatePlayable() const override;
};

class DialogueTrack : public PlayableTrack
{
    REFLECTED(DialogueTrack)
};

} // namespace game
