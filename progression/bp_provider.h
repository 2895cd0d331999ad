#pragma once

#include "core/names.h"
#include "platform/events.h"

#include <string>

namespace game
{

struct BattlePassScreenEvent
{
    /// Where the screen was opened from.
    std::string Placement;
};

/// The battle pass. No season has been made yet, so its screen never opens.
class BpProvider
{
public:
    Event<BattlePassScreenEvent> OnScreenCreatedEvent;
    Event<BattlePassScreenEvent> OnScreenDisposedEvent;
};

} // namespace game
