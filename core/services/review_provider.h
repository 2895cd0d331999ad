#pragma once

#include "core/names.h"
#include "platform/base/routines.h"
#include "platform/services/device.h"

#include <optional>

namespace game
{

/// Asks the player for a review in the store: after one success never again in a run.
class ReviewProvider
{
public:
    explicit ReviewProvider(Device& device) : _device(device) {}
    /// A failure ends it quietly; the next call tries again.
    Routine Show();

private:
    Device& _device;
    std::optional<ReviewTicket> _reviewInfo;
    bool _complete = false;
};

} // namespace game
