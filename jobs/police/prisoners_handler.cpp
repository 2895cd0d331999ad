/*
 * Offers calls, spawns the targets of an order and follows the hunt until the last of them is dead
 * or the order is lost. Control comes from events of the hunter state and from two workers: one
 * releases prisoners and offers or withdraws calls, the other reports distance and time during an
 * order. The targets are spawned before the call is offered, so a call without room for them is
 * not made. _prisoners owns the people, while _currentGroup holds handles to those of the present
 * call, in the order of the targets.
 */
#include "jobs/police/prisoners_handler.h"

#include "core/texts/ln.h"
#include "flow/dynamic_world_ui_handler.h"
#include "flow/player_handler.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "jobs/police/hunter_settings.h"
#include "world/paths/path_handler.h"
#include "world/pedestrian_speed.h"
#include "world/units/spawn_manager.h"
#include "world/units/when_ready.h"

#include <algorithm>

namespace game
{
namespace
{

/// Metres.
constexpr float SpawnHeight = 0.05f;
/// Around most scenes stand houses.
constexpr int MaxPlaceTryings = 10;
/// Seconds for which criminals stand between two walks, at most.
constexpr float MaxPause = 1;

} // namespace

// Keeps references to the settings, so they must outlive the handler. The callbacks are just set
// here: the spawn worker runs from Starting(), the hunting worker from OnEnterOrder().
PrisonersHandler::PrisonersHandler(const JobServices& services, DynamicWorldUIHandler& worldUI,
                                   const PrisonersBindings& bindings, const PrisonersManagerData& data)
    : _services(services), _worldUI(worldUI), _settings(*data.settings), _state(services.machine.hunterState()),
      _orders(services, *data.settings, LevelType::Hunter, AchievementCounterType::MissionHunter),
      _targetHandler(services, bindings.searchingZoneIcon, data.settings->searchingRadius),
      _zone(bindings.zone, data.settings->searchingRadius, *data.settings),
      _spawnWorker(services.host, *data.settings->spawnWorker),
      _huntingWorker(services.host, *data.settings->huntingWorker), _releaser(*data.settings->releaseSettings)
{
    _zone.Hide();
    bindings.searchingZoneIcon->SetCircle(true);
    // The width is the diameter: a radius of 50 gives a circle 100 wide.
    bindings.searchingZoneIcon->SetCircleWidth(_settings.searchingRadius * 2);
    _destinations.Init(*bindings.destinations, bindings.excludedDestinations);
    _spawnWorker.SetProcessCallback([this] { return OrderProcess(); });
    _huntingWorker.SetProcessCallback([this] { HuntingProcess(); });
}

void PrisonersHandler::AddListeners()
{
    _listeners.Add(_state.OnEnterStateEvent.Subscribe([this] { _calls.BeginShift(); }));
    _listeners.Add(_state.OnExitStateEvent, this, &PrisonersHandler::OnOrderLost);
    _listeners.Add(_state.OnEnterWaitingCallEvent, this, &PrisonersHandler::UpdateOrderDelay);
    _listeners.Add(_state.OnExitWaitingAcceptanceEvent, this, &PrisonersHandler::OnExitWaitingAcceptance);
    _listeners.Add(_state.OnEnterOrderEvent, this, &PrisonersHandler::OnEnterOrder);
    _listeners.Add(_state.OnEnterSearchingZoneEvent, this, &PrisonersHandler::OnEnterSearchingZone);
    _listeners.Add(_state.OnCompleteOrderEvent, this, &PrisonersHandler::OnCompleteOrder);
    _listeners.Add(_state.OnCancelOrderEvent.Subscribe([this](const HunterOrderPtr&) { OnOrderLost(); }));
    _targetHandler.AddListeners();
}

void PrisonersHandler::RemoveListeners()
{
    _listeners.Clear();
    _targetHandler.RemoveListeners();
}

void PrisonersHandler::OnExitWaitingAcceptance(bool withReject)
{
    // Without a reject the group stays where it is, since an accepted order hunts these same
    // people.
    if (!withReject)
        return;
    CancelPrisoners();
    _calls.OnReject();
}

void PrisonersHandler::OnEnterOrder(const HunterOrderPtr& order)
{
    _zone.Show(order->Order->Destination.Transform->position());
    // Runs until OnCompleteOrder() or OnOrderLost() stops it.
    _huntingWorker.Start();
}

void PrisonersHandler::OnEnterSearchingZone()
{
    for (const Handle<Prisoner>& prisoner : _currentGroup)
    {
        if (!prisoner)
            continue;
        if (!prisoner->IsDead())
            prisoner->ShowOnMap();
        // Somebody else may have met him on the way.
        ShowHealth(*prisoner);
    }
}

void PrisonersHandler::OnCompleteOrder(const HunterOrderPtr&)
{
    _zone.ShrinkAway();
    // Not CancelPrisoners(): the dead stay in _prisoners until the releaser hands them over.
    _currentGroup.clear();
    _huntingWorker.Stop();
    _calls.OnComplete();
}

void PrisonersHandler::OnOrderLost()
{
    CancelPrisoners();
    _huntingWorker.Stop();
}

// ---- Calls

void PrisonersHandler::UpdateOrderDelay()
{
    _calls.Restart(_services.host.game(), LevelType::Hunter, _settings.spawnDelay, _settings.extraRejectTimeDelay);
}

// One pass of the spawn worker: release, wait, then at most one decision, to withdraw an expired
// call or to offer a new one.
Routine PrisonersHandler::OrderProcess()
{
    if (const Handle<Object> camera = _services.playerHandler.GetCameraTransform())
        _releaser.TryRelease(_prisoners, *camera,
                             [this](std::unique_ptr<Prisoner> prisoner) { ReleasePrisoner(std::move(prisoner)); });
    co_await Seconds(_settings.releaseDelay);

    const Handle<Object> camera = _services.playerHandler.GetCameraTransform();
    Game& game = _services.host.game();
    if (!camera || _services.miniGameHandler.IsRewardsScreenOpened())
        co_return;
    if (_state.IsWaitingAcceptance() && _calls.Waited(game) >= _settings.incomeCallExpireTime)
        _services.machine.HunterCancelDecision();
    else if (_state.IsWaitingCall() && _calls.IsDue(game))
        RequestOrder(camera->position());
}

// When Spawn() fails, nothing is announced and the schedule is left alone, so a later pass can try
// again with a newly drawn order.
void PrisonersHandler::RequestOrder(Vector3 position)
{
    const HunterOrderPtr order = CreateOrder(position);
    if (!Spawn(*order))
        return;
    _calls.OnCall();
    _services.machine.HunterRequestDecision(order);
}

// Draws the difficulty, the distance class and then a group of that difficulty. Prices and times
// of its targets are summed for the order maker: three targets with a killTime of 20 add up to 60.
HunterOrderPtr PrisonersHandler::CreateOrder(Vector3 position)
{
    Game& game = _services.host.game();
    Random& random = game.random();
    const HunterOrderDifficulty& difficulty = *Selecting::SelectOneByWeights(random, _settings.orderDifficulties);
    const OrderDestination& place =
        _destinations.Get(position, *Selecting::SelectOneByWeights(random, _settings.orderDistances));
    auto order = std::make_shared<HunterOrder>();
    order->Title = Ln::Get(game, _settings.callTitles[std::size_t(random.Index(int(_settings.callTitles.size())))]);
    order->Targets = Selecting::SelectOneByWeights(random, difficulty.groups)->GetTargets();
    int killPrice = 0;
    float killTime = 0;
    for (const HunterOrderTarget& target : order->Targets)
    {
        killPrice += target.KillPrice(random);
        killTime += target.killTime;
    }
    const float distance = Distance(position, place.Transform->position());
    order->Order = _orders.Make("hunter_order", place, difficulty, distance, killPrice, killTime);
    return order;
}

// Puts the targets around a walkable centre near the destination. False if there is no such
// centre, if it is too close to an earlier one, or if a target finds no place; the former group is
// cancelled even then.
bool PrisonersHandler::Spawn(const HunterOrder& order)
{
    // Has to come first: SpawnPrisoner() numbers people by the size of _currentGroup, so a group
    // left over would shift the ids.
    CancelPrisoners();
    Vector3 center;
    if (!_services.pathHandler.GetNearestPedestrianPosition(order.Order->Destination.Transform->position(), center,
                                                            _settings.searchingRadius) ||
        _spawnHistory.IsClose(center, _settings.minDistanceBetweenSpawns))
        return false;
    _spawnHistory.Add(center);
    // All places first: nobody is left behind by a call that does not come about.
    std::vector<Vector3> places(order.Targets.size());
    for (Vector3& place : places)
    {
        if (!FindPlace(center, place))
            return false;
    }
    for (std::size_t i = 0; i < places.size(); ++i)
        SpawnPrisoner(*order.Targets[i].unit, places[i], center);
    UpdateOrderDelay();
    return true;
}

// Draws a point in the disc and takes the walkable ground next to it. With a spawn radius of 20, a
// draw of (0.5, -0.5) looks 10 metres along x and -10 along z from the centre.
bool PrisonersHandler::FindPlace(Vector3 center, Vector3& place) const
{
    Random& random = _services.host.game().random();
    for (int i = 0; i < MaxPlaceTryings; ++i)
    {
        const Vector2 aside = random.InDisc() * _settings.SpawnRadius();
        if (_services.pathHandler.GetNearestPedestrianPosition(center + Vector3{aside.x, 0, aside.y}, place,
                                                               _settings.SpawnErrorDistance()))
            return true;
    }
    return false;
}

void PrisonersHandler::SpawnPrisoner(UnitSettings& settings, Vector3 place, Vector3 center)
{
    const float yaw = _services.host.game().random().Float(0, 360);
    HumanBotUnit& unit =
        _services.spawnManager.Npc.Pool(settings, place + Vector3::Up * SpawnHeight, AngleAxis(yaw, Vector3::Up));
    // The id is the size before the prisoner is added, so the first gets 0 and the second 1.
    Prisoner& prisoner = *_prisoners.emplace_back(
        std::make_unique<Prisoner>(int(_currentGroup.size()), unit, _worldUI.PoolHealthSlider()));
    _currentGroup.emplace_back(prisoner);
    // The captured references stay valid while _prisoners grows, because the vector moves pointers
    // and not the prisoners.
    prisoner.OnDamagedEvent.AddFor(_life, [this, &prisoner] { ShowHealth(prisoner); });
    prisoner.OnDeadEvent.AddFor(_life, [this, &prisoner] { OnDead(prisoner); });
    _services.host.StartRoutine(ExtraInitialDelayed(prisoner, center));
}

Routine PrisonersHandler::ExtraInitialDelayed(Handle<Prisoner> prisoner, Vector3 center)
{
    Random& random = _services.host.game().random();
    HumanBotUnit& unit = prisoner->humanBotUnit();
    // The brain is used after the unit is ready. The prisoner may be released during a wait, so
    // the handle is tested again after each.
    if (!co_await WhenReady(unit) || !prisoner)
        co_return;
    Npc& mind = *unit.brain();
    mind.SetWalkSpeed(_settings.pedestrianSpeed->walkingSpeed.Random(random));
    mind.SetRunSpeed(_settings.pedestrianSpeed->runningSpeed.Random(random));
    // Cuts the fraction off: 12.7 becomes 12.
    mind.SetDetectionRadius(std::trunc(_settings.playerDetectionRadius));
    mind.SetWanderRadius(std::trunc(_settings.SpawnRadius()));
    mind.SetPause(0, MaxPause);
    mind.ClearWaypoints();
    mind.SetBehaviour(NpcBehaviour::Aggressive);
    mind.SetConfidence(NpcConfidence::Brave);
    mind.SetRelationToPlayer(NpcRelation::Enemy);
    mind.SetMovementState(MovementState::Run);
    mind.SetWanderType(WanderType::Dynamic);
    co_await NextFrame();
    if (prisoner)
        mind.SetWanderCenter(center);
}

void PrisonersHandler::CancelPrisoners()
{
    _zone.ShrinkAway();
    // Also reaches those of earlier calls, so Cancel() can meet the same prisoner more than once.
    // They stay owned here until the releaser takes them.
    for (const auto& prisoner : _prisoners)
        prisoner->Cancel();
    _currentGroup.clear();
}

void PrisonersHandler::ReleasePrisoner(std::unique_ptr<Prisoner> prisoner)
{
    // The unit is fetched first and returned last: the prisoner that refers to it must be gone
    // before the pool can hand the unit out again.
    HumanBotUnit& unit = prisoner->humanBotUnit();
    prisoner->Release();
    prisoner.reset();
    _services.spawnManager.Npc.Release(unit);
}

// ---- The hunt

void PrisonersHandler::HuntingProcess()
{
    const Handle<Object>& moving = _services.playerHandler.GetMovingTransform();
    if (!_state.IsOrder() || !moving)
        return;
    const Order& order = *_state.order()->Order;
    const float distance = Distance(moving->position(), order.Destination.Transform->position());
    // Distance to the edge of the zone: 130 metres from its centre with a radius of 50 leaves 80,
    // and inside it the result is 0.
    _services.machine.HunterUpdateRemainingDistance(std::max(distance - _settings.searchingRadius, 0.0f));
    _services.machine.HunterUpdateRemainingTime(order.Time -
                                                (_services.host.game().clock().time() - _state.orderStartTime()));
}

void PrisonersHandler::ShowHealth(const Prisoner& prisoner)
{
    _services.machine.HunterUpdateTargetHealth(prisoner.id(), prisoner.Health());
}

void PrisonersHandler::OnDead(Prisoner& prisoner)
{
    // The search in the group keeps out deaths from earlier calls, for which an empty group would
    // count as finished. An empty handle counts as dead, and the prisoner himself must already
    // report IsDead() when the event fires.
    const bool isLast =
        std::ranges::find(_currentGroup, Handle<Prisoner>(prisoner)) != _currentGroup.end() &&
        std::ranges::all_of(_currentGroup, [](const Handle<Prisoner>& other) { return !other || other->IsDead(); });
    if (!isLast)
        return;
    if (_state.IsOrder())
        _services.machine.HunterCompleteOrder(
            _settings.CreateOrderBonus(_state.remainingTime(), _state.order()->Order->Time));
    else
        _services.machine.HunterWithdrawDecision();
}

REFLECT_FIELDS(PrisonersBindings, zone, searchingZoneIcon, destinations, excludedDestinations)

} // namespace game
