#pragma once

#include "core/names.h"

namespace game
{

class AdvertsProvider;
class DailyQuestsController;
class DailyQuestsProvider;
class EventActionHandler;
class EventMachine;
class GameMachine;
class GamePlayHandler;
class GiftsController;
class InventoryMachine;
class ItemManager;
class MemesProvider;
class MiniGameMachine;
class MissionsHandler;
class NavigatorModule;
class PaycheckHandler;
class PhysicsHandler;
class PlayerHandler;
class PlayerMachine;
class PlayerVehicleStuntsObserver;
class VictimsHandler;

/// What daily quests count and lead to in a gameplay scene.
struct QuestContext
{
    GamePlayHandler& gamePlayHandler;
    GameMachine& gameMachine;
    PlayerMachine& playerMachine;
    MiniGameMachine& miniGameMachine;
    InventoryMachine& inventoryMachine;
    EventMachine& eventMachine;
    PlayerVehicleStuntsObserver& playerVehicleStuntsObserver;
    PlayerHandler& playerHandler;
    VictimsHandler& victimsHandler;
    MissionsHandler& missionsHandler;
    MemesProvider& memesProvider;
    PaycheckHandler& paycheckHandler;
    GiftsController& giftsController;
    PhysicsHandler& physicsHandler;
    AdvertsProvider& advertsProvider;
    ItemManager& itemManager;
    NavigatorModule& navigator;
    EventActionHandler& eventActionHandler;
    DailyQuestsProvider& dailyQuestsProvider;
    DailyQuestsController& dailyQuestsController;
};

} // namespace game
