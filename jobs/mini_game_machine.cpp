/*
 * Keeps at most one job running and routes its events to the state object of that job. The
 * constructor builds the table of transitions: a job starts from Exploration and quits back to it,
 * while what happens within a job arrives as internal triggers that leave the state as it is. The
 * player's getting in, getting out and leaving exploration decide when the driving jobs begin and
 * end. The order methods further down that change the phase of a job close one phase before they
 * open the next.
 */
#include "jobs/mini_game_machine.h"

#include "jobs/ambulance/ambulance_settings.h"
#include "jobs/taxi/taxi_passenger.h"
#include "jobs/taxi/taxi_settings.h"
#include "platform/game.h"
#include "vehicles/vehicle.h"

namespace game
{

// The three driving states and the machine share playerVehicle, a callable that is asked anew each
// time for what the player drives. The table is filled in the body because it refers to the state
// objects, which must exist by then. _hunterState is handed a machine that is still under
// construction.
MiniGameMachine::MiniGameMachine(Component& host, PlayerMachine& playerMachine,
                                 const DrivingJobState::PlayerVehicle& playerVehicle,
                                 const TaxiPassengersSettings& taxiSettings,
                                 const AmbulancePatientsSettings& ambulanceSettings,
                                 const HunterSettings& hunterSettings)
    : _host(host), _playerMachine(playerMachine), _playerVehicle(playerVehicle), _taxiSettings(taxiSettings),
      _ambulanceSettings(ambulanceSettings), _state("MiniGameMachine", MiniState::Init, host.game().log()),
      _explorationState(host.game().clock()), _taxiState(host.game().clock(), playerVehicle, taxiSettings),
      _ambulanceState(host.game().clock(), playerVehicle, ambulanceSettings),
      _hunterState(*this, host.game().clock(), playerVehicle, hunterSettings), _kitchenState(host.game().clock()),
      _collectorState(host.game().clock())
{
    // Start is the one way out of Init, so no job can begin before it has been fired.
    _state.Configure(MiniState::Init).Permit(MiniTrigger::Start, MiniState::Exploration);
    // Jobs are entered from here alone. There is no way from one job straight into another: the
    // running one has to quit to Exploration first.
    _state.Configure(MiniState::Exploration)
        .OnEntry(_explorationState, &JobExplorationState::OnEnterState)
        .OnExit(_explorationState, &JobExplorationState::OnExitState)
        .Permit(MiniTrigger::TaxiPlay, MiniState::Taxi)
        .Permit(MiniTrigger::AmbulancePlay, MiniState::Ambulance)
        .Permit(MiniTrigger::HunterPlay, MiniState::Hunter)
        .Permit(MiniTrigger::KitchenPlay, MiniState::Kitchen)
        .Permit(MiniTrigger::CollectorPlay, MiniState::Collector);
    ConfigureDriving();
    ConfigureOthers();
}

// Internal triggers run their handler without leaving the state, so a new phase of an order does
// not call OnExitState and OnEnterState. They are configured for one state each, so a trigger of
// the taxi has no handler while another job runs.
void MiniGameMachine::ConfigureDriving()
{
    _state.Configure(MiniState::Taxi)
        .OnEntry(_taxiState, &TaxiState::OnEnterState)
        .OnExit(_taxiState, &TaxiState::OnExitState)
        .Internal(MiniTrigger::TaxiEnterSearching, _taxiState, &TaxiState::OnEnterSearching)
        .Internal(MiniTrigger::TaxiExitSearching, _taxiState, &TaxiState::OnExitSearching)
        .Internal(MiniTrigger::TaxiSuggestPassenger, _taxiState, &TaxiState::OnSuggestPassenger)
        .Internal(MiniTrigger::TaxiEnterOrder, _taxiState, &TaxiState::OnEnterOrder)
        .Internal(MiniTrigger::TaxiUpdateRemainingDistance, _taxiState, &TaxiState::OnDistanceUpdated)
        .Internal(MiniTrigger::TaxiUpdateRemainingTime, _taxiState, &TaxiState::OnRemainingTimeUpdated)
        .Internal(MiniTrigger::TaxiUpdateBonus, _taxiState, &TaxiState::OnBonusUpdated)
        .Internal(MiniTrigger::TaxiCompleteOrder, _taxiState, &TaxiState::OnCompleteOrder)
        .Internal(MiniTrigger::TaxiCancelOrder, _taxiState, &TaxiState::OnCancelOrder)
        .Permit(MiniTrigger::TaxiQuit, MiniState::Exploration);

    AmbulanceState& ambulance = _ambulanceState;
    _state.Configure(MiniState::Ambulance)
        .OnEntry(ambulance, &AmbulanceState::OnEnterState)
        .OnExit(ambulance, &AmbulanceState::OnExitState)
        .Internal(MiniTrigger::AmbulanceEnterWaitingCall, ambulance, &AmbulanceState::OnEnterWaitingCall)
        .Internal(MiniTrigger::AmbulanceExitWaitingCall, ambulance, &AmbulanceState::OnExitWaitingCall)
        .Internal(MiniTrigger::AmbulanceEnterWaitingAcceptance, ambulance, &AmbulanceState::OnEnterWaitingAcceptance)
        .Internal(MiniTrigger::AmbulanceExitWaitingAcceptance, ambulance, &AmbulanceState::OnExitWaitingAcceptance)
        .Internal(MiniTrigger::AmbulanceEnterPicking, ambulance, &AmbulanceState::OnEnterPicking)
        .Internal(MiniTrigger::AmbulanceEnterDelivering, ambulance, &AmbulanceState::OnEnterDelivering)
        .Internal(MiniTrigger::AmbulanceUpdateRemainingDistance, ambulance, &AmbulanceState::OnDistanceUpdated)
        .Internal(MiniTrigger::AmbulanceUpdateRemainingTime, ambulance, &AmbulanceState::OnRemainingTimeUpdated)
        .Internal(MiniTrigger::AmbulanceUpdateBonus, ambulance, &AmbulanceState::OnBonusUpdated)
        .Internal(MiniTrigger::AmbulanceCompleteOrder, ambulance, &AmbulanceState::OnCompleteOrder)
        .Internal(MiniTrigger::AmbulanceCancelOrder, ambulance, &AmbulanceState::OnCancelOrder)
        .Permit(MiniTrigger::AmbulanceQuit, MiniState::Exploration);

    // The triggers speak of a decision where the handlers speak of acceptance; it is the same
    // phase.
    HunterState& hunter = _hunterState;
    _state.Configure(MiniState::Hunter)
        .OnEntry(hunter, &HunterState::OnEnterState)
        .OnExit(hunter, &HunterState::OnExitState)
        .Internal(MiniTrigger::HunterEnterWaitingCall, hunter, &HunterState::OnEnterWaitingCall)
        .Internal(MiniTrigger::HunterExitWaitingCall, hunter, &HunterState::OnExitWaitingCall)
        .Internal(MiniTrigger::HunterEnterWaitingDecision, hunter, &HunterState::OnEnterWaitingAcceptance)
        .Internal(MiniTrigger::HunterExitWaitingDecision, hunter, &HunterState::OnExitWaitingAcceptance)
        .Internal(MiniTrigger::HunterEnterOrder, hunter, &HunterState::OnEnterOrder)
        .Internal(MiniTrigger::HunterUpdateRemainingTime, hunter, &HunterState::OnRemainingTimeUpdated)
        .Internal(MiniTrigger::HunterUpdateRemainingDistance, hunter, &HunterState::OnRemainingDistanceUpdated)
        .Internal(MiniTrigger::HunterUpdateTargetHealth, hunter, &HunterState::OnUpdateTargetHealth)
        .Internal(MiniTrigger::HunterUpdateBonus, hunter, &HunterState::OnBonusUpdated)
        .Internal(MiniTrigger::HunterCompleteOrder, hunter, &HunterState::OnCompleteOrder)
        .Internal(MiniTrigger::HunterCancelOrder, hunter, &HunterState::OnCancelOrder)
        .Internal(MiniTrigger::HunterEnterAfterCompletion, hunter, &HunterState::OnEnterAfterCompletion)
        .Permit(MiniTrigger::HunterQuit, MiniState::Exploration);
}

// Neither of these jobs is tied to the player's vehicle: their states are built with the clock
// alone, and getting in or out does not touch them.
void MiniGameMachine::ConfigureOthers()
{
    KitchenState& kitchen = _kitchenState;
    _state.Configure(MiniState::Kitchen)
        .OnEntry(kitchen, &KitchenState::OnEnterState)
        .OnExit(kitchen, &KitchenState::OnExitState)
        .Internal(MiniTrigger::KitchenEnterWaiting, kitchen, &KitchenState::OnEnterWaiting)
        .Internal(MiniTrigger::KitchenExitWaiting, kitchen, &KitchenState::OnExitWaiting)
        .Internal(MiniTrigger::KitchenEnterOrder, kitchen, &KitchenState::OnEnterOrder)
        .Internal(MiniTrigger::KitchenEnterConstruction, kitchen, &KitchenState::OnEnterConstruction)
        .Internal(MiniTrigger::KitchenExitConstruction, kitchen, &KitchenState::OnExitConstruction)
        .Internal(MiniTrigger::KitchenEnterCooking, kitchen, &KitchenState::OnEnterCooking)
        .Internal(MiniTrigger::KitchenExitCooking, kitchen, &KitchenState::OnExitCooking)
        .Internal(MiniTrigger::KitchenEnterPacking, kitchen, &KitchenState::OnEnterPacking)
        .Internal(MiniTrigger::KitchenExitPacking, kitchen, &KitchenState::OnExitPacking)
        .Internal(MiniTrigger::KitchenEnterDelivery, kitchen, &KitchenState::OnEnterDelivery)
        .Internal(MiniTrigger::KitchenExitDelivery, kitchen, &KitchenState::OnExitDelivery)
        .Internal(MiniTrigger::KitchenCompleteOrder, kitchen, &KitchenState::OnCompleteOrder)
        .Internal(MiniTrigger::KitchenCancelOrder, kitchen, &KitchenState::OnCancelOrder)
        .Internal(MiniTrigger::KitchenUpdateRemainingTime, kitchen, &KitchenState::OnRemainingTimeUpdated)
        .Internal(MiniTrigger::KitchenCompleteConstructionIngredient, kitchen,
                  &KitchenState::OnConstructionIngredientComplete)
        .Internal(MiniTrigger::KitchenUpdateCookingState, kitchen, &KitchenState::OnCookingStateUpdated)
        .Internal(MiniTrigger::KitchenUpdateBonus, kitchen, &KitchenState::OnBonusUpdated)
        .Internal(MiniTrigger::KitchenLeaveRoom, kitchen, &KitchenState::OnLeaveRoom)
        .Internal(MiniTrigger::KitchenEnterRoom, kitchen, &KitchenState::OnEnterRoom)
        .Internal(MiniTrigger::KitchenUpdateLeavePercent, kitchen, &KitchenState::OnLeavePercentUpdated)
        .Permit(MiniTrigger::KitchenQuit, MiniState::Exploration);

    _state.Configure(MiniState::Collector)
        .OnEntry(_collectorState, &CollectorState::OnEnterState)
        .OnExit(_collectorState, &CollectorState::OnExitState)
        .Internal(MiniTrigger::CollectorStart, _collectorState, &CollectorState::OnStartCollecting)
        .Internal(MiniTrigger::CollectorCollect, _collectorState, &CollectorState::OnCollect)
        .Internal(MiniTrigger::CollectorFinish, _collectorState, &CollectorState::OnFinishCollecting)
        .Permit(MiniTrigger::CollectorExit, MiniState::Exploration);
}

// Null for types without a state, MiniGameType::None among them, so a caller has to check the
// result as IsActive does.
BaseState* MiniGameMachine::GetState(MiniGameType type)
{
    switch (type)
    {
    case MiniGameType::Kitchen: return &_kitchenState;
    case MiniGameType::Taxi: return &_taxiState;
    case MiniGameType::Ambulance: return &_ambulanceState;
    case MiniGameType::Hunter: return &_hunterState;
    case MiniGameType::Collector: return &_collectorState;
    default: return nullptr;
    }
}

bool MiniGameMachine::IsActive(MiniGameType type)
{
    const BaseState* const state = GetState(type);
    return state && state->isActive();
}

// ---- The player gets in and out

void MiniGameMachine::AddListeners()
{
    // This is the exploration state of the player. The _explorationState of this machine is
    // another thing: it is active while no job runs.
    ExplorationState& player = _playerMachine.explorationState();
    _listeners.Add(player.OnDrivingEvent, this, &MiniGameMachine::OnPlayerDriving);
    _listeners.Add(player.OnWalkingEvent, this, &MiniGameMachine::OnPlayerWalking);
    _listeners.Add(player.OnExitStateEvent, this, &MiniGameMachine::OnPlayerExitExploration);
    // The kitchen job has to be ended from prison and hospital separately, because
    // OnPlayerExitExploration quits just the driving jobs.
    _listeners.Add(_playerMachine.prisonState().OnEnterStateEvent, this, &MiniGameMachine::TryExitKitchenMiniGame);
    _listeners.Add(_playerMachine.hospitalState().OnEnterStateEvent, this, &MiniGameMachine::TryExitKitchenMiniGame);
    _listeners.Add(_explorationState.OnEnterStateEvent, this, &MiniGameMachine::OnEnterExplorationState);
}

void MiniGameMachine::Leaving()
{
    // The listeners go first. Quitting a job below enters Exploration, and with the listener still
    // in place that could start the auto enter routine again after it was stopped.
    _listeners.Clear();
    _autoEnter.Stop();
    OnPlayerExitExploration();
    TryExitKitchenMiniGame();
}

// A job whose IsValid fails now is treated as if the player had got out of its vehicle. This comes
// before TryEnterMiniGame because a job can start from Exploration alone: from a taxi without a
// passenger into an ambulance, TaxiQuit leads back to Exploration and then AmbulancePlay can fire.
void MiniGameMachine::OnPlayerDriving()
{
    // From one vehicle into the next he never walks.
    if (!_taxiState.IsValid())
        TryExitTaxiMiniGameWhenExitVehicle();
    if (!_ambulanceState.IsValid())
        TryExitAmbulanceMiniGameWhenExitVehicle();
    if (!_hunterState.IsValid())
        TryExitHunterMiniGameOnExitVehicle();
    TryEnterMiniGame();
}

// On foot IsValid is not asked. The calls may come in any order, since each does nothing when its
// job is not active.
void MiniGameMachine::OnPlayerWalking()
{
    TryExitAmbulanceMiniGameWhenExitVehicle();
    TryExitTaxiMiniGameWhenExitVehicle();
    TryExitHunterMiniGameOnExitVehicle();
}

// Comes after Start and after each job that quits. A player who is still in a suitable vehicle is
// thus taken into its job again, after a pause instead of at once.
void MiniGameMachine::OnEnterExplorationState()
{
    if (_playerMachine.explorationState().isActive())
        _autoEnter = _host.StartRoutine([](MiniGameMachine& machine) -> Routine {
            // The machine is a parameter and not a capture: a coroutine keeps its parameters in
            // its own frame, while captures would die with the temporary lambda during the wait.
            // The player may have got out or begun another job by then, which the checks in the
            // TryEnter methods catch.
            co_await Seconds(MiniGameAutoEnterDelay);
            machine.TryEnterMiniGame();
        }(*this));
}

// As soon as one of them starts its job, Exploration is no longer active, so the next ones cannot
// start theirs as well.
void MiniGameMachine::TryEnterMiniGame()
{
    TryEnterTaxiMiniGame();
    TryEnterAmbulanceMiniGame();
    TryEnterHunterMiniGame();
}

// There are three cases. With no job running the taxi job begins; with the taxi job already
// running the player has come back, so the countdown to cancelling stops; with another job running
// nothing happens.
void MiniGameMachine::TryEnterTaxiMiniGame()
{
    if (!_taxiState.IsValid())
        return;
    if (_explorationState.isActive())
        return TaxiPlay();
    if (!_taxiState.isActive())
        return;
    _taxiState.StopOrderCancelTimer();
    // A player who returns in a different taxi goes on with the same order in that one. The same
    // vehicle is not set a second time.
    if (!(_taxiState.GetVehicle() == _playerVehicle()))
        _taxiState.SetVehicle(_playerVehicle());
}

// Works like the taxi up to the last step. Before delivery the job moves to the vehicle in which
// the player has come back; during delivery it keeps the one it has.
void MiniGameMachine::TryEnterAmbulanceMiniGame()
{
    if (!_ambulanceState.IsValid())
        return;
    if (_explorationState.isActive())
        return AmbulancePlay();
    if (!_ambulanceState.isActive())
        return;
    _ambulanceState.StopOrderCancelTimer();
    // A patient who is aboard must be driven in his own.
    if (!_ambulanceState.IsDelivering() && !(_ambulanceState.GetVehicle() == _playerVehicle()))
        _ambulanceState.SetVehicle(_playerVehicle());
}

// There is no case for a job that already runs, because getting out during an order starts no
// countdown that would have to be stopped here.
void MiniGameMachine::TryEnterHunterMiniGame()
{
    if (_explorationState.isActive() && _hunterState.IsValid())
        HunterPlay();
}

// With a passenger aboard, getting out starts a countdown of orderCancelTime, which
// TryEnterTaxiMiniGame stops if the player returns in time. Without one the job ends at once,
// unless its exit is locked.
void MiniGameMachine::TryExitTaxiMiniGameWhenExitVehicle()
{
    if (!_taxiState.isActive())
        return;
    if (_taxiState.isDelivering())
    {
        // Getting out and then driving off in an unsuitable car calls this twice. The second call
        // must leave the countdown running, or the player would get the full time again.
        if (!_taxiState.isCancelOrderStarted())
            _taxiState.StartOrderCancelTimer(_taxiSettings.orderCancelTime);
    }
    else if (!_taxiState.IsExitLocked())
        TaxiQuit();
}

// The countdown covers the whole order here, including the way to the patient, where the taxi has
// one just for the delivery.
void MiniGameMachine::TryExitAmbulanceMiniGameWhenExitVehicle()
{
    if (!_ambulanceState.isActive())
        return;
    if (_ambulanceState.IsOrder())
    {
        if (!_ambulanceState.isCancelOrderStarted())
            _ambulanceState.StartOrderCancelTimer(_ambulanceSettings.orderCancelTime);
    }
    else if (!_ambulanceState.IsExitLocked())
        AmbulanceQuit();
}

// An order keeps this job alive on foot, without a countdown. Outside an order it ends at once
// unless the exit is locked.
void MiniGameMachine::TryExitHunterMiniGameOnExitVehicle()
{
    if (_hunterState.isActive() && !_hunterState.IsOrder() && !_hunterState.IsExitLocked())
        HunterQuit();
}

// Quits outright, without regard to orders, exit locks or countdowns, unlike the TryExit methods
// for these jobs. The checks are needed because each quit trigger is permitted only in the state
// of its own job.
void MiniGameMachine::OnPlayerExitExploration()
{
    if (_ambulanceState.isActive())
        AmbulanceQuit();
    if (_taxiState.isActive())
        TaxiQuit();
    if (_hunterState.isActive())
        HunterQuit();
}

void MiniGameMachine::TryExitKitchenMiniGame()
{
    if (_kitchenState.isActive())
        KitchenQuit();
}

// Nothing in the vehicle handling starts this job, so it has to be asked for. The request is
// ignored while any job is running.
void MiniGameMachine::TryEnterCollectorState()
{
    if (_explorationState.isActive())
        CollectorPlay();
}

// ---- Taxi

void MiniGameMachine::TaxiEnterOrder(const OrderPtr& order)
{
    // Searching must be closed before the order opens; the machine itself stays in Taxi
    // throughout.
    Fire(MiniTrigger::TaxiExitSearching);
    Fire(MiniTrigger::TaxiEnterOrder, order);
}

void MiniGameMachine::TaxiCompleteOrder(const OrderBonus* bonus)
{
    // The bonus is sent before the completion, so that the state has it when OnCompleteOrder runs.
    // Null sends none.
    if (bonus)
        Fire(MiniTrigger::TaxiUpdateBonus, *bonus);
    Fire(MiniTrigger::TaxiCompleteOrder);
    Fire(MiniTrigger::TaxiEnterSearching);
    // A countdown that is still running means that the player is out of his taxi. Only the order
    // kept the job alive, so now that it is done the job ends.
    if (_taxiState.isCancelOrderStarted())
        TaxiQuit();
}

void MiniGameMachine::TaxiCancelOrder()
{
    Fire(MiniTrigger::TaxiCancelOrder);
    Fire(MiniTrigger::TaxiEnterSearching);
}

void MiniGameMachine::TaxiSuggestPassenger(const Handle<TaxiPassenger>& passenger)
{
    Fire(MiniTrigger::TaxiSuggestPassenger, passenger);
}

// ---- Ambulance

void MiniGameMachine::AmbulanceRequestAcceptance(const AmbulanceOrderPtr& order)
{
    // The order is now on offer. AmbulanceAccept leads on to picking up the patient,
    // AmbulanceCancelAcceptance back to waiting for a call.
    Fire(MiniTrigger::AmbulanceExitWaitingCall);
    Fire(MiniTrigger::AmbulanceEnterWaitingAcceptance, order);
}

void MiniGameMachine::AmbulanceCancelAcceptance()
{
    // The answer can come when nothing is on offer any more; it must not then disturb a running
    // order.
    if (!_ambulanceState.IsWaitingAcceptance())
        return;
    // True is passed here alone; AmbulanceAccept and AmbulanceCancelOrder close the offer with
    // false.
    Fire(MiniTrigger::AmbulanceExitWaitingAcceptance, true);
    Fire(MiniTrigger::AmbulanceEnterWaitingCall);
}

void MiniGameMachine::AmbulanceAccept()
{
    if (!_ambulanceState.IsWaitingAcceptance())
        return;
    Fire(MiniTrigger::AmbulanceExitWaitingAcceptance, false);
    Fire(MiniTrigger::AmbulanceEnterPicking);
}

void MiniGameMachine::AmbulanceCompleteOrder(const OrderBonus* bonus)
{
    // The steps follow the taxi's: bonus, completion, next phase, and then a quit if the player
    // had left the vehicle and the countdown was running.
    if (bonus)
        Fire(MiniTrigger::AmbulanceUpdateBonus, *bonus);
    Fire(MiniTrigger::AmbulanceCompleteOrder);
    Fire(MiniTrigger::AmbulanceEnterWaitingCall);
    if (_ambulanceState.isCancelOrderStarted())
        AmbulanceQuit();
}

// An order can be called off while it is still on offer. Then the offer is closed and
// OnCancelOrder does not run; both ways end in waiting for the next call.
void MiniGameMachine::AmbulanceCancelOrder()
{
    if (_ambulanceState.IsWaitingAcceptance())
        Fire(MiniTrigger::AmbulanceExitWaitingAcceptance, false);
    else
        Fire(MiniTrigger::AmbulanceCancelOrder);
    Fire(MiniTrigger::AmbulanceEnterWaitingCall);
}

// ---- Police

void MiniGameMachine::HunterRequestDecision(const HunterOrderPtr& order)
{
    // Three answers can follow: HunterAcceptDecision opens the order, while HunterCancelDecision
    // and HunterWithdrawDecision lead back to waiting for a call.
    Fire(MiniTrigger::HunterExitWaitingCall);
    Fire(MiniTrigger::HunterEnterWaitingDecision, order);
}

void MiniGameMachine::HunterCancelDecision()
{
    if (!_hunterState.IsWaitingAcceptance())
        return;
    Fire(MiniTrigger::HunterExitWaitingDecision, true);
    Fire(MiniTrigger::HunterEnterWaitingCall);
}

void MiniGameMachine::HunterAcceptDecision()
{
    if (!_hunterState.IsWaitingAcceptance())
        return;
    Fire(MiniTrigger::HunterExitWaitingDecision, false);
    Fire(MiniTrigger::HunterEnterOrder);
}

// Takes the same path as HunterCancelDecision but passes false, so the state can tell the two
// apart.
void MiniGameMachine::HunterWithdrawDecision()
{
    if (!_hunterState.IsWaitingAcceptance())
        return;
    Fire(MiniTrigger::HunterExitWaitingDecision, false);
    Fire(MiniTrigger::HunterEnterWaitingCall);
}

// Unlike the other jobs, this one goes into a phase of its own after the order and not straight
// back to waiting. No quit is tried here, as this job has no countdown.
void MiniGameMachine::HunterCompleteOrder(const OrderBonus* bonus)
{
    if (bonus)
        Fire(MiniTrigger::HunterUpdateBonus, *bonus);
    Fire(MiniTrigger::HunterCompleteOrder);
    Fire(MiniTrigger::HunterEnterAfterCompletion);
}

// ---- Pizzeria

void MiniGameMachine::KitchenEnterOrder(const KitchenOrderPtr& order)
{
    // An order opens with construction at once, so waiting is closed and both of the others are
    // entered in one go.
    Fire(MiniTrigger::KitchenExitWaiting);
    Fire(MiniTrigger::KitchenEnterOrder, order);
    Fire(MiniTrigger::KitchenEnterConstruction);
}

// The bonus goes first, as in the other jobs. There is no vehicle to have left, so the kitchen
// just waits for the next order.
void MiniGameMachine::KitchenCompleteOrder(const OrderBonus* bonus)
{
    if (bonus)
        Fire(MiniTrigger::KitchenUpdateBonus, *bonus);
    Fire(MiniTrigger::KitchenCompleteOrder);
    Fire(MiniTrigger::KitchenEnterWaiting);
}

// The stations follow one another: construction, cooking, packing, delivery. This method,
// KitchenPacking and KitchenDelivery each close the station before their own without checking that
// it was open, so callers must keep to that order.
void MiniGameMachine::KitchenCooking()
{
    Fire(MiniTrigger::KitchenExitConstruction);
    Fire(MiniTrigger::KitchenEnterCooking);
}

void MiniGameMachine::KitchenPacking()
{
    Fire(MiniTrigger::KitchenExitCooking);
    Fire(MiniTrigger::KitchenEnterPacking);
}

void MiniGameMachine::KitchenDelivery()
{
    Fire(MiniTrigger::KitchenExitPacking);
    Fire(MiniTrigger::KitchenEnterDelivery);
}

} // namespace game
