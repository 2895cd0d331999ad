#pragma once

#include "core/saving/result_records.h"
#include "flow/machines/player_machine.h"
#include "jobs/job_states.h"

namespace game
{

/// Nobody works.
class JobExplorationState : public BaseState
{
public:
    using BaseState::BaseState;
};

/// Which job the player is busy with. Handlers and screens never change the state of a job themselves: they call an
/// operation here. It also begins and ends jobs by itself, as the player gets into vehicles and out of them.
///
/// An operation that is called while another one runs waits until that is over.
class MiniGameMachine
{
public:
    ENUMERATION_IN_CLASS(MiniState, Init, Exploration, Taxi, Ambulance, Hunter, Kitchen, Collector)
    ENUMERATION_IN_CLASS(MiniTrigger, Start, TaxiPlay, TaxiEnterSearching, TaxiExitSearching, TaxiEnterOrder,
                         TaxiCompleteOrder, TaxiCancelOrder, TaxiUpdateRemainingDistance, TaxiSuggestPassenger,
                         TaxiUpdateRemainingTime, TaxiUpdateBonus, TaxiQuit, AmbulancePlay, AmbulanceEnterWaitingCall,
                         AmbulanceExitWaitingCall, AmbulanceEnterWaitingAcceptance, AmbulanceExitWaitingAcceptance,
                         AmbulanceEnterPicking, AmbulanceEnterDelivering, AmbulanceCompleteOrder, AmbulanceCancelOrder,
                         AmbulanceUpdateRemainingDistance, AmbulanceUpdateRemainingTime, AmbulanceUpdateBonus,
                         AmbulanceQuit, HunterPlay, HunterEnterAfterCompletion, HunterEnterWaitingCall,
                         HunterExitWaitingCall, HunterEnterWaitingDecision, HunterExitWaitingDecision, HunterEnterOrder,
                         HunterCompleteOrder, HunterCancelOrder, HunterUpdateRemainingTime,
                         HunterUpdateRemainingDistance, HunterUpdateTargetHealth, HunterUpdateBonus, HunterQuit,
                         KitchenPlay, KitchenEnterWaiting, KitchenExitWaiting, KitchenEnterConstruction,
                         KitchenExitConstruction, KitchenEnterCooking, KitchenExitCooking, KitchenEnterPacking,
                         KitchenExitPacking, KitchenEnterDelivery, KitchenExitDelivery, KitchenEnterOrder,
                         KitchenCompleteOrder, KitchenCancelOrder, KitchenUpdateRemainingTime,
                         KitchenCompleteConstructionIngredient, KitchenUpdateCookingState, KitchenUpdateBonus,
                         KitchenLeaveRoom, KitchenEnterRoom, KitchenUpdateLeavePercent, KitchenQuit, CollectorPlay,
                         CollectorStart, CollectorCollect, CollectorFinish, CollectorExit)

    /// Seconds after the end of a job in which the player may leave its vehicle before the next one begins.
    static constexpr float MiniGameAutoEnterDelay = 5;

    /// The host runs its routines.
    MiniGameMachine(Component& host, PlayerMachine& playerMachine, const DrivingJobState::PlayerVehicle& playerVehicle,
                    const TaxiPassengersSettings& taxiSettings, const AmbulancePatientsSettings& ambulanceSettings,
                    const HunterSettings& hunterSettings);

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void Start() { Fire(MiniTrigger::Start); }
    /// The scene is about to end: so does the job, while everybody still hears of it. None begins any more.
    void Leaving();

    JobExplorationState& explorationState() { return _explorationState; }
    TaxiState& taxiState() { return _taxiState; }
    AmbulanceState& ambulanceState() { return _ambulanceState; }
    HunterState& hunterState() { return _hunterState; }
    KitchenState& kitchenState() { return _kitchenState; }
    CollectorState& collectorState() { return _collectorState; }
    /// Null for what is no job.
    BaseState* GetState(MiniGameType type);
    bool IsActive(MiniGameType type);

    // ---- Taxi

    void TaxiPlay() { Fire(MiniTrigger::TaxiPlay); }
    void TaxiQuit() { Fire(MiniTrigger::TaxiQuit); }
    void TaxiEnterOrder(const OrderPtr& order);
    /// The bonus may be null.
    void TaxiCompleteOrder(const OrderBonus* bonus);
    /// The client has left on the way.
    void TaxiCancelOrder();
    void TaxiUpdateRemainingDistance(float distance) { Fire(MiniTrigger::TaxiUpdateRemainingDistance, distance); }
    void TaxiUpdateRemainingTime(float time) { Fire(MiniTrigger::TaxiUpdateRemainingTime, time); }
    void TaxiSuggestPassenger(const Handle<TaxiPassenger>& passenger);

    // ---- Ambulance. Answers count only while a call is offered.

    void AmbulancePlay() { Fire(MiniTrigger::AmbulancePlay); }
    void AmbulanceQuit() { Fire(MiniTrigger::AmbulanceQuit); }
    void AmbulanceRequestAcceptance(const AmbulanceOrderPtr& order);
    void AmbulanceCancelAcceptance();
    void AmbulanceAccept();
    void AmbulanceDelivery() { Fire(MiniTrigger::AmbulanceEnterDelivering); }
    /// The bonus may be null.
    void AmbulanceCompleteOrder(const OrderBonus* bonus);
    /// The patient has died. A call that is only offered is withdrawn, which counts as no refusal.
    void AmbulanceCancelOrder();
    void AmbulanceUpdateRemainingDistance(float distance)
    {
        Fire(MiniTrigger::AmbulanceUpdateRemainingDistance, distance);
    }
    void AmbulanceUpdateRemainingTime(float time) { Fire(MiniTrigger::AmbulanceUpdateRemainingTime, time); }

    // ---- Police. Answers count only while a call is offered.

    void HunterPlay() { Fire(MiniTrigger::HunterPlay); }
    void HunterQuit() { Fire(MiniTrigger::HunterQuit); }
    void HunterRequestDecision(const HunterOrderPtr& order);
    void HunterCancelDecision();
    void HunterAcceptDecision();
    /// The call ends without an answer and counts for nothing.
    void HunterWithdrawDecision();
    /// The bonus may be null.
    void HunterCompleteOrder(const OrderBonus* bonus);
    void HunterUpdateTargetHealth(int id, float health) { Fire(MiniTrigger::HunterUpdateTargetHealth, id, health); }
    void HunterUpdateRemainingTime(float time) { Fire(MiniTrigger::HunterUpdateRemainingTime, time); }
    void HunterUpdateRemainingDistance(float distance) { Fire(MiniTrigger::HunterUpdateRemainingDistance, distance); }

    // ---- Pizzeria

    void KitchenPlay() { Fire(MiniTrigger::KitchenPlay); }
    void KitchenQuit() { Fire(MiniTrigger::KitchenQuit); }
    void KitchenEnterOrder(const KitchenOrderPtr& order);
    /// The bonus may be null.
    void KitchenCompleteOrder(const OrderBonus* bonus);
    void KitchenCooking();
    void KitchenPacking();
    void KitchenDelivery();
    void KitchenLeaveRoom() { Fire(MiniTrigger::KitchenLeaveRoom); }
    void KitchenEnterRoom() { Fire(MiniTrigger::KitchenEnterRoom); }
    void KitchenUpdateRemainingTime(float time) { Fire(MiniTrigger::KitchenUpdateRemainingTime, time); }
    void KitchenUpdateLeavePercent(float percent) { Fire(MiniTrigger::KitchenUpdateLeavePercent, percent); }
    void KitchenCompleteConstructionIngredient(int index)
    {
        Fire(MiniTrigger::KitchenCompleteConstructionIngredient, index);
    }
    void KitchenUpdateCookingState(const KitchenCookingState& state)
    {
        Fire(MiniTrigger::KitchenUpdateCookingState, state);
    }

    // ---- Collector run

    void TryEnterCollectorState();
    void CollectorPlay() { Fire(MiniTrigger::CollectorPlay); }
    void CollectorStartCollecting(const CollectorStartData& data) { Fire(MiniTrigger::CollectorStart, data); }
    void CollectorCollect(const CollectorCollectData& data) { Fire(MiniTrigger::CollectorCollect, data); }
    void CollectorFinishCollecting(const CollectorFinishData& data) { Fire(MiniTrigger::CollectorFinish, data); }
    void CollectorQuit() { Fire(MiniTrigger::CollectorExit); }

private:
    template <class... Args>
    void Fire(MiniTrigger trigger, const Args&... args)
    {
        _state.Fire(trigger, args...);
    }
    void ConfigureDriving();
    void ConfigureOthers();

    // ---- What the player's movements do

    void OnPlayerDriving();
    void OnPlayerWalking();
    void OnPlayerExitExploration();
    void TryExitKitchenMiniGame();
    void OnEnterExplorationState();
    void TryEnterMiniGame();
    void TryEnterTaxiMiniGame();
    void TryEnterAmbulanceMiniGame();
    void TryEnterHunterMiniGame();
    void TryExitTaxiMiniGameWhenExitVehicle();
    void TryExitAmbulanceMiniGameWhenExitVehicle();
    void TryExitHunterMiniGameOnExitVehicle();

    Component& _host;
    PlayerMachine& _playerMachine;
    const DrivingJobState::PlayerVehicle _playerVehicle;
    const TaxiPassengersSettings& _taxiSettings;
    const AmbulancePatientsSettings& _ambulanceSettings;
    StateMachine<MiniState, MiniTrigger> _state;
    JobExplorationState _explorationState;
    TaxiState _taxiState;
    AmbulanceState _ambulanceState;
    HunterState _hunterState;
    KitchenState _kitchenState;
    CollectorState _collectorState;
    Subscriptions _listeners;
    /// Begins the next job, when the last one has just ended.
    RoutineHandle _autoEnter;
};

} // namespace game
