/*
 * Keeps clients waiting in the streets and takes them through a ride. Spawner() fills _passengers,
 * BrainProcessing() moves waiting clients into the taxi and watches those on board, and the car
 * events lead from Waiting over Boarded to Delivered. The order is made when a client gets in,
 * given to the machine once he sits, and completed if he gets out at his destination. _passengers
 * owns the clients until the releaser takes them, so routines hold handles and test them after
 * each wait.
 */
#include "jobs/taxi/taxi_passengers_handler.h"

#include "flow/damage/effects_handler.h"
#include "flow/player_handler.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "jobs/taxi/taxi_settings.h"
#include "world/paths/path_handler.h"
#include "world/streets/pedestrians_settings.h"
#include "world/units/spawn_manager.h"
#include "world/units/spawn_utils.h"
#include "world/units/when_ready.h"

#include <algorithm>

namespace game
{
namespace
{

constexpr int MaxDeviationTryings = 5;
/// Along a straight street all that lies ahead can be seen; then clients come from elsewhere.
constexpr int MaxTryingsAhead = 3;
// The first MaxTryingsAhead of them look ahead, the other 9 use the full range.
constexpr int MaxPlaceTryings = 12;
// Metres.
constexpr float MaxErrorDistance = 5;
constexpr float ExitPositionOffset = 1;
constexpr float SpawnHeight = 0.05f;
/// Of the angle around the view in which clients wait.
constexpr float FOVMultiplier = 0.8f * 0.8f;
/// Seconds for which a client shows how he liked the ride.
constexpr float EmotionDuration = 4;

} // namespace

// The callbacks are just set here. Starting() runs the spawn and brains workers, OnEnterTaxi() the
// auto rotation, which stops again when the shift ends.
TaxiPassengersHandler::TaxiPassengersHandler(const JobServices& services, const TaxiPassengersBindings& bindings,
                                             const TaxiPassengersManagerData& data)
    : _services(services), _bindings(bindings), _charactersCatalog(*data.charactersCatalog),
      _spawnSettings(*data.spawnSettings), _settings(*data.settings), _state(services.machine.taxiState()),
      _orders(services, *data.settings, LevelType::Taxi, AchievementCounterType::MissionTaxi),
      _boarding(services, *data.charactersCatalog, *data.settings),
      _targetHandler(services, bindings.destinationIcon, data.settings->waitingZoneRadius),
      _spawnWorker(services.host, *data.spawnSettings->spawnWorker),
      _brainsWorker(services.host, *data.settings->brainsWorker),
      _autoRotationWorker(services.host, *data.settings->autoRotationWorker),
      _releaser(*data.spawnSettings->releaseSettings)
{
    _destinations.Init(*bindings.destinationsContainer);
    _spawnWorker.SetProcessCallback([this] { return Spawner(); });
    _brainsWorker.SetProcessCallback([this] { BrainProcessing(); });
    _autoRotationWorker.SetProcessCallback([this] { AutoRotation(); });
}

void TaxiPassengersHandler::Starting()
{
    _spawnWorker.Start();
    _brainsWorker.Start();
}

void TaxiPassengersHandler::AddListeners()
{
    _listeners.Add(_state.OnEnterStateEvent, this, &TaxiPassengersHandler::OnEnterTaxi);
    _listeners.Add(_state.OnExitStateEvent, this, &TaxiPassengersHandler::OnExitTaxi);
    _listeners.Add(_state.OnEnterSearchingEvent, this, &TaxiPassengersHandler::OnEnterSearching);
    _listeners.Add(_state.OnExitSearchingEvent, this, &TaxiPassengersHandler::OnExitSearching);
    _listeners.Add(_state.OnCancelOrderEvent, this, &TaxiPassengersHandler::OnCancelOrder);
    _targetHandler.AddListeners();
}

void TaxiPassengersHandler::RemoveListeners()
{
    _listeners.Clear();
    _targetHandler.RemoveListeners();
}

// ---- A shift

void TaxiPassengersHandler::OnEnterTaxi()
{
    // Lets AutoCreateOrder() serve one client in this shift.
    _isFirstOrderCreated = false;
    for (const auto& passenger : _passengers)
    {
        if (passenger->IsWaiting())
            passenger->AddMarker();
    }
    _autoRotationWorker.Start();
}

void TaxiPassengersHandler::OnExitTaxi()
{
    for (const auto& passenger : _passengers)
        passenger->RemoveMarker();
    _autoRotationWorker.Stop();
}

void TaxiPassengersHandler::OnEnterSearching()
{
    for (const auto& passenger : _passengers)
    {
        if (!passenger->IsWaiting())
            continue;
        passenger->ShowOnMap();
        passenger->zone().Show();
    }
    // AutoCreateOrder() runs just where the level allows it; when it places no client, the nearest
    // one waiting is suggested instead.
    if (!MasteringHandler::GetConfig(LevelType::Taxi)->autoOrder || !AutoCreateOrder())
        TrySuggestPassenger();
}

void TaxiPassengersHandler::OnExitSearching()
{
    for (const auto& passenger : _passengers)
    {
        // IsWaiting() would pass over clients who died while waiting, whose marks must go too.
        if (passenger->GetState() != PassengerState::Waiting)
            continue;
        passenger->HideOnMap();
        passenger->zone().ShrinkAway();
    }
}

void TaxiPassengersHandler::OnCancelOrder(const OrderPtr&)
{
    for (const auto& passenger : _passengers)
    {
        if (passenger->IsBoarded())
            DoEmergencyExit(*passenger);
    }
}

// ---- Who waits

Routine TaxiPassengersHandler::Spawner()
{
    Random& random = _services.host.game().random();
    if (const Handle<Object> camera = _services.playerHandler.GetCameraTransform())
        _releaser.TryRelease(_passengers, *camera, [this](std::unique_ptr<TaxiPassenger> passenger) {
            ReleasePassenger(std::move(passenger));
        });
    co_await Seconds(_spawnSettings.releaseDelay);

    const Handle<Object> camera = _services.playerHandler.GetCameraTransform();
    const float now = _services.host.game().clock().time();
    // SpawnPassenger() sets _lastTime and _delay: after a client at 100 seconds with a delay of 5,
    // nobody new is due before 105.
    if (!camera || !_state.isSearching() || _services.miniGameHandler.IsRewardsScreenOpened() ||
        now < _lastTime + _delay || int(_passengers.size()) >= _spawnSettings.totalSpawnLimit)
        co_return;
    const Vector3 position = camera->position();
    // A player who stays near the last place gets no new batch until the holding time is over,
    // unless no clients are left: with 30 seconds, a batch at 100 blocks the next until 130.
    const bool stays = Distance(position, _lastPosition) < _spawnSettings.playerDistanceDelta &&
                       now < _lastPositionTime + _spawnSettings.playerMaxHoldingTime;
    if (!_passengers.empty() && stays)
        co_return;
    _lastPosition = position;
    _lastPositionTime = now;
    const int count = random.Int(_spawnSettings.minSpawnCount, _spawnSettings.maxSpawnCount);
    for (int i = 0; i < count; ++i)
    {
        co_await Seconds(random.Float(_spawnSettings.minEachNpcSpawnDelay, _spawnSettings.maxEachNpcSpanDelay));
        // The camera or the search may be gone after the wait; the rest of the batch then passes
        // without spawning.
        if (camera && _state.isSearching())
            Spawn(*camera);
    }
}

void TaxiPassengersHandler::Spawn(Object& camera)
{
    // Tested for each client, since a batch may begin below the limit and reach it halfway.
    if (int(_passengers.size()) >= _spawnSettings.totalSpawnLimit)
        return;
    std::optional<Vector3> position;
    // A spawn angle of 60 is narrowed to 38.4 for the first three tries (60 * 0.64), then 180 is
    // used. The loop ends at the first place found.
    for (int i = 0; i < MaxPlaceTryings && !position; ++i)
        position = GetSpawnPosition(camera, i < MaxTryingsAhead ? _spawnSettings.spawnAngle * FOVMultiplier : 180);
    if (!position)
        return;
    TaxiPassenger& passenger = SpawnPassenger(*position);
    _services.host.StartRoutine(SetUp(passenger, camera));
}

// Goes from a point at a random distance to the nearest pavement node, strays from it by a random
// offset and ends on walkable ground near there. Empty without a node or a fitting place.
std::optional<Vector3> TaxiPassengersHandler::GetSpawnPosition(const Object& camera, float angleRange) const
{
    const float distance =
        camera.game().random().Float(_spawnSettings.minSpawnDistance, _spawnSettings.maxSpawnDistance);
    const SpawnPoint point = SpawnUtils::GetSpawnPosition(camera, angleRange, _spawnSettings.spawnAngle, distance,
                                                          _spawnSettings.frontSpawnOffset + distance, false);
    const std::optional<Vector3> node = _services.pathHandler.GetNearestPavementNode(point.Position);
    for (int i = 0; node && i < MaxDeviationTryings; ++i)
    {
        const Vector2 aside = camera.game().random().InDisc() * _spawnSettings.maxWaypointDeviation;
        Vector3 position;
        if (!_services.pathHandler.GetNearestPedestrianPosition(*node + Vector3{aside.x, 0, aside.y}, position,
                                                                MaxErrorDistance))
            continue;
        // A place too close to an earlier one or in sight ends this try, so that Spawn() draws a
        // new point; missing ground alone is tried again here.
        if (_spawnHistory.IsClose(position, _spawnSettings.minDistanceBetweenSpawns) ||
            SpawnUtils::IsInSight(camera, position, _spawnSettings.spawnAngle, UnitCategory::Human))
            return {};
        return position;
    }
    return {};
}

// Serves Spawn() and AutoCreateOrder() alike, so a client made for the taxi also counts for the
// history and the delay.
TaxiPassenger& TaxiPassengersHandler::SpawnPassenger(Vector3 position)
{
    Game& game = _services.host.game();
    _spawnHistory.Add(position);
    _lastTime = game.clock().time();
    _delay = game.random().Float(_spawnSettings.minSpawnDelay, _spawnSettings.maxSpawnDelay);
    HumanBotUnit& unit = _services.spawnManager.Npc.Pool(*_charactersCatalog.GetRandomNpc(game.random()),
                                                         position + Vector3::Up * SpawnHeight, {});
    TaxiPassenger& passenger = *_passengers.emplace_back(std::make_unique<TaxiPassenger>(
        unit, _pool.Pool(_bindings.interactiveZoneTemplate), _settings.waitingZoneRadius, _settings));
    passenger.zone().Show(position);
    passenger.AddMarker();
    // The lambdas capture a reference: the passenger lives behind a unique_ptr and keeps his
    // address when _passengers grows.
    passenger.OnEnterCarEvent.AddFor(
        _life, [this, &passenger](const Handle<RigUniversal>& seat) { OnEnterCar(passenger, seat); });
    passenger.OnExitCarEvent.AddFor(_life, [this, &passenger] { OnExitCar(passenger); });
    passenger.OnDeadEvent.AddFor(_life, [this, &passenger] { OnDead(passenger); });
    return passenger;
}

Routine TaxiPassengersHandler::SetUp(Handle<TaxiPassenger> passenger, Handle<Object> camera)
{
    Random& random = _services.host.game().random();
    HumanBotUnit& unit = passenger->humanBotUnit();
    // The brain is touched after the unit is ready, and the client may have been released during
    // the wait.
    if (!co_await WhenReady(unit) || !passenger)
        co_return;
    unit.brain()->SetWalkSpeed(random.Float(_spawnSettings.minWalkSpeed, _spawnSettings.maxWalkSpeed));
    unit.brain()->SetRunSpeed(random.Float(_spawnSettings.minRunSpeed, _spawnSettings.maxRunSpeed));
    unit.brain()->ClearWaypoints();
    unit.brain()->SetMovementState(MovementState::Run);
    unit.SetWanderStationary();
    co_await NextFrame();
    if (!passenger || !passenger->IsWaiting())
        co_return;
    passenger->SetWavingIdle();
    if (_state.isSearching())
        passenger->ShowOnMap();
    if (camera)
        passenger->RotateTowards(camera);
    co_await Seconds(_spawnSettings.navigateCustomerDelay);
    if (passenger && passenger->IsWaiting() && _state.isSearching())
        _services.machine.TaxiSuggestPassenger(passenger);
}

bool TaxiPassengersHandler::AutoCreateOrder()
{
    const Handle<IEnterableVehicle>& taxi = _state.GetVehicle();
    if (_isFirstOrderCreated || !taxi)
        return false;
    // On the side of the pavement, if there is one.
    const Vector3 place = taxi->GetVehicleGo().position();
    // Without a pavement node the taxi's own position picks the side of the exit.
    const Vector3 kerb = _services.pathHandler.GetNearestPavementNode(place).value_or(place);
    Vector3 position;
    if (!_services.pathHandler.GetNearestPedestrianPosition(taxi->GetNearExitPosition(kerb), position,
                                                            MaxErrorDistance))
        return false;
    SpawnPassenger(position).zone().Show(place);
    _isFirstOrderCreated = true;
    return true;
}

// Looks through the waiting and active clients for the nearest one. With two at the same distance
// the earlier in the list stays. If there is none, an empty handle goes to the machine, so it must
// accept one.
void TaxiPassengersHandler::TrySuggestPassenger()
{
    const Handle<Object>& moving = _services.playerHandler.GetMovingTransform();
    if (!moving || !_state.isSearching())
        return;
    Handle<TaxiPassenger> nearest;
    float nearestDistance = INFINITY;
    for (const auto& passenger : _passengers)
    {
        const float distance = Distance(passenger->GetPosition(), moving->position());
        if (!passenger->IsWaiting() || !passenger->IsActive() || distance >= nearestDistance)
            continue;
        nearest = *passenger;
        nearestDistance = distance;
    }
    _services.machine.TaxiSuggestPassenger(nearest);
}

void TaxiPassengersHandler::AutoRotation()
{
    const Handle<Object>& moving = _services.playerHandler.GetMovingTransform();
    if (!moving)
        return;
    for (const auto& passenger : _passengers)
    {
        const float distance = Distance(passenger->GetPosition(), moving->position());
        // Turns clients between the two radii who still stand in their zone: with a follow radius
        // of 5 and a maximum of 20, one at 12 metres turns, those at 5 and 25 do not.
        if (passenger->CanAutoRotate() && distance <= _settings.autoRotationMaxDistance &&
            distance > _settings.followRadius && passenger->GetOriginDistance() < _settings.waitingZoneRadius)
            passenger->RotateTowards(moving);
    }
}

void TaxiPassengersHandler::OnDead(TaxiPassenger& passenger)
{
    passenger.zone().ShrinkAway();
    // He may have been the one suggested. IsWaiting() leaves him out because IsDead() has to be
    // true by now.
    TrySuggestPassenger();
}

void TaxiPassengersHandler::ReleasePassenger(std::unique_ptr<TaxiPassenger> passenger)
{
    // Copied before the next line gives the passenger away; from there on he must not be touched.
    const ZoneItem zone = passenger->zoneItem();
    _boarding.Release(std::move(passenger));
    _pool.Release(zone);
    TrySuggestPassenger();
}

// ---- Who rides

void TaxiPassengersHandler::BrainProcessing()
{
    if (_state.isActive() && _state.isCancelOrderStarted() && !_state.isDelivering())
        _services.machine.TaxiQuit();
    // Counts by index: the machine calls below raise state events that can lead to
    // SpawnPassenger(), and a growing vector would invalidate iterators. Delivered clients are
    // passed over and wait for the releaser.
    for (std::size_t i = 0; i < _passengers.size(); ++i)
    {
        TaxiPassenger& passenger = *_passengers[i];
        if (passenger.IsBoarded())
            BoardedState(passenger);
        else if (passenger.GetState() == PassengerState::Waiting)
            WaitingState(passenger);
    }
}

bool TaxiPassengersHandler::HasBoarded() const
{
    return std::ranges::any_of(_passengers, [](const auto& passenger) { return passenger->IsBoarded(); });
}

void TaxiPassengersHandler::WaitingState(TaxiPassenger& passenger)
{
    // One client at a time: while somebody is on board, nobody else starts to get in.
    if (!_state.isSearching() || !_state.GetVehicle() || !passenger.CanMove() || HasBoarded() ||
        _services.miniGameHandler.IsRewardsScreenOpened())
        return;
    const float distance = Distance(passenger.GetPosition(), _state.GetVehicle()->GetVehicleGo().position());
    const bool isNear = distance <= _settings.boardingDistance;
    // Without canBringDown, being near is enough to get in. With it the client must be at his
    // place and the taxi near for longer than boardingTime: activated at 10 with a time of 2, he
    // gets in after 12.
    if (!_settings.canBringDown)
    {
        if (isNear)
            EnterInVehicle(passenger);
        return;
    }
    const float now = _services.host.game().clock().time();
    // Pushed away from his place, he walks back and the boarding time starts over.
    if (passenger.GetOriginDistance() > _settings.boardingDistance)
    {
        passenger.ReturnToOrigin();
        passenger.boarding().Deactivate();
    }
    else if (isNear && passenger.boarding().Duration(now) > _settings.boardingTime)
        EnterInVehicle(passenger);
    else if (isNear)
        passenger.boarding().Activate(now);
}

void TaxiPassengersHandler::EnterInVehicle(TaxiPassenger& passenger)
{
    // Set before he enters, so that the vehicle is known when OnEnterCar() handles the event.
    passenger.SetVehicle(_state.GetVehicle());
    _state.GetVehicle()->EnterPassenger(passenger);
}

void TaxiPassengersHandler::OnEnterCar(TaxiPassenger& passenger, const Handle<RigUniversal>& seatRig)
{
    const OrderPtr order = CreateOrder(passenger.GetPosition());
    const Handle<Object>& destination = order->Destination.Transform;
    // Boarded from here on, though the order reaches the machine in OnBoarded(), after he has got
    // in. The lambda holds the order by value and so keeps it alive until then.
    passenger.SetState(PassengerState::Boarded);
    passenger.SetDestination(destination);
    passenger.zone().MoveTo(destination->position());
    _boarding.GetIn(
        passenger, seatRig, [](HumanActorUnit& actor) { actor.SetDrivingLoop(); },
        [this, &passenger, order] { OnBoarded(passenger, order); });
}

void TaxiPassengersHandler::OnBoarded(TaxiPassenger& passenger, const OrderPtr& order)
{
    // The search may have ended while he got in; then there is no ride and he is put out.
    if (_state.isSearching())
        _services.machine.TaxiEnterOrder(order);
    else
        DoEmergencyExit(passenger);
}

OrderPtr TaxiPassengersHandler::CreateOrder(Vector3 position)
{
    Random& random = _services.host.game().random();
    const OrderDifficulty& difficulty = *Selecting::SelectOneByWeights(random, _settings.orderDifficulties);
    const OrderDestination& destination =
        _destinations.Get(position, *Selecting::SelectOneByWeights(random, _settings.orderDistances));
    return _orders.Make("taxi_order", destination, difficulty, Distance(position, destination.Transform->position()));
}

// Reports distance and time and tells whether the ride goes on. An order of 90 seconds begun at
// 200 has 60 left at 230. The state is asked again at the end, since the updates may have ended
// the delivery.
bool TaxiPassengersHandler::UpdateOrder(const TaxiPassenger& passenger)
{
    const float now = _services.host.game().clock().time();
    const float remaining = _state.order()->Time - (now - _state.orderStartTime());
    if (!_state.UpdateOrderCancelTime(_settings.orderCancelTime, remaining))
    {
        _services.machine.TaxiQuit();
        return false;
    }
    _services.machine.TaxiUpdateRemainingDistance(
        Distance(passenger.GetPosition(), passenger.GetDestination()->position()));
    _services.machine.TaxiUpdateRemainingTime(remaining);
    return _state.isDelivering();
}

void TaxiPassengersHandler::BoardedState(TaxiPassenger& passenger)
{
    // He is still being put out, or nobody can drive him any more.
    if (passenger.IsEmergencyExit() || !passenger.HasVehicle())
        return DoEmergencyExit(passenger);
    // Taken before the checks, so that passes without a running delivery use it up as well.
    const float moved = passenger.TakeMovedDistance();
    if (!_state.isDelivering() || !UpdateOrder(passenger))
        return;
    const bool stands = _boarding.HoldAtDestination(passenger, _state.distance() <= _settings.followRadius, moved);
    if (!stands || _state.isCancelOrderStarted() || !_boarding.IsReadyToGetOut(passenger) ||
        !passenger.GetVehicle()->CanExit())
        return;
    // The flag holds just during ExitPassenger(): OnExitCar() reads it to tell an arrival from a
    // ride broken off, so the exit event must fire within that call.
    passenger.SetArrived(true);
    passenger.GetVehicle()->ExitPassenger(passenger);
    passenger.SetArrived(false);
}

// ---- Getting out

void TaxiPassengersHandler::DoEmergencyExit(TaxiPassenger& passenger)
{
    // BoardedState() calls this again while he remains on board. With no vehicle to raise the exit
    // event, OnExitCar() is called directly.
    passenger.SetEmergencyExit();
    if (passenger.HasVehicle())
        passenger.GetVehicle()->ExitPassenger(passenger);
    else
        OnExitCar(passenger);
}

Vector3 TaxiPassengersHandler::GetExitPosition(const TaxiPassenger& passenger) const
{
    const Vector3 seat = passenger.GetPosition();
    if (!passenger.HasVehicle())
        return seat;
    const Vector3 exit = passenger.GetVehicle()->GetNearExitPosition(seat);
    // Moves the exit 1 metre further from the middle of the vehicle without changing its height.
    // For a vehicle at (0, 0, 0) and an exit at (2, 0, 0) the result is (3, 0, 0).
    Vector3 aside = exit - passenger.GetVehicle()->GetVehicleGo().position();
    aside.y = 0;
    return exit + Normalized(aside) * ExitPositionOffset;
}

void TaxiPassengersHandler::OnExitCar(TaxiPassenger& passenger)
{
    // A second call finds him Delivered and does nothing.
    if (!passenger.IsBoarded())
        return;
    const Vector3 exit = GetExitPosition(passenger);
    // Has to come before TaxiCancelOrder() below: OnCancelOrder() puts out whoever is still
    // Boarded and would call back into this exit.
    passenger.SetState(PassengerState::Delivered);
    if (passenger.HasArrived())
        return _boarding.GetOut(passenger, exit, [this, &passenger](Vector3 place) { OnUnBoarded(passenger, place); });
    _boarding.PutOut(passenger, exit);
    passenger.zone().ShrinkAway();
    _services.host.StartRoutine(ResetDelivered(passenger, false));
    // Somebody else has let him out on the way.
    if (_state.isDelivering())
        _services.machine.TaxiCancelOrder();
}

void TaxiPassengersHandler::OnUnBoarded(TaxiPassenger& passenger, Vector3 place)
{
    passenger.zone().ShrinkAway();
    // The taxi may have been wrecked or left while he got out.
    const bool isPaid = _state.isDelivering();
    // isPaid was read before TaxiCompleteOrder(), which ends the delivery; the emotion below still
    // needs the answer.
    if (isPaid)
    {
        _services.machine.TaxiCompleteOrder(_settings.CreateOrderBonus(_state.remainingTime(), _state.order()->Time));
        _services.effectsHandler.PlayEffect(_settings.moneyExplosionEffect,
                                            place + Vector3::Up * _settings.moneyExplosionHeightOffset, {});
    }
    _services.host.StartRoutine(ResetDelivered(passenger, isPaid));
}

Routine TaxiPassengersHandler::ResetDelivered(Handle<TaxiPassenger> passenger, bool success)
{
    co_await NextFrame();
    if (!passenger)
        co_return;
    HumanBotUnit& unit = passenger->humanBotUnit();
    passenger->HideOnMap();
    passenger->SetSimpleIdle();
    unit.SetWanderStationary();
    unit.brain()->SetMovementState(MovementState::Walk);
    if (success)
        passenger->PlaySuccessEmotion();
    else
        passenger->PlayFailEmotion();
    co_await Seconds(EmotionDuration);
    // A client killed while showing his emotion must not walk on.
    if (passenger && !passenger->IsDead())
        passenger->WanderOn();
}

REFLECT_FIELDS(TaxiPassengersBindings, interactiveZoneTemplate, destinationIcon, destinationsContainer)

} // namespace game
