#pragma once

#include "jobs/mini_game_machine.h"
#include "missions/chain/mission_run.h"

namespace game
{

/// So many orders of a job.
class MissionMiniGameBase : public AbstractMission
{
    REFLECTED(MissionMiniGameBase)
public:
    int ordersCount = 1;
    /// Fails when an order is lost, unless the player has given it up.
    bool completeInRow = false;
};

class MissionTaxiData : public MissionMiniGameBase
{
    REFLECTED(MissionTaxiData)
};
class MissionAmbulanceData : public MissionMiniGameBase
{
    REFLECTED(MissionAmbulanceData)
};
class MissionKitchenData : public MissionMiniGameBase
{
    REFLECTED(MissionKitchenData)
};
class MissionPoliceData : public MissionMiniGameBase
{
    REFLECTED(MissionPoliceData)
};

class MissionTaxiEnterData : public AbstractMission
{
    REFLECTED(MissionTaxiEnterData)
};
class MissionAmbulanceEnterData : public AbstractMission
{
    REFLECTED(MissionAmbulanceEnterData)
};
class MissionKitchenEnterData : public AbstractMission
{
    REFLECTED(MissionKitchenEnterData)
};
class MissionPoliceEnterData : public AbstractMission
{
    REFLECTED(MissionPoliceEnterData)
};

} // namespace game

namespace game::Missions
{

/// What the missions below share.
class OrdersMission : public MissionRun
{
public:
    OrdersMission(const MissionContext& context, const MissionMiniGameBase& data)
        : MissionRun(context, data), _ordersData(data)
    {
    }
    Phrase GetTitle() const override { return GetCountedTitle(_count, _ordersData.ordersCount); }

protected:
    template <class TState>
    void Follow(TState& job)
    {
        listeners().Add(job.OnCompleteOrderEvent.Subscribe([this](const auto&) { OnOrderComplete(); }));
        listeners().Add(job.OnCancelOrderEvent.Subscribe(
            [this](const auto& order) { OnOrderCancelled(PaidOrder(*order).CancelReason); }));
        OnStartedEvent.Raise();
    }

private:
    void OnOrderComplete();
    void OnOrderCancelled(OrderCancelReason reason);

    const MissionMiniGameBase& _ordersData;
    int _count = 0;
};

/// Finish orders of the job that GetState of MiniGameMachine gives.
template <class TData, auto GetState>
class MissionOrders : public OrdersMission
{
public:
    using Definition = TData;
    MissionOrders(const MissionContext& context, const TData& data) : OrdersMission(context, data) {}

private:
    void StartMission() override { Follow((context().miniGameMachine.*GetState)()); }
};

/// Begin that job.
template <class TData, auto GetState>
class MissionJobEnter : public AbstractMission<TData>
{
public:
    using AbstractMission<TData>::AbstractMission;

private:
    void StartMission() override
    {
        BaseState& job = (this->context().miniGameMachine.*GetState)();
        this->listeners().Add(job.OnEnterStateEvent.Subscribe([this] { this->CompleteMission(); }));
        this->OnStartedEvent.Raise();
        if (job.isActive())
            this->CompleteMission();
    }
};

using MissionTaxi = MissionOrders<MissionTaxiData, &MiniGameMachine::taxiState>;
using MissionAmbulance = MissionOrders<MissionAmbulanceData, &MiniGameMachine::ambulanceState>;
using MissionKitchen = MissionOrders<MissionKitchenData, &MiniGameMachine::kitchenState>;
using MissionPolice = MissionOrders<MissionPoliceData, &MiniGameMachine::hunterState>;
using MissionTaxiEnter = MissionJobEnter<MissionTaxiEnterData, &MiniGameMachine::taxiState>;
using MissionAmbulanceEnter = MissionJobEnter<MissionAmbulanceEnterData, &MiniGameMachine::ambulanceState>;
using MissionKitchenEnter = MissionJobEnter<MissionKitchenEnterData, &MiniGameMachine::kitchenState>;
using MissionPoliceEnter = MissionJobEnter<MissionPoliceEnterData, &MiniGameMachine::hunterState>;

} // namespace game::Missions
