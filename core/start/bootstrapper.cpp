#include "core/start/bootstrapper.h"

#include "core/start/crash_logger.h"
#include "core/start/provider_container.h"
#include "platform/game.h"

namespace game
{
namespace
{

const StartHook Start(&Bootstrapper::BeforeSceneLoadedExecute);

} // namespace

void Bootstrapper::BeforeSceneLoadedExecute(Game& game)
{
    game.log().Info("[Bootstrapper] Started");
    game.process().SetScreenSleep(false);
    ServiceContainerData& data = game.assets().Get<ServiceContainerData>("ServiceContainerData");
    Object& object = game.world().Instantiate(*game.assets().FindTemplate("ServiceContainer"));
    try
    {
        object.Find<ProviderContainer>()->Initialize(data);
    }
    catch (...)
    {
        CrashLogger::LogException(game, std::current_exception());
    }
    game.world().Keep(object);
}

} // namespace game
