#pragma once

#include "flow/updatable.h"
#include "world/streaming/world_explorer.h"

namespace game
{

class LoadingPriorityProvider;
class MemoryObserverProvider;
class PlayerHandler;

/// Streams the city in around the player's camera. Whoever takes the player far awaits Preload first.
class WorldModule : public IUpdatable
{
public:
    WorldModule(Game& game, const WorldSettings& settings);
    const Life& life() const { return _life; }

    void Init(PlayerHandler& playerHandler, MemoryObserverProvider& memoryProvider,
              LoadingPriorityProvider& loadingPriorityProvider);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void UpdateFrame() override;

    /// Ends when the city around the place stands.
    Task<> Preload(Vector3 position);
    void SetOptimization(bool enabled) { _explorer.SetOptimization(enabled); }
    /// Keeps less of the city from now on.
    void SetMinimalSiblings();

    Event<> OnPreloadStartedEvent;
    /// Also after a failure.
    Event<> OnPreloadFinishedEvent;

private:
    void OnPlayerTeleported(Vector3 position);
    void UpdateAtCamera();

    Game& _game;
    WorldTraverse _traverse;
    WorldExplorer _explorer;
    PlayerHandler* _playerHandler = nullptr;
    MemoryObserverProvider* _memory = nullptr;
    LoadingPriorityProvider* _priority = nullptr;
    Handle<Object> _camera;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
