#pragma once

#include "core/time/time_scale_provider.h"
#include "flow/machines/player_machine.h"
#include "jobs/levels/mastering_handler.h"
#include "jobs/levels/mini_game_rewards_screen.h"
#include "jobs/levels/mini_game_service_data.h"

#include <optional>

namespace game
{

class CarUnit;
class EventMachine;
class IMiniGameInTransport;
class InventoryMachine;
class ManualSpawnerController;
class MiniGameMachine;
class MiniGameProvider;
class PaycheckHandler;
class PlayerHandler;
struct SpawnManager;
class StaticSpawners;

/// Pays for finished orders: their screen shows what they bring, an advert makes more of it, and closing it pays, raises
/// the level of the job and, where the new level brings one, puts a better vehicle under the player.
class MiniGameHandler
{
public:
    /// With whom it works in a gameplay scene.
    struct Services
    {
        MiniGameMachine& miniGames;
        PlayerMachine& playerMachine;
        PlayerHandler& player;
        EventMachine& events;
        InventoryMachine& inventories;
        PaycheckHandler& paycheck;
        /// Null in a scene without parked cars.
        StaticSpawners* staticSpawners;
        ManualSpawnerController& manualSpawner;
        SpawnManager& spawnManager;
        TimeScaleProvider& timeScale;
    };

    MiniGameHandler(MiniGameProvider& provider, MasteringHandler& mastering);
    void Init(const Services& services) { _services.emplace(services); }
    void AddListeners();
    /// What is still on the screen is paid first.
    void RemoveListeners();

    bool IsRewardsScreenOpened() const { return _screen.IsOpened(); }
    const MiniGameServiceData& GetData() const;
    /// Null for what is no job with orders.
    const MiniGameData* GetMiniGameData(MiniGameType type) const;
    /// For reaching the level, from 1 on; null for nothing.
    const MiniGameLevelReward* GetReward(MiniGameType type, int level) const;
    /// Of all levels so far.
    int GetCurrentLevelSumXp(MiniGameType type) const;
    /// Along a strip on which all levels are equally long, 0 to 1.
    static float GetCurrentLevelProgress(MiniGameType type, int playerXp);
    void SendClickEvent(const char* title);

    Event<const MiniGameRewardsScreenData&> OnScreenOpenedEvent;
    /// With whether the player closed it, and whether to keep silent about it.
    Event<const MiniGameRewardsScreenData&, bool, bool> OnScreenClosedEvent;
    Event<const MiniGameRewardsScreenData&> OnRewardsMultipliedEvent;
    /// With the level reached, and whether it brings a reward.
    Event<const MiniGameRewardsScreenData&, int, bool> OnLevelUpgradedEvent;

private:
    void OnOrderComplete(const OrderCompleteData& order);
    void OnRewardsScreenVisible();
    void OnRewardsMultiplied();
    void MultiplyRewards();
    void OnRewardsScreenClosed(const MiniGameRewardsScreenData& data, bool isUserAction, bool isSilent);
    void OnVehiclesSpawnerStarted();
    std::vector<MiniGameOrderReward> GetRewards(const OrderCompleteData& order, int multiplier) const;
    /// In order of the rewards; from afar they can be moved to other levels.
    static int GetRewardLevel(MiniGameType type, int index, const MiniGameLevelReward& reward);

    /// Gives the job the vehicle of the player's level.
    void TryReplaceVehicles(MiniGameType type);
    void SwapVehicles(MiniGameType type, const UnitSettings& original, UnitSettings& replacement);
    void ReplaceDriven(IMiniGameInTransport& job, const UnitSettings& original, UnitSettings& replacement);
    IMiniGameInTransport* GetTransport(MiniGameType type);
    CarUnit* FindUnit(const Object& vehicle) const;

    MiniGameProvider& _provider;
    MasteringHandler& _mastering;
    std::optional<Services> _services;
    MiniGameRewardsScreenPresenter _screen;
    /// On the screen, with its factor.
    std::optional<OrderCompleteData> _order;
    int _orderNumber = 0;
    MiniGameRewardsScreenData _screenData;
    int _multiplicationCount = 1;
    PlayerPause _playerPause;
    TimePause _timePause;
    Subscriptions _listeners;
};

} // namespace game
