/*
 * Builds the hint controller, hands it and the screens what they need from the root, and registers
 * them for listening. Create must run before Init, which uses the controller made there.
 */
#include "progression/memes/memes_module.h"

#include "core/start/provider_container.h"
#include "flow/game_play_handler.h"
#include "progression/memes/meme_screens.h"

namespace game
{

void MemesModule::Create(GamePlayHandler& root)
{
    // This module is the host that runs the hint worker; the controller keeps references to it and
    // to the provider.
    _memesHintController =
        std::make_unique<MemesHintController>(*this, root.providerContainer().memesProvider(), memesHintBindings);
    Listen("MemesHintController", *_memesHintController);
    Listen(Screens, *memesScreen);
    Listen(Screens, *memeWidget);
}

void MemesModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _memesHintController->Init(root.playerHandler(), root.missionArrowModule());
    memesScreen->Init(services.memesProvider(), services.eventMachine());
    memeWidget->Init(*_memesHintController);
}

REFLECT(MemesModule, GamePlayModule) { FIELDS(MemesModule, memesHintBindings, memesScreen, memeWidget) }

} // namespace game
