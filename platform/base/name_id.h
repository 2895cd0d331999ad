#pragma once

#include <cstdint>
#include <string_view>

namespace platform
{

/// A parameter or property by the hash of its name, which the compiler takes:
///
///     static constexpr AnimationId AnimationStateHash = "State";
class NameId
{
public:
    consteval NameId(const char* name) : _name(name), _hash(Hash(name)) {}

    const char* name() const { return _name; }
    bool operator==(const NameId& other) const { return _hash == other._hash; }
    bool Names(std::uint32_t hash) const { return _hash == hash; }

    /// Upper and lower case differ.
    static constexpr std::uint32_t Hash(std::string_view name)
    {
        std::uint32_t hash = 2166136261;
        for (const char letter : name)
            hash = (hash ^ std::uint8_t(letter)) * 16777619;
        return hash;
    }

private:
    const char* _name;
    std::uint32_t _hash;
};

} // namespace platform
