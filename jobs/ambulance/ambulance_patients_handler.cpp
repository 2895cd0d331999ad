/*
 * Runs the ambulance job from the call to the hospital. The spawn worker's Calling lets old
 * patients go, ends calls that nobody answered and requests new orders, each with a freshly
 * spawned patient; the brains worker's BrainProcessing keeps the order's time and moves patients
 * in and out. A patient goes from Waiting to Boarded to Delivered, or from Waiting to Canceled,
 * and these states decide which steps still apply to him. _patients holds them until they are
 * released, while _patient is the one spawned last. Orders change through the job machine, whose
 * events come back to the listeners here.
 */
#include "jobs/ambulance/ambulance_patients_handler.h"

#include "core/texts/ln.h"
#include "flow/damage/effects_handler.h"
#include "flow/player_handler.h"
#include "jobs/ambulance/ambulance_settings.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "vehicles/jobs/specialized_vehicles.h"
#include "world/paths/path_handler.h"
#include "world/streets/pedestrians_settings.h"
#include "world/units/spawn_manager.h"
#include "world/units/when_ready.h"

#include <algorithm>

namespace game
{
namespace
{

/// Metres.
constexpr float SpawnHeight = 0.05f;
/// Seconds for which a patient shows that he is well again.
constexpr float EmotionDuration = 4;

} // namespace

AmbulancePatientsHandler::AmbulancePatientsHandler(const JobServices& services,
                                                   const AmbulancePatientsBindings& bindings,
                                                   const AmbulancePatientsManagerData& data)
    : _services(services), _bindings(bindings), _charactersCatalog(*data.charactersCatalog),
      _spawnSettings(*data.spawnSettings), _settings(*data.settings), _state(services.machine.ambulanceState()),
      _orders(services, *data.settings, LevelType::Ambulance, AchievementCounterType::MissionAmbulance),
      _boarding(services, *data.charactersCatalog, *data.settings),
      _targetHandler(services, bindings.destinationIcon, data.settings->waitingZoneRadius),
      _zone(bindings.zone->object(), data.settings->waitingZoneRadius, *data.settings),
      _spawnWorker(services.host, *data.spawnSettings->spawnWorker),
      _brainsWorker(services.host, *data.settings->brainsWorker), _releaser(*data.spawnSettings->releaseSettings)
{
    _zone.Hide();
    _pickingDestinations.Init(*bindings.pickingDestinationsContainer);
    _deliveringDestinations.Init(*bindings.deliveringDestinationsContainer);
    _spawnWorker.SetProcessCallback([this] { return Calling(); });
    _brainsWorker.SetProcessCallback([this] { BrainProcessing(); });
}

void AmbulancePatientsHandler::Starting()
{
    _spawnWorker.Start();
    _brainsWorker.Start();
}

void AmbulancePatientsHandler::AddListeners()
{
    _listeners.Add(_state.OnEnterStateEvent.Subscribe([this] { _calls.BeginShift(); }));
    // Leaving the job, rejecting a call and cancelling an order all end in CancelPatients. It may
    // run several times over, since patients already canceled or delivered are passed by.
    _listeners.Add(_state.OnExitStateEvent, this, &AmbulancePatientsHandler::CancelPatients);
    _listeners.Add(_state.OnEnterWaitingCallEvent, this, &AmbulancePatientsHandler::UpdateOrderDelay);
    _listeners.Add(_state.OnExitWaitingAcceptanceEvent, this, &AmbulancePatientsHandler::OnExitWaitingAcceptance);
    _listeners.Add(_state.OnEnterPickingEvent, this, &AmbulancePatientsHandler::OnEnterPicking);
    _listeners.Add(_state.OnCompleteOrderEvent, this, &AmbulancePatientsHandler::OnCompleteOrder);
    _listeners.Add(_state.OnCancelOrderEvent.Subscribe([this](const AmbulanceOrderPtr&) { CancelPatients(); }));
    _targetHandler.AddListeners();
}

void AmbulancePatientsHandler::RemoveListeners()
{
    _listeners.Clear();
    _targetHandler.RemoveListeners();
}

void AmbulancePatientsHandler::OnExitWaitingAcceptance(bool withReject)
{
    // Without a rejection the patient has to stay, as he is the one to be picked up.
    if (!withReject)
        return;
    CancelPatients();
    _calls.OnReject();
}

void AmbulancePatientsHandler::OnEnterPicking(const OrderPtr&)
{
    // Ends what SetUp began: he is shown on the map only while the call waits for an answer.
    if (_patient)
        _patient->HideOnMap();
}

void AmbulancePatientsHandler::OnCompleteOrder(const AmbulanceOrderPtr&)
{
    _zone.ShrinkAway();
    _calls.OnComplete();
}

// ---- Calls

void AmbulancePatientsHandler::UpdateOrderDelay()
{
    _calls.Restart(_services.host.game(), LevelType::Ambulance,
                   {_spawnSettings.minSpawnDelay, _spawnSettings.maxSpawnDelay}, _settings.extraRejectTimeDelay);
}

Routine AmbulancePatientsHandler::Calling()
{
    if (const Handle<Object> camera = _services.playerHandler.GetCameraTransform())
        _releaser.TryRelease(_patients, *camera, [this](std::unique_ptr<AmbulancePatient> patient) {
            // Ownership moves on to _boarding here, so the patient is no longer in _patients
            // afterwards.
            _boarding.Release(std::move(patient));
        });
    co_await Seconds(_spawnSettings.releaseDelay);

    // Fetched anew, because the camera found before the wait may be gone by now.
    const Handle<Object> camera = _services.playerHandler.GetCameraTransform();
    Game& game = _services.host.game();
    if (!camera || _services.miniGameHandler.IsRewardsScreenOpened())
        co_return;
    // An expired call is only cancelled in this pass. A new one has to wait until the machine is
    // waiting for calls and _calls says that it is due.
    if (_state.IsWaitingAcceptance() && _calls.Waited(game) >= _settings.incomeCallExpireTime)
        _services.machine.AmbulanceCancelAcceptance();
    else if (_state.IsWaitingCall() && _calls.IsDue(game))
        RequestOrder(*camera);
}

void AmbulancePatientsHandler::RequestOrder(const Object& camera)
{
    // Of a call that ended without an answer.
    CancelPatients();
    const auto isWaiting = [](const auto& patient) { return patient->GetState() == PatientState::Waiting; };
    if (std::ranges::count_if(_patients, isWaiting) >= _spawnSettings.totalSpawnLimit)
        return;
    const AmbulanceOrderPtr order = CreateOrder(camera.position());
    // The order comes first because Spawn needs its picking place. If no patient can be placed,
    // the order is simply dropped: the machine never hears of it, and a later pass draws another.
    if (!Spawn(*order))
        return;
    _calls.OnCall();
    _services.machine.AmbulanceRequestAcceptance(order);
}

AmbulanceOrderPtr AmbulancePatientsHandler::CreateOrder(Vector3 position)
{
    Game& game = _services.host.game();
    Random& random = game.random();
    const OrderDifficulty& difficulty = *Selecting::SelectOneByWeights(random, _settings.orderDifficulties);
    const OrderDestination& place =
        _pickingDestinations.Get(position, *Selecting::SelectOneByWeights(random, _settings.orderDistances));
    const OrderDestination& hospital = _deliveringDestinations.GetAny();
    const float there = Distance(position, place.Transform->position());
    const float back = Distance(place.Transform->position(), hospital.Transform->position());
    auto order = std::make_shared<AmbulanceOrder>();
    // Needs at least one title in callTitles, as the drawn index is used unchecked.
    order->Title = Ln::Get(game, _settings.callTitles[std::size_t(random.Index(int(_settings.callTitles.size())))]);
    // Either pays and lasts for both ways.
    order->PickingOrder = _orders.Make("ambulance_picking_order", place, difficulty, there + back);
    // Make gets the whole way, and only then is Distance set to the single leg. With 400 there and
    // 900 back, both orders are made for 1300 and then show 400 and 900.
    order->PickingOrder->Distance = there;
    order->DeliveringOrder = _orders.Make("ambulance_delivery_order", hospital, difficulty, there + back);
    order->DeliveringOrder->Distance = back;
    return order;
}

bool AmbulancePatientsHandler::Spawn(const AmbulanceOrder& order)
{
    Random& random = _services.host.game().random();
    Vector3 position;
    // GetNearestPedestrianPosition fills position, so it has to stand before IsClose, which is
    // asked only if it succeeded. Both checks come before anything is changed, and a refused spawn
    // leaves neither a patient nor an entry in the history.
    if (!_services.pathHandler.GetNearestPedestrianPosition(order.PickingOrder->Destination.Transform->position(),
                                                            position, _settings.waitingZoneRadius) ||
        _spawnHistory.IsClose(position, _spawnSettings.minDistanceBetweenSpawns))
        return false;
    _spawnHistory.Add(position);
    UpdateOrderDelay();
    HumanBotUnit& unit =
        _services.spawnManager.Npc.Pool(*_charactersCatalog.GetRandomNpc(random), position + Vector3::Up * SpawnHeight,
                                        AngleAxis(random.Float(0, 360), Vector3::Up));
    _bindings.zone->SetPatientMode();
    _zone.Show(position);
    // Held by pointer, so the patient keeps his address when the vector grows. The callbacks below
    // rely on that, as they capture him by reference.
    AmbulancePatient& patient = *_patients.emplace_back(std::make_unique<AmbulancePatient>(unit));
    _patient = patient;
    patient.AddMarker();
    patient.OnEnterCarEvent.AddFor(_life,
                                   [this, &patient](const Handle<RigUniversal>& seat) { OnEnterCar(patient, seat); });
    patient.OnExitCarEvent.AddFor(_life, [this, &patient] { OnExitCar(patient); });
    patient.OnDeadEvent.AddFor(_life, [this, &patient] { OnDead(patient); });
    _services.host.StartRoutine(SetUp(patient));
    return true;
}

// Takes a handle rather than a reference, because the patient may be released during any of the
// waits; it is checked again after each.
Routine AmbulancePatientsHandler::SetUp(Handle<AmbulancePatient> patient)
{
    Random& random = _services.host.game().random();
    HumanBotUnit& unit = patient->humanBotUnit();
    if (!co_await WhenReady(unit) || !patient)
        co_return;
    unit.brain()->SetWalkSpeed(random.Float(_spawnSettings.minWalkSpeed, _spawnSettings.maxWalkSpeed));
    unit.brain()->SetRunSpeed(random.Float(_spawnSettings.minRunSpeed, _spawnSettings.maxRunSpeed));
    unit.brain()->ClearWaypoints();
    unit.SetWanderStationary();
    co_await NextFrame();
    // Within that frame he may have been canceled or have boarded, and the injured pose would then
    // be wrong.
    if (!patient || patient->GetState() != PatientState::Waiting)
        co_return;
    patient->SetInjuredIdle();
    // If the call has been accepted meanwhile, OnEnterPicking has already run and would not hide
    // him again.
    if (_state.IsWaitingAcceptance())
        patient->ShowOnMap();
}

void AmbulancePatientsHandler::OnDead(AmbulancePatient& patient)
{
    // Counts only for the current patient before he boards. One whom ResetDelivered kills is
    // already Delivered, so his death cancels no order.
    if (!(_patient == Handle<AmbulancePatient>(patient)) || patient.GetState() != PatientState::Waiting)
        return;
    // Set before the order is cancelled, so that a CancelPatients that follows from it passes him
    // by.
    patient.SetState(PatientState::Canceled);
    _zone.ShrinkAway();
    if (_state.IsWaitingAcceptance() || _state.IsPicking())
        _services.machine.AmbulanceCancelOrder();
}

void AmbulancePatientsHandler::CancelPatients()
{
    _zone.ShrinkAway();
    for (const auto& patient : _patients)
    {
        // A boarded patient is put out instead of canceled, and the check below then skips him.
        // OnExitCar may cancel the order and so lead back into this method, but he is Delivered by
        // then and is not put out twice.
        if (patient->IsBoarded())
            DoEmergencyExit(*patient);
        if (patient->GetState() != PatientState::Waiting)
            continue;
        patient->SetState(PatientState::Canceled);
        patient->RemoveMarker();
        patient->HideOnMap();
    }
}

// ---- The drive

Handle<AmbulanceVehicle> AmbulancePatientsHandler::VehicleOf(const AmbulancePatient& patient) const
{
    // Null if he has no vehicle or if its object carries no AmbulanceVehicle.
    return patient.HasVehicle() ? patient.GetVehicle()->GetVehicleGo().Find<AmbulanceVehicle>() : nullptr;
}

void AmbulancePatientsHandler::BrainProcessing()
{
    if (_state.isCancelOrderStarted() && !_state.IsOrder())
        _services.machine.AmbulanceQuit();
    // His way out of the vehicle takes no time from the order.
    if (!_patient || _patient->GetState() != PatientState::Delivered)
        UpdateOrder();
    // Looks at all who have boarded, not just _patient, because the ambulance may vanish under any
    // of them.
    for (std::size_t i = 0; i < _patients.size(); ++i)
    {
        if (_patients[i]->IsBoarded())
            BoardedState(*_patients[i]);
    }
    if (_patient && _patient->GetState() == PatientState::Waiting && _state.IsPicking())
        WaitingState(*_patient);
}

void AmbulancePatientsHandler::UpdateOrder()
{
    if (!_state.IsOrder())
        return;
    const float now = _services.host.game().clock().time();
    const AmbulanceOrder& order = *_state.order();
    // One time runs for the whole order, so the delivering order's Time is used even on the way to
    // the patient. With a Time of 300, a start at 1000 and now at 1120, 180 seconds remain.
    const float remaining = order.DeliveringOrder->Time - (now - _state.orderStartTime());
    if (!_state.UpdateOrderCancelTime(_settings.orderCancelTime, remaining))
        return _services.machine.AmbulanceQuit();
    // The distance is measured to the patient's place first and to the hospital once he is on
    // board.
    const OrderPtr& drive = _state.IsPicking() ? order.PickingOrder : order.DeliveringOrder;
    _services.machine.AmbulanceUpdateRemainingDistance(
        Distance(_services.playerHandler.GetMovingTransform()->position(), drive->Destination.Transform->position()));
    _services.machine.AmbulanceUpdateRemainingTime(remaining);
}

void AmbulancePatientsHandler::WaitingState(AmbulancePatient& patient)
{
    const Handle<IEnterableVehicle>& vehicle = _state.GetVehicle();
    if (!vehicle || !patient.CanMove())
        return;
    const float now = _services.host.game().clock().time();
    if (Distance(patient.GetPosition(), vehicle->GetVehicleGo().position()) <= _settings.boardingDistance)
        patient.boarding().Activate(now);
    // The time has to be exceeded: with a boardingTime of 2, exactly 2 seconds are not yet enough.
    if (patient.boarding().Duration(now) <= _settings.boardingTime)
        return;
    // Has to come before VehicleOf, which reads the vehicle back from the patient, here and in
    // OnEnterCar.
    patient.SetVehicle(vehicle);
    if (const Handle<AmbulanceVehicle> ambulance = VehicleOf(patient))
        ambulance->EnterPatient(patient);
}

void AmbulancePatientsHandler::OnEnterCar(AmbulancePatient& patient, const Handle<RigUniversal>& seatRig)
{
    // Kept by value for the callback below, which has to tell this order from one that may have
    // replaced it.
    const AmbulanceOrderPtr order = _state.order();
    const Handle<Object>& hospital = order->DeliveringOrder->Destination.Transform;
    // From here on WaitingState no longer handles him, and BoardedState takes over.
    patient.SetState(PatientState::Boarded);
    patient.SetDestination(hospital);
    VehicleOf(patient)->PrepareBoarding({});
    _zone.MoveTo(hospital->position(), [zone = _bindings.zone] { zone->SetHealingMode(); });
    _boarding.GetIn(patient, seatRig, {}, [this, &patient, order] { OnBoarded(patient, order); });
}

void AmbulancePatientsHandler::OnBoarded(AmbulancePatient& patient, const AmbulanceOrderPtr& order)
{
    if (const Handle<AmbulanceVehicle> ambulance = VehicleOf(patient))
        ambulance->PrepareUnboarding({});
    // The order may have failed while he got in.
    if (_state.IsPicking() && _state.order() == order)
        _services.machine.AmbulanceDelivery();
    else
        DoEmergencyExit(patient);
}

void AmbulancePatientsHandler::BoardedState(AmbulancePatient& patient)
{
    // Stands before the returns so that it runs on every pass while he is on board, not only
    // during the delivery.
    const float moved = patient.TakeMovedDistance();
    const Handle<AmbulanceVehicle> ambulance = VehicleOf(patient);
    if (!ambulance)
        return DoEmergencyExit(patient);
    if (!_state.IsDelivering() || _state.isCancelOrderStarted())
        return;
    const bool isThere =
        Distance(ambulance->object().position(), patient.GetDestination()->position()) <= _settings.boardingDistance;
    if (!_boarding.HoldAtDestination(patient, isThere, moved) || !_boarding.IsReadyToGetOut(patient))
        return;
    // Has to be set before ExitPatient, because OnExitCar reads it to choose between a proper way
    // out and simply putting him out.
    patient.SetArrived(true);
    ambulance->ExitPatient(patient);
}

// ---- Getting out

void AmbulancePatientsHandler::DoEmergencyExit(AmbulancePatient& patient)
{
    // Also out of one that has been taken from the city, which may come back.
    const Handle<IEnterableVehicle>& vehicle = patient.GetVehicle();
    if (const Handle<AmbulanceVehicle> ambulance = vehicle ? vehicle->GetVehicleGo().Find<AmbulanceVehicle>() : nullptr)
        ambulance->ExitPatient(patient);
    else
        OnExitCar(patient);
}

void AmbulancePatientsHandler::OnExitCar(AmbulancePatient& patient)
{
    // An exit reported twice counts once; otherwise he would be reset twice and the order might be
    // cancelled again.
    if (!patient.IsBoarded())
        return;
    const Handle<AmbulanceVehicle> ambulance = VehicleOf(patient);
    const Vector3 exit = ambulance ? ambulance->GetExitPosition() : patient.GetPosition();
    // Says only that he has left his seat, not that he was healed. OnUnBoarded decides that for
    // one who arrived; the others go to ResetDelivered without success.
    patient.SetState(PatientState::Delivered);
    if (patient.HasArrived() && ambulance)
    {
        ambulance->PrepareBoarding({});
        return _boarding.GetOut(patient, exit, [this, &patient](Vector3 place) { OnUnBoarded(patient, place); });
    }
    _boarding.PutOut(patient, exit);
    _services.host.StartRoutine(ResetDelivered(patient, false));
    // The ambulance has vanished on the way.
    if (_state.IsOrder() && _patient == Handle<AmbulancePatient>(patient))
        _services.machine.AmbulanceCancelOrder();
}

void AmbulancePatientsHandler::OnUnBoarded(AmbulancePatient& patient, Vector3 place)
{
    if (const Handle<AmbulanceVehicle> ambulance = VehicleOf(patient))
        ambulance->PrepareUnboarding({});
    // The ambulance may have been wrecked or left while he got out.
    const bool isHealed = _state.IsDelivering();
    if (isHealed)
    {
        // Read before the order is completed, while _state.order() is still the one he was driven
        // for.
        const float time = _state.order()->DeliveringOrder->Time;
        _services.machine.AmbulanceCompleteOrder(_settings.CreateOrderBonus(_state.remainingTime(), time));
        _services.effectsHandler.PlayEffect(_settings.healingEffect,
                                            place + Vector3::Up * _settings.healingEffectHeightOffset, {});
    }
    // If the delivery ended while he was getting out, isHealed is false and he dies in spite of
    // having arrived.
    _services.host.StartRoutine(ResetDelivered(patient, isHealed));
}

Routine AmbulancePatientsHandler::ResetDelivered(Handle<AmbulancePatient> patient, bool success)
{
    co_await NextFrame();
    // Delivered patients may be released, so he can be gone after a single frame.
    if (!patient)
        co_return;
    patient->HideOnMap();
    if (!success)
    {
        patient->Kill();
        co_return;
    }
    HumanBotUnit& unit = patient->humanBotUnit();
    patient->SetSimpleIdle();
    unit.SetWanderStationary();
    patient->PlaySuccessEmotion();
    co_await Seconds(EmotionDuration);
    // During the emotion he may have been released or killed, and only a living patient walks on.
    if (patient && !patient->IsDead())
        patient->WanderOn();
}

REFLECT(Zone, Component) { FIELDS(Zone, patientZone, healingZone) }
REFLECT_FIELDS(AmbulancePatientsBindings, zone, destinationIcon, pickingDestinationsContainer,
               deliveringDestinationsContainer)

} // namespace game
