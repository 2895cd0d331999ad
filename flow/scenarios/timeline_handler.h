#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/cutscenes/timeline.h"

namespace game
{

/// Why a timeline stands still.
ENUMERATION(PauseType, None)
/// How the player may jump about in a timeline.
ENUMERATION(TimeMachineControlType, None, All, Next, Previous)

/// Where timelines tell that they wait, and hear when they are to jump.
class TimelineHandler
{
public:
    /// Holds the whole timeline still until its owner stops it.
    void Pause(const Handle<TimelineRoot>& playable, PauseType type);
    void ActivateTimeControl(TimeMachineControlType type) { OnTimeControlActivated.Raise(type); }
    void DeactivateTimeControl() { OnTimeControlDeactivated.Raise(); }

    Event<PauseType> OnPause;
    Event<TimeMachineControlType> OnTimeControlActivated;
    Event<> OnTimeControlDeactivated;
    Event<> OnNextMarker;
    Event<> OnPreviousMarker;
};

} // namespace game
