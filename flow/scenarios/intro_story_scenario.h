/*
 * Declares the opening film, its skip screen and the data they need. The scenario gets its
 * partners in two steps: the constructor takes what it keeps for good, Init the machines and
 * handlers, which AddListeners and Starting then use. From there it is driven by events and by
 * UpdateFrame.
 */
#pragma once

#include "flow/machines/player_machine.h"
#include "flow/updatable.h"
#include "platform/base/tasks.h"
#include "platform/cutscenes/timeline.h"
#include "platform/data/assets.h"

namespace platform
{
class Button;
}

namespace game
{

struct CinematicData;
class EventMachine;
class GamePlayHandler;
class GamePlayScenarioHandler;
class PlayerHandler;
class RegistrationProvider;
template <class T>
class Storage;
class WorldModule;

class IntroStoryScenarioData : public Asset
{
    REFLECTED(IntroStoryScenarioData)
public:
    // The template from which Starting creates the film; the copy is destroyed at its end.
    Handle<Director> storylineTemplate;
};

struct IntroStoryBindings
{
    REFLECTED(IntroStoryBindings)
    Handle<Object> scenePosition;
};

/// Lets the player skip the film in which it lies.
class IntroSceneScreen : public Component
{
    REFLECTED(IntroSceneScreen)
public:
    Handle<Button> button;
    Event<> OnSkipEvent;

    void Skip();
};

/// The film with which the first game begins, once.
class IntroStoryScenario : public IUpdatable
{
public:
    using Action = std::function<void()>;

    IntroStoryScenario(GamePlayHandler& root, Storage<CinematicData>& storage, const IntroStoryBindings& bindings,
                       const IntroStoryScenarioData& data)
        : _root(root), _storage(storage), _bindings(bindings), _data(data)
    {
    }
    const Life& life() const { return _life; }
    // Needed before IsDisabled too, which asks the registration provider for the session.
    void Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, WorldModule& worldModule,
              GamePlayScenarioHandler& scenarioHandler, RegistrationProvider& registrationProvider,
              EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners();

    /// Prepares the film. The action runs when it is over, at once without one.
    Task<> Starting(Action onComplete);
    bool IsDisabled() const;
    // Does nothing until the film plays.
    void UpdateFrame() override;

private:
    void TryPlay();
    void OnCinematicEntered(Cinematic cinematic);
    void OnCinematicLeft();
    void OnSkip();
    Task<> Skipping();
    void Stop();
    void End();

    OwnLife _life;
    GamePlayHandler& _root;
    Storage<CinematicData>& _storage;
    IntroStoryBindings _bindings;
    // Held by reference, unlike the bindings, so the asset has to outlive the scenario.
    const IntroStoryScenarioData& _data;
    PlayerMachine* _playerMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    WorldModule* _worldModule = nullptr;
    GamePlayScenarioHandler* _scenarioHandler = nullptr;
    RegistrationProvider* _registrationProvider = nullptr;
    EventMachine* _eventMachine = nullptr;
    // Emptied as it is run, so it runs once at most.
    Action _onComplete;
    // Empty until Starting has succeeded.
    Handle<Director> _director;
    // True from the cinematic's start until the first thing that ends it.
    bool _playing = false;
    /// It could not be prepared.
    bool _hasFailed = false;
    Subscriptions _listeners;
    // Kept apart from _listeners: it is made in Starting, when the screen exists, and dropped in
    // End.
    Subscription _skipping;
};

} // namespace game
