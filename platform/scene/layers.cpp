/*
 * Turns layer names into numbers and bit masks, and at loading clears the collision bits of pairs
 * that ignore each other.
 */
#include "platform/scene/layers.h"

#include <algorithm>

namespace platform
{

int Layers::Number(std::string_view name) const
{
    const auto found = std::ranges::find(names, name);
    return found != names.end() ? int(found - names.begin()) : -1;
}

int Layers::Mask(std::initializer_list<std::string_view> wanted) const
{
    unsigned mask = 0;
    for (const std::string_view name : wanted)
    {
        if (const int number = Number(name); number >= 0)
            mask |= 1u << number;
    }
    return int(mask);
}

int Layers::Mask(const std::vector<std::string>& wanted) const
{
    int mask = 0;
    // A braced list prefers the initializer_list overload, so this does not call itself.
    for (const std::string& name : wanted)
        mask |= Mask({name});
    return mask;
}

void Layers::WhenLoaded(Game&)
{
    for (const std::vector<std::string>& pair : ignore)
    {
        const int a = pair.size() == 2 ? Number(pair[0]) : -1;
        const int b = pair.size() == 2 ? Number(pair[1]) : -1;
        if (a < 0 || b < 0)
            continue;
        // Cleared both ways to keep the relation symmetric: for layers 1 and 3, the mask of 1
        // loses 8 and that of 3 loses 2.
        _collisions[std::size_t(a)] &= ~int(1u << b);
        _collisions[std::size_t(b)] &= ~int(1u << a);
    }
}

int Layers::rayMask() const { return ~Mask(passedByRays); }

REFLECT(Layers, Asset) { FIELDS(Layers, names, ignore, passedByRays) }

} // namespace platform
