#pragma once

#include "flow/machines/player_machine.h"
#include "platform/base/routines.h"

namespace game
{

class EffectsScreen;
class EventMachine;
class FadeScreen;
class GameMachine;
class PlayerHandler;
class RespawnScreen;

/// Stages what happens to the player behind the cover: the way into hospital and prison, the way out, and fast travels.
class GamePlayScenarioHandler
{
public:
    /// Health of one who has slipped out.
    static constexpr float DamagedHealthPercent = 0.3f;

    void Init(GameMachine& gameMachine, PlayerMachine& playerMachine, EventMachine& eventMachine,
              PlayerHandler& playerHandler, EffectsScreen& effectsScreen, FadeScreen& fadeScreen,
              RespawnScreen& respawnScreen);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    using Step = std::function<void()>;

    void OnPrisonEntered() { BeginFail(true); }
    void OnHospitalEntered() { BeginFail(false); }
    void BeginFail(bool isPrison);
    /// Behind the cover into cage or bed, once for each fall.
    void GoIn();
    void OnVariation(bool isPrison);
    void OnRewardShowed();
    void OnLeave(LeaveState state);
    void OnFastTravel(Vector3 position, Quaternion rotation, const std::string& placement);
    /// Does the step when the screen is covered, whatever the cover is doing now; never inside this call.
    void WhenCovered(Step step);
    Routine Covering(Step step);

    GameMachine* _gameMachine = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    Handle<EffectsScreen> _effectsScreen;
    Handle<FadeScreen> _fadeScreen;
    Handle<RespawnScreen> _respawnScreen;
    bool _isPrison = false;
    /// Counts deaths and arrests, so that what an earlier one has begun ends with it.
    int _fall = 0;
    bool _isInside = false;
    Subscriptions _listeners;
};

} // namespace game
