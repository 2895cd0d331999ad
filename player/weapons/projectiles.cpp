/*
 * Carries a pooled projectile through its life: Init stores what it needs and calls Prepare, which
 * holds it out of physics, Fire frees it, and Release hands it back. Straight ones fly without
 * gravity while the Flying routine counts their time, and the first contact that is not the
 * attacker goes to Hit. Grenades ignore contacts and explode by a timer. Subclasses change the
 * course through Hit, IsOver and End.
 */
#include "player/weapons/projectiles.h"

#include "core/helpers/virtual_values.h"
#include "flow/damage/damage.h"
#include "flow/inventory/items.h"
#include "platform/effects/particles.h"
#include "platform/game.h"
#include "platform/picture/render.h"

namespace game
{

// ---- All of them

void ThrowableBullet::Init(const WeaponObject& weapon, DamageHandler& damageHandler, const Item& item,
                           const IAttackerProvider& attacker)
{
    _weapon = &weapon;
    _damageHandler = &damageHandler;
    _item = item;
    _attacker = &attacker;
    Prepare();
}

void ThrowableBullet::Release()
{
    // Forgotten first: hiding the object comes back here.
    const Item item = std::exchange(_item, nullptr);
    if (!item)
        return;
    // With no attacker OnContactBegin ignores contacts, until Init sets one again.
    _attacker = nullptr;
    item->Release();
}

void ThrowableBullet::ResetRigidbody(Body& body)
{
    if (body.kinematic())
        return;
    body.SetVelocity({});
    body.SetAngularVelocity({});
}

void ThrowableBullet::Hold()
{
    // Has to come before the body turns kinematic, because ResetRigidbody skips kinematic bodies
    // and the old speed would stay.
    ResetRigidbody(*rb);
    rb->SetKinematic(true);
    rb->SetUsesGravity(false);
    col->SetEnabled(false);
}

void ThrowableBullet::Free()
{
    // Gravity stays off as Hold left it, which keeps straight projectiles level; the grenade turns
    // it on itself.
    object().SetParent(nullptr);
    rb->SetKinematic(false);
    col->SetEnabled(true);
}

void ThrowableBullet::Explode(ExplosionType type)
{
    _damageHandler->TryDamageByExplosion(object().position(), _attacker ? _attacker->GetAttacker() : nullptr, type);
}

// ---- Straight ones

void StraightBullet::Prepare()
{
    _isCollided = _isFired = false;
    ShowTrail(false);
    Hold();
}

void StraightBullet::Fire(Vector3 target)
{
    Free();
    _isFired = true;
    ShowTrail(true);
    rb->SetVelocity(Normalized(target - object().position()) * velocitySpeed);
    // The object is reused, and a count left from an earlier flight would end this one too soon.
    _flight.Stop();
    _flight = StartRoutine(Flying());
}

Routine StraightBullet::Flying()
{
    float time = 0;
    do
    {
        // Time moves in steps of 0.5, so the comparison in IsOver matters: "> 3" first holds at
        // 3.5 seconds, while the ">= 3" of Bullet holds at 3.
        co_await Seconds(CheckTime);
        time += CheckTime;
    } while (!IsOver(time));
    End();
}

bool StraightBullet::IsAttacker(const Contact& contact) const
{
    return _attacker->IsAttacker(VirtualValues::GetTransform(*contact.transform));
}

void StraightBullet::OnContactBegin(const Contact& contact)
{
    // The null check has to precede IsAttacker, which uses the pointer. Touching the attacker does
    // not set _isCollided, so a later contact still counts.
    if (!_isFired || _isCollided || !_attacker || IsAttacker(contact))
        return;
    _isCollided = true;
    Hit(contact);
}

void StraightBullet::DamageByWeapon(const Contact& contact)
{
    // The direction comes from the contact, because Hit has already stopped the body through Hold.
    _damageHandler->TryDamageByWeapon(*contact.other, _weapon->weaponDamage, _weapon->weaponForce,
                                      Normalized(contact.ownVelocity), contact.point, _weapon->GetHitEffect(game()));
}

void StraightBullet::Grow()
{
    game().tweens().LocalScale(object(), Vector3::One, {.duration = ShowingDuration, .ease = Ease::OutBack},
                               Vector3::Zero);
}

// ---- Bullet

void Bullet::ShowTrail(bool isShown) { trails->SetEnabled(isShown); }

void Bullet::Hit(const Contact& contact)
{
    Hold();
    DamageByWeapon(contact);
    Release();
}

// ---- Rocket

void Rocket::Prepare()
{
    StraightBullet::Prepare();
    Grow();
}

void Rocket::ShowTrail(bool isShown)
{
    if (isShown)
        trails->Play();
    else
        trails->Stop();
}

void Rocket::Hit(const Contact&) { End(); }

void Rocket::End()
{
    _isCollided = true;
    // Before Release, which forgets the attacker that the explosion is credited to.
    Explode(explosionType);
    Release();
}

// ---- Shuriken

void Shuriken::Prepare()
{
    StraightBullet::Prepare();
    Grow();
}

void Shuriken::ShowTrail(bool isShown) { trails->SetEnabled(isShown); }

bool Shuriken::IsAttacker(const Contact& contact) const { return _attacker->IsAttacker(*contact.transform); }

// Does not release: the Flying routine runs on, now with the longer limit. That limit counts from
// the throw, not from the impact.
void Shuriken::Hit(const Contact& contact)
{
    Hold();
    object().SetPosition(contact.point - contact.normal * ParentingOffset);
    object().SetParent(contact.transform);
    DamageByWeapon(contact);
}

// ---- Grenade

void Grenade::Prepare()
{
    trails->SetEnabled(false);
    Hold();
}

void Grenade::Fire(Vector3)
{
    // First of all, since an impulse does not move a kinematic body.
    Free();
    rb->SetUsesGravity(true);
    StartRoutine(Exploding());
}

Routine Grenade::Exploding()
{
    trails->SetEnabled(true);
    // Along the grenade's own axes: 100 * (0, 0.4, 1) gives 40 up and 100 ahead.
    rb->AddLocalForce(Vector3{0, ThrowUpwardPercent, 1} * ThrowForce, ForceMode::Impulse);
    co_await Seconds(ExplosionDelay);
    Explode(explosionType);
    Release();
}

REFLECT(ThrowableBullet, Component) { FIELDS(ThrowableBullet, rb, col) }

REFLECT(StraightBullet, ThrowableBullet) { FIELDS(StraightBullet, velocitySpeed) }

REFLECT(Bullet, StraightBullet) { FIELDS(Bullet, trails) }

REFLECT(Rocket, StraightBullet) { FIELDS(Rocket, trails, explosionType) }

REFLECT(Shuriken, StraightBullet) { FIELDS(Shuriken, trails) }

REFLECT(Grenade, ThrowableBullet) { FIELDS(Grenade, trails, explosionType) }

} // namespace game
