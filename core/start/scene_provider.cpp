/*
 * Changes scenes behind a loader screen, as one long routine that both public requests start.
 * LoadScene loads the data, checks it, activates the scene, hides the loader and runs the
 * completion, and a second later frees the scene before it. UpdateProgress is awaited in between
 * and sets the least time a load takes, through _progress and _durationPerPercent. A failed load
 * leaves early and does not run the completion.
 */
#include "core/start/scene_provider.h"

#include "core/start/crash_logger.h"
#include "core/start/loader_screen.h"
#include "core/start/loading_priority_provider.h"
#include "core/start/provider_container.h"
#include "core/time/real_seconds.h"
#include "platform/game.h"

#include <stdexcept>

namespace game
{

bool SceneProvider::HasMainMenu() const
{
    // A menu reference with the gameplay scene's address means that there is no separate menu.
    return _data.menuSceneReferenceAndroid.address != _data.gameplaySceneReference.address;
}

void SceneProvider::LoadMainMenu(std::function<void()> onComplete)
{
    if (_isLoading)
        return;
    // UpdateProgress reads this speed while the routine runs. Over the full bar it adds up to at
    // least 2 seconds here and 5 for gameplay.
    _durationPerPercent = PercentDurationSimple;
    _container.StartRoutine(LoadScene(_data.menuSceneReferenceAndroid, false, std::move(onComplete)));
}

void SceneProvider::LoadGameplay(std::function<void()> onComplete)
{
    if (_isLoading)
        return;
    _durationPerPercent = PercentDurationComplex;
    _container.StartRoutine(LoadScene(_data.gameplaySceneReference, true, std::move(onComplete)));
}

// The scene and the completion come by value, so the coroutine keeps its own copies after the
// caller has returned.
Routine SceneProvider::LoadScene(AssetReference scene, bool isComplex, std::function<void()> onComplete)
{
    Game& game = _container.game();
    LoadingPriorityProvider& priority = _container.loadingPriorityProvider();
    _isLoading = true;
    OnLeavingEvent.Raise();
    game.tweens().StopAll();
    priority.Fast();
    LoaderScreen& loader = game.world().Instantiate(_data.loader, &_container.object());
    const Handle<LoaderScreen> shownLoader = loader;
    _progress = 0;
    loader.ShowLoader(isComplex);
    loader.SetProgress(0);

    // Taken before loading starts, since the damage check compares against it. Any mistake logged
    // in the meantime rejects the scene, even when the load itself succeeds.
    const int mistakes = game.log().mistakes();
    SceneLoad load = game.scenes().Load(scene.address, LoadingPriority);
    while (!load.done() && !load.failed())
    {
        co_await UpdateProgress(loader, LoadingStepProgress * load.share());
        co_await NextFrame();
    }
    // No part of a scene asks whether its settings are there: with damaged ones it would end the game.
    const bool isDamaged = game.log().mistakes() > mistakes;
    if (load.failed() || isDamaged)
    {
        CrashLogger::LogException(
            game, load.failed() ? load.error()
                                : std::make_exception_ptr(std::runtime_error("damaged data in scene " + scene.address)));
        load.Release();
        priority.Performance();
        loader.HideLoader();
        loader.object().Destroy();
        _isLoading = false;
        // Before the first scene there is nothing to go back to.
        if (game.scenes().active().empty())
            _container.ShowStartFailure();
        co_return;
    }

    const SceneActivation activation = load.Activate();
    co_await UpdateProgress(loader, LoadingStepProgress);
    while (!activation.done())
    {
        // Activation fills the bar from 0.6 to 1: half done gives 0.8.
        co_await UpdateProgress(loader, Lerp(LoadingStepProgress, 1, activation.progress()));
        co_await NextFrame();
    }
    priority.Performance();
    co_await UpdateProgress(loader, 1);
    // A screen that opens in the loaded scene may hold the game's time, below the loader.
    co_await RealSeconds(game.clock(), CompleteDelay);
    // The city comes in pieces, which the scene asks for when it starts.
    co_await Until([&game] { return !game.assets().loading(); });

    if (isComplex)
        loader.HideComplexLoader();
    loader.object().SetActive(false);
    // Cleared before the completion runs, so that the completion can itself request a scene.
    _isLoading = false;
    if (onComplete)
        onComplete();
    co_await RealSeconds(game.clock(), DestroyDelay);
    Destroy(shownLoader);
    // The old scene is held until the new one has been shown for a while; the new handle then
    // takes its place for the next change.
    _previousScene.Release();
    _previousScene = load;
}

Routine SceneProvider::UpdateProgress(LoaderScreen& loader, float progress)
{
    const float from = _progress;
    const float difference = progress - from;
    // From 0 to 0.6 at 0.02 seconds a percent takes 1.2 seconds. A target at or below the present
    // value skips the loop, so a zero duration is not divided by.
    const float duration = difference * 100 * _durationPerPercent;
    float elapsed = 0;
    while (_progress < progress)
    {
        co_await NextFrame();
        elapsed += _container.game().clock().unscaledFrameTime();
        _progress = from + Clamp01(elapsed / duration) * difference;
        loader.SetProgress(_progress);
    }
    _progress = progress;
    loader.SetProgress(progress);
}

REFLECT(SceneData, Asset)
{
    FIELDS(SceneData, loader, bootstrapScene, gameplaySceneReference, menuSceneReferenceAndroid)
    type.Field("menuSceneReferenceIos", &SceneData::menuSceneReferenceIos);
}

} // namespace game
