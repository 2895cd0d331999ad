#pragma once

#include "analytics/achievement_rules.h"
#include "core/saving/storage.h"

namespace game
{

class ConsumableObject;
class EventMachine;
struct GameServiceData;
class IRoleVictim;
class InventoryMachine;
class InventorySlot;
class InventoryState;
class MiniGameMachine;
class PlayerHandler;
class PlayerMachine;
class PlayerVehicleStuntsObserver;
struct StuntData;
class VictimsHandler;

/// Counts what the player achieves in the city, and tells the store's game service.
class AchievementsTracker
{
public:
    AchievementsTracker(Storage<GameServiceData>& storage, AchievementsManagerData& data,
                        IAchievementService& achievementService)
        : _storage(storage), _data(data), _achievementService(achievementService)
    {
    }

    void Init(PlayerMachine& playerMachine, MiniGameMachine& miniGameMachine, EventMachine& eventMachine,
              InventoryState& inventoryState, PlayerHandler& playerHandler, VictimsHandler& victimsHandler,
              PlayerVehicleStuntsObserver& playerVehicleStuntsObserver);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// After loading: what he has bought in the main menu, too, but not what everybody owns.
    void CountOwned(const InventoryMachine& inventory);
    /// Hands the service all that is recorded once more: it may have been earned while the player was signed out.
    void SendAll();

    Event<Achievement> OnAchievementRegistered;
    Event<Leaderboard, std::int64_t> OnHighScoreRegistered;

private:
    void OnMountainVisit(const std::string& id) { CountOnce(id, AchievementCounterType::VisitMountain); }
    void OnCreatedInventoryItem(const InventorySlot& slot);
    void OnChangedInventoryItem(const InventorySlot& slot);
    void OnVictimDetected(const IRoleVictim& victim);
    void OnStuntComplete(const StuntData& stunt);

    void ProcessConsumables(const ConsumableObject& consumable, int amount);
    void CountOnce(const std::string& id, AchievementCounterType type);
    void IncrementCounterType(AchievementCounterType type);
    void SetCounterType(AchievementCounterType type, int count);
    void CheckAchievements();
    template <class Rule>
    void CheckRules(const std::vector<Rule*>& rules);
    void CheckScore(Leaderboard leaderboard, std::int64_t score);
    /// The saved record; every load replaces it.
    GameServiceData& Persistent() const { return *_storage.GetData(); }

    Storage<GameServiceData>& _storage;
    AchievementsManagerData& _data;
    IAchievementService& _achievementService;
    PlayerMachine* _playerMachine = nullptr;
    MiniGameMachine* _miniGameMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    InventoryState* _inventoryState = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    VictimsHandler* _victimsHandler = nullptr;
    PlayerVehicleStuntsObserver* _playerVehicleStuntsObserver = nullptr;
    Subscriptions _listeners;
};

} // namespace game
