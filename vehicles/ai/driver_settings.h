#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "vehicles/ai/driver_manners.h"

#include <string>
#include <vector>

namespace game
{

/// How somebody drives. Speeds are those that the vehicle shows, distances are in metres, times in seconds, angles in
/// degrees.
class DriverSettings : public Asset
{
    REFLECTED(DriverSettings)
public:
    /// Within it a waypoint counts as passed, and the end of the route as reached.
    float waypointSwitchDistance = 6;
    float reachRadius = 6;

    float maxSpeed = 80;
    // From a speed too low to the throttle, from one too high to its opposite, and from what lies aside to the steering.
    float accelerationSensitivity = 0.1f;
    float brakeSensitivity = 1;
    float steeringSensitivity = 3;

    // A driver's temperament: factors that he draws anew now and then.
    float minAccelPercent = 0.95f;
    float maxAccelPercent = 1.05f;
    float minBrakePercent = 0.98f;
    float maxBrakePercent = 1;
    float minMaxSpeedPercent = 0.98f;
    float maxMaxSpeedPercent = 1.02f;
    float minConstantSpeedDuration = 3;
    float maxConstantSpeedDuration = 7;

    /// How far ahead he looks for turns.
    float cautiousTurnDistance = 60;
    /// How far before the end of his route he begins to slow down.
    float cautiousStopDistance = 40;
    /// Turns of this sum take full caution, which leaves a share of the top speed.
    float cautiousMaxAngle = 60;
    float cautiousSpeedFactor = 0.1f;
    float cautiousAngularVelocityFactor = 20;

    /// On the roof for so long, the car is put back on its wheels.
    float overturnMaxTime = 3;
    /// Slower is stuck.
    float minStuckSpeed = 1;
    float maxStuckTime = 5;
    /// Of the first backing out; then the car is put right instead.
    float maxReverseTime = 1;
    int maxStuckReverseAttempts = 3;

    std::vector<std::string> checkObstaclesLayerMask;
    /// Seconds between two looks.
    float checkObstacleFrequency = 1;
    float checkObstacleRadius = 20;
    /// Past an obstacle right in front.
    float dodgeObstacleTime = 1;
    float dodgeObstacleMaxSteering = 0.8f;
    /// That he warns who stands in his way: each of them once, never a parked car.
    float useHornChance = 0.4f;

    /// Of those whom he brakes for; empty for nobody.
    std::vector<std::string> giveWayLayerMask;
    /// Waits at no crossing and for nobody who comes from a side: only who is in his way stops him.
    bool insists = false;
    /// Seconds for which he lets himself be held up before he looks for a way round.
    float patience = 20;
    /// Towards the others on the road.
    DriverManners* manners = nullptr;

    /// With this share of the car's health left, the driver gets out.
    float leaveCarHealthPercent = 0.1f;

    int obstacleMask() const { return _obstacleMask; }
    int giveWayMask() const { return _giveWayMask; }
    void WhenLoaded(Game& game) override;

private:
    int _obstacleMask = 0;
    int _giveWayMask = 0;
};

} // namespace game
