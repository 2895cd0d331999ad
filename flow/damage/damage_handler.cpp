/*
 * Works out what weapon hits, collisions and explosions do to people and things, and passes the
 * results on to the damage receivers, the physics handler, the effect channel and the floating
 * numbers. Init has to run first, as the handlers it stores are null until then. Weapon hits get
 * their numbers from CalculateDamage, which adds a random extra and depends on the row of hits
 * kept in the _attack fields; collisions and explosions leave that row alone. Explosions are
 * announced first and then work through what the overlap query has put into the shared buffer
 * _touching.
 */
#include "flow/damage/damage_handler.h"

#include "core/configuration/config_provider.h"
#include "core/helpers/filtering.h"
#include "core/helpers/virtual_values.h"
#include "flow/damage/damage.h"
#include "flow/damage/damage_manager_data.h"
#include "flow/damage/physics_handler.h"
#include "flow/player_handler.h"
#include "jobs/ambulance/ambulance_settings.h"
#include "jobs/driving/mini_game_client.h"
#include "jobs/mini_game_machine.h"
#include "jobs/taxi/taxi_settings.h"
#include "platform/effects/floatingnumber.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "vehicles/jobs/specialized_vehicles.h"
#include "world/units/unit_data.h"
#include "world/wanted/zombie_handler.h"

#include <algorithm>
#include <cmath>

namespace game
{
namespace
{

/// Colliders that one explosion reaches at most.
constexpr std::size_t MostTouching = 1024;
/// Metres by which numbers begin above the hit.
constexpr float NumberHeight = 0.3f;

constexpr Color Red{1, 0, 0, 1};
constexpr Color Yellow{1, 235.0f / 255, 4.0f / 255, 1};

/// Cosine of the angle between where a body goes and whom it meets with its front.
constexpr float FrontDot = 0.7f;

/// On the level, from the other body to who has touched it; none for who is above or below it, or inside already, as fast
/// as it is.
std::optional<Vector3> OutOfHull(const Contact& contact)
{
    // Not as the touch itself tells it: a car's wheels stick out of its sides as balls.
    const Handle<Collider> hull = contact.transform->Find<Collider>();
    const Vector3 middle = contact.own->bounds().center;
    // Runs from the nearest point of the hull to the middle of the own collider. With (0.5, 0.2,
    // 0) the level part 0.5 outweighs the height 0.2 and the result is (1, 0, 0); with (0.2, 0.5,
    // 0) the height wins and there is none.
    const Vector3 way = middle - (hull ? *hull : *contact.other).ClosestPoint(middle);
    const float aside = Length(Flat(way));
    // The limit of 0.01 keeps Normalized away from a vector too short to have a direction.
    return aside > 0.01f && aside > std::fabs(way.y) ? std::optional(Normalized(Flat(way))) : std::nullopt;
}

} // namespace

void DamageHandler::Init(PhysicsHandler& physicsHandler, PlayerHandler& playerHandler, ZombieHandler& zombieHandler,
                         MiniGameMachine& miniGameMachine)
{
    _miniGameMachine = &miniGameMachine;
    _zombieHandler = &zombieHandler;
    _physicsHandler = &physicsHandler;
    _playerHandler = &playerHandler;
    _damageNumberShot = _game.world().Instantiate(*_data.damageNumberShotRegular).FindDown<FloatingNumber>();
    // Sized rather than reserved, because the overlap queries fill existing elements and report
    // how many they used.
    _touching.resize(MostTouching);
}

const ExplosionParameters& DamageHandler::GetBigExplosionParameters() const { return *_data.bigExplosionParameters; }

// Only raises a request; whoever listens on the channel plays it. The channel is used unchecked,
// so the settings must name one.
void DamageHandler::PlayEffect(EffectName effect, Vector3 position)
{
    _data.onEffect->Raise({effect, position, {0, 0, 0, 0}});
}

// ---- How much

bool DamageHandler::CalculateStacked(const Handle<Object>& target)
{
    const std::int64_t now = _game.clock().unixTime();
    // A null target never continues a row, and it also replaces the remembered one, so the next
    // hit on anybody starts again from 0.
    const bool isRepeated = target && target == _attackLastTarget && now - _attackLastTime <= 1;
    _attackLastTarget = target;
    _attackLastTime = now;
    const float coefficient = isRepeated ? _attackStackCoefficient + AttackStackCoefficientStep : 0;
    // The coefficient runs 0, 0.1, 0.2, 0.3 over four quick hits on one target and stays at 0.3,
    // so the fourth is the first to count as stacked. A pause or another target sets it back to 0.
    _attackStackCoefficient = std::min(coefficient, AttackStackCoefficientMaxValue);
    return coefficient >= AttackStackCoefficientMaxValue;
}

// The total is the damage plus a random 10 to 30 percent of it, which a critical hit multiplies.
// With damage 20 and a share of 0.2 the extra is 4; a critical roll of 1.1 makes it 4.4 and the
// total 24, or 16.4 and 36 when stacked, where the factor is 1.1 + 10 * 0.3. Damage 0 stays 0
// whatever the rolls.
DamageValue DamageHandler::CalculateDamage(int damage, const Handle<Object>& target, const IDamage* receiver)
{
    DamageValue value;
    // Callers that pass a receiver do so after it has taken the hit, so dead here means that this
    // blow killed it, and that is always critical.
    const bool isKilled = receiver && receiver->IsDead();
    value.Stacked = CalculateStacked(target);
    float extra = _game.random().Float(AttackExtraDamageMinPercent, AttackExtraDamageMaxPercent) * float(damage);
    const float roll = _game.random().Float(1, 2);
    // The roll lies between 1 and 2, so the limit of 1.2 gives a chance of about 20 percent on a
    // first hit and, with the coefficient at 0.3, of about 50 percent.
    value.Critical = isKilled || roll <= _attackStackCoefficient + AttackCriticalChance;
    if (value.Critical)
        extra *= value.Stacked ? roll + 10 * _attackStackCoefficient : roll;
    value.Total = damage + ToInt(extra);
    return value;
}

void DamageHandler::ShowDamage(Vector3 position, const DamageValue& value)
{
    // A hit without damage, as on an immortal person, shows no number.
    if (value.Total < 1 || !_damageNumberShot)
        return;
    FloatingNumber::Number& number = _damageNumberShot->Spawn(position + Vector3::Up * NumberHeight, value.Total);
    number.hasSecondText = value.Stacked || value.Critical;
    // A stacked hit stays red even when it is critical as well.
    number.color = value.Stacked ? Red : value.Critical ? Yellow : Color();
}

// ---- Weapons

bool DamageHandler::TryDamageByWeapon(Collider& target, int damage, float force, Vector3 direction, Vector3 hitPoint,
                                      EffectName hitEffect)
{
    if (force <= 0)
        force = _data.defaultForce;
    const Handle<Object> attacker = _playerHandler->GetAttacker();
    const Handle<DamageArea> area = target.object().Find<DamageArea>();
    // A dead person is no longer handled here but falls through to the general path below, like
    // any other object.
    if (const Handle<Npc> npc = area ? area->npc() : nullptr; npc && !npc->dead())
    {
        const Object& person = npc->object();
        if (person.Has<WeaponPhysicalHitImmunity>())
            force = 0;
        // Once the puppet has taken the push, the force is cleared so that area->Damage does not
        // get it a second time.
        if (force > 0 && _physicsHandler->TryHitPuppet(target, direction, force, hitPoint))
            force = 0;
        // The root is the key for the row of hits, so blows on different colliders below the same
        // root still add up.
        const DamageValue value = CalculateDamage(person.Has<Immortal>() ? 0 : damage, target.object().root(), nullptr);
        area->Damage(value.Total, TargetType::Player, attacker, ToInt(force), false);
        area->CreateHitEffect(hitPoint);
        ShowDamage(hitPoint, value);
        PlayEffect(hitEffect, hitPoint);
        return true;
    }

    // The body's object stands for all its colliders; scenery without a body is looked at by
    // itself.
    Object& hit = target.body() ? target.body()->object() : target.object();
    const Handle<IDamage> receiver = hit.Find<IDamage>();
    if (receiver)
    {
        // Has to be read before DoDamage: the killing blow still shows a number, while blows on
        // what was already dead show none.
        const bool wasAlive = !receiver->IsDead();
        if (receiver->DoDamage(damage, attacker, false) && wasAlive)
            ShowDamage(hitPoint, CalculateDamage(damage, nullptr, receiver.get()));
    }
    if (target.body() && hit.Has<WeaponPhysicalHitImmunity>())
        force = 0;
    // Without a physical result there is no effect either, but the hit still counts if there was
    // something that takes damage.
    if (!_physicsHandler->ProcessHit(target, force, direction, hitPoint))
        return bool(receiver);
    PlayEffect(hitEffect, hitPoint);
    return true;
}

// ---- Collisions

float DamageHandler::GetCollisionDamageForce(const Contact& contact)
{
    if (!contact.otherBody)
        return 0;
    const Vector3 direction = Normalized(contact.relativeVelocity());
    // Only the other body's own share of the closing speed counts: who runs into a standing car
    // gets 0.
    float speed = Dot(contact.otherVelocity, direction);
    // Who touches the side of what drives past is not run over.
    if (const std::optional<Vector3> way = OutOfHull(contact))
    {
        const float towards = Dot(contact.otherVelocity, *way);
        // Beyond about 45 degrees off its course the body meets him with its side, and only its
        // speed towards him counts. A car at 10 metres a second that passes at a right angle has
        // towards 0, below 7, so the speed drops to 0; met head-on, towards is 10 and the speed
        // stays.
        if (towards < Length(contact.otherVelocity) * FrontDot)
            speed = std::min(speed, towards);
    }
    const float force = VirtualValues::GetMass(*contact.otherBody) * speed;
    // The speed may be negative when the body moves away, so this also turns negative forces into
    // 0.
    return force < 0.001f ? 0 : force;
}

// Whatever belongs to the player, be it himself or his vehicle, is reported as the player's own
// attacker; anything else comes without a type, as the object itself.
Attacker DamageHandler::GetAttacker(const Handle<Object>& damageTaker) const
{
    const Handle<Object> transform = VirtualValues::GetTransform(damageTaker);
    if (_playerHandler->IsPlayer(transform) || _playerHandler->IsOwner(transform) ||
        _playerHandler->IsPlayerVehicle(transform))
        return {TargetType::Player, _playerHandler->GetAttacker()};
    return {std::nullopt, transform};
}

// Sparing takes three things: one of the two jobs is active, the hitting vehicle is of a kind
// whose setting spares clients, and the person carries the client marker. If one is lacking, the
// collision counts.
bool DamageHandler::TryCanCollision(const Contact& contact, const Object& person) const
{
    if (!_miniGameMachine->taxiState().isActive() && !_miniGameMachine->ambulanceState().isActive())
        return true;
    const Handle<Object> hitter = VirtualValues::GetTransform(*contact.transform);
    const bool isSpared = hitter->Has<TaxiVehicle>()        ? _taxiPassengersSettings.isImmortalPassengers
                          : hitter->Has<AmbulanceVehicle>() ? _ambulancePatientsSettings.isImmortalPatients
                                                            : false;
    return !isSpared || !person.Has<MiniGameClientMarker>();
}

void DamageHandler::TryDamageByPhysics(const Contact& contact, Object& target)
{
    const Handle<DamageArea> area = target.Find<DamageArea>();
    const Handle<Npc> npc = area ? area->npc() : nullptr;
    if (!contact.otherBody || !npc)
        return;
    const float force = GetCollisionDamageForce(contact);
    if (force < 0.001f)
        return;
    const Object& person = npc->object();
    // Who is spared does not even take fright.
    if (!TryCanCollision(contact, person))
        return;
    const float ratio = force / FullDamageForce;
    // With the default minimum of 0.05, a force of 300 gives a ratio of 0.3 and 30 damage, while a
    // force of 30 gives 0.03 and no damage. The amount has no upper limit: a force of 3000 gives
    // 300.
    const bool isHurt = ratio >= _data.minimumDamagePercent && !person.Has<Immortal>();
    const int amount = isHurt ? ToInt(ratio * FatalDamage) : 0;
    if (!person.Has<PhysicalDamageImmunity>())
    {
        const Attacker attacker = GetAttacker(contact.otherBody->object());
        // Also called with amount 0, so the person's area hears of slight touches and of those on
        // immortal people.
        area->Damage(amount, attacker.TargetType, attacker.Target, 0, false);
        // Asks for dead after the damage, so a deadly collision shows its number in yellow.
        ShowDamage(contact.point, {amount, npc->dead(), false});
    }
    area->CreateHitEffect(contact.point);
    const bool isSecondary = _game.random().Float(0, 1) <= _data.secondaryHitEffectChance;
    PlayEffect(isSecondary ? _data.secondaryHumanHitEffect : _data.physicalHitEffect, contact.point);
}

// ---- Explosions

void DamageHandler::TryDamageByExplosion(Vector3 position, const Handle<Object>& attacker, ExplosionType type)
{
    // Read for every kind, even those that take nothing from it, so the configuration must be
    // there before any call.
    const WeaponDamageConfig& config = *ConfigProvider::config()->WeaponDamageConfig;
    switch (type)
    {
    case ExplosionType::None: break;
    case ExplosionType::Grenade:
        TryExplode(position, attacker, _data.grenadeExplosionEffect, *_data.grenadeExplosionParameters,
                   config.maxPercentageDamagePlayerFromGrenade);
        break;
    case ExplosionType::Rocket:
        TryExplode(position, attacker, _data.rocketExplosionEffect, *_data.rocketExplosionParameters,
                   config.maxPercentageDamagePlayerFromRocket);
        break;
    case ExplosionType::ZombieCapsule: TryDamageByZombieCapsule(position, attacker); break;
    case ExplosionType::Ice:
        TryExplode(position, attacker, _data.iceExplosionEffect, *_data.iceExplosionParameters,
                   config.maxPercentageDamagePlayerFromIce);
        break;
    }
}

void DamageHandler::TryDamageByBigExplosion(Vector3 position, const Handle<Object>& attacker)
{
    // With 100 percent the player gets no reduction.
    TryExplode(position, attacker, _data.bigExplosionEffect, *_data.bigExplosionParameters, 100);
}

// Both callers announce before they touch anything, so listeners hear of the blast ahead of its
// damage. They get the full values of the parameters, not what is left at a distance.
void DamageHandler::AnnounceExplosion(Vector3 position, EffectName effect, const ExplosionParameters& parameters)
{
    PlayEffect(effect, position);
    OnExplosionEvent.Raise({position, parameters.radius, parameters.force, parameters.damage});
}

void DamageHandler::TryDamageByZombieCapsule(Vector3 position, const Handle<Object>& attacker)
{
    const ExplosionParameters& parameters = *_data.zombieCapsuleExplosionParameters;
    AnnounceExplosion(position, _data.zombieCapsuleExplosionEffect, parameters);

    const bool sparesPlayer = _playerHandler->IsRelatesToPlayer(attacker);
    const int count = _game.physics().OverlapSphere(position, parameters.radius, -1, _touching);
    // Gathered before the first is turned, so that a person with several colliders is turned once
    // and the buffer is no longer needed when TryMakeZombie runs.
    std::vector<Handle<UnitData>> units;
    for (Collider* const collider : std::span(_touching.data(), std::size_t(count)))
    {
        Object& object = collider->object();
        if (object.FindUp<Immortal>() || (sparesPlayer && _playerHandler->IsRelatesToPlayer(object)))
            continue;
        if (const Handle<UnitData> unit = object.FindUp<UnitData>();
            unit && std::ranges::find(units, unit) == units.end())
            units.push_back(unit);
    }
    for (const Handle<UnitData>& unit : units)
        _zombieHandler->TryMakeZombie(*unit);
}

void DamageHandler::TryExplode(Vector3 position, const Handle<Object>& attacker, EffectName effect,
                               const ExplosionParameters& parameters, int maxPercentageDamagePlayer)
{
    // A player at the wheel is not hurt by his own explosions, nor is what he owns.
    const bool sparesDriver = _playerHandler->IsRelatesToPlayer(attacker) && _playerHandler->IsDriver();
    AnnounceExplosion(position, effect, parameters);

    const int count = _game.physics().OverlapSphere(position, parameters.radius, -1, _touching);
    for (Collider* const collider : Filtering::UniqueRigidbodies({_touching.data(), std::size_t(count)}))
    {
        Object& object = collider->object();
        // The buffer was filled before the loop, so an object may have gone since. Immortal ones
        // are left out here, before both damage and push.
        if (object.destroyed() || object.FindUp<Immortal>())
            continue;
        if (const Handle<IDamage> receiver = object.FindUp<IDamage>())
        {
            if (sparesDriver && _playerHandler->IsRelatesToPlayer(receiver->GetOwnerTransform()))
                continue;
            const bool wasAlive = !receiver->IsDead();
            // Damage falls evenly from full at the centre to 0 at the edge: with radius 10 and
            // damage 200, a distance of 4 leaves 120. Clamping matters because a collider can
            // reach into the sphere while its object's position lies outside. A radius of 0 gives
            // full damage.
            const float share =
                parameters.radius > 0 ? Clamp01(Distance(position, object.position()) / parameters.radius) : 0;
            float amount = parameters.damage * (1 - share);
            // Scales the amount rather than cutting it off: at 50 percent, 120 becomes 60.
            if (_playerHandler->IsRelatesToPlayer(object))
                amount *= float(std::clamp(maxPercentageDamagePlayer, 0, 100)) / 100;
            receiver->DoDamage(ToInt(amount), attacker, false);
            if (wasAlive)
                ShowDamage(object.position(), {ToInt(amount), receiver->IsDead(), false});
        }
        // Also reached by things that take no damage, so loose objects are pushed too.
        _physicsHandler->TryExplode(*collider, position, parameters.force, parameters.radius);
    }
}

// Explosions look for this mark upwards through the parents, whereas weapons and collisions ask
// only the person's own object.
REFLECT(Immortal, Component) {}
REFLECT(PhysicalDamageImmunity, Component) {}
REFLECT(WeaponPhysicalHitImmunity, Component) {}

} // namespace game
