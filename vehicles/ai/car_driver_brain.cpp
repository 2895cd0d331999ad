/*
 * Drives a car along waypoints by working out steering, throttle and brake anew each frame. Update
 * first takes in the others on the road and picks a way past them or backwards, then steers to a
 * point ahead and aims for a speed. The checks after that may override the result in the order of
 * their calls, so backing out, which comes last, wins. Only then do the values reach the input. No
 * route is followed until both EnterVehicle and SetWaypoints have been called.
 */
#include "vehicles/ai/car_driver_brain.h"

#include "platform/cars/raycastcar.h"
#include "platform/game.h"

#include <algorithm>
#include <array>

namespace game
{

namespace
{

/// Of the throttle, backwards.
constexpr float StuckReverseAccel = 0.4f;

/// He steers to where he is after so many seconds, or so many metres.
constexpr float SteeringTime = 0.8f;
// The 0.8 s of sight are shorter than this below 8.75 m/s; at 20 m/s he looks 16 m ahead.
constexpr float ShortestSight = 7;
/// He changes to the other side at once.
constexpr float SightBesideRoute = 3;

/// Cosine of the angle within which somebody is in the way.
constexpr float AheadDot = 0.8f;
/// How much the closeness of an obstacle counts against lying in the middle of the way.
constexpr float ClosenessWeight = 0.7f;
// Counts colliders, so a car made of several can take several places.
constexpr std::size_t MostObstacles = 6;

/// Seconds between two looks at the others on the road.
constexpr float RoadPause = 0.15f;
/// Who is so far to the left of his way is in the lane of others, and doesn't wait there for a crossing (m).
constexpr float OtherLane = 2.5f;
/// On busy zebras people and cars take turns of so many seconds, in the whole city at once. Who has got on since the last
/// one asks nobody to wait for him.
constexpr float TurnOfPeople = 12;
// One round lasts 25 s, and the cars have its last 13.
constexpr float TurnOfCars = 13;

} // namespace

// ---- In and out ---------------------------------------------------------------------------------------------

bool CarDriverBrain::EnterVehicle(const Handle<IEnterableVehicle>& car)
{
    const Handle<IVehicle> vehicle = car ? car->GetVehicleGo().Find<IVehicle>() : Handle<IVehicle>();
    // The vehicle is checked before Enter is called, so that he doesn't get into something he
    // can't drive. A refusal returns before the handles below are set.
    if (!vehicle || !car->Enter(*this))
        return false;
    _vehicle = vehicle;
    _enterableVehicle = car;
    _carTransform = vehicle->GetTransform();
    _carRigidbody = vehicle->GetRigidBody();
    return true;
}

// Clears nothing itself; that is left to OnExitVehicle.
void CarDriverBrain::ExitVehicle()
{
    if (_vehicle && _enterableVehicle)
        _enterableVehicle->Exit();
}

void CarDriverBrain::OnExitVehicle()
{
    _vehicle = {};
    _carTransform = {};
    _carRigidbody = {};
    // Raised last, so that a listener finds him without a car and can put him into another that
    // isn't cleared afterwards.
    LeftCar.Raise(*this);
}

Handle<IVehicleInput> CarDriverBrain::GetVehicleInput() const
{
    // The input is a member of the brain, so the handle is given the input's own life to go by.
    return Handle<IVehicleInput>(const_cast<AIVehicleInput*>(&_input), _input.life());
}

void CarDriverBrain::ActivateSiren()
{
    if (_vehicle)
        _input.OnActivateSiren();
}

void CarDriverBrain::DeactivateSiren()
{
    if (_vehicle)
        _input.OnDeactivateSiren();
}

// ---- On the way ---------------------------------------------------------------------------------------------

void CarDriverBrain::SetWaypoints(std::vector<Vector3> waypoints, bool looped, bool brakeOnReach)
{
    _waypointer.SetWaypoints(std::move(waypoints), looped);
    _waypointer.SetSwitchingDistance(_settings->waypointSwitchDistance);
    _move = true;
    _brakeOnReach = brakeOnReach;
    // A way round belongs to the old route and would shift the new one.
    _wayRound.GiveUp();
}

void CarDriverBrain::Update(float deltaTime)
{
    if (!_vehicle || !_carTransform || !_carRigidbody)
        return;
    if (!_move)
    {
        _input.SetBraking(_vehicle->GetSpeed() > 1);
        _input.SetAcceleration(0);
        return;
    }
    if (!_waypointer.HasWaypoints())
    {
        _move = false;
        return;
    }
    ChangeTemperament();
    // The order matters: WatchRoad sets _road and _hasLookedAhead, which DealWithObstacle reads,
    // and an aside chosen there already counts for the steering below.
    WatchRoad(deltaTime);
    DealWithObstacle();
    SoundHorn(deltaTime);

    const Vector3 position = _carTransform->position();
    const float aside = _wayRound.aside();
    // Positive is to the left: along (0, 0, 1) an aside of 3 gives a shift of (-3, 0, 0).
    const Vector3 shift = Cross(_waypointer.Direction(), Vector3::Up) * aside;
    // Without the shift, as if he drove on the route itself. Otherwise a waypoint that he passes
    // at a distance might not count as reached.
    _waypointer.Update(position - shift);
    const float sight =
        aside != 0 ? SightBesideRoute : std::max(ShortestSight, Length(_carRigidbody->velocity()) * SteeringTime);
    const Vector3 target = _carTransform->ToLocalPoint(_waypointer.PointAhead(position, sight) + shift);
    // Infinite on a loop, so that he neither slows down for an end nor arrives.
    const float toEnd = _waypointer.IsLooped ? INFINITY : Distance(position, _waypointer.LastWaypoint());
    const bool isBackward = Dot(_carRigidbody->velocity(), _carTransform->forward()) < 0;
    // Negative while rolling backwards, which makes the wish for throttle larger.
    const float speed = isBackward ? -_vehicle->GetSpeed() : _vehicle->GetSpeed();

    const float allowed =
        std::min(_road.SafeSpeed * KilometresPerHour, aside != 0 ? _settings->manners->detourSpeed : INFINITY);
    // With 50 aimed for, 30 allowed and a speed of 40 the wish is -10, and a brake gain of 0.05
    // makes that -0.5. At a speed of 20 it is +10 and takes the gain for accelerating.
    const float wish = std::min(TargetSpeed(position, toEnd), allowed) - speed;
    const float gain =
        wish > 0 ? _settings->accelerationSensitivity * _accelPercent : _settings->brakeSensitivity * _brakePercent;
    _acceleration = Clamp(wish * gain, -1, 1);
    // The sine of the angle to the target: 3 m to the right and 4 m ahead give 0.6 before the
    // sensitivity.
    _steering = Clamp(Normalized(target).x * _settings->steeringSensitivity, -1, 1);
    _braking = false;
    if (Arrives(toEnd, target.z > 0, speed))
    {
        // A listener may destroy this brain or take him out of the car. The copy on the stack can
        // still be asked then, and it is asked before any member is touched.
        const Life life = _life;
        ReachedDestination.Raise(*this);
        if (!life.alive() || !_vehicle || !_carTransform || !_carRigidbody)
            return;
    }

    StopForOthers(deltaTime);
    CheckOverturn(deltaTime);
    CheckObstacles(deltaTime);
    CheckStuck(deltaTime);
    _input.SetSteering(_steering);
    _input.SetAcceleration(_acceleration);
    _input.SetBraking(_braking);
}

void CarDriverBrain::ChangeTemperament()
{
    Game& game = _carTransform->game();
    // The three shares stay until the drawn time is up, so he keeps one manner for a while.
    // TargetSpeed and the gain in Update use them.
    if (game.clock().time() < _nextSpeedChangeTime)
        return;
    Random& random = game.random();
    _nextSpeedChangeTime =
        game.clock().time() + random.Float(_settings->minConstantSpeedDuration, _settings->maxConstantSpeedDuration);
    _maxSpeedPercent = random.Float(_settings->minMaxSpeedPercent, _settings->maxMaxSpeedPercent);
    _accelPercent = random.Float(_settings->minAccelPercent, _settings->maxAccelPercent);
    _brakePercent = random.Float(_settings->minBrakePercent, _settings->maxBrakePercent);
}

// The strongest of three reasons to slow down counts: the present spin, a turn ahead and the end
// of the route. A turn of half the greatest angle at half the distance gives a caution of 0.25;
// with a top speed of 60, a share of 1 and a cautious factor of 0.5 the target is 60 * 0.875 =
// 52.5.
float CarDriverBrain::TargetSpeed(Vector3 position, float toEnd) const
{
    // A zero in the settings switches a reason off instead of dividing by it. An infinite distance
    // gives a nearness of 0.
    const auto share = [](float part, float whole) { return whole == 0 ? 0 : Clamp01(part / whole); };
    const auto nearness = [](float distance, float reach) { return reach == 0 ? 0 : Clamp01(1 - distance / reach); };
    const TurnPrediction prediction = _waypointer.GetTurnPrediction(
        position, _carTransform->forward(), _settings->cautiousTurnDistance, _settings->cautiousMaxAngle);
    const float yaw = share(Length(_carRigidbody->angularVelocity()) * _settings->cautiousAngularVelocityFactor,
                            _settings->cautiousMaxAngle);
    const float turn = share(prediction.Angle, _settings->cautiousMaxAngle) *
                       nearness(prediction.Distance, _settings->cautiousTurnDistance);
    const float caution = std::max({yaw, turn, nearness(toEnd, _settings->cautiousStopDistance)});
    return _settings->maxSpeed * _maxSpeedPercent * Lerp(1, _settings->cautiousSpeedFactor, caution);
}

// With _brakeOnReach he has arrived only once his speed is down to 1; until then this brakes each
// frame and returns false. Without it he arrives at any speed as soon as he is within the radius.
bool CarDriverBrain::Arrives(float toEnd, bool isAhead, float speed)
{
    if (toEnd > _settings->reachRadius)
        return false;
    if (_brakeOnReach)
    {
        _braking = isAhead && speed > 1;
        _move = speed > 1;
    }
    else
    {
        _move = false;
    }
    return !_move;
}

// ---- Others on the road ------------------------------------------------------------------------------------

void CarDriverBrain::WatchRoad(float deltaTime)
{
    // With nobody to give way to, what was seen earlier is dropped, lest an old obstacle go on
    // holding him up.
    if (_settings->giveWayMask() == 0)
    {
        _hasLookedAhead = false;
        _road = {};
        return;
    }
    const DriverManners& manners = *_settings->manners;
    Game& game = _carTransform->game();
    const bool stands = _vehicle->GetSpeed() < _settings->minStuckSpeed;
    // Goes by the last look, before a new one replaces it; CountBlocked below already gets the new
    // one.
    _patience.CountHeldUp(deltaTime, stands, _road, manners, game.random());
    _roadTimer -= deltaTime;
    _hasLookedAhead = _roadTimer <= 0;
    if (_hasLookedAhead)
    {
        _roadTimer = RoadPause;
        // At 30 s on the clock the remainder is 5, the people's turn; at 40 s it is 15, the cars'
        // turn.
        const bool isCarsTurn = std::fmod(game.clock().time(), TurnOfPeople + TurnOfCars) > TurnOfPeople;
        const bool isFirst = !_road.Obstacle || !_road.Obstacle->isInQueue;
        const float aside = _wayRound.aside();
        // The _road among the arguments is still the previous look, so who was at the line then
        // keeps his claim.
        _road = RoadAhead::Look(*_carRigidbody, _waypointer, *_settings,
                                {.insists = _settings->insists || _patience.insists() || aside > OtherLane,
                                 .claimsCrossing = _road.IsAtLine || _patience.heldUpTime() < manners.claimTime,
                                 .asksPeople = isCarsTurn && isFirst && _patience.blockedTime() > TurnOfPeople,
                                 .aside = aside});
    }
    _patience.CountBlocked(deltaTime, _carTransform->position(), _road, manners);
}

void CarDriverBrain::DealWithObstacle()
{
    // Acts once for each look, not each frame on the same one, and leaves a retreat under way
    // alone.
    if (!_hasLookedAhead || _backingOut.isUnderWay())
        return;
    // When Choose returns true, the zeroed timer brings the next look in the following frame,
    // without the usual pause.
    if (_wayRound.Choose(*_carRigidbody, _waypointer, _road, *_settings, _patience))
        _roadTimer = 0;
    else if (_road.Obstacle && !_settings->insists)
        _backingOut.TryMakeRoom(*_carRigidbody, *_road.Obstacle, *_settings, _patience, _wayRound);
}

void CarDriverBrain::SoundHorn(float deltaTime)
{
    const bool stands = _road.Obstacle && _patience.heldUpTime() > 0;
    const int blocker = stands ? _road.Obstacle->id : 0;
    // Grows only while the same one blocks him, and starts again at 0 with another.
    _blockerTime = std::exchange(_blocker, blocker) == blocker ? _blockerTime + deltaTime : 0;
    // Who hunts has a siren, and who stands in a queue or at a crossing waits himself.
    if (!stands || _settings->insists || _blockerTime < _settings->manners->hornPause)
        return;
    const RoadAhead::Blocker& obstacle = *_road.Obstacle;
    if (obstacle.isParked || obstacle.isInQueue || obstacle.isAtCrossing ||
        std::ranges::find(_warned, obstacle.id) != _warned.end())
        return;
    // Works as a ring in which the newest replaces the oldest. The obstacle is noted before the
    // chance is drawn, so there is one draw for it and not one each frame.
    _warned[_nextWarned++ % _warned.size()] = obstacle.id;
    if (_carTransform->game().random().Float(0, 1) <= _settings->useHornChance)
        _input.OnActivateHorn();
}

// Once this turns false, CheckStuck may take his standing for being stuck. With a patience of 10 s
// and a despair of 3 that is after 30 s, or after 10 s for one who insists.
bool CarDriverBrain::WaitsForOthers() const
{
    const float despair = _settings->insists ? 1 : _settings->manners->despair;
    return _road.IsHeldUp && _patience.heldUpTime() < _settings->patience * despair;
}

void CarDriverBrain::StopForOthers(float deltaTime)
{
    if (_backingOut.isUnderWay())
        return;
    // LetsOthersGo also counts the yielding time down, so it must stay in front of the || to run
    // each time.
    const bool mustStand =
        _backingOut.LetsOthersGo(deltaTime) || _road.SafeSpeed * KilometresPerHour < _settings->minStuckSpeed;
    // Above a speed of 2 the acceleration from Update stays in force; the brake only holds a car
    // that is slow already.
    if (!mustStand || _vehicle->GetSpeed() > 2)
        return;
    _acceleration = 0;
    _braking = true;
}

// ---- Out of trouble -----------------------------------------------------------------------------------------

void CarDriverBrain::CheckOverturn(float deltaTime)
{
    // Below 0 the car is tilted by more than 90 degrees. A single frame above that starts the
    // count again.
    _overturnTimer = _carTransform->up().y < 0 ? _overturnTimer + deltaTime : 0;
    if (_overturnTimer < _settings->overturnMaxTime)
        return;
    _overturnTimer = 0;
    _input.OnResetVehicle();
}

void CarDriverBrain::CheckObstacles(float deltaTime)
{
    // He waits behind them or has a way past them; who looks out for them all and sees none need not swerve.
    const bool seesNobody = !_road.IsHeldUp && (_settings->obstacleMask() & ~_settings->giveWayMask()) == 0;
    if (WaitsForOthers() || _wayRound.aside() != 0 || seesNobody)
        return;
    // A dodge keeps its steering until its time is up, and no new look is taken meanwhile.
    if (_dodgeTimer > 0)
    {
        _dodgeTimer -= deltaTime;
        _steering = _dodgeSteering;
        return;
    }
    _obstacleCheckTimer += deltaTime;
    if (_obstacleCheckTimer < _settings->checkObstacleFrequency)
        return;
    _obstacleCheckTimer = 0;
    Dodge(_carTransform->position());
}

void CarDriverBrain::Dodge(Vector3 position)
{
    Game& game = _carTransform->game();
    std::array<Collider*, MostObstacles> obstacles;
    const int count =
        game.physics().OverlapSphere(position, _settings->checkObstacleRadius, _settings->obstacleMask(), obstacles);
    float best = 0;
    float closeness = 0;
    float side = 0;
    for (int i = 0; i < count; ++i)
    {
        const Body* const body = obstacles[std::size_t(i)]->body();
        // Colliders without a body are not dodged here, nor is his own car.
        if (!body || body == _carRigidbody.get())
            continue;
        const Vector3 way = body->object().position() - position;
        const Vector3 direction = Normalized(way);
        if (Dot(_carTransform->forward(), direction) < AheadDot)
            continue;
        const float itsCloseness = 1 - Clamp01(Length(way) / _settings->checkObstacleRadius);
        const float itsSide = Dot(_carTransform->right(), direction);
        // Dead ahead at half the radius scores 0.35 + 1 = 1.35, which beats a closer one with 0.8
        // and a side of 0.5, at 0.56 + 0.5 = 1.06.
        const float score = ClosenessWeight * itsCloseness + (1 - std::fabs(itsSide));
        if (score < best)
            continue;
        best = score;
        closeness = itsCloseness;
        side = itsSide;
    }
    // Whoever lies ahead scores above 0.
    if (best <= 0)
        return;
    // The closer the obstacle, the longer the dodge but the gentler its steering: a closeness of
    // 0.9 allows 0.6 of the maximum, one of 0.5 or less all of it. What lies exactly ahead, with a
    // side of 0, is passed on the right.
    _dodgeTimer = closeness * _settings->dodgeObstacleTime;
    const float most = Clamp01(1.5f - closeness) * _settings->dodgeObstacleMaxSteering;
    // A sharper turn that is under way stays.
    _dodgeSteering = side <= 0 ? std::max(_steering, most) : std::min(_steering, -most);
}

void CarDriverBrain::CheckStuck(float deltaTime)
{
    if (!_backingOut.isUnderWay())
    {
        // Standing behind others is not being stuck as long as his patience lasts.
        const bool isStuck = _vehicle->GetSpeed() < _settings->minStuckSpeed && !WaitsForOthers();
        // An attempt that starts here takes over the controls from the next frame on; a failed
        // series has the vehicle reset instead.
        if (!_backingOut.TryFree(deltaTime, isStuck, *_settings))
            _input.OnResetVehicle();
        return;
    }
    // Above the backing speed he lets the car roll without throttle; one who insists has no such
    // limit.
    const bool isFast = !_settings->insists && _vehicle->GetSpeed() > _settings->manners->backingSpeed;
    _acceleration = isFast ? 0 : -StuckReverseAccel;
    _steering = _backingOut.steering();
    _backingOut.GoOn(deltaTime);
    // The space behind is checked only in frames with a new look at the road, which spares a
    // physics query in the others.
    if (_hasLookedAhead && !_settings->insists)
        _backingOut.StopIfBlocked(*_carRigidbody, _settings->giveWayMask());
}

} // namespace game
