#pragma once

#include "jobs/orders/order_rules.h"

namespace game
{

class HunterSettings : public DrivingJobSettings
{
    REFLECTED(HunterSettings)
public:
    /// Seconds for which a call waits for the player.
    float incomeCallExpireTime = 10;
};

class PrisonersManagerData : public Asset
{
    REFLECTED(PrisonersManagerData)
public:
    HunterSettings* settings = nullptr;
};

} // namespace game
