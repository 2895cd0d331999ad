#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/routines.h"
#include "platform/scene/scenes.h"

#include <functional>

namespace game
{

class LoaderScreen;
class ProviderContainer;

class SceneData : public Asset
{
    REFLECTED(SceneData)
public:
    Handle<LoaderScreen> loader;
    std::string bootstrapScene;
    /// Not used on this platform.
    AssetReference menuSceneReferenceIos;
    AssetReference menuSceneReferenceAndroid;
    AssetReference gameplaySceneReference;
};

/// Moves the player between the menu and the city, behind a loader screen.
class SceneProvider
{
public:
    SceneProvider(ProviderContainer& container, const SceneData& data) : _container(container), _data(data) {}

    // The completion runs once the scene is there and the loader is hidden. While a scene loads, further requests
    // are ignored.

    void LoadMainMenu(std::function<void()> onComplete = {});
    void LoadGameplay(std::function<void()> onComplete = {});

    /// The player can go there from the city.
    bool HasMainMenu() const;
    /// The scene that is shown now is about to go. The loader needs the game's time: who holds it there lets go.
    Event<> OnLeavingEvent;

    /// The loader covers everything.
    bool isLoading() const { return _isLoading; }

    Routine LoadScene(AssetReference scene, bool isComplex, std::function<void()> onComplete);
    /// Moves the bar evenly, so many seconds a percent.
    Routine UpdateProgress(LoaderScreen& loader, float progress);

private:
    /// Share of the bar for loading; the rest is for the change of scenes.
    static constexpr float LoadingStepProgress = 0.6f;
    static constexpr float CompleteDelay = 0.5f;
    static constexpr float DestroyDelay = 1;
    static constexpr float PercentDurationSimple = 0.02f;
    static constexpr float PercentDurationComplex = 0.05f;
    static constexpr int LoadingPriority = 100;

    ProviderContainer& _container;
    const SceneData& _data;
    SceneLoad _previousScene;
    float _progress = 0;
    float _durationPerPercent = 0;
    bool _isLoading = false;
};

} // namespace game
