/*
 * Declares the root of the settings and the component that owns one instance of each service. The
 * container fills up in stages: all pointers are empty at first, WhenCreated makes four services,
 * and a completed Initialize adds the rest. The getters expect their service to exist, so callers
 * must know the stage or ask isComplete. The service types are only declared here, which spares
 * users of this header from including them all.
 */
#pragma once

#include "core/names.h"
#include "platform/assets.h"
#include "platform/scene.h"

#include <cassert>
#include <memory>

namespace game
{

// Declarations are enough for references and pointers; whoever calls a service has to include its
// own header.
class AdaptiveDifficultyData;
class AdaptiveDifficultyProvider;
class AnalyticsProvider;
class CountersProvider;
class EventActionProvider;
class EventActionServiceData;
class EventMachine;
class EventsSettings;
class GameServicesProvider;
class InventoryMachine;
class InventorySettings;
class LoadingPriorityProvider;
class MemoryObserverProvider;
class PlatformProvider;
class RegistrationProvider;
class SaveMachine;
class SceneData;
class SceneProvider;
class ScreenResolutionData;
class ScreenResolutionProvider;
class SessionTimerProvider;
class TimerProvider;
class TimerServiceData;
class TimeScaleProvider;

/// The root of all settings that live as long as the run.
class ServiceContainerData : public Asset
{
    REFLECTED(ServiceContainerData)
public:
    // Plain pointers that are not owned here. Initialize dereferences all seven without a check,
    // so each must be set before it is called.
    InventorySettings* inventorySettings = nullptr;
    EventsSettings* eventsSettings = nullptr;
    SceneData* sceneData = nullptr;
    AdaptiveDifficultyData* adaptiveDifficultyData = nullptr;
    ScreenResolutionData* screenResolutionData = nullptr;
    TimerServiceData* timerServiceData = nullptr;
    EventActionServiceData* eventActionServiceData = nullptr;
};

/// Builds and owns the services that live as long as the run, and hands them out. Scenes and their handlers reach them
/// through Instance; services get each other handed over.
class ProviderContainer : public Component
{
    REFLECTED(ProviderContainer)
public:
    // Both are defined in the source file, where the service types are complete, because
    // unique_ptr needs the full type to destroy its object.
    ProviderContainer();
    ~ProviderContainer() override;

    // Empty until Initialize sets it as its first step.
    static inline Handle<ProviderContainer> Instance;

    /// Each service gets those that it needs, so the order is fixed.
    void Initialize(ServiceContainerData& data);
    /// Every service is there.
    bool isComplete() const { return _isComplete; }

    // Makes the services that need neither settings nor saved state.
    void WhenCreated() override;
    // Only launches the routine; the way to gameplay takes several frames more.
    void WhenStarted() override;
    void EachFrame() override;
    // Unsubscribes and disposes while the services still exist; the pointers themselves end later,
    // with the destructor.
    void WhenDestroyed() override;

    // Allowed once Initialize has been called, as the pointer is null before.
    ServiceContainerData& data() const { return *_data; }

    // From the start, also when the rest could not be built.

    TimeScaleProvider& timeScaleProvider() const { return Get(_timeScaleProvider); }
    SessionTimerProvider& sessionTimerProvider() const { return Get(_sessionTimerProvider); }
    PlatformProvider& platformProvider() const { return Get(_platformProvider); }
    LoadingPriorityProvider& loadingPriorityProvider() const { return Get(_loadingPriorityProvider); }

    // This getter and those below serve what Initialize builds, so they wait for isComplete, or
    // during the build for the step that makes the service.
    SaveMachine& saveMachine() const { return Get(_saveMachine); }
    InventoryMachine& inventoryMachine() const { return Get(_inventoryMachine); }
    RegistrationProvider& registrationProvider() const { return Get(_registrationProvider); }
    EventMachine& eventMachine() const { return Get(_eventMachine); }
    CountersProvider& countersProvider() const { return Get(_countersProvider); }
    TimerProvider& timerProvider() const { return Get(_timerProvider); }
    GameServicesProvider& gameServicesProvider() const { return Get(_gameServicesProvider); }
    SceneProvider& sceneProvider() const { return Get(_sceneProvider); }
    AdaptiveDifficultyProvider& adaptiveDifficultyProvider() const { return Get(_adaptiveDifficultyProvider); }
    ScreenResolutionProvider& screenResolutionProvider() const { return Get(_screenResolutionProvider); }
    MemoryObserverProvider& memoryObserverProvider() const { return Get(_memoryObserverProvider); }
    EventActionProvider& eventActionProvider() const { return Get(_eventActionProvider); }
    AnalyticsProvider& analyticsProvider() const { return Get(_analyticsProvider); }

private:
    template <class T>
    static T& Get(const std::unique_ptr<T>& service)
    {
        // Stops a debug build at a service that is asked for too early. With NDEBUG the check is
        // gone, so keeping the order is up to the caller.
        assert(service);
        return *service;
    }
    // Returns to the engine at each awaited frame, so the object goes on getting EachFrame
    // meanwhile.
    Routine Starting();

    // Not owned; the settings have to outlive their use through data().
    ServiceContainerData* _data = nullptr;
    // Tells Starting whether Initialize got to its end.
    bool _isComplete = false;
    // In order of creation; they end in the opposite order.
    std::unique_ptr<TimeScaleProvider> _timeScaleProvider;
    std::unique_ptr<SessionTimerProvider> _sessionTimerProvider;
    std::unique_ptr<PlatformProvider> _platformProvider;
    std::unique_ptr<LoadingPriorityProvider> _loadingPriorityProvider;
    // Comes before the services that are built on its storages, so it also outlives them.
    std::unique_ptr<SaveMachine> _saveMachine;
    std::unique_ptr<InventoryMachine> _inventoryMachine;
    std::unique_ptr<RegistrationProvider> _registrationProvider;
    // Stands above the timer provider, which is given a reference to it: when the members end in
    // reverse, the timer provider goes first. A new service belongs below all those it is given.
    std::unique_ptr<EventMachine> _eventMachine;
    std::unique_ptr<CountersProvider> _countersProvider;
    std::unique_ptr<TimerProvider> _timerProvider;
    std::unique_ptr<GameServicesProvider> _gameServicesProvider;
    // Is given the container itself and not single services, so it can reach those built after it.
    std::unique_ptr<SceneProvider> _sceneProvider;
    std::unique_ptr<AdaptiveDifficultyProvider> _adaptiveDifficultyProvider;
    std::unique_ptr<ScreenResolutionProvider> _screenResolutionProvider;
    std::unique_ptr<MemoryObserverProvider> _memoryObserverProvider;
    std::unique_ptr<EventActionProvider> _eventActionProvider;
    // Built last and so destroyed first, before the registration provider that it was given.
    std::unique_ptr<AnalyticsProvider> _analyticsProvider;
};

} // namespace game
