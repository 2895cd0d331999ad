#pragma once

#include "core/word_ids.h"
#include "jobs/kitchen/kitchen_state.h"

#include <vector>

namespace game
{

/// A band of readiness, both ends included. 1 is a pizza that is exactly baked.
class KitchenReadinessRange
{
public:
    /// The right title holds above the nested range, the left one elsewhere.
    KitchenReadinessRange(WordIDs leftTitle, WordIDs rightTitle, float min, float max, float multiplier,
                          const KitchenReadinessRange* nestedRange = nullptr)
        : _leftTitle(leftTitle), _rightTitle(rightTitle), _min(min), _max(max), _multiplier(multiplier),
          _nestedMax(nestedRange ? nestedRange->_max : max)
    {
    }

    float GetMin() const { return _min; }
    float GetMax() const { return _max; }
    /// On the bonus.
    float GetMultiplier() const { return _multiplier; }
    bool InRange(float value) const { return _min <= value && value <= _max; }
    WordIDs GetTitle(float value) const { return value > _nestedMax ? _rightTitle : _leftTitle; }

private:
    WordIDs _leftTitle;
    WordIDs _rightTitle;
    float _min;
    float _max;
    float _multiplier;
    float _nestedMax;
};

/// The scale of the oven, from raw to burnt.
class KitchenCookingInfo
{
public:
    /// The narrowest range first.
    KitchenCookingInfo(Game& game, std::vector<KitchenReadinessRange> ranges);

    const std::vector<KitchenReadinessRange>& GetRanges() const { return _ranges; }
    /// Where a readiness lies along the scale, 0 to 1.
    float GetProgress(float value) const { return Clamp01(value / _maxValue); }
    /// Valid until the next call.
    const KitchenCookingState& GetState(float value);

private:
    Game& _game;
    std::vector<KitchenReadinessRange> _ranges;
    float _minValue;
    float _maxValue;
    KitchenCookingState _state;
};

} // namespace game
