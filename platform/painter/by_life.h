#pragma once

#include "platform/base/life.h"

#include <unordered_map>

namespace platform
{

/// What the painter keeps for others, until they are gone.
template <class T>
class ByLife
{
public:
    /// Made by the first call.
    T& operator[](const Life& life)
    {
        const auto [entry, isNew] = _entries.try_emplace(life.id());
        if (isNew)
            entry->second.owner = life;
        return entry->second.kept;
    }
    /// Null for who has nothing here.
    const T* Find(const Life& life) const
    {
        const auto found = _entries.find(life.id());
        return found == _entries.end() ? nullptr : &found->second.kept;
    }
    void FreeUnused()
    {
        std::erase_if(_entries, [](const auto& entry) { return !entry.second.owner.alive(); });
    }

private:
    struct Entry
    {
        Life owner;
        T kept;
    };
    std::unordered_map<int, Entry> _entries;
};

} // namespace platform
