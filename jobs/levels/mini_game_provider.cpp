#include "jobs/levels/mini_game_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/saving/save_machine.h"
#include "shop/player_provider.h"

namespace game
{

void MiniGameProvider::Initialize(SaveMachine& saveMachine, PlayerProvider& playerProvider,
                                  AdvertsProvider& advertsProvider)
{
    _saveMachine = &saveMachine;
    _playerProvider = &playerProvider;
    _advertsProvider = &advertsProvider;
}

void MiniGameProvider::Save()
{
    _saveMachine->inventoryStorage().Save();
    _playerProvider->Save();
}

void MiniGameProvider::ShowMultiplicationRewarded(const Life& owner, MiniGameType miniGameType,
                                                  std::function<void()> onComplete)
{
    _advertsProvider->ShowRewarded(owner, AdvertsPlacements::MiniGameRewardMultiply(miniGameType),
                                   std::move(onComplete));
}

void MiniGameProvider::ShowCompleteInterstitial(MiniGameType miniGameType)
{
    _advertsProvider->ShowInterstitial(AdvertsPlacements::MiniGameRewardsScreenClosed(miniGameType),
                                       InterStyle::Instant | InterStyle::WithoutCooldown);
}

} // namespace game
