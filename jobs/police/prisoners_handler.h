#pragma once

#include "core/time/worker.h"
#include "jobs/driving/call_schedule.h"
#include "jobs/driving/order_destinations.h"
#include "jobs/driving/order_maker.h"
#include "jobs/driving/order_zone.h"
#include "jobs/police/prisoner.h"
#include "jobs/police/prisoners_target_handler.h"
#include "platform/interface/minimap.h"
#include "world/units/releaser.h"
#include "world/units/spawn_history.h"

#include <memory>
#include <vector>

namespace game
{

class DynamicWorldUIHandler;
class HunterSettings;
class PrisonersManagerData;
class UnitSettings;

/// The places of the police job in the scene.
struct PrisonersBindings
{
    REFLECTED(PrisonersBindings)
    /// The circle around the scene of a crime.
    Handle<Object> zone;
    /// The same on the map.
    Handle<MapEntity> searchingZoneIcon;
    /// Parent of the places where crimes happen, and those below it where none do.
    Handle<Object> destinations;
    std::vector<Handle<Object>> excludedDestinations;
};

/// Runs the police job: calls come in, and who takes one hunts the criminals around the scene before time is over.
class PrisonersHandler
{
public:
    PrisonersHandler(const JobServices& services, DynamicWorldUIHandler& worldUI, const PrisonersBindings& bindings,
                     const PrisonersManagerData& data);

    void Starting() { _spawnWorker.Start(); }
    void AddListeners();
    void RemoveListeners();

    /// Of the call that is offered or runs. Who is dead may be gone.
    const std::vector<Handle<Prisoner>>& currentGroup() const { return _currentGroup; }

private:
    void OnExitWaitingAcceptance(bool withReject);
    void OnEnterOrder(const HunterOrderPtr& order);
    void OnEnterSearchingZone();
    void OnCompleteOrder(const HunterOrderPtr&);
    void OnOrderLost();

    // ---- Calls

    Routine OrderProcess();
    void UpdateOrderDelay();
    void RequestOrder(Vector3 position);
    HunterOrderPtr CreateOrder(Vector3 position);
    bool Spawn(const HunterOrder& order);
    /// For one criminal; false without walkable ground.
    bool FindPlace(Vector3 center, Vector3& place) const;
    void SpawnPrisoner(UnitSettings& settings, Vector3 place, Vector3 center);
    Routine ExtraInitialDelayed(Handle<Prisoner> prisoner, Vector3 center);
    /// Gives up everybody who is still in the city.
    void CancelPrisoners();
    void ReleasePrisoner(std::unique_ptr<Prisoner> prisoner);

    // ---- The hunt

    void HuntingProcess();
    void ShowHealth(const Prisoner& prisoner);
    void OnDead(Prisoner& prisoner);

    const JobServices& _services;
    DynamicWorldUIHandler& _worldUI;
    const HunterSettings& _settings;
    HunterState& _state;
    OrderDestinations _destinations;
    OrderMaker _orders;
    PrisonersTargetHandler _targetHandler;
    OrderZone _zone;

    /// All, also those of earlier calls who still are in the city.
    std::vector<std::unique_ptr<Prisoner>> _prisoners;
    std::vector<Handle<Prisoner>> _currentGroup;
    SpawnHistory _spawnHistory;
    Worker _spawnWorker;
    Worker _huntingWorker;
    Releaser<Prisoner> _releaser;
    CallSchedule _calls;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
