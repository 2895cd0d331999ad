/*
 * Turns a readiness into what the oven shows: progress, title and bonus multiplier, taken from the
 * first range that contains it.
 */
#include "jobs/kitchen/kitchen_cooking_info.h"

#include "core/texts/ln.h"

#include <algorithm>

namespace game
{

// The list must not be empty, because front() gives the limits their first values.
KitchenCookingInfo::KitchenCookingInfo(Game& game, std::vector<KitchenReadinessRange> ranges)
    : _game(game), _ranges(std::move(ranges)), _minValue(_ranges.front().GetMin()), _maxValue(_ranges.front().GetMax())
{
    for (const KitchenReadinessRange& range : _ranges)
    {
        _minValue = std::min(_minValue, range.GetMin());
        _maxValue = std::max(_maxValue, range.GetMax());
    }
}

const KitchenCookingState& KitchenCookingInfo::GetState(float value)
{
    value = Clamp(value, _minValue, _maxValue);
    _state.Progress = GetProgress(value);
    // Ranges overlap, so the first match wins, which is why the narrowest comes first.
    const auto range = std::ranges::find_if(_ranges, [&](const auto& each) { return each.InRange(value); });
    if (range != _ranges.end())
    {
        _state.Multiplier = range->GetMultiplier();
        _state.Title = Ln::Get(_game, range->GetTitle(value));
    }
    return _state;
}

} // namespace game
