#pragma once

#include "core/time/worker.h"
#include "world/atmosphere/day_night_settings.h"

#include <vector>

namespace game
{

/// What is switched off on a thing that is far away.
FLAGS(CullerType, Activation = 2, Lights = 4, Rigidbodies = 8, Colliders = 16)

/// Shared by many things.
class AutoCullingSettings : public Asset
{
    REFLECTED(AutoCullingSettings)
public:
    CullerType cullerType = CullerType::Activation;
    /// Metres from the player.
    float distance = 100;
    /// None for all.
    std::vector<DayPeriod> activeDayPeriods;
};

class AutoCullingManagerData : public Asset
{
    REFLECTED(AutoCullingManagerData)
public:
    WorkerSettings* cullingWorker = nullptr;
    /// Metres from the camera by layer number, 0 for no limit.
    std::vector<float> layerCullingDistances;
    /// By quality level.
    std::vector<float> qualityDistancesMultipliers;
};

} // namespace game
