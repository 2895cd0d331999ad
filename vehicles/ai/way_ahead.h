#pragma once

#include "core/names.h"
#include "platform/base/math.h"

#include <array>

namespace platform
{
class Object;
}

namespace game
{

class CarDriverWaypoints;

/// Places to which a car comes next, one behind the other. Beyond the end of its route they lead on straight ahead.
class WayAhead
{
public:
    struct Place
    {
        Vector3 position;
        Vector3 direction;
        /// Metres to there.
        float way = 0;
    };
    /// Between two places (m), and to the last one at most.
    static constexpr float Step = 1.5f;
    static constexpr float Longest = 36;

    /// `aside`: metres to the left of the route, to where the car soon gets from where it is.
    WayAhead(const Object& car, const CarDriverWaypoints& route, float length, float aside);

    const Place* begin() const { return _places.data(); }
    const Place* end() const { return _places.data() + _count; }
    std::size_t size() const { return _count; }
    const Place& operator[](std::size_t i) const { return _places[i]; }

    /// Where the car would be on its route.
    static Vector3 OnRoute(const Object& car, const CarDriverWaypoints& route);

private:
    std::array<Place, std::size_t(Longest / Step)> _places;
    std::size_t _count = 0;
};

} // namespace game
