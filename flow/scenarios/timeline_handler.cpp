#include "flow/scenarios/timeline_handler.h"

namespace game
{

void TimelineHandler::Pause(const Handle<TimelineRoot>& playable, PauseType type)
{
    if (TimelineRoot* const root = playable.get())
        root->speed = 0;
    OnPause.Raise(type);
}

} // namespace game
