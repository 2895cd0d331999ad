#include "missions/kinds/event_missions.h"

#include "flow/event_machine.h"
#include "flow/machines/game_machine.h"
#include "missions/cast/missions_points.h"
#include "player/observers/player_trigger.h"
#include "shop/products/food.h"

namespace game
{

REFLECT(MissionFoodData, AbstractMission) { OPTIONAL_FIELDS(MissionFoodData, item) }
REFLECT(MissionPlayerTriggerData, AbstractMission) { FIELDS(MissionPlayerTriggerData, playerTrigger) }
REFLECT(MissionCinematicData, AbstractMission) { FIELDS(MissionCinematicData, cinematic) }
REFLECT(MissionZeroStarsData, AbstractMission) {}

} // namespace game

namespace game::Missions
{

void MissionFood::Announce()
{
    if (std::exchange(_isAnnounced, true))
        return;
    listeners().Add(context().eventMachine.OnFoodPurchased.Subscribe([this](const FoodItem* food) {
        if (Data.item && food != Data.item)
            return;
        _isBought = true;
        CompleteMission();
    }));
}

void MissionFood::StartMission()
{
    Announce();
    OnStartedEvent.Raise();
    if (_isBought)
        CompleteMission();
}

void MissionPlayerTrigger::StartMission()
{
    const Handle<Object>& place = context().points.GetPoint(*Data.playerTrigger);
    if (const Handle<PlayerTrigger> trigger = place->Find<PlayerTrigger>())
        listeners().Add(trigger->OnPlayerEnterEvent().Subscribe([this] { CompleteMission(); }));
    OnStartedEvent.Raise();
}

void MissionCinematic::StartMission()
{
    CutSceneState& cutScene = context().playerMachine.cutSceneState();
    listeners().Add(cutScene.OnCinematicEnterEvent.Subscribe(
        [this](Cinematic cinematic) { _isPresented = _isPresented || cinematic == Data.cinematic; }));
    listeners().Add(cutScene.OnCinematicExitEvent.Subscribe([this] {
        if (_isPresented)
            CompleteMission();
    }));
    OnStartedEvent.Raise();
}

void MissionZeroStars::StartMission()
{
    OnStartedEvent.Raise();
    GameMachine& machine = context().gameMachine;
    if (!machine.wantedState().isActive())
        return CompleteMission();
    const auto complete = [this] { CompleteMission(); };
    listeners().Add(machine.explorationState().OnVanishedEvent.Subscribe(complete));
    if (!Data.failOnArrest)
        listeners().Add(machine.arrestedState().OnExitStateEvent.Subscribe(complete));
    if (!Data.failOnDeath)
        listeners().Add(machine.killedState().OnExitStateEvent.Subscribe(complete));
}

} // namespace game::Missions
