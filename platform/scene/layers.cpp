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
    for (const std::string& name : wanted)
        mask |= Mask({name});
    return mask;
}

bool Layers::Ignore(int a, int b) const
{
    return std::ranges::any_of(ignore, [&](const std::vector<std::string>& pair) {
        if (pair.size() != 2)
            return false;
        const int first = Number(pair[0]);
        const int second = Number(pair[1]);
        return (first == a && second == b) || (first == b && second == a);
    });
}

void Layers::WhenLoaded(Game&)
{
    for (int a = 0; a < 32; ++a)
    {
        _collisions[std::size_t(a)] = 0;
        for (int b = 0; b < 32; ++b)
            _collisions[std::size_t(a)] |= Ignore(a, b) ? 0 : int(1u << b);
    }
}

int Layers::rayMask() const { return ~Mask(passedByRays); }

REFLECT(Layers, Asset) { FIELDS(Layers, names, ignore, passedByRays) }

} // namespace platform
