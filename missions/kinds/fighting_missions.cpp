#include "missions/kinds/fighting_missions.h"

#include "missions/cast/mission_enemies_controller.h"
#include "missions/cast/mission_vehicles_controller.h"
#include "platform/base/text.h"

namespace game
{

REFLECT(MissionKillingData, AbstractMission) { FIELDS(MissionKillingData, killingTargets) }
REFLECT(MissionExplodeVehicleData, AbstractMission) { FIELDS(MissionExplodeVehicleData, vehicles) }

} // namespace game

namespace game::Missions
{

// ---- People

void MissionKilling::StartMission()
{
    for (const BotSpawnSettings& target : Data.killingTargets)
    {
        MissionEnemy& enemy = context().enemies.SpawnEnemy(GetID(), target);
        context().enemies.SetSkullIcon(enemy);
        listeners().Add(enemy.OnDeadEvent.Subscribe([this](const MissionEnemy&) { OnEnemyDead(); }));
    }
    OnStartedEvent.Raise();
}

void MissionKilling::EndMission() { context().enemies.CancelEnemies(GetID()); }

void MissionKilling::OnEnemyDead()
{
    ++_deadCount;
    CountStep(_deadCount, int(Data.killingTargets.size()), Format("enemy_dead_{0}", _deadCount));
}

// ---- Vehicles

void MissionExplodeVehicle::StartMission()
{
    for (const VehicleSpawnSettings& settings : Data.vehicles)
    {
        MissionVehicle& vehicle = context().vehicles.SpawnEntity(GetID(), settings);
        context().vehicles.SetExplosionIcon(vehicle);
        // Wherever somebody drives it.
        const Handle<Object>& target = vehicle.GetConcreteUnit().transform();
        GetTargets()->AddTarget(target);
        listeners().Add(vehicle.OnDamagedEvent, this, &MissionExplodeVehicle::OnVehicleDamaged);
        listeners().Add(vehicle.OnDeadEvent.Subscribe([this, target](const MissionVehicle&) {
            GetTargets()->Hide(target);
            OnVehicleDead();
        }));
    }
    OnStartedEvent.Raise();
}

void MissionExplodeVehicle::EndMission() { context().vehicles.CancelEntities(GetID()); }

void MissionExplodeVehicle::OnVehicleDamaged(const MissionVehicle& vehicle)
{
    if (const Handle<Object> attacker = vehicle.GetConcreteUnit().damage()->GetLastAttacker())
        context().enemies.AttackAlert(vehicle.GetPosition(), attacker);
}

void MissionExplodeVehicle::OnVehicleDead()
{
    ++_explodedCount;
    CountStep(_explodedCount, int(Data.vehicles.size()), Format("vehicle_dead_{0}", _explodedCount));
}

} // namespace game::Missions
