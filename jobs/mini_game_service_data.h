#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

class MiniGameServiceData : public Asset
{
    REFLECTED(MiniGameServiceData)
public:
    /// Of an order's rewards, for an advert.
    int adRewardMultiplier = 2;
};

} // namespace game
