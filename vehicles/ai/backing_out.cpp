/*
 * Decides when a car reverses, for how long and with what steering, while the caller does the
 * driving. TryMakeRoom goes straight back and then yields for a random time; TryFree turns the
 * wheel fully. Both set the same _timeLeft, which GoOn counts down and StopIfBlocked cuts short.
 */
#include "vehicles/ai/backing_out.h"

#include "platform/game.h"
#include "platform/physics/physics.h"
#include "vehicles/ai/driver_patience.h"
#include "vehicles/ai/driver_settings.h"
#include "vehicles/ai/typical_car.h"
#include "vehicles/ai/way_round.h"

#include <algorithm>
#include <array>

namespace game
{

namespace
{

constexpr float FullSteering = 1;
/// Each further attempt takes so much longer (s).
constexpr float ExtraTime = 0.3f;

// The sphere touches the rear from behind and so reaches 3 m back. A collider without a body
// blocks anywhere in it, another body only within 1.5 m of the rear.
bool IsFreeBehind(const Body& car, int othersMask)
{
    constexpr float Radius = 1.5f;
    /// To a car (m).
    constexpr float Gap = 1.5f;
    const Object& own = car.object();
    const Vector3 rear = own.position() - own.forward() * TypicalCar::HalfLength;
    std::array<Collider*, 16> forms;
    const int count = own.game().physics().OverlapSphere(rear - own.forward() * Radius, Radius, othersMask, forms);
    return std::none_of(forms.begin(), forms.begin() + count, [&](const Collider* form) {
        return form->body() != &car && (!form->body() || Distance(form->ClosestPoint(rear), rear) < Gap);
    });
}

} // namespace

void BackingOut::TryMakeRoom(const Body& car, const RoadAhead::Blocker& obstacle, const DriverSettings& settings,
                             DriverPatience& patience, WayRound& wayRound)
{
    const DriverManners& manners = *settings.manners;
    const bool isLong = patience.blockedTime() > manners.longestBlock;
    // Who waits behind somebody leaves him room to back up in his turn.
    const bool needsRoom =
        obstacle.isInQueue ? obstacle.isTooClose && isLong : wayRound.aside() != 0 || obstacle.isTooClose || isLong;
    if (!needsRoom || patience.heldUpTime() <= 0 || patience.obstacleTime() < manners.shortestStand)
        return;
    // That way is blocked, too.
    wayRound.GiveUp();
    if (!IsFreeBehind(car, settings.giveWayMask()))
        return;
    patience.MakeRoom(manners);
    _timeLeft = manners.backingUpTime;
    _steering = 0;
    _yieldTime = car.object().game().random().Float(manners.shortestYield, manners.longestYield);
}

bool BackingOut::TryFree(float deltaTime, bool isStuck, const DriverSettings& settings)
{
    // Not cleared when an attempt begins: if the car still stands after reversing, the next
    // attempt follows at once.
    _stuckTime = isStuck ? _stuckTime + deltaTime : 0;
    if (_stuckTime < settings.maxStuckTime)
    {
        _attempts = 0;
        return true;
    }
    // The first attempt goes to -1, as _steering starts at 1; after TryMakeRoom has set 0 it goes
    // to 1.
    _steering = _steering > 0 ? -FullSteering : FullSteering;
    // With a maxReverseTime of 2 the attempts last 2, 2.3 and 2.6 s.
    _timeLeft = settings.maxReverseTime + float(_attempts) * ExtraTime;
    ++_attempts;
    // With 3 attempts allowed, the fourth call in a row clears everything and reports failure.
    if (_attempts <= settings.maxStuckReverseAttempts)
        return true;
    _timeLeft = 0;
    _attempts = 0;
    _stuckTime = 0;
    return false;
}

void BackingOut::StopIfBlocked(const Body& car, int othersMask)
{
    if (!IsFreeBehind(car, othersMask))
        _timeLeft = 0;
}

} // namespace game
