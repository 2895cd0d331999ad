#include "vehicles/ai/driver_manners.h"

namespace game
{

REFLECT(DriverManners, Asset)
{
    FIELDS(DriverManners, roomAhead, roomBeforePeople, roomToReturn, roomAside, roomAsideParked, roomForStep,
           roomForWalkers, roomToPass, easyBraking, foresight, passingRoom, passingSpeed, creepingSpeed, detourSpeed,
           shortestStand, forgetting, hornPause, claimTime, shortestPoliteness, longestPoliteness, insistence, despair,
           longestBlock, pauseOfBackingUp, backingUpTime, backingSpeed, shortestYield, longestYield)
}

} // namespace game
