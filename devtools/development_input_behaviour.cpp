/*
 * Polls single keys each frame and passes each press on to a provider or to the city. Everything
 * goes through the ProviderContainer, without which no key works. The advert, battle pass and
 * quest keys need only that; those for the mini-game and the wanted level need a GamePlayHandler
 * too. The keys are tested one after the other, so several can act in one frame.
 */
#include "devtools/development_input_behaviour.h"

#include "core/adverts/adverts_provider.h"
#include "core/start/provider_container.h"
#include "devtools/cheats.h"
#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "platform/game.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/quests/daily_quests_provider.h"

namespace game
{

void DevelopmentInputBehaviour::EachFrame()
{
    const Input& input = game().input();
    const ProviderContainer* const services = ProviderContainer::Instance.get();
    if (!services || !input.anyPressed())
        return;
    DailyQuestsProvider& quests = services->dailyQuestsProvider();
    GamePlayHandler* const city = GamePlayHandler::Instance.get();

    if (input.Pressed(Key::U))
        services->advertsProvider().ShowInterstitial("prison_exit", InterStyle::Gift);
    if (input.Pressed(Key::J))
        services->battlePassProvider().ShowRewards("Test");
    // The quest is looked up only when the key is pressed; otherwise the pointer is null and the
    // branch is skipped. G looks it up again, so after F in the same frame it may get another
    // quest.
    if (const QuestTrackerPtr quest = input.Pressed(Key::F) ? quests.GetFirstActiveQuest() : nullptr)
        quest->TriggerIncrement();
    if (const QuestTrackerPtr quest = input.Pressed(Key::G) ? quests.GetFirstActiveQuest() : nullptr)
        quest->Skip();
    if (input.Pressed(Key::H))
        quests.Expire();
    if (input.Pressed(Key::K))
        quests.NextLevel();
    if (input.Pressed(Key::N))
    {
        game().log().Info("[Development Input Behaviour] Try to enter into mini-game - Collector");
        if (city)
            city->jobs().miniGameMachine().TryEnterCollectorState();
    }
    if (input.Pressed(Key::M))
    {
        game().log().Info("[Development Input Behaviour] Try to exit from mini-game - Collector");
        if (city)
            city->jobs().miniGameMachine().CollectorQuit();
    }
    if (city && input.Pressed(Key::O))
        RaiseWantedLevel(city->machine());
}

REFLECT(DevelopmentInputBehaviour, Component) {}

} // namespace game
