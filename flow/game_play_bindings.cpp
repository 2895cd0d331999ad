/*
 * Lists the eight binding groups of GamePlayBindings for reflection, so that the scene can fill
 * them.
 */
#include "flow/game_play_bindings.h"

namespace game
{

REFLECT(GamePlayBindings, Component)
{
    FIELDS(GamePlayBindings, scenarioBindings, cityScannerScenarioBindings, introStoryBindings, outroStoryBindings,
           uiGameBindings, dynamicWorldUIBindings, playerBindings, eventActionSceneBindings)
}

} // namespace game
