#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "progression/battlepass/bp_data_provider.h"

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
    const BpDataProvider& dataProvider() const { return _dataProvider; }

    Event<BattlePassScreenEvent> OnScreenCreatedEvent;
    Event<BattlePassScreenEvent> OnScreenDisposedEvent;

private:
    BpDataProvider _dataProvider;
};

} // namespace game
