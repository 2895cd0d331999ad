/*
 * Runs a collecting game in an arena apart from the city. Entering the state darkens the screen,
 * builds the map with its items and a vehicle, and puts the player into it; leaving the state
 * undoes this. StartCollecting opens the run, which ends when everything is collected, time is out
 * or the player leaves. Touched items are not destroyed but moved to other slots, and _busySlots
 * records which slots are taken. Init has to come before the events, since the handlers use its
 * pointers unchecked.
 */
#include "jobs/collector/collector_handler.h"

#include "core/adverts/adverts_provider.h"
#include "core/configuration/config_provider.h"
#include "core/helpers/sorting.h"
#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "flow/damage/damage_handler.h"
#include "flow/damage/effects_handler.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "flow/ui_game_handler.h"
#include "jobs/collector/collector_manager_data.h"
#include "jobs/levels/mini_game_provider.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/targets.h"
#include "jobs/records.h"
#include "navigation/navigator/navigator_module.h"
#include "player/health/player_immortal_feature.h"
#include "ui/overlays/covering.h"
#include "world/streets/manual_spawner_controller.h"
#include "world/units/spawn_manager.h"

#include <algorithm>
#include <utility>

namespace game
{
namespace
{

/// Cosine of the angle up to which a slot lies ahead.
constexpr float AheadCosine = 0.2f;

/// As configured, but for what no run could be played with.
CollectorRemoteConfig Numbers()
{
    // A copy, so the corrections below do not reach the shared configuration.
    CollectorRemoteConfig numbers = *ConfigProvider::config()->CollectorConfig;
    // Rewards and progress are divided by this number, so it must not be zero.
    numbers.collectiblesMaxCount = std::max(numbers.collectiblesMaxCount, 1);
    numbers.collectiblesParallelCount = std::max(numbers.collectiblesParallelCount, 1);
    numbers.obstaclesPerCollectibleCount = std::max(numbers.obstaclesPerCollectibleCount, 0);
    return numbers;
}

/// In whole numbers, which lose nothing.
int RewardFor(int count, int maxCount, int least, int most)
{
    // Grows evenly from least to most, and the division drops the fraction: 7 of 20 between 10 and
    // 55 gives 10 + 7 * 45 / 20 = 10 + 15 = 25. A count above the maximum earns no more than the
    // maximum. The product is taken in 64 bits so that large rewards do not overflow.
    return least + int(std::int64_t(std::min(count, maxCount)) * (most - least) / maxCount);
}

} // namespace

CollectorHandler::CollectorHandler(const JobServices& services, const CollectorBindings& bindings,
                                   const CollectorManagerData& data)
    : _services(services), _bindings(bindings), _activity(*data.activity), _state(services.machine.collectorState()),
      _worker(services.host, *data.worker)
{
    // The worker already runs before collecting starts; Finish ignores calls outside a run, so an
    // early tick ends nothing.
    _worker.SetProcessCallback([this] {
        if (_state.IsTimeOut())
            Finish(true, false);
    });
}

void CollectorHandler::Init(GamePlayHandler& root)
{
    _playerMachine = &root.playerMachine();
    _damageHandler = &root.damageHandler();
    _spawnerController = &root.manualSpawnerController();
    _adverts = &root.providerContainer().advertsProvider();
    _provider = &root.providerContainer().miniGameProvider();
    _storage = &root.saveMachine().collectorStorage();
    _fadeScreen = root.uiGameHandler().fadeScreen();
}

void CollectorHandler::AddListeners()
{
    _listeners.Add(_state.OnEnterStateEvent, this, &CollectorHandler::OnEnterMiniGame);
    _listeners.Add(_state.OnExitStateEvent, this, &CollectorHandler::OnExitMiniGame);
}

void CollectorHandler::RemoveListeners()
{
    _listeners.Clear();
    _protection.Clear();
    // With the listeners gone, OnExitMiniGame will not be called to bring the counter back.
    ShowAdvertCounter();
}

void CollectorHandler::Leaving()
{
    // Ends a run under way as a leave, so that its record is still saved. If the run is already
    // over this does nothing, and the state is just quit below.
    Finish(false, true);
    if (_state.isActive() && _state.IsCollectingFinished())
        _services.machine.CollectorQuit();
}

int CollectorHandler::GetRecord() const { return _storage->GetData()->record; }

// ---- In and out

void CollectorHandler::OnEnterMiniGame()
{
    // The return from the last run left this true, which would keep FinishActivity from working in
    // this one.
    _isReturning = false;
    // Nothing in the city can be reached from the arena.
    _services.navigator.Release();
    Game& game = _services.host.game();
    _services.eventMachine.FireTargetChanged(
        std::make_shared<MiniGameStateTarget>(game, "collector_run", _activity.title, false));
    // The flag pairs each hiding with one showing, even if the state is entered again before the
    // counter is back.
    if (!std::exchange(_hidesAdvertCounter, true))
        _adverts->HideCounter();
    _fadeScreen->StartRoutine(Beginning());
}

void CollectorHandler::ShowAdvertCounter()
{
    // Both the exit and RemoveListeners come here; the second call finds the flag cleared and does
    // nothing.
    if (std::exchange(_hidesAdvertCounter, false))
        _adverts->ShowCounter();
}

Routine CollectorHandler::Beginning()
{
    // If a map already stands after the wait, an arena is in place and no second one is built.
    co_await Covering(_fadeScreen);
    // He may have died while the screen went dark.
    if (_state.isActive() && !_map)
    {
        // The arena has to exist before the player can be moved. Failure at any step quits the
        // state, and the exit handler clears away whatever was built so far.
        if (_services.playerHandler.IsExplorer() && CreateActivity() && MovePlayerToActivity())
            _worker.Start();
        else
            _services.machine.CollectorQuit();
    }
    // Reached on every path, or the screen would stay dark after a failed start.
    _fadeScreen->FadeOut();
}

void CollectorHandler::FinishActivity()
{
    // The flag lets a repeated request start no second return.
    if (_state.isActive() && !std::exchange(_isReturning, true))
        _fadeScreen->StartRoutine(Returning());
}

Routine CollectorHandler::Returning()
{
    co_await Covering(_fadeScreen);
    // The state may have been left while the screen went dark; then there is nothing to quit and
    // no pay to keep.
    if (_state.isActive())
    {
        _services.machine.CollectorQuit();
        _provider->KeepPay();
    }
    _fadeScreen->FadeOut();
}

void CollectorHandler::OnExitMiniGame()
{
    _worker.Stop();
    // Before the arena is destroyed, as the player and his vehicle are still in it.
    MovePlayerToGame();
    DisposeActivity();
    ShowAdvertCounter();
    _services.eventMachine.FireTargetChanged(nullptr);
}

bool CollectorHandler::MovePlayerToActivity()
{
    PlayerHandler& player = _services.playerHandler;
    // Taken before he enters the vehicle, because from then on his position is in the arena.
    _lastPlayerWorldPosition = player.GetBodyTransform()->position();
    _lastPlayerWorldRotation = player.GetBodyTransform()->rotation();
    _playerMachine->TryEnterVehicle(_playerVehicle->enterableVehicle());
    ProtectPlayer();
    // Others end it when he changes vehicles, after a pause, or with a superpower.
    ExplorationState& exploration = _playerMachine->explorationState();
    for (Event<>* const event : {&exploration.OnWalkingEvent, &exploration.OnDrivingEvent, &exploration.OnUnPauseEvent,
                                 &_immortality->OnFinishedEvent})
        _protection.Add(*event, this, &CollectorHandler::ProtectPlayer);
    // Entering can fail. False makes the caller quit, and since _playerVehicle is set,
    // MovePlayerToGame still cleans up.
    return player.GetCurrentVehicle() == _playerVehicle->enterableVehicle();
}

void CollectorHandler::ProtectPlayer()
{
    _services.playerHandler.SetImmortal(true);
    IDamage& damage = *_playerVehicle->damage();
    // Refills what was lost while the protection was off.
    damage.ResetHealth();
    damage.SetImmortal(true);
}

void CollectorHandler::MovePlayerToGame()
{
    // No vehicle means that he was never moved, so there is no saved place to return him to.
    if (!_playerVehicle)
        return;
    PlayerHandler& player = _services.playerHandler;
    // Has to come first: walking below could otherwise call ProtectPlayer and make him immortal
    // again.
    _protection.Clear();
    // Nobody is asked whether a door can be opened: the arena goes.
    if (const Handle<IEnterableVehicle> vehicle = player.GetCurrentVehicle())
    {
        player.ExitVehicleVirtually(VehicleExitReason::MiniGameFinished);
        _playerMachine->Walk();
        vehicle->ExitPassengers();
    }
    // Emptied at once, so that a second call stops at the check above.
    CarUnit& car = *std::exchange(_playerVehicle, nullptr);
    // Immortality and the release lock were set for the run and come off before the car is given
    // back.
    car.damage()->SetImmortal(false);
    car.UnlockRelease();
    _services.spawnManager.Car.Release(car);
    // Not simply false: a superpower that is still active keeps its protection.
    player.SetImmortal(_immortality->IsActive());
    player.PlayerTeleport(_lastPlayerWorldPosition, _lastPlayerWorldRotation);
}

// ---- Arena

bool CollectorHandler::CreateActivity()
{
    World& world = _services.host.game().world();
    const Object& place = *_bindings.map;
    // Stored before the check below, so that DisposeActivity also removes a map that turns out to
    // be unusable.
    _map = world.Instantiate(_activity.mapTemplate, place.position(), place.rotation());
    if (_map->playerSpawns->childCount() == 0 || !_activity.vehicleTemplate)
        return false;
    CreateItems();
    const Object& start = _map->playerSpawns->child(0);
    _playerVehicle = &_spawnerController->SpawnVehicle(*_activity.vehicleTemplate, start.position(), start.rotation());
    // Whoever clears the streets leaves it here.
    _playerVehicle->LockRelease();
    return true;
}

void CollectorHandler::CreateItems()
{
    const CollectorRemoteConfig numbers = Numbers();
    World& world = _services.host.game().world();
    const Object& start = _map->playerSpawns->child(0);
    // The index of a flag is the index of the slot among the children of collectiblesSpawns.
    _busySlots.assign(std::size_t(_map->collectiblesSpawns->childCount()), false);
    // Each collectible is placed together with its obstacles, and everything stops when the slots
    // run out. Three collectibles with two obstacles each need 9 slots; with 8, the third
    // collectible gets one obstacle.
    for (int i = 0; i < numbers.collectiblesParallelCount; ++i)
    {
        // The first MinFrontItems are sought ahead of the start, so that the player has something
        // to drive to at once; the rest may lie anywhere.
        const int slot = i < MinFrontItems
                             ? GetAvailableSlot(start, numbers.distanceToPlayerMin, numbers.distanceToPlayerMax, true)
                             : GetAvailableSlot();
        if (slot < 0)
            return;
        // A child of the map, so it goes when the map is destroyed.
        CollectorCollectible& item = world.Instantiate(_activity.collectibleTemplate, &_map->object());
        item.OnPlayerEnterEvent.AddFor(_life, [this](CollectorCollectible& found) { OnItemCollected(found); });
        SetItemToSlot(item, slot);
        _items.push_back(item);
        for (int j = 0; j < numbers.obstaclesPerCollectibleCount; ++j)
        {
            // The collectible's own slot is already marked as busy and cannot be chosen here.
            const int near =
                GetAvailableSlot(PlaceOf(slot), numbers.obstacleMinRadius, numbers.obstacleMaxRadius, false);
            if (near < 0)
                return;
            CollectorObstacle& obstacle = world.Instantiate(_activity.obstacleTemplate, &_map->object());
            obstacle.OnPlayerEnterEvent.AddFor(_life, [this](CollectorObstacle& hit) { OnObstacleTouched(hit); });
            SetItemToSlot(obstacle, near);
            _obstacles.push_back(obstacle);
        }
    }
}

void CollectorHandler::DisposeActivity()
{
    _items.clear();
    _obstacles.clear();
    _busySlots.clear();
    // With all that stands in it.
    if (_map)
        _map->object().Destroy();
    // Beginning builds a new arena only if this is empty.
    _map = {};
}

// ---- Slots

int CollectorHandler::GetAvailableSlot(const Object& viewer, float minDistance, float maxDistance, bool inFront)
{
    // Prefers a free slot within the distances and ahead of the viewer, then one within the
    // distances at any angle, then any free slot at all. So the result is -1 only when every slot
    // is taken.
    Random& random = _services.host.game().random();
    _freeSlots.clear();
    for (std::size_t i = 0; i < _busySlots.size(); ++i)
    {
        if (!_busySlots[i])
            _freeSlots.push_back(int(i));
    }
    // The search below stops after SearchVariations hits; without shuffling, slots with low
    // numbers would win each time.
    Sorting::Shuffle(random, _freeSlots);
    _slotsAhead.clear();
    _slotsAside.clear();
    for (const int slot : _freeSlots)
    {
        const Vector3 way = PlaceOf(slot).position() - viewer.position();
        const float distance = Length(way);
        if (distance < minDistance || distance > maxDistance)
            continue;
        // A slot 30 forward and 40 sideways has the cosine 30 / 50 = 0.6 and lies ahead; one 5
        // forward and 40 sideways has about 0.12 and lies aside. Without inFront, every slot in
        // range counts as ahead.
        const bool isAhead = !inFront || Dot(viewer.forward(), Normalized(way)) > AheadCosine;
        (isAhead ? _slotsAhead : _slotsAside).push_back(slot);
        if (int(_slotsAhead.size()) == SearchVariations)
            break;
    }
    const std::vector<int>& found = _slotsAhead.empty() ? _slotsAside : _slotsAhead;
    return found.empty() ? GetAvailableSlot() : found[std::size_t(random.Index(int(found.size())))];
}

int CollectorHandler::GetAvailableSlot()
{
    const auto free = std::ranges::count(_busySlots, false);
    if (free == 0)
        return -1;
    // Picks which of the free slots to take, then walks to it; busy slots do not use up a skip.
    // With slots 1, 3 and 4 free and skipped = 1, the loop passes 0 as busy, 1 as skipped and 2 as
    // busy, and stops at 3. As skipped is below the number of free slots, it never runs past the
    // end.
    int skipped = _services.host.game().random().Index(int(free));
    int slot = 0;
    while (_busySlots[std::size_t(slot)] || skipped-- > 0)
        ++slot;
    return slot;
}

void CollectorHandler::SetItemToSlot(CollectorBaseItem& item, int slot)
{
    item.PutOn(slot, PlaceOf(slot));
    _busySlots[std::size_t(slot)] = true;
}

void CollectorHandler::RemoveItemFromSlot(CollectorBaseItem& item)
{
    // Below zero the item holds no slot, so there is none to free.
    if (item.slot() >= 0)
        _busySlots[std::size_t(item.slot())] = false;
    item.TakeOff();
}

// The obstacle whose going the player is least likely to notice. Null if there are none; of
// equally distant ones, the first.
CollectorObstacle* CollectorHandler::GetFarthestObstacle() const
{
    const Vector3 position = _services.playerHandler.GetMovingTransform()->position();
    const auto distance = [&](const Handle<CollectorObstacle>& obstacle) {
        return Distance(obstacle->object().position(), position);
    };
    const auto farthest = std::ranges::max_element(_obstacles, {}, distance);
    return farthest == _obstacles.end() ? nullptr : farthest->get();
}

// ---- The run

void CollectorHandler::StartCollecting()
{
    // The player may have left the arena before the start was asked for.
    if (!_state.isActive())
        return;
    const CollectorRemoteConfig numbers = Numbers();
    // The time limit counts from here and not from entering, so the dark screen and the wait
    // before the start cost nothing.
    _services.machine.CollectorStartCollecting({.CurrentMaximum = numbers.collectiblesMaxCount,
                                                .PlayerRecord = GetRecord(),
                                                .TimeLimit = numbers.sessionDurationSeconds,
                                                .StartTime = _services.host.game().clock().time()});
}

void CollectorHandler::OnItemCollected(CollectorCollectible& item)
{
    // Touches before the start and after the end do not count.
    if (!_state.IsCollectingActive())
        return;
    const CollectorRemoteConfig numbers = Numbers();
    _services.effectsHandler.PlayEffect(_activity.collectEffect, item.object().position(), item.object().rotation());
    // Sought while the collected item still holds its slot, so that it cannot reappear on the same
    // spot.
    const int slot = GetAvailableSlot(*_services.playerHandler.GetMovingTransform(), numbers.distanceToPlayerMin,
                                      numbers.distanceToPlayerMax, true);
    RemoveItemFromSlot(item);
    _services.machine.CollectorCollect({.BonusTime = numbers.bonusTimePerCollectible, .Delta = 1});
    // After the last one nothing is put out again, and the item stays off.
    if (_state.IsAllCollected())
        return Finish(false, false);
    // The item stays away and the run goes on with fewer.
    if (slot < 0)
        return;
    SetItemToSlot(item, slot);
    for (int i = 0; i < numbers.obstaclesPerCollectibleCount; ++i)
    {
        // Obstacles follow the collectible to its new place, the farthest one first.
        CollectorObstacle* const obstacle = GetFarthestObstacle();
        const int near = GetAvailableSlot(PlaceOf(slot), numbers.obstacleMinRadius, numbers.obstacleMaxRadius, false);
        // Both are looked up before anything moves, so an obstacle for which there is no room
        // stays where it was.
        if (!obstacle || near < 0)
            return;
        RemoveItemFromSlot(*obstacle);
        SetItemToSlot(*obstacle, near);
    }
}

void CollectorHandler::OnObstacleTouched(CollectorObstacle& obstacle)
{
    if (!_state.IsCollectingActive())
        return;
    const CollectorRemoteConfig numbers = Numbers();
    _damageHandler->TryDamageByBigExplosion(obstacle.object().position(), {});
    // Any direction will do here, and the old slot is still busy, so the obstacle goes elsewhere.
    // If no slot is free, it stays off the arena.
    const int slot = GetAvailableSlot(*_services.playerHandler.GetMovingTransform(), numbers.distanceToPlayerMin,
                                      numbers.distanceToPlayerMax, false);
    RemoveItemFromSlot(obstacle);
    if (slot >= 0)
        SetItemToSlot(obstacle, slot);
}

void CollectorHandler::Finish(bool isTimeOut, bool isLeave)
{
    // Time, the last item and leaving can each end the run; the first one counts and later calls
    // do nothing.
    if (!_state.IsCollectingActive())
        return;
    // Nobody tumbles out after his last star.
    if (const Handle<IEnterableVehicle>& vehicle = _services.playerHandler.GetCurrentVehicle())
        vehicle->GetVehicle()->GetRigidBody()->SetVelocity({});
    // He gets out here but stays protected until MovePlayerToGame.
    _playerMachine->TryLeaveVehicle(VehicleExitReason::MiniGameFinished);
    _services.machine.CollectorFinishCollecting(CreateFinishData(isTimeOut, isLeave));
}

CollectorFinishData CollectorHandler::CreateFinishData(bool isTimeOut, bool isLeave)
{
    const CollectorRemoteConfig numbers = Numbers();
    const int count = _state.CollectedCount();
    const int most = numbers.collectiblesMaxCount;
    // Compared before the new record is stored. Equalling the old one is not a record.
    const bool isRecord = count > GetRecord();
    if (isRecord)
    {
        _storage->GetData()->record = count;
        _storage->Save();
        // Written out at once, so that a record is not lost if the game is closed on the result.
        _services.host.game().preferences().Flush();
    }
    // PlayerRecord is read after the save and so already includes a new record. Both rewards and
    // the progress stop at the maximum: 25 of 20 gives a progress of 1.
    return {.PlayerCount = count,
            .PlayerRecord = GetRecord(),
            .PlayerRewardXp = RewardFor(count, most, numbers.rewardXpMin, numbers.rewardXpMax),
            .PlayerRewardMoney = RewardFor(count, most, numbers.rewardMoneyMin, numbers.rewardMoneyMax),
            .Progress = Clamp01(float(count) / float(most)),
            .IsRecord = isRecord,
            .IsTimeOut = isTimeOut,
            .IsLeave = isLeave,
            .RemainingTime = _state.RemainingTime()};
}

REFLECT_FIELDS(CollectorBindings, map)

} // namespace game
