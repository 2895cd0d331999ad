/*
 * Puts the jobs within the player's reach: a way into a single job, a board that points to several
 * of them, and the entry to a temporary event. The objects keep hardly any state of their own;
 * they ask GamePlayHandler::Instance and ProviderContainer::Instance at each call. A job is
 * entered through Interact, which reports the click and then calls the virtual Begin. The board
 * follows the configuration while it is enabled and destroys its object once the job board is
 * switched off.
 */
#include "jobs/job_interactions.h"

#include "core/configuration/config_provider.h"
#include "core/saving/save_machine.h"
#include "core/start/provider_container.h"
#include "core/texts/ln.h"
#include "core/words.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "jobs/records.h"
#include "navigation/map/mini_map_module.h"
#include "platform/game.h"
#include "progression/progression_module.h"
#include "progression/quests/daily_quests_controller.h"
#include "vehicles/vehicle_enterable_view.h"

#include <stdexcept>

namespace game
{

// ---- One job

void MiniGameInteraction::ThrowUnsupported() const
{
    throw std::logic_error(Format("MiniGameType {0} is not supported", NameOf(miniGameType)));
}

const MiniGameData& MiniGameInteraction::data() const
{
    // The title, the icon and the mascot come through here. The root must exist by then, as it is
    // not checked; a type without data ends in an exception and not in a null reference.
    const MiniGameData* const data = GamePlayHandler::Instance->jobs().miniGameHandler().GetMiniGameData(miniGameType);
    if (!data)
        ThrowUnsupported();
    return *data;
}

Phrase MiniGameInteraction::GetTitle() const
{
    // The title of the job is itself a text to be looked up, so it is resolved first and then set
    // into the menu title together with the level number.
    return Ln::Get(game(), WordIDs::mini_game_menu_title, Ln::Get(game(), data().title), GetCurrentLevel().Level);
}

bool MiniGameInteraction::IsEnabled() const
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    const MiniGameRemoteData* const config = MasteringHandler::GetConfig(miniGameType);
    // Without a running game or a configuration for this type, or with its menu flag off, the job
    // is not offered.
    if (!root || !config || !config->menu)
        return false;
    const Handle<VehicleEnterableView> vehicle = object().Find<VehicleEnterableView>();
    // The vehicle counts only if there is one on this object. A job without a vehicle passes this
    // part, while a vehicle must be open to the player and have no driver. In both cases the job
    // must not be running already.
    return !(vehicle && (!vehicle->CanEnter() || vehicle->HasDriver())) &&
           !root->jobs().miniGameMachine().IsActive(miniGameType);
}

void MiniGameInteraction::Interact()
{
    const Handle<GamePlayHandler>& root = GamePlayHandler::Instance;
    if (!root)
        return;
    // The click is reported before the attempt, so it is counted even if the player does not get
    // into the vehicle.
    root->providerContainer().eventMachine().FireButtonClick("mini_interact_" + std::string(NameOf(miniGameType)));
    Begin(*root);
}

void MiniGameInteraction::Begin(GamePlayHandler& root)
{
    // This default works for jobs that start in a vehicle on the same object. A job of another
    // kind has to override Begin, or it throws here.
    const Handle<VehicleEnterableView> vehicle = object().Find<VehicleEnterableView>();
    if (!vehicle)
        ThrowUnsupported();
    root.playerMachine().TryEnterVehicle(vehicle);
}

const MiniGameServiceData& MiniGameInteraction::GetData() const
{
    return GamePlayHandler::Instance->jobs().miniGameHandler().GetData();
}

const MiniGameRemoteData& MiniGameInteraction::GetMiniGameConfig() const
{
    // Needs a configuration for the type. IsEnabled answers false when there is none, so ask it
    // first.
    return *MasteringHandler::GetConfig(miniGameType);
}

LevelModel MiniGameInteraction::GetCurrentLevel() const
{
    // Not every type has a level of its own; such a type gets a default LevelModel.
    const std::optional<LevelType> level = MasteringHandler::GetLevelType(miniGameType);
    return level ? GamePlayHandler::Instance->jobs().masteringHandler().GetLevel(*level) : LevelModel();
}

const MiniGameLevelReward* MiniGameInteraction::GetReward(int level) const
{
    return GamePlayHandler::Instance->jobs().miniGameHandler().GetReward(miniGameType, level);
}

int MiniGameInteraction::GetCurrentLevelSumXp() const
{
    return GamePlayHandler::Instance->jobs().miniGameHandler().GetCurrentLevelSumXp(miniGameType);
}

float MiniGameInteraction::GetCurrentLevelProgress() const
{
    return MiniGameHandler::GetCurrentLevelProgress(miniGameType, GetCurrentLevelSumXp());
}

Sprite* MiniGameInteraction::GetIcon() const { return data().icon; }
Sprite* MiniGameInteraction::GetMascotImage() const { return data().mascotImage; }

// ---- All jobs

void VacanciesInteraction::WhenEnabled()
{
    if (!ProviderContainer::Instance)
        return;
    // Subscribing covers later updates, and the direct check below covers a configuration that is
    // there already. WhenDisabled drops the subscription, so the callback does not outlast the
    // enabled time.
    _configuration =
        ProviderContainer::Instance->configProvider().OnConfigUpdatedEvent.Subscribe([this] { CheckConfiguration(); });
    CheckConfiguration();
}

void VacanciesInteraction::CheckConfiguration()
{
    // The whole object goes, not just this component, so a later update that turns the board on
    // again does not bring it back.
    if (!ConfigProvider::config()->ShowJobBoard)
        object().Destroy();
}

void VacanciesInteraction::SetMarker(const Handle<Object>& place)
{
    // A place that was not set in the scene is passed over, and the marker stays as it was.
    if (GamePlayHandler::Instance && place)
        GamePlayHandler::Instance->miniMapModule().SetMarker(*place);
}

void VacanciesInteraction::ShowWardrobe()
{
    if (wardrobe)
        wardrobe->RunInteraction();
}

Handle<Object> VacanciesInteraction::GetTransformByType(MiniGameType type) const
{
    // The hunter job has its place under police. Types that are not listed, such as None, give an
    // empty handle, which SetMarker ignores.
    switch (type)
    {
    case MiniGameType::Kitchen: return kitchen;
    case MiniGameType::Taxi: return taxi;
    case MiniGameType::Ambulance: return ambulance;
    case MiniGameType::Hunter: return police;
    default: return {};
    }
}

// ---- For a few days

Phrase EventActionInteraction::GetTitle() const { return Ln::Get(game(), WordIDs::bp_ny25_event_action_title); }
Phrase EventActionInteraction::GetText() const { return Ln::Get(game(), WordIDs::bp_ny25_event_action_text); }

Phrase EventActionInteraction::GetRecord() const
{
    // Before the services exist the record is shown as 0.
    const int record = ProviderContainer::Instance
                           ? ProviderContainer::Instance->saveMachine().collectorStorage().GetData()->record
                           : 0;
    return Ln::Get(game(), WordIDs::minigame_best_score, record);
}

bool EventActionInteraction::IsActive() const
{
    return GamePlayHandler::Instance &&
           GamePlayHandler::Instance->progression().dailyQuestsController().IsEventActionActive();
}

TimeSpan EventActionInteraction::GetRefreshTime() const
{
    // Without a running game this is a default TimeSpan, just as IsActive is false then.
    return GamePlayHandler::Instance
               ? GamePlayHandler::Instance->progression().dailyQuestsController().GetRemainingTime()
               : TimeSpan();
}

void EventActionInteraction::Interact()
{
    if (GamePlayHandler::Instance)
        GamePlayHandler::Instance->jobs().miniGameMachine().TryEnterCollectorState();
}

REFLECT(MiniGameInteraction, Component) { FIELDS(MiniGameInteraction, miniGameType) }
REFLECT(VacanciesInteraction, Component) { FIELDS(VacanciesInteraction, police, kitchen, ambulance, taxi, wardrobe) }
REFLECT(EventActionInteraction, Component) {}

} // namespace game
