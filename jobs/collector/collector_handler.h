#pragma once

#include "core/time/worker.h"
#include "jobs/collector/collector_activity_data.h"
#include "jobs/collector/collector_remote_config.h"
#include "jobs/collector/collector_state.h"
#include "jobs/job_services.h"

#include <vector>

namespace game
{

class AdvertsProvider;
class CarUnit;
class CollectorManagerData;
struct CollectorStorage;
class DamageHandler;
class FadeScreen;
class GamePlayHandler;
class ManualSpawnerController;
class MiniGameProvider;
class PlayerImmortalFeature;
class PlayerMachine;
template <class T>
class Storage;

struct CollectorBindings
{
    REFLECTED(CollectorBindings)
    /// Where the arena is built.
    Handle<Object> map;
};

/// Runs the collector game: builds its arena behind the covered screen, puts the player into a car there, moves stars and
/// mines about him, and brings him back to where he was.
class CollectorHandler
{
public:
    /// Among so many fitting slots the next one is drawn.
    static constexpr int SearchVariations = 30;
    /// So many collectibles lie before the player when he starts.
    static constexpr int MinFrontItems = 15;

    CollectorHandler(const JobServices& services, const CollectorBindings& bindings, const CollectorManagerData& data);
    void Init(GamePlayHandler& root);
    /// A superpower that runs on after the run keeps the player safe.
    void SetImmortality(PlayerImmortalFeature& immortality) { _immortality = &immortality; }
    void AddListeners();
    /// Also ends what lasts longer than the scene.
    void RemoveListeners();
    /// Before the scene ends: what the player has collected counts as if he had left the run by himself.
    void Leaving();

    const CollectorActivityData& GetActivity() const { return _activity; }
    /// The best count so far.
    int GetRecord() const;

    // For the screen.

    void StartCollecting();
    void LeaveActivity() { Finish(false, true); }
    void FinishActivity();

private:
    void OnEnterMiniGame();
    void OnExitMiniGame();
    Routine Beginning();
    Routine Returning();

    // ---- Arena

    /// False where nobody could drive.
    bool CreateActivity();
    void CreateItems();
    void DisposeActivity();
    /// False when he could not get in.
    bool MovePlayerToActivity();
    void MovePlayerToGame();
    void ProtectPlayer();

    // ---- Slots, by their numbers in the arena; -1 is none

    int GetAvailableSlot(const Object& viewer, float minDistance, float maxDistance, bool inFront);
    int GetAvailableSlot();
    void SetItemToSlot(CollectorBaseItem& item, int slot);
    void RemoveItemFromSlot(CollectorBaseItem& item);
    const Object& PlaceOf(int slot) const { return _map->collectiblesSpawns->child(slot); }
    CollectorObstacle* GetFarthestObstacle() const;

    // ---- The run

    void OnItemCollected(CollectorCollectible& item);
    void OnObstacleTouched(CollectorObstacle& obstacle);
    void Finish(bool isTimeOut, bool isLeave);
    CollectorFinishData CreateFinishData(bool isTimeOut, bool isLeave);
    void ShowAdvertCounter();

    const JobServices& _services;
    const CollectorBindings& _bindings;
    const CollectorActivityData& _activity;
    CollectorState& _state;
    Worker _worker;
    PlayerMachine* _playerMachine = nullptr;
    DamageHandler* _damageHandler = nullptr;
    ManualSpawnerController* _spawnerController = nullptr;
    PlayerImmortalFeature* _immortality = nullptr;
    AdvertsProvider* _adverts = nullptr;
    MiniGameProvider* _provider = nullptr;
    Storage<CollectorStorage>* _storage = nullptr;
    Handle<FadeScreen> _fadeScreen;

    Handle<CollectorMap> _map;
    std::vector<Handle<CollectorCollectible>> _items;
    std::vector<Handle<CollectorObstacle>> _obstacles;
    std::vector<bool> _busySlots;
    // Reused; empty between calls.
    std::vector<int> _freeSlots;
    std::vector<int> _slotsAhead;
    std::vector<int> _slotsAside;
    /// While he is in the arena.
    CarUnit* _playerVehicle = nullptr;
    Vector3 _lastPlayerWorldPosition;
    Quaternion _lastPlayerWorldRotation;
    bool _isReturning = false;
    bool _hidesAdvertCounter = false;
    Subscriptions _protection;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
