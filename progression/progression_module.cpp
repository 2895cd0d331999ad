/*
 * Builds the progression part of a gameplay scene and ties it to the services and the other
 * modules. Create makes the first controllers, Init hands them what other modules own and sets up
 * screens and buttons, WhenReady starts the quests and offers the battle pass, and Ending takes
 * down the buttons and the quest tracking. The steps have to come in this order, since the later
 * ones dereference what the earlier ones made.
 */
#include "progression/progression_module.h"

#include "core/start/provider_container.h"
#include "core/start/scene_provider.h"
#include "flow/game_play_handler.h"
#include "flow/player_attention.h"
#include "jobs/jobs_module.h"
#include "missions/missions_module.h"
#include "navigation/map/mini_map_module.h"
#include "player/player_module.h"
#include "player/view/player_walking_camera.h"
#include "progression/battlepass/bp_handler.h"
#include "progression/battlepass/screen/bp_entry_button.h"
#include "progression/battlepass/screen/daily_quest_entry_button.h"
#include "progression/gifts/gifts_controller.h"
#include "progression/partner/hamster_actions_controller.h"
#include "progression/quests/daily_quests_controller.h"
#include "progression/quests/daily_quests_provider.h"
#include "progression/quests/daily_quests_screen.h"
#include "progression/quests/quest_messages_screen.h"
#include "progression/quests/quest_toasts_screen.h"

namespace game
{

// Defaulted here and not in the header, where the types behind the unique_ptr members are only
// declared and could not be deleted.
ProgressionModule::ProgressionModule() = default;
ProgressionModule::~ProgressionModule() = default;

void ProgressionModule::Create(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _giftsController = std::make_unique<GiftsController>(root, services.giftsProvider(), services.reviewProvider());
    Listen("GiftsController", *_giftsController);
    // Subscribes to its provider as soon as it is built, but tracks nothing before Init and
    // Starting.
    _dailyQuestsController = std::make_unique<DailyQuestsController>(services.dailyQuestsProvider());
    _bpHandler = std::make_unique<BpHandler>(services.battlePassProvider());
    Listen("BpHandler", *_bpHandler);
    Listen(Screens, *questMessagesScreen);
    Listen(Screens, *questToastsScreen);
    Listen(Screens, *dailyQuestsScreen);
}

void ProgressionModule::Init(GamePlayHandler& root)
{
    const ProviderContainer& services = root.providerContainer();
    _giftsController->Init(services.saveMachine(), services.eventMachine(), services.advertsProvider(),
                           services.registrationProvider(), services.playerAttention());
    _bpHandler->Init(root.playerMachine(), root.jobs().miniGameMachine());
    // Takes its sources from the missions and jobs modules among others, so those must have theirs
    // by now.
    _hamsterActionsController = std::make_unique<HamsterActionsController>(
        game().clock(), services.hamsterProvider(), services.registrationProvider(),
        HamsterActionSources{.missionsHandler = root.missions().missionsHandler(),
                             .playerHandler = root.playerHandler(),
                             .victimsHandler = root.victimsHandler(),
                             .gameMachine = root.machine(),
                             .paycheckHandler = root.paycheckHandler(),
                             .advertsProvider = services.advertsProvider(),
                             .miniGameMachine = root.jobs().miniGameMachine()});
    Listen("HamsterActionsController", *_hamsterActionsController);
    BpProvider& battlePass = services.battlePassProvider();
    _battlePassButtonPresenter = std::make_unique<BpEntryButtonPresenter>(battlePass, *battlePassButton);
    _questButtonPresenter = std::make_unique<DailyQuestEntryButtonPresenter>(battlePass, *questButton);
    questMessagesScreen->Init(*_dailyQuestsController, root.jobs().miniGameMachine(), services.eventMachine(),
                              battlePass, services.playerAttention());
    questToastsScreen->Init(*_dailyQuestsController, battlePass, *questMessagesScreen, root.uiManager());
    dailyQuestsScreen->Init(*_dailyQuestsController, services.eventMachine());
    // Gives the controller its context, without which Starting would dereference an empty
    // optional. The names must stay in the order in which QuestContext declares them, as C++
    // demands of designated initializers. One entry is the controller itself.
    _dailyQuestsController->Init({.gamePlayHandler = root,
                                  .gameMachine = root.machine(),
                                  .playerMachine = root.playerMachine(),
                                  .miniGameMachine = root.jobs().miniGameMachine(),
                                  .inventoryMachine = services.inventoryMachine(),
                                  .eventMachine = services.eventMachine(),
                                  .playerVehicleStuntsObserver = root.playerVehicleStuntsObserver(),
                                  .playerHandler = root.playerHandler(),
                                  .victimsHandler = root.victimsHandler(),
                                  .missionsHandler = root.missions().missionsHandler(),
                                  .memesProvider = services.memesProvider(),
                                  .paycheckHandler = root.paycheckHandler(),
                                  .giftsController = *_giftsController,
                                  .physicsHandler = root.physicsHandler(),
                                  .advertsProvider = services.advertsProvider(),
                                  .itemManager = *root.player().walkingCamera().itemManager,
                                  .navigator = root.miniMapModule().navigator(),
                                  .eventActionHandler = root.eventActionHandler(),
                                  .dailyQuestsProvider = services.dailyQuestsProvider(),
                                  .dailyQuestsController = *_dailyQuestsController});
}

void ProgressionModule::WhenReady(GamePlayHandler& root)
{
    BpProvider& battlePass = root.providerContainer().battlePassProvider();
    // Goes on independently of the request below: should the battle pass show its screen first,
    // the quests wait until it is closed.
    StartRoutine(StartingQuests(battlePass, root.providerContainer().sceneProvider()));
    // battlePass is itself a reference, so the lambda refers to the provider and not to a local
    // that is gone when the callback runs. Its result tells whether a screen is open after the
    // attempt.
    root.providerContainer().playerAttention().WhenFree(life(), [&battlePass] {
        battlePass.AutoShow(BpProvider::GameAutoShowPlacement);
        return battlePass.HasScreen();
    });
}

// Both arguments are references that the coroutine keeps across frames, so they must outlive it;
// they come from the provider container.
Routine ProgressionModule::StartingQuests(const BpProvider& battlePass, const SceneProvider& scenes)
{
    // What they tell is to be seen.
    co_await Until([&] { return !battlePass.HasScreen() && !scenes.isLoading(); });
    // The delay inside Starting begins only now, so its seconds come on top of the wait.
    co_await _dailyQuestsController->Starting();
}

// The controllers themselves are kept, so dailyQuestsController() and giftsController() still work
// afterwards. Dispose only cuts the quest controller off from its provider and stops the tracking.
void ProgressionModule::Ending()
{
    _battlePassButtonPresenter.reset();
    _questButtonPresenter.reset();
    _dailyQuestsController->Dispose();
}

REFLECT(ProgressionModule, GamePlayModule)
{
    FIELDS(ProgressionModule, battlePassButton, questButton, questMessagesScreen, questToastsScreen, dailyQuestsScreen)
}

} // namespace game
