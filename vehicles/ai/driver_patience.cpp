#include "vehicles/ai/driver_patience.h"

#include "platform/base/random.h"
#include "vehicles/ai/driver_manners.h"
#include "vehicles/ai/road_ahead.h"

#include <algorithm>
#include <utility>

namespace game
{

void DriverPatience::CountHeldUp(float deltaTime, bool stands, const RoadAhead& road, const DriverManners& manners,
                                 Random& random)
{
    if (!road.IsHeldUp || !stands)
        _heldUpTime = 0;
    else if (std::exchange(_heldUpTime, _heldUpTime + deltaTime) == 0)
        _insistsAfter = random.Float(manners.shortestPoliteness, manners.longestPoliteness);
    _insistTime = _heldUpTime > 0 && _heldUpTime > _insistsAfter ? manners.insistence : _insistTime - deltaTime;
}

void DriverPatience::CountBlocked(float deltaTime, Vector3 position, const RoadAhead& road,
                                  const DriverManners& manners)
{
    _standstill.Count(deltaTime, position);
    const bool standsBefore = road.Obstacle && _heldUpTime > 0;
    _obstacleTime = std::max(_obstacleTime + (standsBefore ? deltaTime : -deltaTime * manners.forgetting), 0.0f);
}

void DriverPatience::MakeRoom(const DriverManners& manners)
{
    _standstill.Shorten(manners.longestBlock - manners.pauseOfBackingUp);
}

} // namespace game
