#include "flow/player_attention.h"

#include "core/start/provider_container.h"
#include "core/start/registration_provider.h"
#include "core/start/scene_provider.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "flow/menu/menu_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "missions/chain/missions_provider.h"
#include "platform/game.h"
#include "platform/interface/interface.h"

namespace game
{
namespace
{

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

void PlayerAttention::WhenFree(const Life& owner, std::function<bool()> open)
{
    if (!owner.alive())
        return;
    if (!IsFree())
        return _game.dispatcher().PostDelayed([this, owner, open = std::move(open)] { WhenFree(owner, open); }, 1);
    if (open())
        Take();
}

void PlayerAttention::Take() { _lastTime = _game.clock().time(); }

bool PlayerAttention::HadPeace() const { return _game.clock().time() - _lastTime >= Peace; }

bool PlayerAttention::IsBusy() const
{
    const Handle<GamePlayHandler>& city = GamePlayHandler::Instance;
    if (!city)
        return false;
    PlayerMachine& player = city->playerMachine();
    return !city->machine().explorationState().isActive() ||
           !city->jobs().miniGameMachine().explorationState().isActive() || player.cutSceneState().isActive() ||
           (player.explorationState().isActive() && player.explorationState().isDriving());
}

bool PlayerAttention::IsAtEase() const
{
    Interface& interface = _game.interface();
    const Handle<ProviderContainer>& services = ProviderContainer::Instance;
    if (services && services->sceneProvider().isLoading())
        return false;
    const Handle<GamePlayHandler>& city = GamePlayHandler::Instance;
    if (!city)
        return !_game.world().Find<MenuHandler>() || interface.FindTouchable("PlayButton");
    // Whatever covers the city lies over the stick, for that frees the mouse; only phone and inventory leave it to him.
    return !IsBusy() && Roams(city->playerMachine()) && !IsBeginner(*city) && interface.FindTouchable("Joystick") &&
           !interface.FindTouchable("ClosePhone") && !interface.FindTouchable("CloseInventory");
}

} // namespace game
