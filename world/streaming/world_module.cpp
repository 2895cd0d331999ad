#include "world/streaming/world_module.h"

#include "core/start/loading_priority_provider.h"
#include "core/start/memory_observer_provider.h"
#include "flow/player_handler.h"
#include "platform/game.h"

namespace game
{

WorldModule::WorldModule(Game& game, const WorldSettings& settings)
    : _game(game), _traverse(settings), _explorer(game, _traverse, settings)
{
}

void WorldModule::Init(PlayerHandler& playerHandler, MemoryObserverProvider& memoryProvider,
                       LoadingPriorityProvider& loadingPriorityProvider)
{
    _playerHandler = &playerHandler;
    _memory = &memoryProvider;
    _priority = &loadingPriorityProvider;
    _camera = playerHandler.GetCameraTransform();
    SetOptimization(loadingPriorityProvider.isFastMode());
    if (memoryProvider.IsLowMemory())
        SetMinimalSiblings();
}

void WorldModule::AddListeners()
{
    _listeners.Add(_playerHandler->OnPlayerTeleportedEvent, this, &WorldModule::OnPlayerTeleported);
    _listeners.Add(_memory->OnLowMemoryEvent, this, &WorldModule::SetMinimalSiblings);
    _listeners.Add(_priority->OnFastModeEvent.Subscribe([this] { SetOptimization(true); }));
    _listeners.Add(_priority->OnPerformantModeEvent.Subscribe([this] { SetOptimization(false); }));
}

void WorldModule::UpdateFrame()
{
    UpdateAtCamera();
    _explorer.Flush(_game.clock().time());
}

void WorldModule::UpdateAtCamera()
{
    if (_camera)
        _explorer.Update(_camera->position(), _camera->forward(), _game.clock().time());
}

Task<> WorldModule::Preload(Vector3 position)
{
    OnPreloadStartedEvent.Raise();
    std::exception_ptr failure;
    try
    {
        co_await _explorer.Preload(position, _game.clock().time());
    }
    catch (...)
    {
        failure = std::current_exception();
    }
    OnPreloadFinishedEvent.Raise();
    if (failure)
        std::rethrow_exception(failure);
}

void WorldModule::OnPlayerTeleported(Vector3 position) { _game.tasks().Watch(Preload(position)); }

void WorldModule::SetMinimalSiblings()
{
    if (_traverse.IsLowQuality())
        return;
    _traverse.SwitchToLowQuality();
    UpdateAtCamera();
    _explorer.FlushForce(_game.clock().time());
}

} // namespace game
