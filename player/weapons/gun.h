#pragma once

#include "core/names.h"
#include "platform/people/animation.h"
#include "platform/picture/render.h"
#include "player/orders.h"

#include <array>

namespace platform
{
class ParticleSystem;
}

namespace game
{

class DamageHandler;
class EffectsHandler;
class FirstPersonAim;
class ItemManager;
class WeaponObject;
class WeaponStats;

/// The line that a shot leaves in the air: seen at once, then fading.
class TrailFaide : public Component
{
    REFLECTED(TrailFaide)
public:
    void WhenCreated() override;
    void EachFrame() override;

    void Draw(Vector3 from, Vector3 to);

private:
    /// Of the remaining strength, each second.
    static constexpr float Speed = 10;

    /// 0 to 1.
    void SetAlpha(float value);

    float _alpha = 0;
    Handle<LineRenderer> _lineRenderer;
    Color _sourceStartColor;
    Color _sourceEndColor;
};

/// A firearm, whose shots hit at once what the player looks at. Its animator's "state" is 0 at rest, 1 firing, 2
/// reloading, 3 walking and 4 running.
class Gun : public Component
{
    REFLECTED(Gun)
public:
    static constexpr int Order = OrderOfWeapons;
    static constexpr int MaxTrails = 3;

    Handle<Animator> gunAnimator;
    /// Also the place where trails begin.
    Handle<ParticleSystem> MuzzleFlash;

    void Init(ItemManager& itemManager, DamageHandler& damage, EffectsHandler& effectsHandler);
    void Subscribe();
    void Unsubscribe() { _listeners.Clear(); }
    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrame() override;

    void TryReloadWeapon();

    /// In the third-person view, with the seconds that it takes.
    Event<float> OnReloadEvent;

private:
    void ShowAmmunition();
    void UpdateFire(float seconds);
    void UpdateReload(float seconds);
    void UpdateAnimation();
    void Shoot();
    void OnLand() { _landTimer = LandDelay; }

    /// Seconds after a landing in which the gun lies still.
    static constexpr float LandDelay = 0.2f;

    Handle<ItemManager> _itemManager;
    Handle<FirstPersonAim> _firstPersonAim;
    Handle<WeaponStats> _weaponStats;
    WeaponObject* _weaponItem = nullptr;
    DamageHandler* _damage = nullptr;
    EffectsHandler* _effectsHandler = nullptr;

    std::array<Handle<TrailFaide>, MaxTrails> _trails;
    int _trailCycle = 0;
    bool _isReloading = false;
    float _landTimer = 0;
    // As shown.
    int _currentWeaponAmmo = 0;
    int _currentInventoryAmmo = 0;
    Subscriptions _listeners;
};

} // namespace game
