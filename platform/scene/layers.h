#pragma once

#include "platform/data/assets.h"

#include <array>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace platform
{

/// The layers of the project: up to 32 names, and which of them ignore each other.
class Layers : public Asset
{
    REFLECTED(Layers)
public:
    /// In the order of their numbers.
    std::vector<std::string> names{"Default"};
    /// Pairs of names that do not collide.
    std::vector<std::vector<std::string>> ignore;
    /// Seen by no ray that names no mask.
    std::vector<std::string> passedByRays;

    /// -1 for a name without a layer.
    int Number(std::string_view name) const;
    /// One bit for each layer; an unknown name adds none.
    int Mask(std::initializer_list<std::string_view> names) const;
    int Mask(const std::vector<std::string>& names) const;
    /// Every layer that collides with this one.
    int CollisionMask(int layer) const { return _collisions[std::size_t(layer)]; }
    void WhenLoaded(Game& game) override;
    /// What a ray without a mask sees.
    int rayMask() const;

private:
    std::array<int, 32> _collisions = [] {
        std::array<int, 32> all;
        all.fill(-1);
        return all;
    }();
};

} // namespace platform
