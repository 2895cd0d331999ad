/*
 * Drives one person: a quarter-second thought picks what he does, and each frame carries it out
 * and shows it. Think ranks flight over fight, then following, waiting and wandering, and its
 * branches steer the agent through GoTo and StandStill. Blows run apart from that in Strike, which
 * tests the target and the obstruction that Fight left behind. Damage can change the next decision
 * by setting a danger or a target. WhenCreated must link the components before Reset fills the
 * state from the settings, and a dead person stays idle until Reset.
 */
#include "platform/people/npc.h"

#include "platform/effects/feedback.h"
#include "platform/game.h"
#include "platform/people/ragdoll.h"
#include "platform/scene/layers.h"
#include "platform/sound/audio.h"
#include "platform/ways/navmesh.h"

#include <algorithm>

namespace platform
{

namespace
{

/// Parameters of every controller for people.
const AnimationId Speed("Speed");
const AnimationId IdlePose("IdlePose");
const AnimationId Emote("Emote");
// Holds the number of the running attack counted from 1; 0 means no attack.
const AnimationId Attack("Attack");

/// Seconds between two thoughts of one person; all of them take turns.
constexpr float ThoughtPause = 0.25f;
/// Seconds for which an enemy must stay near before a cautious one attacks.
constexpr float Patience = 3;
/// Who flees runs for so many seconds, or until he is so many metres away.
constexpr float FlightTime = 15;
constexpr float FlightDistance = 50;
/// How far he looks for his next place.
constexpr float FlightStep = 15;
/// A companion stays this close and runs from twice as far on.
constexpr float CompanionDistance = 2.5f;
/// At least, so that nobody who runs gets rid of him (m/s).
constexpr float CompanionRunSpeed = 7;
/// So near to a waypoint he goes on to the next without slowing down.
constexpr float WaypointReach = 0.7f;
/// Who stands still walks home from here on.
constexpr float HomeDistance = 2;
/// A blow also meets who has just stepped back.
constexpr float ReachTolerance = 0.5f;
/// Degrees a second.
constexpr float TurnSpeed = 240;
/// Degrees that a head turns at most, and how much of the way it goes.
constexpr float HeadTurn = 70;
constexpr float HeadShare = 0.8f;
constexpr Vector3 EyeHeight{0, 1.5f, 0};

/// A place to walk to; none in a scene without ways.
std::optional<Vector3> GroundNear(Vector3 place, float distance)
{
    // An empty result also comes back when no way lies within the distance, so callers treat both
    // cases alike.
    return NavMeshes::Instance ? NavMeshes::Instance->Nearest(place, distance) : std::nullopt;
}

/// People stand on their place, other targets are in the middle of theirs.
Vector3 EyesOf(const Object& object)
{
    // For other targets this gives 1.5 - 0.9 = 0.6 m above their position.
    return object.position() + (object.Has<Npc>() ? EyeHeight : EyeHeight - Vector3{0, 0.9f, 0});
}

} // namespace

// ---- Parts of the body --------------------------------------------------------------------------------------

void DamageArea::Damage(int amount, std::optional<TargetType> attackerType, const Handle<Object>& attacker,
                        int ragdollForce, bool critical)
{
    // A body part is linked to its person in WhenCreated; without that link a hit has no effect.
    if (_npc)
        _npc->Damage(amount, attackerType, attacker, ragdollForce, critical);
}

void DamageArea::CreateHitEffect(Vector3 point)
{
    if (_npc)
        _npc->CreateHitEffect(point, object());
}

// ---- Life ---------------------------------------------------------------------------------------------------

void Npc::WhenCreated()
{
    _animator = object().Find<Animator>();
    _agent = object().Find<NavAgent>();
    _ragdoll = object().FindUp<Ragdoll>();
    _people = People::Of(game());
    _head = _animator ? _animator->Bone(HumanBone::Head) : Handle<Object>();
    if (const Handle<IAnimatorControllerExtension> extension = object().Find<IAnimatorControllerExtension>())
        _animator->controller = extension->GetAnimatorController();
    // A ragdoll is optional. With one, every muscle becomes a damage area that passes its hits on
    // to this person, including muscles that are inactive at this moment.
    if (_ragdoll)
    {
        for (const Handle<Muscle>& muscle : _ragdoll->object().FindAllDown<Muscle>(Inactive::Included))
        {
            muscle->object().Add<DamageArea>()._npc = this;
            muscle->object().Gather(_bodyParts, Inactive::Included);
        }
    }
    // Each begins at another moment, so that they take turns.
    _nextThought = game().clock().time() + _people->random().Float(0, ThoughtPause);
    // Comes last because it sets up the agent found above.
    Reset();
}

void Npc::WhenStarted() { _initialised = true; }

void Npc::WhenEnabled() { OnEnabled.Raise(); }

// Takes health, pushes the body, raises the events and then decides on an answer. The state is
// complete before the events, so a listener already sees the new health and whether he is dead.
// With 30 health, a blow of 50 leaves 0, not -20.
void Npc::Damage(int amount, std::optional<TargetType> attackerType, const Handle<Object>& attacker, int ragdollForce,
                 bool)
{
    // Keeps OnDied to one call per life, since Reset alone makes him alive again.
    if (_dead)
        return;
    // Kept so that Kill can name the last attacker.
    _lastAttacker = attacker;
    _health = std::max(_health - amount, 0);
    _dead = _health == 0;
    if (ragdollForce > 0 && _ragdoll && attacker)
    {
        if (const Handle<Muscle> chest = _ragdoll->MuscleOf(HumanBone::Chest))
        {
            const Vector3 point = chest->object().position();
            // The push is level and leads away from the attacker; a difference in height does not
            // lift the body.
            chest->Hit(1, Normalized(Flat(point - attacker->position())) * float(ragdollForce), point);
        }
    }
    if (_dead)
    {
        StandStill();
        // Once ignored, he counts as beaten in IsBeaten, so others drop him as a target.
        _people->Ignore(object());
    }
    OnDamaged.Raise();
    if (_dead)
        return OnDied.Raise();
    // Harm without an attacker, or done by himself, costs health but gives nobody to flee from or
    // to fight.
    if (!attacker || attacker == Handle<Object>(object()))
        return;
    // Who walks beside the player is touched by him now and then, and trusts him.
    if (_mind.behaviour == NpcBehaviour::Companion && attackerType == TargetType::Player)
        return;
    // A coward runs from real harm only, while others answer even a blow of 0. Whoever already has
    // a target keeps it, and an attacker without a type is not fought.
    if (_mind.confidence == NpcConfidence::Coward)
    {
        if (amount > 0)
            FleeFrom(attacker);
    }
    else if (!_target && attackerType)
        OverrideTarget(attacker);
}

// Takes exactly the health that is left, so death runs through Damage with its events; for a dead
// person it does nothing.
void Npc::Kill() { Damage(_health, std::nullopt, _lastAttacker); }

void Npc::CreateHitEffect(Vector3 point, Object& attachedTo)
{
    if (hitEffect)
        _people->PlayEffect(hitEffect, point, attachedTo);
}

// ---- Mind ---------------------------------------------------------------------------------------------------

void Npc::OverrideTarget(const Handle<Object>& target)
{
    // Think puts flight before fight, so an old danger would keep him from the new target.
    _danger = {};
    // Makes the time since the last sighting infinite, so Fight first computes a velocity of 0
    // instead of a leap from the former target's place.
    if (_target != target)
        _targetSeenAt = -INFINITY;
    _target = target;
}

void Npc::ClearTarget()
{
    _target = {};
    _obstruction = {};
    // A blow that has begun but not landed yet is dropped with its target.
    _blow = {};
}

void Npc::ReturnToDefaultState()
{
    ClearTarget();
    _danger = {};
    _isSent = false;
    _mind.movementState = MovementState::Walk;
}

// Starts a flight or prolongs a running one. Each call sets the end to 15 s from now, but OnFlee
// is raised only when no danger was set before. The change to coward outlasts the flight:
// ReturnToDefaultState leaves it, and Reset takes it back from the settings.
void Npc::FleeFrom(const Handle<Object>& danger)
{
    const bool begins = !_danger;
    ClearTarget();
    _mind.confidence = NpcConfidence::Coward;
    _danger = danger;
    _fleesUntil = game().clock().time() + FlightTime;
    // Lets him think in the next frame instead of up to a quarter of a second later.
    _nextThought = 0;
    // Also who was told to stand at his place.
    _moving = true;
    _idleActive = false;
    if (begins)
        OnFlee.Raise();
}

// The first case that applies wins. Waiting therefore holds back wandering, but neither a fight
// nor a companion who has someone to follow.
void Npc::Think(float now)
{
    Notice(now);
    if (_danger)
        return Flee(now);
    // Done before the fight, so that Fight can rely on a target that is not beaten and lies within
    // the chase radius.
    if (_target && (IsBeaten(*_target) || DistanceToTarget() > settings->chaseRadius))
        ClearTarget();
    if (_target)
        return Fight();
    if (_mind.behaviour == NpcBehaviour::Companion && _followTarget)
        return Follow();
    if (now < _waitsUntil)
        return StandStill();
    Wander(now);
}

// Tracks whether a player is near and turns that into a target where the behaviour asks for it.
// The time of detection is set when he appears and not renewed while he stays, so leaving the
// radius starts the patience anew.
void Npc::Notice(float now)
{
    Handle<Object> player;
    for (const AiTarget* const target : _people->targets())
    {
        if (target->targetType == TargetType::Player &&
            Distance(target->object().position(), object().position()) < _mind.detectionRadius)
            player = target->object();
    }
    if (player && !_detectedPlayer)
    {
        _detectedPlayer = player;
        _detectedAt = now;
        // A look target that was already set is left alone, and below it is cleared only if it is
        // still this player.
        if (!_lookAtTarget)
            _lookAtTarget = player;
        OnPlayerDetected.Raise();
    }
    else if (!player && _detectedPlayer)
    {
        if (_lookAtTarget == _detectedPlayer)
            _lookAtTarget = {};
        _detectedPlayer = {};
    }
    // A cautious person who noticed the player at second 10 attacks at the first thought after
    // second 13, provided the player stayed near.
    const bool attacks = _mind.behaviour == NpcBehaviour::Aggressive ||
                         (_mind.behaviour == NpcBehaviour::Cautious && _detectedPlayer && now - _detectedAt > Patience);
    if (attacks && _detectedPlayer && !_target && !_danger && _mind.relationToPlayer == NpcRelation::Enemy &&
        !IsBeaten(*_detectedPlayer))
        OverrideTarget(_detectedPlayer);
}

void Npc::Flee(float now)
{
    const Vector3 own = object().position();
    const Vector3 away = Flat(own - _danger->position());
    if (now > _fleesUntil || Length(away) > FlightDistance)
    {
        ReturnToDefaultState();
        return;
    }
    // Keeps the chosen place while it lies farther from the danger than he does, so he does not
    // change direction with every thought. At 10 m from the danger, a place 22 m from it is kept.
    if (!_agent->arrived() && Distance(_agent->destination(), _danger->position()) > Length(away))
        return GoTo(_agent->destination(), _mind.runSpeed);
    // Straight away from it if there is a way, else more and more to a side.
    Random& random = _people->random();
    // The wished place lies 15 m off and a way may be up to 5 m from it. If all three tries fail,
    // the agent keeps its present order until the next thought.
    for (const float spread : {20.0f, 60.0f, 120.0f})
    {
        const Quaternion turn = AngleAxis(random.Float(-spread, spread), Vector3::Up);
        const Vector3 wished = own + turn * (Normalized(away) * FlightStep);
        if (const auto place = GroundNear(wished, FlightStep / 3))
            return GoTo(*place, _mind.runSpeed);
    }
}

// Stands below 2.5 m, walks up to 5 m and runs beyond. With a run speed of 4 he still runs at 7
// m/s.
void Npc::Follow()
{
    const Vector3 place = _followTarget->position();
    const float distance = Length(Flat(place - object().position()));
    if (distance < CompanionDistance)
        StandStill();
    else
        GoTo(place, distance > 2 * CompanionDistance ? std::max(_mind.runSpeed, CompanionRunSpeed) : _mind.walkSpeed);
}

// ---- Fight --------------------------------------------------------------------------------------------------

Vector3 Npc::AimPoint(const Object& target) const
{
    const Handle<ITargetPositionModifier> modifier = target.Find<ITargetPositionModifier>();
    return modifier ? modifier->GetTargetPosition(object().position()) : target.position();
}

bool Npc::IsBeaten(Object& target) const
{
    const Handle<Npc> person = target.Find<Npc>();
    const Handle<IAttackable> attackable = target.Find<IAttackable>();
    return !target.active() || (person && person->dead()) || (attackable && attackable->IsDead()) ||
           _people->IsIgnored(target);
}

// Infinity without a target puts him out of any range.
float Npc::DistanceToTarget() const { return _target ? Distance(AimPoint(*_target), object().position()) : INFINITY; }

// Called once per thought while there is a target. It decides between approaching and standing,
// and leaves the obstruction for Strike to test in the frames between.
void Npc::Fight()
{
    const Vector3 aim = AimPoint(*_target);
    const Vector3 eyes = object().position() + EyeHeight;
    const Vector3 path = Vector3{aim.x, EyesOf(*_target).y, aim.z} - eyes;
    // The last metre is the target's own body.
    _obstruction = game().physics().Ray(eyes, path, std::max(Length(path) - 1, 0.0f)).transform;
    const float distance = Length(Flat(aim - object().position()));
    const float now = game().clock().time();
    // Both exchanges store the present value and hand back the former one. A target that moved 1 m
    // in the 0.25 s since the last thought has a velocity of 4 m/s; the lower limit of 0.01 s
    // prevents a division by zero.
    const Vector3 step = _target->position() - std::exchange(_targetPlace, _target->position());
    const Vector3 velocity = step / std::max(now - std::exchange(_targetSeenAt, now), 0.01f);
    // He closes in until the longest attack reaches. Without attacks the reach stays 0 and he
    // keeps approaching.
    float reach = 0;
    for (const NpcAttack& attack : settings->attacks)
        reach = std::max(reach, attack.reach);
    // A target that moves faster than a quarter of his own speed is followed even within reach, as
    // it would soon be out of it.
    if (distance > reach || _obstruction || Length(velocity) > speed() / 4)
        GoTo(aim, speed(), velocity);
    else
        StandStill();
}

// Runs each frame, as a blow needs finer timing than the thoughts. A running blow is finished
// first, and a new one can start only in a later frame.
void Npc::Strike(float now)
{
    if (_blow.attack)
    {
        if (now >= _blow.hitsAt && _blow.hitsAt > 0)
        {
            // Cleared before the harm is done, so one blow hurts once; 0 marks it as landed.
            _blow.hitsAt = 0;
            Hurt(*_blow.attack);
        }
        if (now >= _blow.endsAt)
            _blow = {};
        return;
    }
    if (now < _nextBlow || _obstruction || settings->attacks.empty())
        return;
    const int number = _people->random().Index(int(settings->attacks.size()));
    const NpcAttack& attack = settings->attacks[std::size_t(number)];
    // The longest reach brought him here, so the drawn attack may be too short. No pause is set in
    // that case, and another is drawn in the next frame.
    if (Length(Flat(AimPoint(*_target) - object().position())) > attack.reach)
        return;
    const float length = attack.clip ? attack.clip->length : attack.hitTime;
    // The blow points into the settings' attacks, so that list must stay unchanged while it runs.
    // Begun at 10 s with a hit time of 0.4, a clip of 1.2 and a pause of 0.5, it lands at 10.4,
    // ends at 11.2, and the next may follow at 11.7.
    _blow = {&attack, now + attack.hitTime, now + length};
    _nextBlow = now + length + attack.pause;
    _animator->SetInt(Attack, number + 1);
}

// Tests again because the target may have died or moved since the blow began. A reach of 2 m still
// meets at 2.5 m. Another person gets the attacker's type along, which lets him strike back.
void Npc::Hurt(const NpcAttack& attack)
{
    if (!_target || IsBeaten(*_target) ||
        Length(Flat(AimPoint(*_target) - object().position())) > attack.reach + ReachTolerance)
        return;
    if (const Handle<Npc> person = _target->Find<Npc>())
        person->Damage(attack.damage, TargetType::Person, object());
    else if (const Handle<IAttackable> attackable = _target->Find<IAttackable>())
        attackable->DoDamage(attack.damage, object(), false);
}

// ---- Way ----------------------------------------------------------------------------------------------------

void Npc::StopMovement()
{
    // The flag makes later calls of GoTo stand still as well; thoughts and blows go on.
    _stopped = true;
    StandStill();
}

void Npc::ResumeMovement() { _stopped = false; }

float Npc::standingTime() const { return std::max(_standsUntil - game().clock().time(), 0.0f); }
void Npc::StandFor(float seconds) { _standsUntil = game().clock().time() + seconds; }

void Npc::WaitFor(float seconds)
{
    _waitsUntil = game().clock().time() + seconds;
    _nextThought = 0;
}

// Only notes the order. Wander carries it out, so flight, fight, following and waiting come first,
// and the order survives them unless ReturnToDefaultState drops it.
void Npc::SetDestination(Vector3 destination)
{
    _destination = destination;
    _isSent = true;
    _reachedDestination = false;
    _nextThought = 0;
}

void Npc::SetWanderType(WanderType type)
{
    _mind.wanderType = type;
    // Ends a pause of the former type, which could otherwise delay the first walk.
    _standsUntil = 0;
}

void Npc::SetWanderCenter(Vector3 center)
{
    _wanderCenter = center;
    _isSent = false;
    SetWanderType(WanderType::Dynamic);
}

void Npc::RenewWanderCenter() { SetWanderCenter(object().position()); }

void Npc::ClearWaypoints()
{
    _waypoints.clear();
    _waypointIndex = 0;
    _walksBack = false;
}

void Npc::SetWaypoints(std::vector<Vector3> waypoints, WaypointsType order)
{
    _waypoints = std::move(waypoints);
    _waypointsType = order;
    _waypointIndex = 0;
    _walksBack = false;
}

// Moves the index only; Wander does the walking. With three points, Reverse goes 0, 1, 2, 1, 0, 1,
// since the direction is turned at the ends before the step.
void Npc::GoToNextWaypoint()
{
    const int count = int(_waypoints.size());
    if (count < 2)
        return;
    switch (_waypointsType)
    {
    case WaypointsType::Loop: _waypointIndex = (_waypointIndex + 1) % count; break;
    case WaypointsType::Reverse:
        if (_waypointIndex + 1 >= count)
            _walksBack = true;
        else if (_waypointIndex <= 0)
            _walksBack = false;
        _waypointIndex += _walksBack ? -1 : 1;
        break;
    case WaypointsType::Random:
        // Adds 1 to count - 1, so the present point is never drawn again. From point 2 of 4 the
        // offsets 1, 2 and 3 lead to 3, 0 and 1.
        _waypointIndex = (_waypointIndex + 1 + _people->random().Index(count - 1)) % count;
        break;
    }
}

void Npc::Wander(float now)
{
    // Having arrived is not enough, as that may refer to an earlier destination.
    const auto isAt = [&](Vector3 place) { return _agent->destination() == place && _agent->arrived(); };
    if (_isSent)
    {
        if (!isAt(_destination))
            return GoTo(_destination, speed());
        _isSent = false;
        _reachedDestination = true;
        // The place he was sent to becomes his home, or a stationary person would walk back at
        // once.
        _home = object().position();
    }
    switch (_mind.wanderType)
    {
    case WanderType::Destination: return;
    case WanderType::Stationary:
        if (Length(Flat(_home - object().position())) > HomeDistance || !_agent->arrived())
            GoTo(_home, _mind.walkSpeed);
        return;
    case WanderType::Waypoints:
        if (_waypoints.empty())
            return;
        _waypointIndex = std::clamp(_waypointIndex, 0, int(_waypoints.size()) - 1);
        if (isAt(_waypoints[std::size_t(_waypointIndex)]) ||
            Length(Flat(_waypoints[std::size_t(_waypointIndex)] - object().position())) < WaypointReach)
            GoToNextWaypoint();
        else if (IsHeldUp())
        {
            // Turns round on a Reverse path when something blocks it; at either end
            // GoToNextWaypoint corrects the direction.
            _walksBack = !_walksBack;
            GoToNextWaypoint();
        }
        return GoTo(_waypoints[std::size_t(_waypointIndex)], speed());
    case WanderType::Dynamic:
        // On with a way on which something held him up.
        if (!_agent->arrived() && _agent->stopped())
            return GoTo(_agent->destination(), speed());
        if ((!_agent->arrived() && !IsHeldUp()) || now < _standsUntil)
            return;
        Random& random = _people->random();
        const Vector2 aside = random.InDisc() * _mind.wanderRadius;
        const auto place = GroundNear(_wanderCenter + Vector3{aside.x, 0, aside.y}, 3);
        if (!place)
            return;
        GoTo(*place, speed());
        // Stands there for a while before it goes on.
        _standsUntil = now + Distance(*place, object().position()) / std::max(speed(), 0.1f) +
                       random.Float(_mind.minPause, _mind.maxPause);
        return;
    }
}

// Tells whether he has got no farther than 1 m for about 20 s. It counts calls, not clock time,
// each as 0.25 s, so 80 calls in a row are needed and it must be asked once per thought. A true
// answer starts the count again.
bool Npc::IsHeldUp()
{
    constexpr float Patience = 20;
    constexpr float Progress = 1;
    const bool hasMoved = Distance(object().position(), _progressAt) > Progress;
    if (hasMoved || _stopped || !_moving)
    {
        _progressAt = object().position();
        _heldUpTime = 0;
    }
    _heldUpTime += ThoughtPause;
    if (_heldUpTime < Patience)
        return false;
    _heldUpTime = 0;
    return true;
}

// The walking orders pass through here, so a stop or a ban on moving holds for each of them. The
// agent is released first because StandStill may have stopped it.
void Npc::GoTo(Vector3 place, float speed, Vector3 velocity)
{
    if (_stopped || !_moving)
        return StandStill();
    _agent->SetStopped(false);
    _agent->SetSpeed(speed);
    _agent->SetDestination(place, velocity);
}

void Npc::StandStill()
{
    // An agent is optional, and damage or switching off can also come to a person without one.
    if (_agent)
        _agent->SetStopped(true);
}

// Holds for the given seconds, but a fight takes precedence over it in EachFrame.
void Npc::RotateTowards(const Handle<Object>& target, float seconds)
{
    _turnTarget = target;
    _turnsUntil = game().clock().time() + seconds;
}

// Turns by one frame's share at most: at 60 frames a second, 4 degrees. Differences up to 1 degree
// are left, which avoids trembling, and so are points within 0.1 m, where the direction means
// little.
void Npc::TurnTo(Vector3 point)
{
    const Vector3 direction = Flat(point - object().position());
    const float turn = SignedAngle(Flat(object().forward()), direction, Vector3::Up);
    const float most = TurnSpeed * game().clock().frameTime();
    if (LengthSquared(direction) > 0.01f && std::fabs(turn) > 1)
        object().SetRotation(AngleAxis(Clamp(turn, -most, most), Vector3::Up) * object().rotation());
}

// ---- Body ---------------------------------------------------------------------------------------------------

void Npc::PlayEmote(int id)
{
    // An unknown id is ignored, and a looping emote is not interrupted by a single one.
    const auto emote = std::ranges::find(settings->emotes, id, &NpcEmote::id);
    const bool isLooping = _emote != 0 && _emoteEndsAt == INFINITY;
    if (emote == settings->emotes.end() || isLooping)
        return;
    _emote = id;
    _emoteEndsAt = game().clock().time() + (emote->clip ? emote->clip->length : 0);
}

// The infinite end time marks the loop. It lasts until StopEmoteLoop, a danger, a target or a loss
// of balance ends it.
void Npc::PlayEmoteLoop(int id)
{
    _emote = id;
    _emoteEndsAt = INFINITY;
}

void Npc::StopEmoteLoop() { _emote = 0; }

bool Npc::HasItem(int id) const { return std::ranges::find(items, id, &NpcItem::id) != items.end(); }

void Npc::ShowItem(int id)
{
    for (const NpcItem& item : items)
    {
        if (item.id == id)
            SetActive(item.object, true);
    }
}

void Npc::HideItems()
{
    for (const NpcItem& item : items)
        SetActive(item.object, false);
}

void Npc::PlaySound(const AudioClip* sound)
{
    if (const Handle<AudioSource> voice = object().FindDown<AudioSource>())
        voice->PlayOnce(sound);
}

float Npc::HeadLookAngle() const
{
    const Handle<Object>& seen = _lookAtTarget ? _lookAtTarget : _target;
    // With nothing to look at, the answer is 180 degrees, the same as for something right behind
    // him.
    return seen ? Angle(Flat(object().forward()), Flat(seen->position() - object().position())) : 180;
}

// ---- Each frame ---------------------------------------------------------------------------------------------

void Npc::EachFrame()
{
    if (!_activated || _dead || !_agent)
        return;
    // While he has lost his balance he neither thinks nor strikes. The overdue thought then comes
    // in the first frame in which he is balanced again.
    if (_ragdoll && !_ragdoll->balanced())
    {
        _emote = 0;
        return;
    }
    const float now = game().clock().time();
    if (now >= _nextThought)
    {
        // Set before thinking, so that a listener called meanwhile can still ask for an earlier
        // thought by resetting it.
        _nextThought = now + ThoughtPause;
        Think(now);
    }
    if (_turnTarget && now >= _turnsUntil)
        _turnTarget = {};
    if (_target)
    {
        Strike(now);
        // The blow may have ended the fight.
        if (_target && _agent->stopped())
            TurnTo(AimPoint(*_target));
    }
    else if (_turnTarget)
        TurnTo(_turnTarget->position());
    if (_emote != 0 && (now >= _emoteEndsAt || _danger || _target))
        _emote = 0;
    ShowMoves();
}

// Runs after thought and blow, so the controller gets this frame's decisions. The combat pose
// shows only while he is slower than walking speed, and the attack number returns to 0 when the
// blow ends or is dropped.
void Npc::ShowMoves()
{
    if (!_animator)
        return;
    const float speed = Length(Flat(_agent->velocity()));
    const bool faces = _target && speed < _mind.walkSpeed;
    _animator->SetFloat(Speed, speed);
    _animator->SetInt(IdlePose, faces ? settings->combatIdleAnimation : _idleActive ? _idleAnimation : 0);
    _animator->SetInt(Emote, _emote);
    if (!_blow.attack)
        _animator->SetInt(Attack, 0);
}

// Bends the head on top of the animated pose. Whatever is more than 70 degrees to a side is not
// followed even partly.
void Npc::AfterFrame()
{
    const Handle<Object>& seen = _lookAtTarget ? _lookAtTarget : _target;
    if (!_mind.headLook || !seen || !_head || _dead || !_activated || (_ragdoll && !_ragdoll->balanced()))
        return;
    const Vector3 direction = EyesOf(*seen) - _head->position();
    if (Angle(Flat(object().forward()), Flat(direction)) > HeadTurn || LengthSquared(direction) < 0.01f)
        return;
    const Quaternion turned = Slerp(_head->rotation(), LookRotation(direction), HeadShare);
    // The wanted rotation is in world space; the inverse of the parent's rotation makes it
    // relative to the parent bone.
    game().animators().Bend(*_head, Inverse(_head->parent()->rotation()) * turned);
}

// ---- Switches -----------------------------------------------------------------------------------------------

void Npc::SetActivated(bool activated)
{
    if (_activated == activated)
        return;
    _activated = activated;
    if (!activated)
        StandStill();
}

// Starts a new life at the place where he stands now, so he must be put there first. The settings
// are copied into the mind, which lets later changes concern this person alone and not others with
// the same settings.
void Npc::Reset()
{
    _mind = {.behaviour = settings->behaviour,
             .confidence = settings->confidence,
             .relationToPlayer = settings->relationToPlayer,
             .wanderType = startingWanderType,
             .movementState = MovementState::Walk,
             .walkSpeed = settings->walkSpeed,
             .runSpeed = settings->runSpeed,
             .detectionRadius = settings->detectionRadius,
             .wanderRadius = settings->wanderRadius,
             .minPause = settings->minPause,
             .maxPause = settings->maxPause,
             .headLook = settings->headLook};
    _startingHealth = settings->health;
    _health = _startingHealth;
    _dead = false;
    _activated = true;
    _lastAttacker = {};
    ClearTarget();
    _danger = {};
    _lookAtTarget = {};
    _followTarget = {};
    _detectedPlayer = {};
    _stopped = false;
    _moving = true;
    _isSent = false;
    _reachedDestination = false;
    _home = object().position();
    _destination = _home;
    _wanderCenter = _home;
    _standsUntil = 0;
    _waitsUntil = 0;
    // Emptied first, or each further reset would append the starting waypoints again.
    ClearWaypoints();
    for (const Handle<Object>& waypoint : startingWaypoints)
        AddWaypoint(waypoint->position());
    _turnTarget = {};
    _idleAnimation = 0;
    _idleActive = false;
    _emote = 0;
    HideItems();
    if (_agent)
    {
        _agent->SetStopped(false);
        _agent->SetStoppingDistance(settings->stoppingDistance);
    }
}

// ---- Data ---------------------------------------------------------------------------------------------------

REFLECT(NpcAttack)
{
    // These fields are required, while a clip may be missing; Strike then uses the hit time as the
    // length of the blow.
    FIELDS(NpcAttack, hitTime, reach, damage, pause)
    type.Field("clip", &NpcAttack::clip).Optional();
}

REFLECT_FIELDS(NpcEmote, id, clip)
REFLECT_FIELDS(NpcItem, id, object)

REFLECT(NpcSettings, Asset)
{
    FIELDS(NpcSettings, health, runSpeed, chaseRadius, stoppingDistance, behaviour, confidence, relationToPlayer,
           headLook, weaponType, attacks, emotes, hitAnimations, combatHitAnimations, rangedCombatHitAnimations)
    OPTIONAL_FIELDS(NpcSettings, walkSpeed, detectionRadius, wanderRadius, minPause, maxPause, idleAnimations,
                    combatIdleAnimation)
}

REFLECT(DamageArea, Component) {}

// Only the setup is described here; health, mind and orders are built by Reset.
REFLECT(Npc, Component)
{
    FIELDS(Npc, settings, items, startingWanderType, startingWaypoints)
    type.Field("hitEffect", &Npc::hitEffect).Optional();
}

} // namespace platform
