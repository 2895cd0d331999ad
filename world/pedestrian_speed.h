#pragma once

#include "core/helpers/min_max_value.h"
#include "platform/data/assets.h"

namespace game
{

/// How fast people go, each at a pace of his own. Metres a second.
class PedestrianSpeed : public Asset
{
    REFLECTED(PedestrianSpeed)
public:
    MinMaxValue walkingSpeed;
    MinMaxValue runningSpeed;
};

} // namespace game
