#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"
#include "player/observers/player_trigger.h"

namespace game
{

/// A gate of a race.
class TrackCheckpointBinding : public Component
{
    REFLECTED(TrackCheckpointBinding)
public:
    Handle<PlayerTrigger> playerTrigger;
    /// As wide as the gate, posts included.
    Handle<Object> sizeableTrigger;
    Handle<Label> title;
    /// At the gate's left post.
    Handle<Object> titleTransform;

    EventView<>& OnPlayerEnterEvent() { return playerTrigger->OnPlayerEnterEvent(); }
    void SetTitle(const Phrase& text) { title->SetText(text); }
    /// Metres.
    void SetWidth(float width);
};

} // namespace game
