#include "missions/kinds/mission_steal_vehicle.h"

#include "core/texts/ln.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "flow/player_handler.h"
#include "missions/cast/mission_vehicles_controller.h"
#include "missions/cast/missions_points.h"
#include "missions/chain/missions_handler.h"
#include "platform/base/text.h"
#include "player/health/player_map_limiter.h"
#include "player/player_module.h"

#include <algorithm>
#include <utility>

namespace game
{

REFLECT(MissionStealVehicleData, AbstractMission)
{
    FIELDS(MissionStealVehicleData, vehicles)
    OPTIONAL_FIELDS(MissionStealVehicleData, vehicleMarkers, destinationMarkers)
}

} // namespace game

namespace game::Missions
{
namespace
{

constexpr const char* VehicleTag = "vehicle";
/// At least, from a theft on. Who is still hunted for the first one isn't hunted by everybody for the second.
constexpr int TheftWantedLevel = 3;

} // namespace

void MissionStealVehicle::StartMission()
{
    for (const VehicleStealSettings& settings : Data.vehicles)
    {
        MissionVehicle& vehicle = context().vehicles.SpawnEntity(GetID(), settings.vehicle);
        const Handle<Object>& place = context().points.GetPoint(*settings.parkingPlace);
        _vehicles.push_back({vehicle, place});
        context().vehicles.SetExclamationIcon(vehicle);
        TargetOptions shown = Data.vehicleMarkers.ToOptions();
        shown.Tag = VehicleTag;
        GetTargets()->AddTarget(vehicle.GetConcreteUnit().transform(), shown);
        TargetOptions hidden = Data.destinationMarkers.ToOptions();
        hidden.Visible = hidden.Highlight = false;
        GetTargets()->AddTarget(place, hidden);
        listeners().Add(vehicle.OnDeadEvent.Subscribe([this](const MissionVehicle&) { FailMission(); }));
        listeners().Add(vehicle.OnEnterVehicleEvent, this, &MissionStealVehicle::OnVehicleEnter);
        listeners().Add(vehicle.OnExitVehicleEvent.Subscribe([this](const MissionVehicle&) { OnVehicleExit(); }));
    }
    _checkpoint = context().itemPools.PoolCheckpoint();
    _checkpoint->Hide();
    listeners().Add(context().missions.OnUpdateLoopEvent, this, &MissionStealVehicle::NoticeArrival);
    OnStartedEvent.Raise();
}

void MissionStealVehicle::EndMission()
{
    if (const auto checkpoint = std::exchange(_checkpoint, nullptr))
        checkpoint->Release();
    context().vehicles.CancelEntities(GetID());
}

void MissionStealVehicle::OnVehicleEnter(MissionVehicle& vehicle)
{
    if (vehicle.GetState() == MissionVehicleState::Active)
    {
        vehicle.SetState(MissionVehicleState::Used);
        GameMachine& machine = context().gameMachine;
        if (!machine.wantedState().isActive())
            machine.Wanted();
        if (const int missing = TheftWantedLevel - machine.wantedState().level(); missing > 0)
            machine.IncrementWantedLevel(missing);
    }
    const auto stolen = std::ranges::find(_vehicles, &vehicle, [](const Stolen& each) { return &each.vehicle; });
    _checkpoint->GetTransform()->SetPosition(stolen->place->position());
    _checkpoint->Show();
    _checkpoint->GetItem()->Play();
    GetTargets()->ShowOnly(stolen->place, true);
    _driven = &*stolen;
}

void MissionStealVehicle::NoticeArrival()
{
    const bool isThere = _driven && context().vehicles.IsParked(_driven->vehicle, _driven->place->position());
    if (isThere && !_hasArrived)
        context().eventMachine.FireQuickMessage(Ln::Get(context().root.game(), WordIDs::action_exit));
    _hasArrived = isThere;
}

void MissionStealVehicle::OnVehicleExit()
{
    const Stolen* const left = std::exchange(_driven, nullptr);
    // In the sea it is lost, as a wreck is.
    if (left && context().root.player().mapLimiter().IsUnderWater(left->vehicle.GetConcreteUnit().position()))
        return FailMission();
    const bool hasParked = FindParked();
    _checkpoint->Hide();
    // Whoever hears of it leads the player on: the next vehicle has to be there by then.
    GetTargets()->ShowOnlyWithTag(VehicleTag);
    if (const NavigationTarget next = GetTargets()->GetNearest(context().playerHandler.GetFeetPosition()))
        GetTargets()->Activate(next.target);
    if (hasParked && _vehicles.size() > 1)
        OnUpdatedEvent.Raise(Format("parked_{0}", _parkedCount));
    if (_parkedCount == int(_vehicles.size()))
        CompleteMission();
}

bool MissionStealVehicle::FindParked()
{
    const int before = _parkedCount;
    for (Stolen& stolen : _vehicles)
    {
        if (stolen.isParked || !context().vehicles.IsParked(stolen.vehicle, stolen.place->position()))
            continue;
        stolen.isParked = true;
        ++_parkedCount;
        stolen.vehicle.UnsetIcon();
        stolen.vehicle.LockDoors();
        GetTargets()->Hide(stolen.place);
        GetTargets()->Remove(stolen.vehicle.GetConcreteUnit().transform());
    }
    return _parkedCount != before;
}

} // namespace game::Missions
