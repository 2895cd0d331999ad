#include "core/start/bootstrapper.h"

#include "core/start/crash_logger.h"
#include "core/start/provider_container.h"
#include "platform/game.h"

#include <algorithm>
#include <stdexcept>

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
    const Log& log = game.log();
    const int mistakes = log.mistakes();
    ServiceContainerData& data = game.assets().Get<ServiceContainerData>("ServiceContainerData");
    const bool isWhole = log.mistakes() == mistakes;
    Object& object = game.world().Instantiate(*game.assets().FindTemplate("ServiceContainer"));
    try
    {
        // No service asks whether its settings are there. The first mistake in them is the cause of all others.
        if (!isWhole)
            throw std::runtime_error(std::ranges::find(log.lines(), LogKind::Data, &LogLine::kind)->text);
        object.Find<ProviderContainer>()->Initialize(data);
    }
    catch (...)
    {
        CrashLogger::LogException(game, std::current_exception());
    }
    game.world().Keep(object);
}

} // namespace game
