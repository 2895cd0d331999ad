/*
 * Answers whether the player may be disturbed by something he did not ask for. The checks build on
 * each other: IsFighting feeds IsEngaged, that feeds IsBusy, and IsAtEase adds what is loading and
 * what can be touched on the screen. Follow must be called for blows to count; WhenFree asks again
 * and again until the player is free and then starts a new time of peace. All moments are read
 * from the game clock.
 */
#include "flow/player_attention.h"

#include "core/start/provider_container.h"
#include "core/start/registration_provider.h"
#include "core/start/scene_provider.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "flow/menu/menu_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "missions/chain/missions_provider.h"
#include "platform/game.h"
#include "platform/interface/interface.h"
#include "player/health/health_manager.h"
#include "player/weapons/item_manager.h"
#include "world/units/spawn_manager.h"

#include <algorithm>

namespace game
{
namespace
{

// One failing condition ends it: a second session, a mission index above 0, or 600 seconds on the
// clock.
bool IsBeginner(const GamePlayHandler& city)
{
    const ProviderContainer& services = city.providerContainer();
    return services.registrationProvider().GetSessions() <= RegistrationProvider::FirstSession &&
           services.missionsProvider().GetStorage().GetData()->GetMission() == 0 &&
           city.game().clock().time() < PlayerAttention::FirstPeace;
}

bool Roams(PlayerMachine& player)
{
    const ExplorationState& roaming = player.explorationState();
    return roaming.isActive() && !roaming.isPause() && roaming.GetWalkingDuration() >= PlayerAttention::Arrival &&
           player.walkingNormalState().isActive();
}

} // namespace

void PlayerAttention::Follow(ItemManager& hands, HealthManager& health)
{
    // Shots, melee strikes and throws share one handler with the damage he takes, so whoever
    // struck last renews the same fight.
    for (Event<>* const blow : std::initializer_list<Event<>*>{&hands.OnGunFiredEvent, &hands.OnMeleeWeaponFiredEvent,
                                                               &hands.OnThrowingWeaponFiredEvent})
        blow->Add(this, &PlayerAttention::OnBlow);
    health.OnDamage.Add(this, &PlayerAttention::OnBlow);
}

void PlayerAttention::OnBlow() { _lastBlow = _game.clock().time(); }

bool PlayerAttention::IsFighting() const
{
    const GamePlayHandler& city = *GamePlayHandler::Instance;
    // A blow at 100 counts until just before 115. As _lastBlow starts at -15, the clock at 0 gives
    // 15, which is no fight.
    return _game.clock().time() - _lastBlow < Fight ||
           std::ranges::any_of(
               city.spawnManager().Npc.All(),
               [&](const std::unique_ptr<HumanBotUnit>& person) {
                   return person->isSpawned() && person->brain() && !person->brain()->dead() &&
                          city.playerHandler().IsPlayerAITarget(person->brain()->target());
               });
}

void PlayerAttention::WhenFree(const Life& owner, std::function<bool()> open)
{
    if (!owner.alive())
        return;
    // The owner is captured with the request, so every new attempt checks again that it still
    // lives.
    if (!IsFree())
        return _game.dispatcher().PostDelayed([this, owner, open = std::move(open)] { WhenFree(owner, open); }, 1);
    // Only a window that really opened costs the peace; after false the next asker may come at
    // once, and this request is not repeated.
    if (open())
        Take();
}

void PlayerAttention::Take() { _lastTime = _game.clock().time(); }

// _lastTime starts at -240, so the first window need not wait for this.
bool PlayerAttention::HadPeace() const { return _game.clock().time() - _lastTime >= Peace; }

bool PlayerAttention::IsEngaged() const
{
    const Handle<GamePlayHandler>& city = GamePlayHandler::Instance;
    // IsFighting comes last because it uses the city without a check of its own.
    return city && (!city->machine().explorationState().isActive() ||
                    !city->jobs().miniGameMachine().explorationState().isActive() ||
                    city->playerMachine().cutSceneState().isActive() || IsFighting());
}

bool PlayerAttention::IsBusy() const
{
    const Handle<GamePlayHandler>& city = GamePlayHandler::Instance;
    const ExplorationState* const roaming = city ? &city->playerMachine().explorationState() : nullptr;
    return IsEngaged() || (roaming && roaming->isActive() && roaming->isDriving());
}

bool PlayerAttention::IsAtEase() const
{
    Interface& interface = _game.interface();
    const Handle<ProviderContainer>& services = ProviderContainer::Instance;
    if (services && services->sceneProvider().isLoading())
        return false;
    const Handle<GamePlayHandler>& city = GamePlayHandler::Instance;
    // Outside the city a main menu counts only while its play button can be touched, that is,
    // while nothing covers it.
    if (!city)
        return !_game.world().Find<MenuHandler>() || interface.FindTouchable("PlayButton");
    // Whatever covers the city lies over the stick, for that frees the mouse; only phone and inventory leave it to him.
    return !IsBusy() && Roams(city->playerMachine()) && !IsBeginner(*city) && interface.FindTouchable("Joystick") &&
           !interface.FindTouchable("ClosePhone") && !interface.FindTouchable("CloseInventory");
}

} // namespace game
