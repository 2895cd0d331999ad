#include "jobs/police/hunter_state.h"

#include "jobs/mini_game_machine.h"
#include "jobs/police/hunter_settings.h"
#include "vehicles/jobs/specialized_vehicles.h"

namespace game
{

HunterState::HunterState(MiniGameMachine& machine, const Clock& clock, PlayerVehicle playerVehicle,
                         const HunterSettings& settings)
    : CallJobState(clock, std::move(playerVehicle), settings), _machine(machine), _settings(settings)
{
}

bool HunterState::IsJobVehicle(const Object& vehicle) const { return vehicle.Has<PoliceVehicle>(); }
float HunterState::GetIncomeCallExpireTime() const { return _settings.incomeCallExpireTime; }

void HunterState::SetVehicle(const Handle<IEnterableVehicle>& vehicle)
{
    // Tells its condition anew, since during an order nothing was told.
    ForgetVehicleState();
    CallJobState::SetVehicle(vehicle);
}

void HunterState::OnEnterOrder()
{
    if (!BeginOrder())
        return;
    _inSearchingZone = false;
    OnEnterOrderEvent.Raise(order());
}

void HunterState::OnRemainingDistanceUpdated(float distance)
{
    if (!IsOrder())
        return;
    _remainingDistance = distance;
    const bool isInside = distance <= 0;
    if (isInside == _inSearchingZone)
        return;
    _inSearchingZone = isInside;
    (isInside ? OnEnterSearchingZoneEvent : OnExitSearchingZoneEvent).Raise();
}

void HunterState::OnUpdateTargetHealth(int id, float health)
{
    if (IsOrder())
        OnUpdateTargetHealthEvent.Raise(id, health);
}

void HunterState::OnEnterAfterCompletion()
{
    if (IsValid())
        SetVehicle(currentVehicle());
    else
        _machine.HunterQuit();
}

} // namespace game
