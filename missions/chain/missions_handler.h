#pragma once

#include "core/time/worker.h"
#include "missions/cast/mission_character_controller.h"
#include "missions/cast/mission_enemies_controller.h"
#include "missions/cast/mission_inventory_controller.h"
#include "missions/cast/mission_item_pools.h"
#include "missions/cast/mission_vehicles_controller.h"
#include "missions/cast/missions_points.h"
#include "missions/chain/mission_factory.h"
#include "missions/chain/missions_lifetime_actions.h"

#include <optional>

namespace platform
{
class AudioSource;
}

namespace game
{

class GamePlayHandler;
class MissionsProvider;
struct MissionsStorage;
template <class T>
class Storage;

/// The story's objects in the scene.
struct MissionsBindings
{
    REFLECTED(MissionsBindings)
    /// Of the people's voices.
    Handle<AudioSource> audioSource;
    /// Above all places that missions name.
    Handle<Object> meetingPointsContainer;
};

/// Runs the story: one mission after the other, from the first that the player has not finished, and a failed one again.
class MissionsHandler : public IMissionChain
{
public:
    MissionsHandler(GamePlayHandler& root, const MissionsProvider& provider, const MissionsBindings& bindings);
    ~MissionsHandler() override;

    void Init();
    void AddListeners();
    void RemoveListeners();
    /// Goes on with the story; forced, also when the player has not been around for long enough.
    void Starting(bool force);

    /// Also while it shows its reward.
    MissionPtr GetCurrentMission() const override { return _currentMission; }
    const MissionsServiceData& GetData() const { return _data; }
    const MissionFactory& factory() const { return *_factory; }
    MissionCharacterController& GetCharacterController() { return _characters; }
    /// Of the talk that was finished last. The next save writes it.
    const std::string& GetLastDialogId() const;
    void SetLastDialogId(const std::string& id);

    // For developers.

    void FireMissionComplete();
    void FireMissionFail();

    /// Every now and then while the story goes on: whoever looks after something of it does so then.
    Event<> OnUpdateLoopEvent;

private:
    Routine Beginning();
    Routine RunMission();
    void StartMission(const AbstractMission& data);
    void OnMissionClosing(const MissionReward& reward);
    void OnMissionPaid(int index);
    void OnMissionComplete();
    void OnMissionFailed();
    void EndMission();
    /// The player has come this far, whatever happens from now on.
    void SetFinished();
    Routine Saving();
    void Tell(Event<const MissionPtr&>& event, const char* problem);

    GamePlayHandler& _root;
    Storage<MissionsStorage>& _storage;
    const MissionsServiceData& _data;
    const MissionsBindings& _bindings;
    Worker _worker;
    MissionsPoints _points;
    MissionItemPools _itemPools;
    MissionCharacterController _characters;
    MissionEnemiesController _enemies;
    MissionVehiclesController _vehicles;
    std::optional<MissionInventoryController> _items;
    MissionsLifetimeActions _actions;
    std::optional<MissionContext> _context;
    std::optional<MissionFactory> _factory;
    Subscriptions _listeners;

    /// The first mission of the scene has begun.
    bool _ready = false;
    int _currentMissionIndex = 0;
    std::shared_ptr<Missions::MissionRun> _currentMission;
    /// The end of a mission is told from inside of it: it stays until the next one begins.
    std::shared_ptr<Missions::MissionRun> _lastMission;
    Subscriptions _missionListeners;
};

} // namespace game
