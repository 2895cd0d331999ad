#pragma once

#include "platform/people/animation.h"

#include <algorithm>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace platform
{

class AudioClip;
class Collider;
class FeedbackPlayer;
class NavAgent;
class Npc;
class People;
class Ragdoll;
class Random;

// ---- Whom people notice -------------------------------------------------------------------------------------

/// What somebody is to those who notice him.
ENUMERATION(TargetType, Player, Person)

/// Takes blows of people. Beside an AiTarget.
class IAttackable
{
public:
    virtual ~IAttackable() = default;
    /// Whether the blow was accepted.
    virtual bool DoDamage(int amount, const Handle<Object>& attacker, bool criticalHit) = 0;
    virtual bool IsDead() const = 0;
};

/// Tells those who aim at an object where to aim.
class ITargetPositionModifier
{
public:
    virtual ~ITargetPositionModifier() = default;
    virtual Vector3 GetHeightPositionModifier() const = 0;
    virtual Vector3 GetTargetPosition(Vector3 viewPoint) const = 0;
};

/// Names the controller that a person's animator uses in place of its own.
class IAnimatorControllerExtension
{
public:
    virtual ~IAnimatorControllerExtension() = default;
    virtual AnimatorController* GetAnimatorController() const = 0;
};

/// People notice its object.
class AiTarget : public Component
{
    REFLECTED(AiTarget)
public:
    TargetType targetType = TargetType::Player;

    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    Handle<People> _people;
};

/// What all people of a scene share.
class People : public Component
{
    REFLECTED(People)
public:
    People();
    ~People() override;

    /// Made when it is first asked for.
    static People& Of(Game& game);

    const std::vector<AiTarget*>& targets() const { return _targets; }
    /// Nobody attacks these: the dead are among them.
    bool IsIgnored(const Handle<Object>& target) const;
    void Ignore(const Handle<Object>& target);
    void ClearIgnoredTargets() { _ignored.clear(); }

    /// Plays a copy of the effect at the point, from then on attached to the object. Copies that have ended are reused.
    void PlayEffect(const Handle<FeedbackPlayer>& original, Vector3 point, Object& attachedTo);
    /// Ends those that are at least so far from there.
    void TakeBackEffects(Vector3 center, float distance);

    /// Their own source of chance: what they do changes no draw of the game.
    Random& random() { return *_random; }

private:
    friend AiTarget;
    struct Effect
    {
        int original;
        Handle<FeedbackPlayer> copy;
    };

    std::unique_ptr<Random> _random;
    std::vector<AiTarget*> _targets;
    std::vector<Handle<Object>> _ignored;
    std::vector<Effect> _effects;
};

// ---- How somebody is ----------------------------------------------------------------------------------------

ENUMERATION(NpcBehaviour,
            /// Begins no fight.
            Passive,
            /// Attacks an enemy who stays near.
            Cautious,
            /// Follows somebody and attacks who attacks him.
            Companion,
            /// Attacks every enemy in sight.
            Aggressive)

/// Cowards flee from whoever hurts them; the others fight back.
ENUMERATION(NpcConfidence, Coward, Brave)

ENUMERATION(NpcRelation, Neutral, Enemy)

ENUMERATION(WanderType,
            /// From one place to the next around its centre.
            Dynamic, Waypoints, Stationary,
            /// To its destination, where it stays.
            Destination)

ENUMERATION(WaypointsType, Loop, Reverse, Random)

ENUMERATION(MovementState, Walk, Run)

ENUMERATION(WeaponType, Melee, Ranged)

/// A blow or shot. The controller shows the attack whose number, from 1 on, its parameter "Attack" has.
struct NpcAttack
{
    REFLECTED(NpcAttack)
    AnimationClip* clip = nullptr;
    /// Seconds from its beginning to the moment in which it hurts.
    float hitTime = 0.3f;
    float reach = 1.6f;
    int damage = 5;
    /// Seconds until the next one.
    float pause = 1;
};

/// The controller shows the emote whose id its parameter "Emote" has.
struct NpcEmote
{
    REFLECTED(NpcEmote)
    int id = 1;
    AnimationClip* clip = nullptr;
};

/// Something in the hands, shown or not.
struct NpcItem
{
    REFLECTED(NpcItem)
    int id = 1;
    Handle<Object> object;
};

/// What a kind of people is like: where each of them starts, and what a reset gives back.
class NpcSettings : public Asset
{
    REFLECTED(NpcSettings)
public:
    int health = 100;
    /// Metres a second.
    float walkSpeed = 1.4f;
    float runSpeed = 4.5f;
    /// From here on it notices others.
    float detectionRadius = 15;
    /// Who is farther away is let go.
    float chaseRadius = 60;
    float stoppingDistance = 0.5f;
    NpcBehaviour behaviour = NpcBehaviour::Passive;
    NpcConfidence confidence = NpcConfidence::Brave;
    NpcRelation relationToPlayer = NpcRelation::Neutral;
    float wanderRadius = 20;
    /// Seconds for which it stands between two walks.
    float minPause = 2;
    float maxPause = 6;
    bool headLook = true;
    WeaponType weaponType = WeaponType::Melee;
    std::vector<NpcAttack> attacks;
    std::vector<NpcEmote> emotes;
    /// How many the controller has, numbered from 1.
    int idleAnimations = 1;
    /// How it stands before whom it fights, as one of these; 0 for the usual way.
    int combatIdleAnimation = 0;
    int hitAnimations = 1;
    int combatHitAnimations = 1;
    int rangedCombatHitAnimations = 1;
};

// ---- Parts of the body --------------------------------------------------------------------------------------

/// On each collider of a person's body: whose it is.
class DamageArea : public Component
{
    REFLECTED(DamageArea)
public:
    Handle<Npc> npc() const { return _npc; }
    void Damage(int amount, std::optional<TargetType> attackerType, const Handle<Object>& attacker, int ragdollForce,
                bool critical);
    /// The person's own, attached to this part.
    void CreateHitEffect(Vector3 point);

private:
    friend Npc;
    Handle<Npc> _npc;
};

// ---- Somebody -----------------------------------------------------------------------------------------------

/// The mind of a person: walks, notices, fights, flees, follows. On the object of the figure's animator, with a NavAgent
/// and one capsule; the ragdoll stands on the object above.
class Npc : public Component
{
    REFLECTED(Npc)
public:
    /// Before the other frame hooks.
    static constexpr int Order = -500;

    NpcSettings* settings = nullptr;
    std::vector<NpcItem> items;
    /// How it walks from the start on.
    WanderType startingWanderType = WanderType::Dynamic;
    std::vector<Handle<Object>> startingWaypoints;
    /// Shown where it is hit.
    Handle<FeedbackPlayer> hitEffect;

    // ---- Life

    /// From its first frame on, also while it is switched off.
    bool initialised() const { return _initialised; }
    bool dead() const { return _dead; }
    int health() const { return _health; }
    void SetHealth(int health) { _health = health; }
    int startingHealth() const { return _startingHealth; }
    /// Of that, 0 to 1.
    float healthShare() const { return Clamp01(float(_health) / float(std::max(_startingHealth, 1))); }
    void SetStartingHealth(int health) { _startingHealth = health; }
    /// Without an attacker type anybody or anything may have done it. A force above 0 pushes the ragdoll away from the
    /// attacker. The dead feel nothing.
    void Damage(int amount, std::optional<TargetType> attackerType, const Handle<Object>& attacker,
                int ragdollForce = 0, bool critical = false);
    void Kill();
    Handle<Object> lastAttacker() const { return _lastAttacker; }
    void ClearLastAttacker() { _lastAttacker = {}; }
    /// Each has a DamageArea.
    const std::vector<Handle<Collider>>& bodyParts() const { return _bodyParts; }
    void CreateHitEffect(Vector3 point, Object& attachedTo);

    /// Health, dead flag and attacker are set before both of these.
    OwnedEvent<Npc> OnDamaged;
    OwnedEvent<Npc> OnDied;
    OwnedEvent<Npc> OnFlee;
    OwnedEvent<Npc> OnEnabled;
    /// Each time he comes within the detection radius, walls or not.
    OwnedEvent<Npc> OnPlayerDetected;

    // ---- Mind

    NpcBehaviour behaviour() const { return _mind.behaviour; }
    void SetBehaviour(NpcBehaviour behaviour) { _mind.behaviour = behaviour; }
    NpcConfidence confidence() const { return _mind.confidence; }
    void SetConfidence(NpcConfidence confidence) { _mind.confidence = confidence; }
    NpcRelation relationToPlayer() const { return _mind.relationToPlayer; }
    void SetRelationToPlayer(NpcRelation relation) { _mind.relationToPlayer = relation; }
    void SetDetectionRadius(float radius) { _mind.detectionRadius = radius; }
    /// Whom it fights.
    Handle<Object> target() const { return _target; }
    void OverrideTarget(const Handle<Object>& target);
    void ClearTarget();
    Handle<Object> lookAtTarget() const { return _lookAtTarget; }
    void SetLookAtTarget(const Handle<Object>& target) { _lookAtTarget = target; }
    /// Whom a companion follows.
    Handle<Object> followTarget() const { return _followTarget; }
    void SetFollowTarget(const Handle<Object>& target) { _followTarget = target; }
    /// Ends fight and flight.
    void ReturnToDefaultState();
    /// Becomes a coward for it.
    void FleeFrom(const Handle<Object>& danger);
    bool fleeing() const { return bool(_danger); }

    // ---- Way

    void StopMovement();
    void ResumeMovement();
    bool stopped() const { return _stopped; }
    /// Whether it is on its way by itself.
    bool moving() const { return _moving; }
    void SetMoving(bool moving) { _moving = moving; }
    bool reachedDestination() const { return _reachedDestination; }
    void SetReachedDestination(bool reached) { _reachedDestination = reached; }
    Vector3 destination() const { return _destination; }
    /// It goes there before it wanders on, whatever its wander type.
    void SetDestination(Vector3 destination);
    /// Where it belongs and, standing still, comes back to.
    Vector3 home() const { return _home; }
    void SetHome(Vector3 home) { _home = home; }
    MovementState movementState() const { return _mind.movementState; }
    void SetMovementState(MovementState state) { _mind.movementState = state; }
    float walkSpeed() const { return _mind.walkSpeed; }
    void SetWalkSpeed(float speed) { _mind.walkSpeed = speed; }
    float runSpeed() const { return _mind.runSpeed; }
    void SetRunSpeed(float speed) { _mind.runSpeed = speed; }
    void RotateTowards(const Handle<Object>& target, float seconds);
    bool IsRotatingTowards() const { return bool(_turnTarget); }

    WanderType wanderType() const { return _mind.wanderType; }
    void SetWanderType(WanderType type);
    /// Also makes it wander there.
    void SetWanderCenter(Vector3 center);
    /// Puts the centre where it stands; wanders there too.
    void RenewWanderCenter();
    void SetWanderRadius(float radius) { _mind.wanderRadius = radius; }
    /// For which it stands between two walks.
    void SetPause(float minSeconds, float maxSeconds)
    {
        _mind.minPause = minSeconds;
        _mind.maxPause = maxSeconds;
    }
    float minPause() const { return _mind.minPause; }
    float maxPause() const { return _mind.maxPause; }
    /// Before it walks on by itself, in seconds.
    float standingTime() const;
    /// In game time.
    float standsUntil() const { return _standsUntil; }
    void StandFor(float seconds);
    /// Who wanders stands where it is for so long, whatever its way.
    void WaitFor(float seconds);
    const std::vector<Vector3>& waypoints() const { return _waypoints; }
    void ClearWaypoints();
    /// Begins with the first.
    void SetWaypoints(std::vector<Vector3> waypoints, WaypointsType order);
    void AddWaypoint(Vector3 waypoint) { _waypoints.push_back(waypoint); }
    void SetWaypointsType(WaypointsType order) { _waypointsType = order; }
    int waypointIndex() const { return _waypointIndex; }
    void GoToNextWaypoint();

    // ---- Body

    /// Not in the middle of a loop, which lasts until it is stopped or something happens to the person.
    void PlayEmote(int id);
    void PlayEmoteLoop(int id);
    void StopEmoteLoop();
    /// From 1 on; 0 is the usual one.
    int idleAnimation() const { return _idleAnimation; }
    void SetIdleAnimation(int number) { _idleAnimation = number; }
    /// Stands in its idle pose, whatever its way says.
    void SetIdleActive(bool active) { _idleActive = active; }
    bool idleActive() const { return _idleActive; }
    bool HasItem(int id) const;
    void ShowItem(int id);
    void HideItems();
    bool headLook() const { return _mind.headLook; }
    void SetHeadLook(bool looks) { _mind.headLook = looks; }
    void PlaySound(const AudioClip* sound);

    // ---- Reads

    /// Infinite without a target.
    float DistanceToTarget() const;
    /// Degrees between where its body faces and whom it looks at; 180 without anybody.
    float HeadLookAngle() const;
    /// Something stands between it and its target.
    bool targetObstructed() const { return bool(_obstruction); }
    /// What stands between it and its target.
    const Handle<Object>& obstruction() const { return _obstruction; }
    bool inCombat() const { return bool(_target); }
    /// In the middle of a blow or shot.
    bool attacking() const { return _blow.attack != nullptr; }
    WeaponType weaponType() const { return settings->weaponType; }
    int idleAnimationCount() const { return settings->idleAnimations; }
    int hitAnimationCount() const { return settings->hitAnimations; }
    int combatHitAnimationCount() const { return settings->combatHitAnimations; }
    int rangedCombatHitAnimationCount() const { return settings->rangedCombatHitAnimations; }
    Handle<Animator> animator() const { return _animator; }
    Handle<NavAgent> agent() const { return _agent; }
    Handle<Ragdoll> ragdoll() const { return _ragdoll; }

    // ---- Switches

    /// Deactivated it stands and does nothing.
    bool activated() const { return _activated; }
    void SetActivated(bool activated);
    /// Gives back everything that the settings say, and ends a stop.
    void Reset();

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;
    void AfterFrame() override;

private:
    /// What others may change until a reset.
    struct Mind
    {
        NpcBehaviour behaviour;
        NpcConfidence confidence;
        NpcRelation relationToPlayer;
        WanderType wanderType;
        MovementState movementState;
        float walkSpeed;
        float runSpeed;
        float detectionRadius;
        float wanderRadius;
        float minPause;
        float maxPause;
        bool headLook;
    };

    struct Blow
    {
        const NpcAttack* attack = nullptr;
        float hitsAt = 0;
        float endsAt = 0;
    };

    void Think(float now);
    void Notice(float now);
    void Flee(float now);
    void Fight();
    void Follow();
    void Wander(float now);
    /// Asked once a thought by who wants to get on: true when he has not for long.
    bool IsHeldUp();
    void Strike(float now);
    void Hurt(const NpcAttack& attack);
    void TurnTo(Vector3 point);
    /// The velocity is that of whom it follows.
    void GoTo(Vector3 place, float speed, Vector3 velocity = {});
    void StandStill();
    void ShowMoves();
    float speed() const { return _mind.movementState == MovementState::Run ? _mind.runSpeed : _mind.walkSpeed; }
    Vector3 AimPoint(const Object& target) const;
    bool IsBeaten(Object& target) const;

    bool _initialised = false;
    bool _activated = true;
    bool _dead = false;
    int _health = 100;
    int _startingHealth = 100;
    Handle<Object> _lastAttacker;
    std::vector<Handle<Collider>> _bodyParts;

    Mind _mind{};
    float _nextThought = 0;
    Handle<Object> _target;
    Handle<Object> _obstruction;
    /// At the last thought, to know how fast it moves; before the first one there is no moment.
    Vector3 _targetPlace;
    float _targetSeenAt = -INFINITY;
    Handle<Object> _lookAtTarget;
    Handle<Object> _followTarget;
    Handle<Object> _danger;
    float _fleesUntil = 0;
    /// The player while he is within the detection radius, and since when.
    Handle<Object> _detectedPlayer;
    float _detectedAt = 0;
    Blow _blow;
    float _nextBlow = 0;

    bool _stopped = false;
    bool _moving = true;
    bool _reachedDestination = false;
    /// Still on its way to the destination.
    bool _isSent = false;
    Vector3 _destination;
    Vector3 _home;
    Vector3 _wanderCenter;
    float _standsUntil = 0;
    float _waitsUntil = 0;
    std::vector<Vector3> _waypoints;
    WaypointsType _waypointsType = WaypointsType::Loop;
    int _waypointIndex = 0;
    bool _walksBack = false;
    /// Where he last got on, and for how many seconds of thought he has not.
    Vector3 _progressAt;
    float _heldUpTime = 0;
    Handle<Object> _turnTarget;
    float _turnsUntil = 0;

    int _idleAnimation = 0;
    bool _idleActive = false;
    int _emote = 0;
    /// Infinite for one that is looped.
    float _emoteEndsAt = 0;

    Handle<Animator> _animator;
    Handle<Object> _head;
    Handle<People> _people;
    Handle<NavAgent> _agent;
    Handle<Ragdoll> _ragdoll;
};

} // namespace platform
