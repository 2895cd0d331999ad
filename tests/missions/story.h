#pragma once

#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "missions/kinds/event_missions.h"
#include "missions/missions_module.h"
#include "tests/flow/game_play.h"

namespace game
{

/// The story in the gameplay scene, with missions that the test writes.
struct Story : GamePlay
{
    Story()
    {
        const auto note = [this](const char* what) {
            return [this, what](const MissionPtr& mission) { told += what + mission->GetID() + " "; };
        };
        _listeners.Add(handler.OnStartedEvent.Subscribe(note("begin ")));
        _listeners.Add(handler.OnCompleteEvent.Subscribe(note("done ")));
        _listeners.Add(handler.OnFailedEvent.Subscribe(note("failed ")));
    }
    template <class T>
    T& Write(const std::string& id)
    {
        T& mission = game.assets().Add<T>(id);
        mission.id = id;
        return mission;
    }
    void Begin(std::vector<AbstractMission*> missions)
    {
        data.missions = std::move(missions);
        game.assets().Get<WorkerSettings>("MissionsWorker").enabled = true;
        handler.Starting(false);
        Run(data.readyMissionDelay + 0.1f);
    }
    void Run(float seconds) { game.Frames(int(seconds / Frame) + 1, Frame); }
    void Eat() { services.eventMachine().FireFoodPurchased(nullptr); }
    int finished() { return services.saveMachine().missionsStorage().GetData()->GetMission(); }
    std::string Told() { return std::exchange(told, {}); }
    Object& At(const std::string& place) { return *root->missions().object().FindChild("StoryPlaces/" + place); }

    MissionsServiceData& data = game.assets().Get<MissionsServiceData>("MissionsServiceData");
    MissionsHandler& handler = root->missions().missionsHandler();
    std::string told;

private:
    Subscriptions _listeners;
};

} // namespace game
