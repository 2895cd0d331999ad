#include "navigation/navigator/target_list.h"

namespace game
{

const std::shared_ptr<TargetList>& TargetList::Empty()
{
    static const std::shared_ptr<TargetList> empty = [] {
        auto list = std::make_shared<TargetList>("empty");
        list->DefaultOptions.Visible = false;
        return list;
    }();
    return empty;
}

void TargetList::AddTarget(const Handle<Object>& target, const TargetOptions& options)
{
    AddTargetRaw(target, options);
    CountVisible();
}

void TargetList::AddTargetRaw(const Handle<Object>& target, const TargetOptions& options)
{
    if (!_filter(target))
        return;
    Remove(target);
    _targets.Add(target.id(), {target, options});
}

std::vector<NavigationTarget> TargetList::GetVisibleTargets() const
{
    std::vector<NavigationTarget> visible;
    for (const auto& [id, entry] : _targets)
    {
        if (entry.options.Visible)
            visible.push_back(entry);
    }
    return visible;
}

NavigationTarget TargetList::GetNearest(Vector3 position)
{
    _removed.clear();
    for (const auto& [id, entry] : _targets)
    {
        if (!entry.target || !_filter(entry.target))
            _removed.push_back(entry.target);
    }
    for (const Handle<Object>& target : _removed)
        _targets.Erase(target.id());
    CountVisible();

    const NavigationTarget* nearest = nullptr;
    float least = INFINITY;
    for (const auto& [id, entry] : _targets)
    {
        const float distance = Distance(entry.target->position(), position);
        if (entry.options.Visible && distance < least)
        {
            least = distance;
            nearest = &entry;
        }
    }
    return nearest ? *nearest : NavigationTarget{};
}

NavigationTarget TargetList::GetExact(const Handle<Object>& target) const { return _targets.Get(target.id()); }

std::vector<Handle<Object>> TargetList::GetTransforms() const
{
    std::vector<Handle<Object>> all;
    for (const auto& [id, entry] : _targets)
        all.push_back(entry.target);
    return all;
}

bool TargetList::SetVisible(const Handle<Object>& target, bool visible)
{
    NavigationTarget* const entry = _targets.Find(target.id());
    if (!entry || entry->options.Visible == visible)
        return false;
    entry->options.Visible = visible;
    CountVisible();
    // Who hears it may remove the entry.
    const NavigationTarget changed = *entry;
    (visible ? OnTargetShow : OnTargetHide).Raise(changed.target, changed.options);
    return true;
}

bool TargetList::Activate(const Handle<Object>& target)
{
    const NavigationTarget entry = GetExact(target);
    if (!_targets.Contains(target.id()) || !entry.options.Visible)
        return false;
    OnTargetActivate.Raise(entry.target, entry.options);
    return true;
}

bool TargetList::Remove(const Handle<Object>& target)
{
    const NavigationTarget entry = GetExact(target);
    if (!_targets.Erase(target.id()))
        return false;
    OnTargetRemoved.Raise(entry.target, entry.options);
    return true;
}

void TargetList::ShowOnly(const Handle<Object>& target, bool activate)
{
    Show(target);
    for (const Handle<Object>& other : GetTransforms())
    {
        if (other.id() != target.id())
            Hide(other);
    }
    if (activate)
        Activate(target);
}

void TargetList::ShowOnlyWithTag(const std::string& tag)
{
    for (const Handle<Object>& target : GetTransforms())
        SetVisible(target, GetExact(target).options.Tag == tag);
}

void TargetList::Release()
{
    const Map<int, NavigationTarget> all = _targets;
    for (const auto& [id, entry] : all)
        OnTargetRemoved.Raise(entry.target, entry.options);
    _targets.Clear();
    _visibleCount = 0;
}

void TargetList::CountVisible()
{
    _visibleCount = 0;
    for (const auto& [id, entry] : _targets)
        _visibleCount += entry.options.Visible;
}

} // namespace game
