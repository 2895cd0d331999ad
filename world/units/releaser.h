#pragma once

#include "platform/game.h"
#include "world/units/roles.h"
#include "world/units/unit_manager.h"
#include "world/units/view.h"

#include <functional>
#include <memory>
#include <vector>

namespace game
{

/// When a unit may go back to its pool. Distances are in metres, times in seconds.
class UnitReleaseSettings : public Asset
{
    REFLECTED(UnitReleaseSettings)
public:
    float minLifeTime = 0;
    /// Nearer ones are in view, ahead of the viewer and beside or behind him.
    float frontOutOfViewDistance = 0;
    float backOutOfViewDistance = 0;
    float minOutOfViewTime = 0;
};

/// Takes out of a list of roles who has stayed out of the player's view for long enough.
template <class T>
    requires std::derived_from<T, IReleasable> && std::derived_from<T, IRoleDirty> &&
             std::derived_from<T, IRolePositioned>
class Releaser
{
public:
    explicit Releaser(const UnitReleaseSettings& settings) : _settings(settings) {}

    /// The owner's callback gives the unit back; it gets the role, which has left the list.
    void TryRelease(std::vector<std::unique_ptr<T>>& units, const Object& viewer,
                    const std::function<void(std::unique_ptr<T>)>& onReleased)
    {
        const float now = viewer.game().clock().time();
        const Vector3 direction = viewer.forward();
        const Vector3 position = viewer.position();
        for (const std::unique_ptr<T>& unit : units)
        {
            if (unit->GetLifeTime() <= _settings.minLifeTime || !unit->CanRelease())
                continue;
            ITimeMark& mark = unit->GetDirtyMark();
            if (View::IsTargetInView(position, direction, unit->GetPosition(), _settings.frontOutOfViewDistance,
                                     _settings.backOutOfViewDistance))
                mark.Deactivate();
            else
                mark.Activate(now);
            if (mark.IsActive() && now - mark.Time() > _settings.minOutOfViewTime)
                _buffer.push_back(unit.get());
        }
        // Callbacks may change the list: each role is looked up anew.
        for (const T* const leaving : _buffer)
        {
            const auto place = std::ranges::find(units, leaving, &std::unique_ptr<T>::get);
            if (place == units.end())
                continue;
            std::unique_ptr<T> role = std::move(*place);
            units.erase(place);
            if (onReleased)
                onReleased(std::move(role));
        }
        _buffer.clear();
    }

private:
    const UnitReleaseSettings& _settings;
    /// Reused; empty between calls.
    std::vector<const T*> _buffer;
};

/// Drops a role from its owner's list when somebody else has released its unit.
template <std::derived_from<IUnit> TUnit, std::derived_from<IUnitProvider> TRole>
class ReleaseObserver
{
public:
    using Roles = std::vector<std::unique_ptr<TRole>>;
    using Callback = std::function<void(std::unique_ptr<TRole>)>;

    ReleaseObserver(UnitManager<TUnit>& manager, Roles& observables, Callback onReleased = {})
        : _observables(observables), _onReleasedCallback(std::move(onReleased)),
          _subscription(manager.OnReleased.Subscribe([this](TUnit& unit) { OnUnitReleased(unit); }))
    {
    }

private:
    void OnUnitReleased(const TUnit& unit)
    {
        const auto place = std::ranges::find_if(
            _observables, [&](const std::unique_ptr<TRole>& role) { return role->GetUnitID() == unit.id(); });
        if (place == _observables.end())
            return;
        std::unique_ptr<TRole> role = std::move(*place);
        _observables.erase(place);
        if (_onReleasedCallback)
            _onReleasedCallback(std::move(role));
    }

    Roles& _observables;
    Callback _onReleasedCallback;
    Subscription _subscription;
};

} // namespace game
