/*
 * Keeps one observer per spawn group below a container and passes game events on to them. The
 * constructor gathers the groups; AddListeners starts the worker, whose process callback is
 * FillGroups, and subscribes to teleports, day periods and config updates. Filling and day changes
 * work with two positions: the current one, and one predicted from the movement since
 * _lastPosition. A group that was hidden at construction joins through ActivateGroup. The worker's
 * callbacks and the listeners hold this, so a spawner must stay at its address while they can
 * fire.
 */
#pragma once

#include "flow/world_id_binder.h"
#include "world/groups/group_observer.h"

namespace game
{

/// The groups of one kind: what they lie below, and when they are filled.
struct StaticSpawnerBindings
{
    REFLECTED(StaticSpawnerBindings)
    Handle<Object> container;
    StaticSpawnerSettings* settings = nullptr;
};

/// Runs the groups below one object of the scene.
template <class TUnit, class TRole>
class StaticSpawner
{
public:
    // Both bindings.settings and its observeWorker are dereferenced before the body runs, so
    // neither may be null. _settings must stay declared ahead of _observeWorker, which is built
    // from it.
    StaticSpawner(UnitManager<TUnit>& manager, const StaticSpawnerBindings& bindings,
                  const IUnitSettingsCatalog& catalog, const SpawnerServices& services)
        : _services(services), _manager(manager), _container(bindings.container), _settings(*bindings.settings),
          _catalog(catalog), _observeWorker(services.root, *_settings.observeWorker)
    {
        for (const Handle<UniversalSpawnGroup>& group : _container->FindAllDown<UniversalSpawnGroup>())
            Observe(*group);
        _observeWorker.SetPreProcessCallback([this]() -> Routine {
            _lastPosition = CurrentPosition();
            return {};
        });
        _observeWorker.SetProcessCallback([this] { return FillGroups(); });
    }

    void AddListeners()
    {
        _observeWorker.Start();
        _listeners.Add(_services.playerHandler.OnPlayerTeleportedEvent, this, &StaticSpawner::OnPlayerTeleported);
        _listeners.Add(_services.dayNightCycleHandler.OnDayPeriodChanged.Subscribe([this](DayPeriod) {
            const auto [current, future] = Positions();
            for (const auto& observer : _observers)
                observer->OnDayPeriodChanged(current, future);
        }));
        _listeners.Add(_services.configProvider.OnConfigUpdatedEvent.Subscribe([this] { RefreshSettings(); }));
    }
    void RemoveListeners()
    {
        _listeners.Clear();
        _observeWorker.Stop();
    }

    void Starting()
    {
        for (const auto& observer : _observers)
            observer->Starting();
        // Comes last, so that listeners find the observers already started.
        OnStartedEvent.Raise();
    }
    void RefreshSettings()
    {
        for (const auto& observer : _observers)
            observer->RefreshSettings();
    }
    void ReplaceTemplate(const UnitSettings& original, UnitSettings& replacement)
    {
        for (const auto& observer : _observers)
            observer->ReplaceTemplate(original, replacement);
    }
    void ReplaceTemplateWithRespawn(const UnitSettings& original, UnitSettings& replacement)
    {
        for (const auto& observer : _observers)
            observer->ReplaceTemplateWithRespawn(original, replacement);
    }
    /// Also where he would see it happen.
    void FillAroundPlayer() { OnPlayerTeleported(CurrentPosition()); }
    const Object& container() const { return *_container; }
    /// Opens a hidden group; none when there is no such.
    Handle<Object> ActivateGroup(const WorldId& groupId)
    {
        // Without the inactive ones the search would miss the very places that are to be opened.
        for (const Handle<WorldIdBinder>& binder : _container->FindAllDown<WorldIdBinder>(Inactive::Included))
        {
            if (!binder->worldId || binder->worldId->id != groupId.id)
                continue;
            Object& place = binder->object();
            // A place that is already active is only returned, which keeps a repeated call from
            // adding a second observer for its group.
            if (!place.active())
            {
                place.SetActive(true);
                // A place without a group is still opened and returned; it just gets no observer.
                if (const Handle<UniversalSpawnGroup> group = place.Find<UniversalSpawnGroup>())
                    Observe(*group);
            }
            return place;
        }
        return {};
    }

    OwnedEvent<StaticSpawner> OnStartedEvent;

private:
    /// Making the first copies of a group takes its time: each has a frame of its own.
    Routine FillGroups()
    {
        // Taken once per pass: after several frames of waiting, the later groups are still
        // measured against these positions.
        const auto [current, future] = Positions();
        // The loop goes by index and asks for the size again each time, because ActivateGroup may
        // add an observer while the routine waits for a frame. Iterators would not survive the
        // vector growing.
        for (std::size_t i = 0; i < _observers.size(); ++i)
        {
            // Only an update that returns true costs a frame; the others follow one another within
            // the same one.
            if (_observers[i]->Update(current, future))
                co_await NextFrame();
        }
    }
    void OnPlayerTeleported(Vector3 position)
    {
        for (const auto& observer : _observers)
            observer->OnPlayerTeleported(position);
    }
    void Observe(UniversalSpawnGroup& group)
    {
        _observers.push_back(std::make_unique<Observer<TUnit, TRole>>(group, _manager, _settings, _catalog, _services));
    }
    Vector3 CurrentPosition() const
    {
        const Handle<Object>& moving = _services.playerHandler.GetMovingTransform();
        return moving ? moving->position() : Vector3::Zero;
    }
    /// Where the player is, and where he will be.
    std::pair<Vector3, Vector3> Positions() const
    {
        const Vector3 current = CurrentPosition();
        Vector3 direction = current - _lastPosition;
        // Height is left out, so a fall or a climb does not move the predicted point up or down.
        direction.y = 0;
        // The lower bound keeps the division below from running into zero. With a rate of 0.5 and
        // a predictionTime of 3, a move of 2 gives 2 / 0.5 * 3, a point 12 ahead.
        const float rate = std::max(_settings.observeWorker->rate, 0.001f);
        return {current, current + direction / rate * _settings.predictionTime};
    }

    const SpawnerServices& _services;
    UnitManager<TUnit>& _manager;
    Handle<Object> _container;
    const StaticSpawnerSettings& _settings;
    const IUnitSettingsCatalog& _catalog;
    Worker _observeWorker;
    std::vector<std::unique_ptr<Observer<TUnit, TRole>>> _observers;
    Vector3 _lastPosition;
    Subscriptions _listeners;
};

} // namespace game
