/*
 * Pairs a list, which holds the entries in order, with a hash index from key to list iterator, so
 * lookups don't walk the list and erasing one entry leaves the addresses of the others alone.
 * Append and Erase change both together: each list entry must have exactly one index entry that
 * points to it.
 */
#pragma once

#include <functional>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace platform
{

/// Keyed values that enumerate in the order of their insertion and keep their addresses until erased.
template <class Key, class Value>
class Map
{
public:
    using Entry = std::pair<const Key, Value>;
    using iterator = typename std::list<Entry>::iterator;
    using const_iterator = typename std::list<Entry>::const_iterator;

    Map() = default;
    Map(std::initializer_list<Entry> entries)
    {
        for (const Entry& entry : entries)
            Add(entry.first, entry.second);
    }
    // The index can't be copied along, since its iterators would point into the other map's list;
    // adding the entries again builds a new one.
    Map(const Map& other)
    {
        for (const Entry& entry : other)
            Add(entry.first, entry.second);
    }
    Map(Map&& other) noexcept { Swap(other); }
    // Taken by value: the argument is already a separate map, so swapping also covers assignment
    // to itself.
    Map& operator=(Map other) noexcept
    {
        Swap(other);
        return *this;
    }

    /// The value of the key, made from the defaults when missing.
    Value& operator[](const Key& key)
    {
        const auto found = _index.find(key);
        return found != _index.end() ? found->second->second : Append(key, Value{});
    }
    /// A new entry; a repeated key is an error.
    Value& Add(const Key& key, Value value)
    {
        if (Contains(key))
            throw std::invalid_argument("the map holds this key already");
        return Append(key, std::move(value));
    }
    Value* Find(const Key& key)
    {
        const auto found = _index.find(key);
        return found != _index.end() ? &found->second->second : nullptr;
    }
    const Value* Find(const Key& key) const { return const_cast<Map*>(this)->Find(key); }
    /// The value of the key, or `missing`.
    Value Get(const Key& key, Value missing = {}) const
    {
        const Value* const value = Find(key);
        return value ? *value : std::move(missing);
    }
    bool Contains(const Key& key) const { return _index.contains(key); }
    bool Erase(const Key& key)
    {
        const auto found = _index.find(key);
        if (found == _index.end())
            return false;
        // Both erasures go by iterator, so key may be a reference into the very entry that dies
        // here.
        _entries.erase(found->second);
        _index.erase(found);
        return true;
    }
    void Clear()
    {
        _index.clear();
        _entries.clear();
    }

    int count() const { return int(_entries.size()); }
    bool empty() const { return _entries.empty(); }
    iterator begin() { return _entries.begin(); }
    iterator end() { return _entries.end(); }
    const_iterator begin() const { return _entries.begin(); }
    const_iterator end() const { return _entries.end(); }

    // Order counts: maps with the same entries added in a different order aren't equal.
    bool operator==(const Map& other) const { return _entries == other._entries; }

private:
    // Callers check for the key first: a repeated one would enter the list while emplace kept the
    // index on the old entry.
    Value& Append(const Key& key, Value value)
    {
        _entries.emplace_back(key, std::move(value));
        _index.emplace(key, std::prev(_entries.end()));
        return _entries.back().second;
    }
    void Swap(Map& other) noexcept
    {
        // List iterators stay valid when the lists change places.
        _entries.swap(other._entries);
        _index.swap(other._index);
    }

    std::list<Entry> _entries;
    std::unordered_map<Key, iterator> _index;
};

} // namespace platform
