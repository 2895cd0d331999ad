/*
 * Asks for fast loading during preloads and the chosen cinematics, and for the performant kind
 * when they end. Both go through one count, so that each request is given back once, also when
 * listening stops midway. Init must come before AddListeners, which takes its events from the
 * objects stored there.
 */
#include "world/streaming/performance_handler.h"

#include "core/start/loading_priority_provider.h"
#include "world/streaming/world_module.h"

namespace game
{
namespace
{

constexpr Cinematic ImportantCinemas[] = {Cinematic::Intro, Cinematic::Outro};

}

void PerformanceHandler::Init(PlayerMachine& playerMachine, WorldModule& worldModule,
                              LoadingPriorityProvider& loadingPriorityProvider)
{
    _playerMachine = &playerMachine;
    _worldModule = &worldModule;
    _loadingPriorityProvider = &loadingPriorityProvider;
}

void PerformanceHandler::AddListeners()
{
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    _listeners.Add(_worldModule->OnPreloadStartedEvent, this, &PerformanceHandler::OnFastLoading);
    _listeners.Add(_worldModule->OnPreloadFinishedEvent, this, &PerformanceHandler::OnPerformantLoading);
    _listeners.Add(cutScene.OnCinematicEnterEvent, this, &PerformanceHandler::OnCinematicEnterEvent);
    _listeners.Add(cutScene.OnCinematicExitEvent, this, &PerformanceHandler::OnCinematicExitEvent);
}

void PerformanceHandler::RemoveListeners()
{
    _listeners.Clear();
    // With a preload and the intro both under way the count is 2, so Performance is called twice.
    while (_held > 0)
        OnPerformantLoading();
    // Its request has just been given back, so a later exit must not give it back again.
    _isCutscene = false;
}

void PerformanceHandler::OnFastLoading()
{
    ++_held;
    _loadingPriorityProvider->Fast();
}

void PerformanceHandler::OnPerformantLoading()
{
    // An end whose beginning was not heard has nothing to give back.
    if (_held == 0)
        return;
    --_held;
    _loadingPriorityProvider->Performance();
}

void PerformanceHandler::OnCinematicEnterEvent(Cinematic cinematic)
{
    if (std::ranges::find(ImportantCinemas, cinematic) == std::end(ImportantCinemas))
        return;
    _isCutscene = true;
    OnFastLoading();
}

void PerformanceHandler::OnCinematicExitEvent()
{
    // The exit event does not say which cinematic ended, so the flag tells whether it was one that
    // had asked for fast loading.
    if (std::exchange(_isCutscene, false))
        OnPerformantLoading();
}

} // namespace game
