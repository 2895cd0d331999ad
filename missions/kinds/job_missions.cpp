#include "missions/kinds/job_missions.h"

#include "platform/base/text.h"

namespace game
{

REFLECT(MissionMiniGameBase, AbstractMission) { OPTIONAL_FIELDS(MissionMiniGameBase, ordersCount, completeInRow) }
REFLECT(MissionTaxiData, MissionMiniGameBase) {}
REFLECT(MissionAmbulanceData, MissionMiniGameBase) {}
REFLECT(MissionKitchenData, MissionMiniGameBase) {}
REFLECT(MissionPoliceData, MissionMiniGameBase) {}
REFLECT(MissionTaxiEnterData, AbstractMission) {}
REFLECT(MissionAmbulanceEnterData, AbstractMission) {}
REFLECT(MissionKitchenEnterData, AbstractMission) {}
REFLECT(MissionPoliceEnterData, AbstractMission) {}

} // namespace game

namespace game::Missions
{

void OrdersMission::OnOrderComplete()
{
    ++_count;
    CountStep(_count, _ordersData.ordersCount, Format("order_completed_{0}", _count));
}

void OrdersMission::OnOrderCancelled(OrderCancelReason reason)
{
    if (_ordersData.completeInRow &&
        (reason == OrderCancelReason::VehicleBroken || reason == OrderCancelReason::TimeOver))
        FailMission();
}

} // namespace game::Missions
