#include "flow/game_play_bindings.h"

namespace game
{

REFLECT(GamePlayBindings, Component)
{
    FIELDS(GamePlayBindings, scenarioBindings, cityScannerScenarioBindings, introStoryBindings, outroStoryBindings,
           uiGameBindings, fpsSfxBindings, dynamicWorldUIBindings, playerBindings, playerMapLimiterBindings,
           eventActionSceneBindings, miniMapBindings, vehicleMusicPlayerBindings)
}

} // namespace game
