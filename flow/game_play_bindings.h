/*
 * Carries the scene references that gameplay handlers need, one group per handler, on a single
 * component. GamePlayHandler::Create passes each group to the constructor of its handler.
 */
#pragma once

#include "core/services/event_action_handler.h"
#include "flow/dynamic_world_ui_handler.h"
#include "flow/player_handler.h"
#include "flow/scenarios/city_scanner_scenario.h"
#include "flow/scenarios/game_play_scenario_handler.h"
#include "flow/scenarios/intro_story_scenario.h"
#include "flow/scenarios/outro_story_scenario.h"
#include "flow/ui_game_handler.h"

namespace game
{

/// What the scene hands to the handlers of its root.
class GamePlayBindings : public Component
{
    REFLECTED(GamePlayBindings)
public:
    // The groups are held by value, so their full types must be included above.
    ScenarioBindings scenarioBindings;
    CityScannerScenarioBindings cityScannerScenarioBindings;
    IntroStoryBindings introStoryBindings;
    OutroStoryBindings outroStoryBindings;
    UIGameBindings uiGameBindings;
    DynamicWorldUIBindings dynamicWorldUIBindings;
    PlayerBindings playerBindings;
    EventActionSceneBindings eventActionSceneBindings;
};

} // namespace game
