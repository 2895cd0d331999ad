#include "vehicles/ai/driver_patience.h"

#include "platform/game.h"
#include "vehicles/ai/driver_manners.h"
#include "vehicles/ai/road_ahead.h"

#include <algorithm>
#include <utility>

namespace game
{

void DriverPatience::Count(float deltaTime, const Object& car, bool stands, const RoadAhead& road,
                           const DriverManners& manners)
{
    if (!road.IsHeldUp || !stands)
        _heldUpTime = 0;
    else if (std::exchange(_heldUpTime, _heldUpTime + deltaTime) == 0)
        _insistsAfter = car.game().random().Float(manners.shortestPoliteness, manners.longestPoliteness);
    _insistTime = _heldUpTime > 0 && _heldUpTime > _insistsAfter ? manners.insistence : _insistTime - deltaTime;

    const bool standsBefore = road.Obstacle && _heldUpTime > 0;
    _obstacleTime = std::max(_obstacleTime + (standsBefore ? deltaTime : -deltaTime * manners.forgetting), 0.0f);

    /// Who gets on by less has only moved up in a queue (m).
    constexpr float QueueStep = 12;
    if (Distance(car.position(), _waitsAt) > QueueStep)
    {
        _waitsAt = car.position();
        _blockedTime = 0;
    }
    _blockedTime += deltaTime;
}

void DriverPatience::MakeRoom(const DriverManners& manners)
{
    _blockedTime = std::min(_blockedTime, manners.longestBlock - manners.pauseOfBackingUp);
}

} // namespace game
