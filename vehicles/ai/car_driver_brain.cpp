#include "vehicles/ai/car_driver_brain.h"

#include "platform/cars/raycastcar.h"
#include "platform/game.h"

#include <algorithm>
#include <array>

namespace game
{

namespace
{

constexpr float StuckReverseAccel = 0.4f;
constexpr float StuckReversSteer = 1;
/// Each further backing out takes so much longer (s).
constexpr float StuckExtraTime = 0.3f;

/// He steers to where he is after so many seconds, or so many metres.
constexpr float SteeringTime = 0.8f;
constexpr float ShortestSight = 7;
/// He changes to the other side at once.
constexpr float SightBesideRoute = 3;

/// Cosine of the angle within which somebody is in the way.
constexpr float AheadDot = 0.8f;
/// Of the angle to the way within which he can steer past somebody.
constexpr float AlignedDot = 0.6f;
/// How much the closeness of an obstacle counts against lying in the middle of the way.
constexpr float ClosenessWeight = 0.7f;
constexpr std::size_t MostObstacles = 6;

/// Seconds between two looks at the others on the road.
constexpr float RoadPause = 0.15f;
/// Who is held up gives way for so many seconds: not all for as long, or those who meet would start together.
constexpr float ShortestPoliteness = 10;
constexpr float LongestPoliteness = 16;
constexpr float Insistence = 4;
/// Whom others have held up for so long lets those who can drive pass the next crossing first (s).
constexpr float ClaimTime = 3;
/// As the vehicle shows it.
constexpr float DetourSpeed = 16;
/// Who is so far to the left of his way is in the lane of others, and doesn't wait there for a crossing (m).
constexpr float OtherLane = 2.5f;
/// Who gets on by less has waited all the time (m).
constexpr float QueueStep = 12;
/// Who has stood for less may just be about to drive on (s).
constexpr float ShortestStand = 3;
/// Others pass before who stands there, and the driver backs up: so much of that time is forgotten in a second.
constexpr float Forgetting = 0.2f;
/// After so many seconds he warns them.
constexpr float HornPause = 2;
/// Who is held up for so many times his patience backs out and dodges, whoever is there.
constexpr float Despair = 4;
/// Who has not got on for so many seconds makes room, and if that did not help, again after so many.
constexpr float LongestBlock = 30;
constexpr float PauseOfBackingUp = 10;
constexpr float BackingUpTime = 2.5f;
/// As the vehicle shows it: people may step behind him.
constexpr float BackingSpeed = 5;
/// On busy zebras people and cars take turns of so many seconds, in the whole city at once. Who has got on since the last
/// one asks nobody to wait for him.
constexpr float TurnOfPeople = 12;
constexpr float TurnOfCars = 13;
/// Then he lets the others go first for so many seconds: not all for as long.
constexpr float ShortestYield = 1;
constexpr float LongestYield = 6;

} // namespace

// ---- In and out ---------------------------------------------------------------------------------------------

bool CarDriverBrain::EnterVehicle(const Handle<IEnterableVehicle>& car)
{
    const Handle<IVehicle> vehicle = car ? car->GetVehicleGo().Find<IVehicle>() : Handle<IVehicle>();
    if (!vehicle || !car->Enter(*this))
        return false;
    _vehicle = vehicle;
    _enterableVehicle = car;
    _carTransform = vehicle->GetTransform();
    _carRigidbody = vehicle->GetRigidBody();
    return true;
}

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
    LeftCar.Raise(*this);
}

Handle<IVehicleInput> CarDriverBrain::GetVehicleInput() const
{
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
    _aside = 0;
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
    WatchRoad(deltaTime);
    TryGoRound(deltaTime);
    SoundHorn(deltaTime);
    TryBackUp();

    const Vector3 position = _carTransform->position();
    const Vector3 shift = Cross(_waypointer.Direction(), Vector3::Up) * _aside;
    _waypointer.Update(position - shift);
    const float sight =
        _aside != 0 ? SightBesideRoute : std::max(ShortestSight, Length(_carRigidbody->velocity()) * SteeringTime);
    const Vector3 target = _carTransform->ToLocalPoint(_waypointer.PointAhead(position, sight) + shift);
    const float toEnd = _waypointer.IsLooped ? INFINITY : Distance(position, _waypointer.LastWaypoint());
    const bool isBackward = Dot(_carRigidbody->velocity(), _carTransform->forward()) < 0;
    const float speed = isBackward ? -_vehicle->GetSpeed() : _vehicle->GetSpeed();

    const float allowed = std::min(_road.SafeSpeed * KilometresPerHour, _aside != 0 ? DetourSpeed : INFINITY);
    const float wish = std::min(TargetSpeed(position, toEnd), allowed) - speed;
    const float gain =
        wish > 0 ? _settings->accelerationSensitivity * _accelPercent : _settings->brakeSensitivity * _brakePercent;
    _acceleration = Clamp(wish * gain, -1, 1);
    _steering = Clamp(Normalized(target).x * _settings->steeringSensitivity, -1, 1);
    _braking = false;
    if (Arrives(toEnd, target.z > 0, speed))
    {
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
    if (game.clock().time() < _nextSpeedChangeTime)
        return;
    Random& random = game.random();
    _nextSpeedChangeTime =
        game.clock().time() + random.Float(_settings->minConstantSpeedDuration, _settings->maxConstantSpeedDuration);
    _maxSpeedPercent = random.Float(_settings->minMaxSpeedPercent, _settings->maxMaxSpeedPercent);
    _accelPercent = random.Float(_settings->minAccelPercent, _settings->maxAccelPercent);
    _brakePercent = random.Float(_settings->minBrakePercent, _settings->maxBrakePercent);
}

float CarDriverBrain::TargetSpeed(Vector3 position, float toEnd) const
{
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
    if (_settings->giveWayMask() == 0)
    {
        _road = {};
        return;
    }
    const bool stands = _vehicle->GetSpeed() < _settings->minStuckSpeed;
    if (!_road.IsHeldUp || !stands)
        _heldUpTime = 0;
    else if (std::exchange(_heldUpTime, _heldUpTime + deltaTime) == 0)
        _insistsAfter = _carTransform->game().random().Float(ShortestPoliteness, LongestPoliteness);
    _insistTime = _heldUpTime > 0 && _heldUpTime > _insistsAfter ? Insistence : _insistTime - deltaTime;
    _roadTimer -= deltaTime;
    if (_roadTimer > 0)
        return;
    _roadTimer = RoadPause;
    const bool isCarsTurn = std::fmod(_carTransform->game().clock().time(), TurnOfPeople + TurnOfCars) > TurnOfPeople;
    const bool isFirst = !_road.Obstacle || !_road.Obstacle->isInQueue;
    _road = RoadAhead::Look(*_carRigidbody, _waypointer, _settings->giveWayMask(),
                            {.insists = _settings->insists || _insistTime > 0 || _aside > OtherLane,
                             .hunts = _settings->insists,
                             .claimsCrossing = _road.IsAtLine || _heldUpTime < ClaimTime,
                             .asksPeople = isCarsTurn && isFirst && _blockedTime > TurnOfPeople,
                             .aside = _aside});
}

void CarDriverBrain::TryGoRound(float deltaTime)
{
    const Vector3 position = _carTransform->position();
    // Moving up in a queue is no progress.
    if (Distance(position, _waitsAt) > QueueStep)
    {
        _waitsAt = position;
        _blockedTime = 0;
    }
    _blockedTime += deltaTime;
    const bool standsBefore = _road.Obstacle && _heldUpTime > 0;
    _obstacleTime = std::max(_obstacleTime + (standsBefore ? deltaTime : -deltaTime * Forgetting), 0.0f);
    if (!HasLookedAhead() || _reverseTimer > 0)
        return;
    if (_aside != 0 && RoadAhead::IsFreeToReturn(*_carRigidbody, _waypointer, _settings->giveWayMask()))
        _aside = 0;
    if (!_road.Obstacle)
        return;
    const RoadAhead::Blocker& obstacle = *_road.Obstacle;
    const std::optional<float> inLane =
        _settings->insists ? std::nullopt : RoadAhead::FindWayInLane(*_carRigidbody, obstacle, _aside);
    if (inLane)
    {
        _aside = *inLane;
        _obstacleTime = 0;
    }
    if (_aside != 0)
        return;
    if (!obstacle.isParked && (_obstacleTime < ShortestStand || _blockedTime < _settings->patience))
        return;
    if (_settings->insists)
        _aside = RoadAhead::WidthOfDetour(obstacle);
    else if (!obstacle.isAtCrossing && !obstacle.isTooClose &&
             Dot(_carTransform->forward(), obstacle.ahead) > AlignedDot)
        _aside =
            RoadAhead::FindWayRound(*_carRigidbody, obstacle, _settings->giveWayMask(), _blockedTime > LongestBlock)
                .value_or(0);
    if (_aside == 0)
        return;
    _heldUpTime = 0;
    _obstacleTime = 0;
    _roadTimer = 0;
}

void CarDriverBrain::SoundHorn(float deltaTime)
{
    const bool stands = _road.Obstacle && _heldUpTime > 0;
    const int blocker = stands ? _road.Obstacle->id : 0;
    _blockerTime = std::exchange(_blocker, blocker) == blocker ? _blockerTime + deltaTime : 0;
    // Who hunts has a siren, and who stands in a queue or at a crossing waits himself.
    if (!stands || _settings->insists || _blockerTime < HornPause)
        return;
    const RoadAhead::Blocker& obstacle = *_road.Obstacle;
    if (obstacle.isParked || obstacle.isInQueue || obstacle.isAtCrossing ||
        std::ranges::find(_warned, obstacle.id) != _warned.end())
        return;
    _warned[_nextWarned++ % _warned.size()] = obstacle.id;
    if (_carTransform->game().random().Float(0, 1) <= _settings->useHornChance)
        _input.OnActivateHorn();
}

void CarDriverBrain::TryBackUp()
{
    if (!HasLookedAhead() || !_road.Obstacle || _settings->insists || _reverseTimer > 0)
        return;
    const bool isClose = _road.Obstacle->isTooClose;
    const bool isLong = _blockedTime > LongestBlock;
    // Who waits behind somebody leaves him room to back up in his turn.
    const bool needsRoom = _road.Obstacle->isInQueue ? isClose && isLong : _aside != 0 || isClose || isLong;
    if (!needsRoom || _heldUpTime <= 0 || _obstacleTime < ShortestStand)
        return;
    // That way is blocked, too.
    _aside = 0;
    if (!RoadAhead::IsFreeBehind(*_carRigidbody, _settings->giveWayMask()))
        return;
    _blockedTime = std::min(_blockedTime, LongestBlock - PauseOfBackingUp);
    _reverseTimer = BackingUpTime;
    _reverseSteering = 0;
    _yieldTime = _carTransform->game().random().Float(ShortestYield, LongestYield);
}

bool CarDriverBrain::HasLookedAhead() const { return _roadTimer == RoadPause; }

bool CarDriverBrain::WaitsForOthers() const
{
    return _road.IsHeldUp && _heldUpTime < _settings->patience * (_settings->insists ? 1 : Despair);
}

void CarDriverBrain::StopForOthers(float deltaTime)
{
    if (_reverseTimer > 0)
        return;
    _yieldTime -= deltaTime;
    const bool mustStand = _yieldTime > 0 || _road.SafeSpeed * KilometresPerHour < _settings->minStuckSpeed;
    if (!mustStand || _vehicle->GetSpeed() > 2)
        return;
    _acceleration = 0;
    _braking = true;
}

// ---- Out of trouble -----------------------------------------------------------------------------------------

void CarDriverBrain::CheckOverturn(float deltaTime)
{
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
    if (WaitsForOthers() || _aside != 0 || seesNobody)
        return;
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
        if (!body || body == _carRigidbody.get())
            continue;
        const Vector3 way = body->object().position() - position;
        const Vector3 direction = Normalized(way);
        if (Dot(_carTransform->forward(), direction) < AheadDot)
            continue;
        const float itsCloseness = 1 - Clamp01(Length(way) / _settings->checkObstacleRadius);
        const float itsSide = Dot(_carTransform->right(), direction);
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
    _dodgeTimer = closeness * _settings->dodgeObstacleTime;
    const float most = Clamp01(1.5f - closeness) * _settings->dodgeObstacleMaxSteering;
    // A sharper turn that is under way stays.
    _dodgeSteering = side <= 0 ? std::max(_steering, most) : std::min(_steering, -most);
}

void CarDriverBrain::CheckStuck(float deltaTime)
{
    if (_reverseTimer > 0)
    {
        _reverseTimer -= deltaTime;
        const bool isFast = !_settings->insists && _vehicle->GetSpeed() > BackingSpeed;
        _acceleration = isFast ? 0 : -StuckReverseAccel;
        _steering = _reverseSteering;
        if (HasLookedAhead() && !_settings->insists &&
            !RoadAhead::IsFreeBehind(*_carRigidbody, _settings->giveWayMask()))
            _reverseTimer = 0;
        return;
    }
    _stuckTimer = _vehicle->GetSpeed() < _settings->minStuckSpeed && !WaitsForOthers() ? _stuckTimer + deltaTime : 0;
    if (_stuckTimer < _settings->maxStuckTime)
    {
        _reverseAttempts = 0;
        return;
    }
    _reverseSteering = _reverseSteering > 0 ? -StuckReversSteer : StuckReversSteer;
    _reverseTimer = _settings->maxReverseTime + float(_reverseAttempts) * StuckExtraTime;
    ++_reverseAttempts;
    if (_reverseAttempts <= _settings->maxStuckReverseAttempts)
        return;
    _reverseTimer = 0;
    _reverseAttempts = 0;
    _stuckTimer = 0;
    _input.OnResetVehicle();
}

} // namespace game
