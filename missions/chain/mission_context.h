/*
 * Bundles what missions work with, so that it passes through the factory as one argument. It owns
 * nothing: each member is a reference, set once, and what it names has to outlive the context. The
 * factory keeps a reference to the context too.
 */
#pragma once

#include "core/names.h"

namespace game
{

// Declarations are enough for references; a source that calls a member includes its header.
class EffectsHandler;
class EventMachine;
class GameMachine;
class GamePlayHandler;
class InventoryObject;
class MemesProvider;
class MiniGameMachine;
class MissionArrowModule;
class MissionCharacterController;
class MissionEnemiesController;
class MissionInventoryController;
class MissionItemPools;
class MissionVehiclesController;
class MissionsHandler;
class MissionsPoints;
class PlayerHandler;
class PlayerMachine;

/// With whom the missions of a scene work.
struct MissionContext
{
    /// Host of their routines.
    GamePlayHandler& root;
    // Its update loop drives the countdown of a run.
    MissionsHandler& missions;
    // Entering its arrested or killed state can fail a mission.
    GameMachine& gameMachine;
    PlayerMachine& playerMachine;
    PlayerHandler& playerHandler;
    MiniGameMachine& miniGameMachine;
    EventMachine& eventMachine;
    InventoryObject& inventory;
    MemesProvider& memesProvider;
    EffectsHandler& effectsHandler;
    MissionArrowModule& arrow;
    const MissionsPoints& points;
    MissionItemPools& itemPools;
    MissionCharacterController& characters;
    MissionEnemiesController& enemies;
    MissionVehiclesController& vehicles;
    MissionInventoryController& items;
};

} // namespace game
