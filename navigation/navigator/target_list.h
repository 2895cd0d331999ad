#pragma once

#include "flow/scene_objects.h"
#include "platform/base/events.h"
#include "platform/base/map.h"
#include "platform/interface/minimap.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace game
{

ENUMERATION(MapMarkerType, None,
            /// An icon that follows the object.
            Target,
            /// A circle around the place.
            Searching)

/// How the player is led to one target.
struct TargetOptions
{
    /// Hidden ones stay in the list, are never chosen and show no marker.
    bool Visible = true;
    MapMarkerType MarkerType = MapMarkerType::None;
    /// Metres within which the player has come to the target; 0 for never.
    float Radius = 5;
    /// How far the circle may lie off the true place, as a share of the radius.
    float ErrorPercent = 0;
    bool AutoHide = false;
    bool Highlight = true;
    bool Arrow = true;
    bool Line = false;
    std::string Tag;
    /// On the map in place of the usual icon.
    Handle<MapEntity> Icon;
};

/// A target and its options; none when there is no such target.
struct NavigationTarget
{
    Handle<Object> target;
    TargetOptions options;

    explicit operator bool() const { return bool(target); }
};

/// Places to one of which somebody wants the player to go.
class TargetList
{
public:
    using Filter = std::function<bool(const Handle<Object>&)>;

    /// Stands for no navigation. All scenes share it.
    static const std::shared_ptr<TargetList>& Empty();
    /// Accepts what exists and is active.
    static bool IsActive(const Handle<Object>& target) { return target && target->active(); }

    explicit TargetList(std::string id, Filter filter = IsActive) : Id(std::move(id)), _filter(std::move(filter)) {}

    /// In place of an entry that the target has already. A target that the filter refuses is left out.
    void AddTarget(const Handle<Object>& target) { AddTarget(target, DefaultOptions); }
    void AddTarget(const Handle<Object>& target, const TargetOptions& options);
    /// Without counting anew.
    void AddTargetRaw(const Handle<Object>& target, const TargetOptions& options);
    /// Every object of the scene with a T, switched off ones included.
    template <class T>
    void AddTargetsByComponent(Game& game)
    {
        for (const Handle<T>& found : SceneObjects::GetSceneObjects<T>(game))
            AddTargetRaw(ObjectOf(found), DefaultOptions);
        CountVisible();
    }

    std::vector<NavigationTarget> GetVisibleTargets() const;
    /// Drops for good who is gone or refused by now; GetRemoved tells whom.
    NavigationTarget GetNearest(Vector3 position);
    NavigationTarget GetExact(const Handle<Object>& target) const;
    std::vector<Handle<Object>> GetTransforms() const;
    const std::vector<Handle<Object>>& GetRemoved() const { return _removed; }

    // Each is false when there is nothing to do.
    bool Hide(const Handle<Object>& target) { return SetVisible(target, false); }
    bool Show(const Handle<Object>& target) { return SetVisible(target, true); }
    bool Activate(const Handle<Object>& target);
    /// Leaves the count of visible targets as it was.
    bool Remove(const Handle<Object>& target);

    void ShowOnly(const Handle<Object>& target, bool activate);
    void ShowOnlyWithTag(const std::string& tag);
    /// Removes all.
    void Release();

    void SetFilter(Filter filter) { _filter = std::move(filter); }
    void SetEnabled(bool enabled) { _enabled = enabled; }
    bool IsEnabled() const { return _enabled && _visibleCount > 0; }

    Event<const Handle<Object>&, const TargetOptions&> OnTargetHide;
    Event<const Handle<Object>&, const TargetOptions&> OnTargetShow;
    Event<const Handle<Object>&, const TargetOptions&> OnTargetActivate;
    Event<const Handle<Object>&, const TargetOptions&> OnTargetRemoved;

    /// Told with every target that is met.
    std::string Id;
    /// Only the current target has a marker on the map, not every visible one.
    bool Single = true;
    /// Arrow and line are shown.
    bool Visible = true;
    TargetOptions DefaultOptions;

private:
    template <class T>
    static Handle<Object> ObjectOf(const Handle<T>& component)
    {
        return component->object();
    }
    bool SetVisible(const Handle<Object>& target, bool visible);
    void CountVisible();

    /// By the targets' ids, which outlive them.
    Map<int, NavigationTarget> _targets;
    std::vector<Handle<Object>> _removed;
    Filter _filter;
    bool _enabled = true;
    int _visibleCount = 0;
};

using TargetListPointer = std::shared_ptr<TargetList>;

} // namespace game
