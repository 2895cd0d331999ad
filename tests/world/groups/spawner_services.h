#pragma once

#include "core/configuration/segmentation_provider.h"
#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "world/groups/static_spawner.h"

namespace game
{

/// For spawners of a test's own. The player owns nothing that they could show.
inline SpawnerServices ServicesForSpawners(GamePlayHandler& root)
{
    ProviderContainer& services = root.providerContainer();
    return {root,
            root.playerHandler(),
            root.dayNightCycleHandler(),
            root.manualSpawnerController(),
            services.saveMachine().spawnStorage(),
            services.configProvider(),
            services.segmentationProvider(),
            [](const UnitSettings&) { return false; }};
}

} // namespace game
