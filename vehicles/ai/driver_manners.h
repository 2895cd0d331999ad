#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

/// How drivers treat each other and people on foot. Distances are in metres, times in seconds, speeds
/// are those that the vehicle shows.
class DriverManners : public Asset
{
    REFLECTED(DriverManners)
public:
    // ---- How much room he keeps

    /// Behind a car: enough to steer past it.
    float roomAhead = 3.2f;
    /// Before people, whom he must not touch as he steers past.
    float roomBeforePeople = 4.2f;
    /// Before whoever comes towards him in his lane: he passes somebody, and must get back.
    float roomToReturn = 16;
    /// To each side of the car; less beside what stays where it is.
    float roomAside = 0.35f;
    float roomAsideParked = 0.1f;
    /// On it beside people who don't wait for him: they may stop or take a step.
    float roomForStep = 0.5f;
    /// On it before people who cross: the car's front gets there before its middle.
    float roomForWalkers = 1.2f;
    /// Beside whom he passes: more than lets him stop there.
    float roomToPass = 0.9f;

    // ---- How careful he is

    /// Before the line of a crossing he brakes so gently (m/s²): there is no hurry.
    float easyBraking = 4;
    /// For which he foresees where somebody goes.
    float foresight = 2.5f;
    /// Past people who wait for him nearer than this to the middle of his way, and how fast: they may change their minds.
    float passingRoom = 2;
    float passingSpeed = 10;
    /// Where somebody walks into the car: too slow to throw anybody down.
    float creepingSpeed = 4.7f;
    /// Beside his route, where others may come towards him.
    float detourSpeed = 16;

    // ---- How long he waits

    /// Behind somebody before he looks for a way round: the other one may just be about to drive on.
    float shortestStand = 3;
    /// Others pass before who stands there, and the driver backs up: so much of that time is forgotten in a second.
    float forgetting = 0.2f;
    /// Before he warns who stands in his way.
    float hornPause = 2;
    /// Held up for so long, he lets those who can drive pass the next crossing first.
    float claimTime = 3;
    /// Held up for so long, he gives way no longer: not all for as long, or those who meet would start together.
    float shortestPoliteness = 10;
    float longestPoliteness = 16;
    /// For which he then insists, or he would stop again after the first metre.
    float insistence = 4;
    /// Held up for so many times the patience of his settings, he backs out and dodges, whoever is there.
    float despair = 4;

    // ---- How he makes room

    /// Who has not got on for so long backs up, and if that did not help, again after the pause.
    float longestBlock = 30;
    float pauseOfBackingUp = 10;
    /// How long and how fast: people may step behind him.
    float backingUpTime = 2.5f;
    float backingSpeed = 5;
    /// For which he then lets the others go first: not all for as long.
    float shortestYield = 1;
    float longestYield = 6;
};

} // namespace game
