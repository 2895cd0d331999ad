#pragma once

#include "core/configuration/config_provider.h"
#include "core/helpers/sorting.h"
#include "core/time/worker.h"
#include "flow/player_handler.h"
#include "flow/world_id_binder.h"
#include "world/atmosphere/day_night_cycle_handler.h"
#include "world/groups/group_choice.h"
#include "world/units/spawn_utils.h"
#include "world/units/static_roles.h"
#include "world/units/unit_manager.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

namespace game
{

/// When places are filled and cleared. Distances are in metres, times in seconds.
class StaticSpawnerSettings : public Asset
{
    REFLECTED(StaticSpawnerSettings)
public:
    WorkerSettings* observeWorker = nullptr;
    /// Places are filled while the player is this far from their group and does not move away.
    float minDistance = 120;
    float maxDistance = 160;
    /// Of a place that was passed over, or whose unit was left far away.
    float cooldown = 0;
    float predictionTime = 5;
    float minLifeTime = 10;
    /// Farther units rest.
    float deactivationDistance = 50;
    float minCooldownDistance = 100;
    /// Who is taken elsewhere, such as out of prison, finds the place filled again whose unit is left so far from him
    /// and from the place.
    float leftBehindDistance = INFINITY;
};

/// The groups of one kind: what they lie below, and when they are filled.
struct StaticSpawnerBindings
{
    REFLECTED(StaticSpawnerBindings)
    Handle<Object> container;
    StaticSpawnerSettings* settings = nullptr;
};

/// What all spawners share.
struct SpawnerServices
{
    Component& root;
    PlayerHandler& playerHandler;
    DayNightCycleHandler& dayNightCycleHandler;
    Storage<SpawnData>& storage;
    ConfigProvider& configProvider;
    const SegmentationProvider& segmentationProvider;
    /// Whether the player has the item of a template for good.
    std::function<bool(const UnitSettings&)> playerOwns;
};

/// Fills the places of one group while the player approaches, and clears them behind him.
template <class TUnit, class TRole>
class Observer
{
public:
    Observer(UniversalSpawnGroup& group, UnitManager<TUnit>& manager, const StaticSpawnerSettings& settings,
             const IUnitSettingsCatalog& catalog, const SpawnerServices& services)
        : _services(services), _group(group), _position(group.object().position()), _settings(settings),
          _manager(manager),
          _choice(group.object().name(), catalog, services.storage, services.segmentationProvider, services.playerOwns),
          _releases(manager.OnReleased.Subscribe([this](TUnit& unit) { OnExternallyReleased(unit); }))
    {
        const std::vector<Handle<UnitBehaviour>> behaviours = group.GetBehaviours();
        for (const Handle<UnitData>& place : group.GetUnits())
        {
            auto slot = std::make_unique<Slot>();
            slot->position = place->object().position();
            slot->rotation = place->object().rotation();
            slot->originalTemplate = slot->currentTemplate = place->settings;
            std::ranges::copy_if(behaviours, std::back_inserter(slot->behaviours),
                                 [&](const Handle<UnitBehaviour>& behaviour) { return behaviour->unitData == place; });
            _slots.push_back(std::move(slot));
        }
        RefreshSettings();
    }

    void RefreshSettings()
    {
        std::vector<UnitSettings*> templates;
        for (const auto& slot : _slots)
            templates.push_back(slot->currentTemplate);
        if (_group)
            _choice.Refresh(_group->GetSettings(), templates);
    }

    /// The game begins: who stands there already stays or goes.
    void Starting()
    {
        for (const auto& slot : _slots)
        {
            if (!slot->entity.GetConcreteUnit())
                continue;
            Prepare(*slot);
            if (!_group || !_group->retainStartingUnits)
                Release(*slot);
        }
    }

    /// Whether somebody has come.
    bool Update(Vector3 current, Vector3 future) { return Fill(current, future, Distances::All); }
    /// However near it is.
    void OnPlayerTeleported(Vector3 position)
    {
        for (const auto& slot : _slots)
        {
            if (IsLeftBehind(*slot, position))
                Release(*slot);
        }
        Fill(position, position, Distances::Farthest);
    }
    void OnDayPeriodChanged(Vector3 current, Vector3 future)
    {
        if (_choice.settings().useDayPeriod)
            Fill(current, future, Distances::Farthest);
    }

    void ReplaceTemplate(const UnitSettings& original, UnitSettings& replacement)
    {
        Replace(original, replacement, [](Slot&, Vector3, Quaternion) {});
    }
    /// The replacements stand at once where the others stood.
    void ReplaceTemplateWithRespawn(const UnitSettings& original, UnitSettings& replacement)
    {
        Replace(original, replacement, [&](Slot& slot, Vector3 position, Quaternion rotation) {
            Spawn(slot, replacement, position, rotation);
        });
    }

private:
    struct Slot
    {
        Vector3 position;
        Quaternion rotation;
        std::vector<Handle<UnitBehaviour>> behaviours;
        UnitSettings* originalTemplate = nullptr;
        UnitSettings* currentTemplate = nullptr;
        TRole entity;
        bool busy = false;
        /// Not filled before this game time.
        float cooldownTime = 0;
        /// The player takes the car that stands here.
        Subscription enter;
    };
    enum class Distances
    {
        All,
        Farthest,
    };

    Clock& clock() const { return _services.root.game().clock(); }
    Random& random() const { return _services.root.game().random(); }
    bool IsOutOfHours() const
    {
        return _choice.settings().useDayPeriod &&
               _services.dayNightCycleHandler.GetCurrentDayPeriod() != _choice.settings().dayPeriod;
    }

    bool Fill(Vector3 current, Vector3 future, Distances distances)
    {
        if (!_group || !_group->activeAndEnabled())
            return false;
        const float now = clock().time();
        _buffer.clear();
        for (const auto& slot : _slots)
        {
            if (slot->busy)
                ProcessBusySlot(*slot, current, future);
            if (!slot->busy && slot->cooldownTime <= now)
                _buffer.push_back(slot.get());
        }
        const int occupied = int(_slots.size() - _buffer.size());
        const int free = std::min(_choice.settings().maxCount - occupied, int(_buffer.size()));
        const float distance = Distance(_position, current);
        const bool isNear =
            distances == Distances::All && (distance < _settings.minDistance || distance < Distance(_position, future));
        if (free <= 0 || distance > _settings.maxDistance || isNear)
            return false;
        Sorting::Shuffle(random(), _buffer);
        if (_choice.settings().randomize)
            Sorting::Shuffle(random(), _choice.variants());
        for (int i = 0; i < free; ++i)
        {
            Slot& slot = *_buffer[std::size_t(i)];
            const float chance = _choice.settings().spawnChance;
            if ((chance < 1 && random().Float(0, 1) > chance) || IsOutOfHours() || IsTaken(slot))
            {
                slot.cooldownTime = now + _settings.cooldown;
                continue;
            }
            const std::vector<UnitSettings*>& variants = _choice.variants();
            Spawn(slot, _choice.showsVariants() ? *variants[std::size_t(i) % variants.size()] : *slot.currentTemplate,
                  slot.position, slot.rotation);
        }
        return true;
    }

    /// Somebody has left another car there.
    bool IsTaken(const Slot& slot) const
    {
        if constexpr (std::same_as<TUnit, CarUnit>)
            return SpawnUtils::IsTaken(_services.root.game(), slot.position, slot.rotation);
        return false;
    }

    /// A car at whose wheel the player sits would vanish under him.
    bool IsDriven(const TUnit& unit) const
    {
        if constexpr (std::same_as<TUnit, CarUnit>)
            return _services.playerHandler.GetMovingTransform() == unit.transform();
        return false;
    }

    bool IsLeftBehind(const Slot& slot, Vector3 player) const
    {
        const TUnit* const unit = slot.busy ? slot.entity.GetConcreteUnit() : nullptr;
        return unit && unit->Exists() && !IsDriven(*unit) &&
               Distance(unit->position(), player) > _settings.leftBehindDistance &&
               Distance(unit->position(), slot.position) > _settings.leftBehindDistance;
    }

    void ProcessBusySlot(Slot& slot, Vector3 current, Vector3 future)
    {
        const TUnit* const unit = slot.entity.GetConcreteUnit();
        if (!unit || !unit->Exists() || (IsOutOfHours() && !IsDriven(*unit)))
            return Release(slot);
        const Vector3 position = unit->position();
        const Vector3 aside = position - current;
        if (Length(Flat(aside)) >= _settings.deactivationDistance)
            slot.entity.Deactivate();
        else
            slot.entity.Activate();
        if constexpr (std::same_as<TRole, StaticGangster>)
            slot.entity.MeetPlayer(_services.playerHandler.IsDriver());
        const float distance = Distance(current, position);
        if (slot.entity.GetLifeTime() < _settings.minLifeTime || distance > Distance(position, future) ||
            distance < _settings.maxDistance)
            return;
        if (Distance(position, _position) > _settings.minCooldownDistance)
            slot.cooldownTime = clock().time() + _settings.cooldown;
        else if (Distance(_position, current) < _settings.maxDistance)
            // The far end of a group that is near: another unit would stand there at once.
            return;
        Release(slot);
    }

    void Spawn(Slot& slot, UnitSettings& settings, Vector3 position, Quaternion rotation)
    {
        slot.entity.Init(_manager.Pool(settings, position, rotation));
        slot.busy = true;
        _services.root.StartRoutine(PrepareNextFrame(slot, _life));
    }

    Routine PrepareNextFrame(Slot& slot, Life life)
    {
        co_await NextFrame();
        TUnit* const unit = life.alive() && slot.busy ? slot.entity.GetConcreteUnit() : nullptr;
        if (!unit)
            co_return;
        Prepare(slot);
        slot.entity.Activate();
        if constexpr (std::same_as<TUnit, CarUnit>)
        {
            if (_choice.settings().spawnNextUnused)
                slot.enter = unit->enterableVehicle()->OnEnter().Subscribe([this] { _choice.SaveCarUsage(); });
        }
    }

    static void Prepare(Slot& slot)
    {
        slot.entity.Prepare();
        for (const Handle<UnitBehaviour>& behaviour : slot.behaviours)
        {
            if (behaviour)
                behaviour->ApplyBehaviour(*slot.entity.GetConcreteUnit());
        }
    }

    static void Clear(Slot& slot)
    {
        slot.entity.Activate();
        slot.busy = false;
        slot.entity.Dispose();
        slot.enter = {};
    }

    void Release(Slot& slot)
    {
        TUnit* const unit = slot.entity.GetConcreteUnit();
        Clear(slot);
        if (unit && unit->Exists())
            _manager.Release(*unit);
    }

    void OnExternallyReleased(const TUnit& unit)
    {
        const auto slot =
            std::ranges::find_if(_slots, [&](const auto& known) { return known->entity.GetConcreteUnit() == &unit; });
        if (slot != _slots.end())
            Clear(**slot);
    }

    template <class Fill>
    void Replace(const UnitSettings& original, UnitSettings& replacement, Fill fill)
    {
        _choice.ReplaceVariant(original, replacement);
        for (const auto& slot : _slots)
        {
            if (slot->originalTemplate != &original)
                continue;
            slot->currentTemplate = &replacement;
            const TUnit* const unit = slot->busy ? slot->entity.GetConcreteUnit() : nullptr;
            if (!unit || !unit->Exists() || IsDriven(*unit))
                continue;
            // A release turns cars back to no rotation.
            const Vector3 position = unit->position();
            const Quaternion rotation = unit->rotation();
            Release(*slot);
            fill(*slot, position, rotation);
        }
    }

    const SpawnerServices& _services;
    Handle<UniversalSpawnGroup> _group;
    const Vector3 _position;
    const StaticSpawnerSettings& _settings;
    UnitManager<TUnit>& _manager;
    std::vector<std::unique_ptr<Slot>> _slots;
    /// Places that can be filled now.
    std::vector<Slot*> _buffer;
    GroupChoice _choice;
    Subscription _releases;
    OwnLife _life;
};

/// Runs the groups below one object of the scene.
template <class TUnit, class TRole>
class StaticSpawner
{
public:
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
        for (const Handle<WorldIdBinder>& binder : _container->FindAllDown<WorldIdBinder>(Inactive::Included))
        {
            if (!binder->worldId || binder->worldId->id != groupId.id)
                continue;
            Object& place = binder->object();
            if (!place.active())
            {
                place.SetActive(true);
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
        const auto [current, future] = Positions();
        for (std::size_t i = 0; i < _observers.size(); ++i)
        {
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
        direction.y = 0;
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
