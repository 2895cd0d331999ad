/*
 * Builds the services in a fixed order and then leads the run to gameplay. WhenCreated makes the
 * four that need no settings, Initialize builds the others around the saved state, and WhenStarted
 * launches a routine that reads _isComplete to choose between a failure notice and gameplay.
 * Initialize therefore has to be through before that routine begins.
 */
#include "core/provider_container.h"

#include "analytics/analytics_provider.h"
#include "core/adaptive_difficulty_provider.h"
#include "core/counters_provider.h"
#include "core/crash_logger.h"
#include "core/event_action_provider.h"
#include "core/game_services_provider.h"
#include "core/loading_priority_provider.h"
#include "core/memory_observer_provider.h"
#include "core/platform_provider.h"
#include "core/registration_provider.h"
#include "core/save_machine.h"
#include "core/scene_provider.h"
#include "core/screen_resolution_provider.h"
#include "core/session_timer_provider.h"
#include "core/time_scale_provider.h"
#include "core/timer_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory_machine.h"
#include "platform/game.h"

#include <stdexcept>

namespace game
{

ProviderContainer::ProviderContainer() = default;
ProviderContainer::~ProviderContainer() = default;

void ProviderContainer::WhenCreated()
{
    // These are made apart from Initialize, so that they exist even if it fails; EachFrame relies
    // on the session timer.
    _timeScaleProvider = std::make_unique<TimeScaleProvider>(game().clock());
    _sessionTimerProvider = std::make_unique<SessionTimerProvider>(game().clock());
    _platformProvider = std::make_unique<PlatformProvider>();
    _loadingPriorityProvider = std::make_unique<LoadingPriorityProvider>(game().assets());
}

void ProviderContainer::Initialize(ServiceContainerData& data)
{
    // Set first, so that code running during the build can find the container, though later
    // services are still empty then. Meant for one call: a second would replace services whose
    // references were already handed out.
    Instance = *this;
    _data = &data;
    _saveMachine = std::make_unique<SaveMachine>(game());
    _inventoryMachine = std::make_unique<InventoryMachine>(_saveMachine->inventoryStorage(), *data.inventorySettings);
    // The saved state is there before anybody who reads it.
    _saveMachine->LoadAll();
    _saveMachine->UpdateAll();
    _registrationProvider = std::make_unique<RegistrationProvider>(game());
    _eventMachine = std::make_unique<EventMachine>(game(), *data.eventsSettings);
    _countersProvider = std::make_unique<CountersProvider>(_saveMachine->countersStorage());
    // Takes the event machine by reference, so that one has to be built above.
    _timerProvider = std::make_unique<TimerProvider>(game(), _saveMachine->timerStorage(), *data.timerServiceData,
                                                     *_eventMachine);
    _gameServicesProvider = std::make_unique<GameServicesProvider>(game().gameServices());
    _sceneProvider = std::make_unique<SceneProvider>(*this, *data.sceneData);
    _adaptiveDifficultyProvider = std::make_unique<AdaptiveDifficultyProvider>(_saveMachine->gameServiceStorage(),
                                                                               *data.adaptiveDifficultyData);
    _screenResolutionProvider = std::make_unique<ScreenResolutionProvider>(game().screen(), *data.screenResolutionData);
    _memoryObserverProvider = std::make_unique<MemoryObserverProvider>(game().process());
    _eventActionProvider = std::make_unique<EventActionProvider>(*data.eventActionServiceData);
    // Depends on the registration provider in the same way.
    _analyticsProvider = std::make_unique<AnalyticsProvider>(game(), *_registrationProvider);

    // Starts work only after all constructors are through, so whatever these calls set off can ask
    // the container for any service.
    _gameServicesProvider->Initialize();
    _registrationProvider->Initialize(*_sessionTimerProvider);

    _registrationProvider->AddListeners();
    _memoryObserverProvider->AddListeners();
    // Reached only if nothing above threw; otherwise the flag stays false and Starting takes its
    // failure branch.
    _isComplete = true;
}

void ProviderContainer::WhenStarted()
{
    StartRoutine(Starting());
}

Routine ProviderContainer::Starting()
{
    if (!_isComplete)
    {
        CrashLogger::LogException(game(), std::make_exception_ptr(std::runtime_error("the game could not be set up")));
        // The notice becomes a child of this object; without such a template the failure is only
        // logged.
        if (const Object* const notice = game().assets().FindTemplate("StartFailure"))
            game().world().Instantiate(*notice, &object());
        // Ends the routine here, since the services used below may be empty.
        co_return;
    }
    // Four frames for what the services have begun.
    for (int i = 0; i < 4; ++i)
        co_await NextFrame();

    _screenResolutionProvider->ChangeResolution();
    _analyticsProvider->LogGameStart();
    co_await NextFrame();

    _sceneProvider->LoadGameplay();
    // Nothing is awaited after the call above, so this does not wait for later frames of the
    // loading.
    _analyticsProvider->LogGameLoad();
}

void ProviderContainer::EachFrame()
{
    // Made in WhenCreated, so it needs no check even after a failed setup.
    _sessionTimerProvider->UpdateFrame();
}

void ProviderContainer::WhenDestroyed()
{
    // Initialize may have stopped halfway, so each service is checked before it is used.
    if (_registrationProvider)
        _registrationProvider->RemoveListeners();
    if (_memoryObserverProvider)
        _memoryObserverProvider->RemoveListeners();
    if (_inventoryMachine)
        _inventoryMachine->Dispose();
}

REFLECT(ServiceContainerData, Asset)
{
    FIELDS(ServiceContainerData, inventorySettings, eventsSettings, sceneData, adaptiveDifficultyData,
           screenResolutionData, timerServiceData, eventActionServiceData)
}

// No fields are listed, as the settings arrive through Initialize.
REFLECT(ProviderContainer, Component)
{
}

} // namespace game
