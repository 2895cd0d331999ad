/*
 * Passes what the jobs ask for on to the save machine and the advert provider, and picks the
 * advert placement from the type of the job. Both pointers stay null until Initialize has run, so
 * it has to come before the other methods defined here.
 */
#include "jobs/levels/mini_game_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/saving/save_machine.h"

namespace game
{

void MiniGameProvider::Initialize(SaveMachine& saveMachine, AdvertsProvider& advertsProvider)
{
    _saveMachine = &saveMachine;
    _advertsProvider = &advertsProvider;
}

void MiniGameProvider::KeepPay() { _saveMachine->SilentSave(); }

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
