#pragma once

#include "world/units/releaser.h"

#include <map>
#include <string>

namespace game
{

/// Units that missions have put into the city, by the ids under which they did so. Each stays until its mission has let it
/// go and the player has not seen it for a while.
template <class TRole>
class MissionGroups
{
public:
    using Group = std::vector<std::unique_ptr<TRole>>;

    explicit MissionGroups(const UnitReleaseSettings& settings) : _releaser(settings) {}

    Group& Get(const std::string& id) { return _groups[id]; }

    template <class TAction>
    void ForEach(const std::string& id, TAction action) const
    {
        if (const auto group = _groups.find(id); group != _groups.end())
        {
            for (const std::unique_ptr<TRole>& role : group->second)
                action(*role);
        }
    }
    template <class TAction>
    void ForAll(TAction action) const
    {
        for (const auto& [id, group] : _groups)
        {
            for (const std::unique_ptr<TRole>& role : group)
                action(*role);
        }
    }

    /// The owner gives back who leaves.
    void TryRelease(const Object& viewer, const std::function<void(std::unique_ptr<TRole>)>& onReleased)
    {
        for (auto& [id, group] : _groups)
            _releaser.TryRelease(group, viewer, onReleased);
        std::erase_if(_groups, [](const auto& entry) { return entry.second.empty(); });
    }

private:
    Releaser<TRole> _releaser;
    std::map<std::string, Group> _groups;
};

} // namespace game
