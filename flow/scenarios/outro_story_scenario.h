#pragma once

#include "flow/machines/player_machine.h"
#include "flow/updatable.h"
#include "missions/chain/mission.h"
#include "platform/cutscenes/timeline.h"
#include "platform/data/assets.h"

namespace game
{

struct CinematicData;
class GamePlayHandler;
class GamePlayScenarioHandler;
class MissionsHandler;
class PlayerHandler;
template <class T>
class Storage;

class OutroStoryScenarioData : public Asset
{
    REFLECTED(OutroStoryScenarioData)
public:
    Handle<Director> storylineTemplate;
    /// Id of the mission that ends the story: the last one, unless another is named.
    std::string finalMission;
};

struct OutroStoryBindings
{
    REFLECTED(OutroStoryBindings)
    Handle<Object> scenePosition;
};

/// What the film holds for its hero, the player.
class OutroStoryInnerBindings : public Component
{
    REFLECTED(OutroStoryInnerBindings)
public:
    Handle<Object> heroPoint;
    Handle<Director> heroDirector;
    Handle<VirtualCamera> heroCamera;
};

/// The film after the last mission, with the player in it. Who misses its end sees it when he comes back.
class OutroStoryScenario : public IUpdatable
{
public:
    static constexpr const char* BindCharacterAnimations = "Character Animations";
    static constexpr const char* BindCharacterMovement = "Character Movement";

    OutroStoryScenario(GamePlayHandler& root, Storage<CinematicData>& storage, const OutroStoryBindings& bindings,
                       const OutroStoryScenarioData& data)
        : _root(root), _storage(storage), _bindings(bindings), _data(data)
    {
    }
    void Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, MissionsHandler& missionsHandler,
              GamePlayScenarioHandler& scenarioHandler);
    void AddListeners();
    void RemoveListeners();
    void WhenReady();
    void UpdateFrame() override;

private:
    void OnMissionComplete(const MissionPtr& mission);
    /// Until the story ends.
    int GetMissionsCount() const;
    void SetSeen(bool isSeen);
    Routine StartingWhenFree();
    void OnCinematicEntered(Cinematic cinematic);
    void OnCinematicLeft();
    void End();

    GamePlayHandler& _root;
    Storage<CinematicData>& _storage;
    OutroStoryBindings _bindings;
    const OutroStoryScenarioData& _data;
    PlayerHandler* _playerHandler = nullptr;
    MissionsHandler* _missionsHandler = nullptr;
    GamePlayScenarioHandler* _scenarioHandler = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    Handle<Director> _director;
    bool _playing = false;
    Subscriptions _listeners;
};

} // namespace game
