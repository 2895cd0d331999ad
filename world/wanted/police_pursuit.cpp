#include "flow/player_handler.h"
#include "platform/ways/navmesh.h"
#include "world/wanted/wanted_handler.h"
#include "world/wanted/wanted_remote_config.h"

#include <algorithm>

namespace game
{
namespace
{

bool IsSame(Vector3 a, Vector3 b) { return LengthSquared(a - b) < 1e-10f; }

} // namespace

void WantedHandler::UpdatePedestriansBrains(float deltaTime)
{
    if (!IsDue(_pedestriansBrainsTimer, _settings.unitsUpdateRate, deltaTime))
        return;
    for (const std::unique_ptr<PolicePedestrian>& pedestrian : _pedestrians)
    {
        if (!pedestrian->CanMove())
            continue;
        TrySlowDownPedestrian(*pedestrian);
        Npc& mind = *pedestrian->humanBotUnit().brain();
        if (_isPlayerInSearchRadius)
        {
            SetChasingPedestrianSettings(*pedestrian);
            continue;
        }
        if (!IsSame(mind.destination(), _lastPosition))
        {
            SetLastPositionPedestrianSettings(*pedestrian);
            continue;
        }
        const PoliceTargetMode mode = pedestrian->targetMode();
        if (mode == PoliceTargetMode::LastPlayerPosition && mind.movementState() == MovementState::Walk &&
            IsSame(mind.agent()->destination(), _lastPosition))
            mind.SetMovementState(MovementState::Run);
        const bool isSent = mode == PoliceTargetMode::Starting || mode == PoliceTargetMode::LastPlayerPosition;
        if (isSent && Distance(pedestrian->GetPosition(), _lastPosition) <= mind.agent()->stoppingDistance())
            SetWanderPedestrianSettings(*pedestrian);
    }
}

// ---- What they are told

void WantedHandler::SetStartingPedestrianSettings(PolicePedestrian& pedestrian)
{
    if (!_isWanted)
        return SetNeutralPedestrianSettings(pedestrian);
    HumanBotUnit& unit = pedestrian.humanBotUnit();
    Npc& mind = *unit.brain();
    pedestrian.SetSlowDownSpeedState(false);
    unit.StartPlayerDetection();
    mind.SetRunSpeed(_host.game().random().Float(Config().minStartingRunSpeed, Config().maxStartingRunSpeed));
    mind.SetMovementState(MovementState::Run);
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetRelationToPlayer(NpcRelation::Enemy);
    _host.StartRoutine(PedestrianPostSpawn(unit, _lastPosition));
    _host.StartRoutine(ShowOnMapDelayed(unit));
}

bool WantedHandler::IsHunter(const HumanBotUnit& unit) const
{
    return unit.Exists() && std::ranges::any_of(_pedestrians, [&](const auto& pedestrian) {
               return &pedestrian->humanBotUnit() == &unit;
           });
}

Routine WantedHandler::PedestrianPostSpawn(HumanBotUnit& unit, Vector3 lastPosition)
{
    while (IsHunter(unit) && !unit.IsInitialized())
        co_await NextFrame();
    if (!IsHunter(unit))
        co_return;
    Npc& mind = *unit.brain();
    mind.SetLookAtTarget({});
    mind.ClearTarget();
    mind.SetWanderType(WanderType::Destination);
    mind.SetDestination(lastPosition);
}

Routine WantedHandler::ShowOnMapDelayed(HumanBotUnit& unit)
{
    co_await NextFrame();
    if (IsHunter(unit))
        unit.ShowOnMap();
}

void WantedHandler::SetChasingPedestrianSettings(PolicePedestrian& pedestrian)
{
    Npc& mind = *pedestrian.humanBotUnit().brain();
    const Handle<Object>& player = _services->playerHandler.GetAttacker();
    if (mind.target() && mind.target() != player)
        return;
    pedestrian.SetTargetMode(PoliceTargetMode::Chasing);
    // Who has noticed him by himself is after him already.
    if (mind.target())
        return;
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetMovementState(MovementState::Run);
    mind.OverrideTarget(player);
}

void WantedHandler::TrySlowDownPedestrian(PolicePedestrian& pedestrian)
{
    if (pedestrian.targetMode() != PoliceTargetMode::Chasing || pedestrian.IsSlowDownSpeed())
        return;
    Random& random = _host.game().random();
    Npc& mind = *pedestrian.humanBotUnit().brain();
    if (mind.DistanceToTarget() >
        random.Float(Config().minDecreasingRunSpeedDistance, Config().maxDecreasingRunSpeedDistance))
        return;
    pedestrian.SetSlowDownSpeedState(true);
    mind.SetRunSpeed(random.Float(Config().minStandardRunSpeed, Config().maxStandardRunSpeed));
}

void WantedHandler::SetLastPositionPedestrianSettings(PolicePedestrian& pedestrian)
{
    Npc& mind = *pedestrian.humanBotUnit().brain();
    pedestrian.SetTargetMode(PoliceTargetMode::LastPlayerPosition);
    mind.SetMovementState(MovementState::Run);
    mind.ClearTarget();
    mind.SetWanderType(WanderType::Destination);
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetDestination(_lastPosition);
}

void WantedHandler::SetWanderPedestrianSettings(PolicePedestrian& pedestrian)
{
    Npc& mind = *pedestrian.humanBotUnit().brain();
    pedestrian.SetTargetMode(PoliceTargetMode::Wander);
    mind.SetMovementState(MovementState::Walk);
    mind.ClearTarget();
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetWanderCenter(_lastPosition);
}

void WantedHandler::SetNeutralPedestrianSettings(PolicePedestrian& pedestrian)
{
    HumanBotUnit& unit = pedestrian.humanBotUnit();
    Npc& mind = *unit.brain();
    pedestrian.SetTargetMode(PoliceTargetMode::Neutral);
    mind.ReturnToDefaultState();
    mind.SetBehaviour(NpcBehaviour::Passive);
    mind.SetRelationToPlayer(NpcRelation::Neutral);
    mind.SetWanderType(WanderType::Dynamic);
    mind.RenewWanderCenter();
    unit.StopPlayerDetection();
    pedestrian.HideOnMap();
}

} // namespace game
