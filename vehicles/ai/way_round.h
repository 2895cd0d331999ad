#pragma once

#include "vehicles/ai/road_ahead.h"

namespace game
{

class DriverPatience;

/// How a driver gets past who stands in his way.
class WayRound
{
public:
    /// Metres to the left of his route at which he drives, or to the right, below 0; 0 on the route.
    float aside() const { return _aside; }
    /// After each look ahead. True when he now leaves his lane.
    bool Choose(const Body& car, const CarDriverWaypoints& route, const RoadAhead& road, const DriverSettings& settings,
                DriverPatience& patience);
    void GiveUp() { _aside = 0; }

private:
    float _aside = 0;
};

} // namespace game
