/*
 * Plays the opening film once and then hands over to the game. Starting loads the place and
 * creates the director; the first walking event after that lets TryPlay ask the player machine for
 * the cinematic, whose enter event starts playback. The film ends by its time in UpdateFrame, by
 * the skip button, or because the cinematic was left from outside. These ways meet in End, which
 * saves that the film was seen and runs the completion action, and _playing makes sure that only
 * the first of them gets there.
 */
#include "flow/scenarios/intro_story_scenario.h"

#include "core/configuration/config_provider.h"
#include "core/saving/storage.h"
#include "core/start/crash_logger.h"
#include "core/start/provider_container.h"
#include "core/start/registration_provider.h"
#include "core/start/scene_provider.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/records.h"
#include "flow/scenarios/game_play_scenario_handler.h"
#include "platform/game.h"
#include "platform/interface/widgets.h"
#include "world/streaming/world_module.h"

namespace game
{
namespace
{

/// Seconds before its end at which a film is over.
constexpr double EndMargin = 0.3;

} // namespace

void IntroSceneScreen::Skip()
{
    // Switched off first, so a second press cannot raise the event again while the skip is still
    // loading.
    SetActive(button, false);
    OnSkipEvent.Raise();
}

void IntroStoryScenario::Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, WorldModule& worldModule,
                              GamePlayScenarioHandler& scenarioHandler, RegistrationProvider& registrationProvider,
                              EventMachine& eventMachine)
{
    _playerMachine = &playerMachine;
    _playerHandler = &playerHandler;
    _worldModule = &worldModule;
    _scenarioHandler = &scenarioHandler;
    _registrationProvider = &registrationProvider;
    _eventMachine = &eventMachine;
}

bool IntroStoryScenario::IsDisabled() const
{
    // One ground is enough: a failed preparation, the setting, a film already seen, or any session
    // but the first.
    return _hasFailed || !ConfigProvider::config()->ShowGameplayPromo || _storage.GetData()->sawIntro ||
           _registrationProvider->GetSessions() != RegistrationProvider::FirstSession;
}

void IntroStoryScenario::AddListeners()
{
    if (IsDisabled())
        return;
    CutSceneState& cutScene = _playerMachine->cutSceneState();
    _listeners.Add(_playerMachine->explorationState().OnWalkingEvent, this, &IntroStoryScenario::TryPlay);
    _listeners.Add(cutScene.OnCinematicEnterEvent, this, &IntroStoryScenario::OnCinematicEntered);
    _listeners.Add(cutScene.OnCinematicExitEvent, this, &IntroStoryScenario::OnCinematicLeft);
    _root.RegisterUpdater(*this);
}

void IntroStoryScenario::RemoveListeners()
{
    _listeners.Clear();
    _root.UnregisterUpdater(*this);
}

Task<> IntroStoryScenario::Starting(Action onComplete)
{
    if (IsDisabled())
    {
        onComplete();
        co_return;
    }
    _onComplete = std::move(onComplete);
    const Object& place = *_bindings.scenePosition;
    try
    {
        // Loaded before the film is created, so an error here leaves no director behind.
        co_await _worldModule->Preload(place.position());
        _director = _root.game().world().Instantiate(_data.storylineTemplate, place.position(), place.rotation());
        _skipping = _director->object().Find<IntroSceneScreen>()->OnSkipEvent.Subscribe([this] { OnSkip(); });
        GamePlayScenarioHandler::BindVirtualCameraTrack(*_director, _scenarioHandler->GetCameraBrain()->object());
    }
    catch (...)
    {
        // The game begins without it.
        CrashLogger::LogException(_root.game(), std::current_exception());
        // Makes IsDisabled true, so a later AddListeners does not connect anything.
        _hasFailed = true;
        RemoveListeners();
        std::exchange(_onComplete, {})();
    }
}

void IntroStoryScenario::TryPlay()
{
    // Walking may begin before Starting is done; _director is still empty then, and a later
    // walking event tries again.
    if (_director && !_playing && !IsDisabled())
        _playerMachine->StartCinematic(Cinematic::Intro);
}

void IntroStoryScenario::OnCinematicEntered(Cinematic cinematic)
{
    // The event is shared by all cinematics.
    if (cinematic != Cinematic::Intro)
        return;
    _eventMachine->FireSimpleEvent("intro_started");
    _scenarioHandler->StartCutScene();
    _director->Play();
    _playing = true;
}

void IntroStoryScenario::UpdateFrame()
{
    if (!_playing)
        return;
    // Behind the loader nobody would see its beginning.
    if (_root.providerContainer().sceneProvider().isLoading())
        _director->SetTime(0);
    // A film of 60 seconds is over at 59.7. While the loader is up, the time is set back to 0
    // above.
    if (_director->time() < _director->duration() - EndMargin)
        return;
    _eventMachine->FireSimpleEvent("intro_watched");
    Stop();
}

void IntroStoryScenario::OnSkip()
{
    _eventMachine->FireSimpleEvent("intro_skipped");
    // The film runs on while the place loads, so UpdateFrame may end it first; the Stop that
    // follows then finds _playing false.
    _root.game().tasks().Watch(Skipping());
}

Task<> IntroStoryScenario::Skipping()
{
    try
    {
        // The film plays at its own place, so the player's surroundings are loaded before it is
        // taken away. A failure is only logged, and the film still ends.
        co_await _worldModule->Preload(_playerHandler->GetAttacker()->position());
    }
    catch (...)
    {
        CrashLogger::LogException(_root.game(), std::current_exception());
    }
    Stop();
}

void IntroStoryScenario::Stop()
{
    // Skipped in its last moments it has ended by itself.
    if (!_playing)
        return;
    // Cleared before FinishCinematic: if that raises the exit event, OnCinematicLeft returns at
    // once and End does not run twice.
    _playing = false;
    // Else the first step on foot would begin it anew.
    RemoveListeners();
    _playerMachine->FinishCinematic();
    _scenarioHandler->FinishCutScene();
    End();
}

void IntroStoryScenario::OnCinematicLeft()
{
    // From outside: the cut-scene mode belongs to the scene that comes now.
    if (!std::exchange(_playing, false))
        return;
    RemoveListeners();
    End();
}

void IntroStoryScenario::End()
{
    _director->Stop();
    _director->object().Destroy();
    _storage.GetData()->sawIntro = true;
    // Saved before the completion action, so whatever that starts already finds the film marked as
    // seen.
    _storage.Save();
    _skipping = {};
    std::exchange(_onComplete, {})();
    _eventMachine->FireSimpleEvent("intro_finished");
}

REFLECT(IntroStoryScenarioData, Asset) { FIELDS(IntroStoryScenarioData, storylineTemplate) }
REFLECT_FIELDS(IntroStoryBindings, scenePosition)

REFLECT(IntroSceneScreen, Component)
{
    FIELDS(IntroSceneScreen, button)
    type.Operation("Skip", &IntroSceneScreen::Skip);
}

} // namespace game
