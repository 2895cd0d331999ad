/*
 * Takes a finished order from its completion to its pay. OnOrderComplete keeps the order and opens
 * the rewards screen with amounts worked out in advance; nothing is booked until the screen
 * closes. Meanwhile adverts can raise the multiplier, which recalculates the screen from the kept
 * order. On closing, XP and money are booked, the levels passed are announced, and a reached
 * reward may swap the job's vehicles. The order, its number and the multiplier are the state
 * shared between these steps.
 */
#include "jobs/levels/mini_game_handler.h"

#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "flow/player_handler.h"
#include "jobs/levels/mini_game_provider.h"
#include "jobs/mini_game_machine.h"
#include "player/records.h"
#include "world/groups/static_spawners.h"
#include "world/streets/manual_spawner_controller.h"

namespace game
{

namespace
{

// TryReplaceVehicles reads the level and the data of a job without a check, so a job listed here
// needs both.
constexpr MiniGameType Jobs[] = {MiniGameType::Taxi, MiniGameType::Kitchen, MiniGameType::Hunter,
                                 MiniGameType::Ambulance};

} // namespace

MiniGameHandler::MiniGameHandler(MiniGameProvider& provider, MasteringHandler& mastering)
    : _provider(provider), _mastering(mastering), _screen(*this, provider.GetData().screenTemplate)
{
}

void MiniGameHandler::AddListeners()
{
    _listeners.Add(_services->events.OnOrderComplete, this, &MiniGameHandler::OnOrderComplete);
    _listeners.Add(_screen.OnOpenedEvent.Subscribe(
        [this](const MiniGameRewardsScreenData& data) { OnScreenOpenedEvent.Raise(data); }));
    _listeners.Add(_screen.OnClosedEvent, this, &MiniGameHandler::OnRewardsScreenClosed);
    _listeners.Add(_screen.OnMultiplyEvent, this, &MiniGameHandler::OnRewardsMultiplied);
    _listeners.Add(_screen.OnVisibleEvent, this, &MiniGameHandler::OnRewardsScreenVisible);
    if (_services->staticSpawners)
        _listeners.Add(_services->staticSpawners->vehicles().OnStartedEvent, this,
                       &MiniGameHandler::OnVehiclesSpawnerStarted);
}

void MiniGameHandler::RemoveListeners()
{
    // Closed while the listeners are still there, so that the close event can reach
    // OnRewardsScreenClosed and the order on the screen is paid.
    _screen.Close(false, false);
    _listeners.Clear();
}

const MiniGameServiceData& MiniGameHandler::GetData() const { return _provider.GetData(); }
void MiniGameHandler::SendClickEvent(const char* title) { _services->events.FireButtonClick(title); }

// ---- What the jobs offer

const MiniGameData* MiniGameHandler::GetMiniGameData(MiniGameType type) const
{
    switch (type)
    {
    case MiniGameType::Taxi: return GetData().taxiData;
    case MiniGameType::Kitchen: return GetData().kitchenData;
    case MiniGameType::Hunter: return GetData().policeData;
    case MiniGameType::Ambulance: return GetData().ambulanceData;
    default: return nullptr;
    }
}

// The remote config overrides the level by the reward's place in the list. With {3, 6} there, the
// first two rewards come at 3 and 6, and a third keeps its own level. The type must be one that
// has a config.
int MiniGameHandler::GetRewardLevel(MiniGameType type, int index, const MiniGameLevelReward& reward)
{
    const std::vector<int>& levels = MasteringHandler::GetConfig(type)->rewardsLevels;
    return index < int(levels.size()) ? levels[std::size_t(index)] : reward.level;
}

const MiniGameLevelReward* MiniGameHandler::GetReward(MiniGameType type, int level) const
{
    const MiniGameData* const data = GetMiniGameData(type);
    if (!data)
        return nullptr;
    int index = 0;
    for (const MiniGameLevelReward& reward : data->levelRewards)
    {
        // The index moves on with every reward, matching or not, to stay in line with the list in
        // the config. If two share a level, the first is given.
        if (GetRewardLevel(type, index++, reward) == level)
            return &reward;
    }
    return nullptr;
}

int MiniGameHandler::GetCurrentLevelSumXp(MiniGameType type) const
{
    const std::optional<LevelType> job = MasteringHandler::GetLevelType(type);
    if (!job)
        return 0;
    const std::vector<LevelDescription>& levels = MasteringHandler::GetConfig(type)->levels;
    const PlayerStats& stats = _mastering.GetStats(*job);
    // The stats hold just the XP within the current level, so the levels already passed are added.
    // On the second level with 50 XP, after a first one of 100, the sum is 150. The loop also
    // stops at the end of the config, should the stored level lie beyond it.
    int sum = levels.empty() ? 0 : stats.xp;
    for (int i = 0; i < stats.level && i < int(levels.size()); ++i)
        sum += levels[std::size_t(i)].xp;
    return sum;
}

// Every step between levels takes the same share of the bar, whatever XP it needs. With three
// levels of 100, 200 and 300 a step is 0.5; 150 XP pass the first and leave 50 of 200, so the bar
// stands at 0.5 + 0.5 * 0.25 = 0.625.
float MiniGameHandler::GetCurrentLevelProgress(MiniGameType type, int playerXp)
{
    const MiniGameRemoteData* const config = MasteringHandler::GetConfig(type);
    if (!config || config->levels.size() < 2)
        return 0;
    const float step = 1 / float(config->levels.size() - 1);
    float progress = 0;
    for (const LevelDescription& level : config->levels)
    {
        // From 0 XP on, a level that needs none is passed here and never becomes the divisor.
        if (playerXp < level.xp)
            return Clamp01(progress + step * float(playerXp) / float(level.xp));
        playerXp -= level.xp;
        progress += step;
    }
    return Clamp01(progress);
}

// ---- The road of an order

void MiniGameHandler::OnOrderComplete(const OrderCompleteData& order)
{
    const MiniGameType type = order.MiniGameType;
    const MiniGameData* const data = GetMiniGameData(type);
    const std::optional<LevelModel> level = _mastering.GetLevel(type);
    if (!data || !level || _screen.IsOpened())
        return;
    // The kept order belongs to the open screen, which is why an order that ends while the screen
    // is open is turned away above.
    _order = order;
    // Lets the answer to an advert tell its own order from a later one.
    ++_orderNumber;
    _multiplicationCount = 1;
    const int xp = MasteringHandler::GetXpByStars(type, order.Stars);
    const int previous = GetCurrentLevelSumXp(type);
    _screenData = {{.ScreenId = "minigame_order_complete", .PlacementId = "gameplay_autoshow"}};
    _screenData.MiniGameTitle = data->title;
    _screenData.MiniGameData = data;
    _screenData.MiniGameType = type;
    _screenData.OrderRewards = GetRewards(order, 1);
    _screenData.CurrentLevel = level->Level;
    _screenData.PreviousXp = previous;
    // The XP is not booked yet, so the new total is worked out by hand: 150 before and 50 for the
    // stars show 200.
    _screenData.CurrentXp = previous + xp;
    _screenData.DeltaXp = xp;
    _screenData.Stars = order.Stars;
    _screenData.TotalXp = MasteringHandler::GetTotalXp(type);
    // What the next advert would bring, so 2 at first.
    _screenData.Multiplier = _multiplicationCount + 1;
    _screen.Open(_screenData);
}

std::vector<MiniGameOrderReward> MiniGameHandler::GetRewards(const OrderCompleteData& order, int multiplier) const
{
    const InventoryMachine& inventories = _services->inventories;
    std::vector<MiniGameOrderReward> rewards;
    // Payment and bonus get a row only when there is something to pay. Experience has one even at
    // 0.
    if (order.Price > 0)
        rewards.push_back({WordIDs::payment, &inventories.GetMoneyItem(), multiplier * order.Price});
    if (order.Bonus > 0)
        rewards.push_back({WordIDs::bonus, &inventories.GetMoneyItem(), multiplier * order.Bonus, order.BonusTitle});
    rewards.push_back({WordIDs::experience, &inventories.GetXpItem(),
                       multiplier * MasteringHandler::GetXpByStars(order.MiniGameType, order.Stars)});
    return rewards;
}

void MiniGameHandler::OnRewardsScreenVisible()
{
    // Both pauses are held in members, so they last until OnRewardsScreenClosed ends them.
    _playerPause = PlayerPause(_services->playerMachine, PlayerPauseType::Shop);
    _timePause = TimePause(_services->timeScale);
}

void MiniGameHandler::OnRewardsMultiplied()
{
    // When the advert ends the order may be closed, and another one on the screen.
    if (_order)
        _provider.ShowMultiplicationRewarded(_screen.life(), _order->MiniGameType, [this, number = _orderNumber] {
            if (_order && _orderNumber == number)
                MultiplyRewards();
        });
}

// The factor grows by one with each advert and applies to the plain amounts, not to those already
// multiplied: 50 XP become 100 and then 150.
void MiniGameHandler::MultiplyRewards()
{
    const int count = ++_multiplicationCount;
    const int xp = count * MasteringHandler::GetXpByStars(_order->MiniGameType, _order->Stars);
    // The bar goes on from where it stood. With 150 XP booked and 50 for the stars, it first ran
    // from 150 to 200 and now runs from 200 to 250.
    _screenData.PreviousXp = _screenData.CurrentXp;
    _screenData.DeltaXp = xp;
    // Starts from the booked XP, which does not contain this order yet; adding to the shown total
    // would count the order twice.
    _screenData.CurrentXp = GetCurrentLevelSumXp(_order->MiniGameType) + xp;
    _screenData.OrderRewards = GetRewards(*_order, count);
    _screenData.Multiplier = count + 1;
    _screen.UpdateData(_screenData);
    OnRewardsMultipliedEvent.Raise(_screenData);
}

void MiniGameHandler::OnRewardsScreenClosed(const MiniGameRewardsScreenData& data, bool isUserAction, bool isSilent)
{
    // Taken out first, so an advert that ends from here on finds no order to multiply. The order
    // has to be there, and OnOrderComplete sets it before it opens the screen.
    const OrderCompleteData order = *std::exchange(_order, {});
    const int count = std::exchange(_multiplicationCount, 1);
    const MiniGameType type = order.MiniGameType;
    // Has to be read before the XP is booked, as the levels passed are found by comparing the two.
    const int levelBefore = _mastering.GetLevel(type)->Level;
    // DeltaXp already contains the multiplier, while price and bonus are multiplied in the next
    // call.
    _mastering.IncrementXp(type, data.DeltaXp);
    _services->paycheck.AddMiniGameReward(type, count * order.Price, count * order.Bonus, 0);
    _provider.KeepPay();
    OnScreenClosedEvent.Raise(data, isUserAction, isSilent);

    const int levelAfter = _mastering.GetLevel(type)->Level;
    bool bringsReward = false;
    // Each level passed is told by itself: going from 2 to 4 raises the event for 3 and for 4.
    for (int level = levelBefore + 1; level <= levelAfter; ++level)
    {
        const bool hasReward = GetReward(type, level);
        bringsReward = bringsReward || hasReward;
        OnLevelUpgradedEvent.Raise(data, level, hasReward);
    }
    // A scene that ends has no use for a vehicle or an advert.
    if (isUserAction)
    {
        if (bringsReward)
            TryReplaceVehicles(type);
        // Whoever multiplied the rewards has already had an advert for this order.
        if (count <= 1)
            _provider.ShowCompleteInterstitial(type);
    }
    // Ended last, when the vehicles are swapped and the listeners told, and in the reverse order
    // of their start.
    _timePause.End();
    _playerPause.End();
}

// ---- Better vehicles

void MiniGameHandler::OnVehiclesSpawnerStarted()
{
    // Brings in the vehicles earned earlier, as the spawners start out with the plain ones.
    for (const MiniGameType type : Jobs)
        TryReplaceVehicles(type);
}

void MiniGameHandler::TryReplaceVehicles(MiniGameType type)
{
    const int playerLevel = _mastering.GetLevel(type)->Level;
    const MiniGameLevelReward* best = nullptr;
    int bestLevel = 0;
    int index = 0;
    for (const MiniGameLevelReward& reward : GetMiniGameData(type)->levelRewards)
    {
        const int level = GetRewardLevel(type, index++, reward);
        // Keeps the highest level within the player's reach among the rewards that swap a vehicle.
        // With rewards at 2, 5 and 8 and a player on 6, it is the one at 5. Of two at the same
        // level the later one wins.
        if (!reward.originalSettings || !reward.overrideSettings || level > playerLevel || level < bestLevel)
            continue;
        best = &reward;
        bestLevel = level;
    }
    if (best)
        SwapVehicles(type, *best->originalSettings, *best->overrideSettings);
}

void MiniGameHandler::SwapVehicles(MiniGameType type, const UnitSettings& original, UnitSettings& replacement)
{
    // A job that has its vehicle out gets just that one exchanged on the spot. Without one, and
    // for the kitchen, which has no transport, the spawners take over.
    IMiniGameInTransport* const job = GetTransport(type);
    if (job && job->GetVehicle())
        ReplaceDriven(*job, original, replacement);
    else if (_services->staticSpawners)
        _services->staticSpawners->vehicles().ReplaceTemplateWithRespawn(original, replacement);
}

void MiniGameHandler::ReplaceDriven(IMiniGameInTransport& job, const UnitSettings& original, UnitSettings& replacement)
{
    PlayerHandler& player = _services->player;
    const Handle<IEnterableVehicle> vehicle = job.GetVehicle();
    const bool isDriven = player.GetCurrentVehicle() == vehicle;
    // Position and rotation are read now because the old vehicle may be released before the new
    // one is placed.
    const Vector3 position = vehicle->GetVehicleGo().position();
    const Quaternion rotation = vehicle->GetVehicleGo().rotation();
    // The exit stays locked for the whole swap, as the player gets out and in again on the way.
    // The unlock stands outside the condition, so it also happens when he could not get out.
    job.LockExit();
    if (isDriven)
        _services->playerMachine.TryLeaveVehicle(VehicleExitReason::MiniGameVehicleReplace);
    // Between two walls he stays where he is, and drives on in what he has.
    if (!player.GetCurrentVehicle())
    {
        // The passengers leave before the vehicle under them is released.
        vehicle->ExitPassengers();
        // The variant without respawn, as the vehicle of the job is replaced by hand below.
        if (_services->staticSpawners)
            _services->staticSpawners->vehicles().ReplaceTemplate(original, replacement);
        // Whoever had put it there: two cars would stand in one place.
        if (CarUnit* const unit = FindUnit(vehicle->GetVehicleGo()); unit && unit->isSpawned())
            _services->spawnManager.Car.Release(*unit);
        const CarUnit& better = _services->manualSpawner.SpawnVehicle(replacement, position, rotation);
        if (isDriven)
            _services->playerMachine.TryEnterVehicle(better.enterableVehicle());
        // The job gets the new vehicle even if the player was standing beside the old one;
        // otherwise it would hold on to the one that was taken away.
        job.SetVehicle(better.enterableVehicle());
    }
    job.UnlockExit();
}

IMiniGameInTransport* MiniGameHandler::GetTransport(MiniGameType type)
{
    switch (type)
    {
    case MiniGameType::Taxi: return &_services->miniGames.taxiState();
    case MiniGameType::Ambulance: return &_services->miniGames.ambulanceState();
    case MiniGameType::Hunter: return &_services->miniGames.hunterState();
    default: return nullptr;
    }
}

// Compares the address of the transform. Null means that the vehicle is not among the cars of the
// spawn manager, and then there is nothing to release there.
CarUnit* MiniGameHandler::FindUnit(const Object& vehicle) const
{
    for (const auto& unit : _services->spawnManager.Car.All())
    {
        if (unit->transform().get() == &vehicle)
            return unit.get();
    }
    return nullptr;
}

} // namespace game
