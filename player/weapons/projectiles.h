#pragma once

#include "flow/damage/damage_handler.h"
#include "flow/damage/pool_handler.h"
#include "platform/physics/physics.h"

namespace platform
{
class ParticleSystem;
class Trail;
} // namespace platform

namespace game
{

class IAttackerProvider;
class WeaponObject;

/// Thrown with one hand.
class IThrownOneHand
{
public:
    virtual ~IThrownOneHand() = default;
};

/// What a weapon throws or shoots as a body. It comes from a pool, is held until it is fired, and goes back when its
/// life ends.
class ThrowableBullet : public Component
{
    REFLECTED(ThrowableBullet)
public:
    using Item = PoolHandler<ThrowableBullet>::Item;

    /// From now on it is held. All but the item outlive it.
    void Init(const WeaponObject& weapon, DamageHandler& damageHandler, const Item& item,
              const IAttackerProvider& attacker);
    /// Back to the pool; nothing for one that lies there.
    void Release();

    virtual void Prepare() = 0;
    /// Towards a point in the world.
    virtual void Fire(Vector3 target) = 0;

    Handle<Body> rb;
    Handle<Collider> col;

protected:
    static void ResetRigidbody(Body& body);
    /// Out of physics, in the hand.
    void Hold();
    /// Leaves the hand as a free body.
    void Free();
    void Explode(ExplosionType type);

    Item _item;
    const IAttackerProvider* _attacker = nullptr;
    game::DamageHandler* _damageHandler = nullptr;
    const WeaponObject* _weapon = nullptr;
};

/// Flies without falling until it meets something or its time is over.
class StraightBullet : public ThrowableBullet, public ContactListener
{
    REFLECTED(StraightBullet)
public:
    // Seconds.
    static constexpr float CheckTime = 0.5f;
    static constexpr float LifeTime = 3;
    static constexpr float ShowingDuration = 0.2f;

    /// Metres a second.
    float velocitySpeed = 50;

    void Prepare() override;
    void Fire(Vector3 target) override;
    void OnContactBegin(const Contact& contact) override;
    void WhenDisabled() override { Release(); }

protected:
    virtual void ShowTrail(bool isShown) = 0;
    virtual bool IsAttacker(const Contact& contact) const;
    virtual void Hit(const Contact& contact) = 0;
    /// After so many seconds of flight.
    virtual bool IsOver(float time) const { return time > LifeTime; }
    virtual void End() { Release(); }
    /// As any weapon does.
    void DamageByWeapon(const Contact& contact);
    /// Out of nothing.
    void Grow();

    bool _isCollided = false;

private:
    Routine Flying();

    bool _isFired = false;
    RoutineHandle _flight;
};

/// Hurts what it meets.
class Bullet : public StraightBullet
{
    REFLECTED(Bullet)
public:
    Bullet() { velocitySpeed = 200; }

    Handle<Trail> trails;

private:
    void ShowTrail(bool isShown) override;
    void Hit(const Contact& contact) override;
    bool IsOver(float time) const override { return time >= LifeTime; }
};

/// Explodes where it meets something, or in the air.
class Rocket : public StraightBullet
{
    REFLECTED(Rocket)
public:
    Rocket() { velocitySpeed = 40; }

    Handle<ParticleSystem> trails;
    ExplosionType explosionType = ExplosionType::Rocket;

    void Prepare() override;

private:
    void ShowTrail(bool isShown) override;
    void Hit(const Contact& contact) override;
    void End() override;
};

/// Hurts what it meets, and sticks in it for a while.
class Shuriken : public StraightBullet, public IThrownOneHand
{
    REFLECTED(Shuriken)
public:
    static constexpr float CollidedLifeTime = 5;
    /// Metres below the surface.
    static constexpr float ParentingOffset = 0.02f;

    Handle<Trail> trails;

    void Prepare() override;

private:
    void ShowTrail(bool isShown) override;
    bool IsAttacker(const Contact& contact) const override;
    void Hit(const Contact& contact) override;
    bool IsOver(float time) const override { return time > (_isCollided ? CollidedLifeTime : LifeTime); }
};

/// Flies in an arc, and explodes after a while wherever it lies.
class Grenade : public ThrowableBullet, public IThrownOneHand
{
    REFLECTED(Grenade)
public:
    /// Newton seconds.
    static constexpr float ThrowForce = 100;
    static constexpr float ThrowUpwardPercent = 0.4f;
    static constexpr float ExplosionDelay = 3;

    Handle<Trail> trails;
    ExplosionType explosionType = ExplosionType::Grenade;

    void Prepare() override;
    /// Ahead of the hand, whatever the target is.
    void Fire(Vector3 target) override;

private:
    Routine Exploding();
};

} // namespace game
