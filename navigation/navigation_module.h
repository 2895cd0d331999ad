#pragma once

#include "flow/game_play_module.h"
#include "navigation/map/mini_map_module.h"

#include <memory>

namespace game
{

/// The map, and what leads the player to a place.
class NavigationModule : public GamePlayModule
{
    REFLECTED(NavigationModule)
public:
    MiniMapBindings miniMapBindings;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void Starting(GamePlayHandler& root) override;

    MiniMapModule& miniMapModule() const { return *_miniMapModule; }
    MissionArrowModule& missionArrowModule() const { return *_missionArrowModule; }

private:
    std::unique_ptr<MiniMapModule> _miniMapModule;
    std::unique_ptr<MissionArrowModule> _missionArrowModule;
};

} // namespace game
