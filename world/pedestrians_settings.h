#pragma once

#include "platform/data/assets.h"
#include "world/spawn_settings.h"

namespace game
{

/// Who walks the streets.
class PedestriansSettings : public Asset, public SpawnSettings
{
    REFLECTED(PedestriansSettings)
public:
    PedestriansSettings();
};

} // namespace game
