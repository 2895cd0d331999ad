#pragma once

#include "flow/damage/effect_name.h"
#include "platform/people/npc.h"

#include <cstdint>
#include <vector>

namespace platform
{
class Collider;
class FloatingNumber;
struct Contact;
} // namespace platform

namespace game
{

class AmbulancePatientsSettings;
class DamageManagerData;
class ExplosionParameters;
class IDamage;
class MiniGameMachine;
class PhysicsHandler;
class PlayerHandler;
class TaxiPassengersSettings;
class ZombieHandler;

/// The kind of an explosive.
ENUMERATION(ExplosionType, None, Grenade, Rocket, ZombieCapsule, Ice)

/// What a hit does.
struct DamageValue
{
    int Total = 0;
    bool Critical = false;
    /// One of many hits in a row on the same target.
    bool Stacked = false;
};

/// As whom the city knows who ran into somebody.
struct Attacker
{
    std::optional<platform::TargetType> TargetType;
    Handle<Object> Target;
};

struct ExplosionEvent
{
    Vector3 Position;
    float Radius = 0;
    float MaxForce = 0;
    float MaxDamage = 0;
};

/// Takes no explosion damage and no push, nor does anything below it; a person with it takes no damage of weapons and
/// collisions.
class Immortal : public Component
{
    REFLECTED(Immortal)
};

/// A person with it takes no damage of collisions.
class PhysicalDamageImmunity : public Component
{
    REFLECTED(PhysicalDamageImmunity)
};

/// Weapons do not push it.
class WeaponPhysicalHitImmunity : public Component
{
    REFLECTED(WeaponPhysicalHitImmunity)
};

/// Turns hits into damage: how much each takes, the number over it, the effect and the push.
class DamageHandler
{
public:
    static constexpr int FatalDamage = 100;
    /// Of a collision that kills.
    static constexpr float FullDamageForce = 1000;
    static constexpr float AttackCriticalChance = 1.2f;
    static constexpr float AttackExtraDamageMinPercent = 0.1f;
    static constexpr float AttackExtraDamageMaxPercent = 0.3f;
    static constexpr float AttackStackCoefficientStep = 0.1f;
    static constexpr float AttackStackCoefficientMaxValue = 0.3f;

    DamageHandler(Game& game, const DamageManagerData& data, const TaxiPassengersSettings& taxiPassengersSettings,
                  const AmbulancePatientsSettings& ambulancePatientsSettings)
        : _game(game), _data(data), _taxiPassengersSettings(taxiPassengersSettings),
          _ambulancePatientsSettings(ambulancePatientsSettings)
    {
    }

    void Init(PhysicsHandler& physicsHandler, PlayerHandler& playerHandler, ZombieHandler& zombieHandler,
              MiniGameMachine& miniGameMachine);

    Event<const ExplosionEvent&> OnExplosionEvent;

    /// How hard another body runs into somebody; 0 when it only is overtaken, or passes him.
    static float GetCollisionDamageForce(const Contact& contact);
    /// A body has touched a person's collider.
    void TryDamageByPhysics(const Contact& contact, Object& target);
    /// The player has hit something. True when anything came of it.
    bool TryDamageByWeapon(Collider& target, int damage, float force, Vector3 direction, Vector3 hitPoint,
                           EffectName hitEffect);
    void TryDamageByExplosion(Vector3 position, const Handle<Object>& attacker, ExplosionType type);
    void TryDamageByBigExplosion(Vector3 position, const Handle<Object>& attacker);
    const ExplosionParameters& GetBigExplosionParameters() const;
    Attacker GetAttacker(const Handle<Object>& damageTaker) const;

private:
    /// Whether what touches the person may hurt him: vehicles of a job may spare its clients.
    bool TryCanCollision(const Contact& contact, const Object& person) const;
    DamageValue CalculateDamage(int damage, const Handle<Object>& target, const IDamage* receiver);
    bool CalculateStacked(const Handle<Object>& target);
    void ShowDamage(Vector3 position, const DamageValue& value);
    /// The player takes at most so many percent.
    void TryExplode(Vector3 position, const Handle<Object>& attacker, EffectName effect,
                    const ExplosionParameters& parameters, int maxPercentageDamagePlayer);
    /// Hurts nobody, but makes zombies.
    void TryDamageByZombieCapsule(Vector3 position, const Handle<Object>& attacker);
    void AnnounceExplosion(Vector3 position, EffectName effect, const ExplosionParameters& parameters);
    void PlayEffect(EffectName effect, Vector3 position);

    Game& _game;
    const DamageManagerData& _data;
    const TaxiPassengersSettings& _taxiPassengersSettings;
    const AmbulancePatientsSettings& _ambulancePatientsSettings;
    PhysicsHandler* _physicsHandler = nullptr;
    ZombieHandler* _zombieHandler = nullptr;
    MiniGameMachine* _miniGameMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    Handle<FloatingNumber> _damageNumberShot;

    // Hits in a row.
    Handle<Object> _attackLastTarget;
    std::int64_t _attackLastTime = 0;
    float _attackStackCoefficient = 0;

    /// Room for what an explosion finds.
    std::vector<Collider*> _touching;
};

} // namespace game
