#include "vehicles/ai/driver_settings.h"

#include "platform/game.h"
#include "platform/scene/layers.h"

namespace game
{

REFLECT(DriverSettings, Asset)
{
    FIELDS(DriverSettings, waypointSwitchDistance, reachRadius, maxSpeed, accelerationSensitivity, brakeSensitivity,
           steeringSensitivity, minAccelPercent, maxAccelPercent, minBrakePercent, maxBrakePercent, minMaxSpeedPercent,
           maxMaxSpeedPercent, minConstantSpeedDuration, maxConstantSpeedDuration, cautiousTurnDistance,
           cautiousStopDistance, cautiousMaxAngle, cautiousSpeedFactor, cautiousAngularVelocityFactor, overturnMaxTime,
           minStuckSpeed, maxStuckTime, maxReverseTime, maxStuckReverseAttempts, checkObstaclesLayerMask,
           checkObstacleFrequency, checkObstacleRadius, dodgeObstacleTime, dodgeObstacleMaxSteering, useHornChance,
           giveWayLayerMask, insists, patience, manners, leaveCarHealthPercent)
}

void DriverSettings::WhenLoaded(Game& game)
{
    _obstacleMask = game.layers().Mask(checkObstaclesLayerMask);
    _giveWayMask = game.layers().Mask(giveWayLayerMask);
}

} // namespace game
