#include "player/weapons/gun.h"

#include "flow/damage/damage_handler.h"
#include "flow/damage/effects_handler.h"
#include "flow/inventory/items.h"
#include "platform/base/text.h"
#include "platform/effects/particles.h"
#include "player/controls/ui_manager.h"
#include "player/interaction/camera_ray_cast.h"
#include "player/movement/collisions.h"
#include "player/movement/player_controller.h"
#include "player/movement/player_state.h"
#include "player/weapons/first_person_aim.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/weapon_stats.h"

namespace game
{
namespace
{

constexpr AnimationId AnimationStateHash = "state";
constexpr int Idle = 0;
constexpr int Fire = 1;
constexpr int Reload = 2;
constexpr int Walk = 3;
constexpr int Run = 4;

/// Metres of the trail of a shot into the air.
constexpr float MissLength = 40;
/// Of the full strength: from here on a trail is gone.
constexpr float Invisible = 0.01f;

} // namespace

// ---- Trails

void TrailFaide::WhenCreated()
{
    _lineRenderer = object().Find<LineRenderer>();
    _sourceStartColor = _lineRenderer->from;
    _sourceEndColor = _lineRenderer->to;
    SetAlpha(0);
}

void TrailFaide::SetAlpha(float value)
{
    _alpha = value;
    _lineRenderer->from.a = _sourceStartColor.a * value;
    _lineRenderer->to.a = _sourceEndColor.a * value;
    _lineRenderer->SetEnabled(value > 0);
}

void TrailFaide::Draw(Vector3 from, Vector3 to)
{
    _lineRenderer->points = {from, to};
    SetAlpha(1);
}

void TrailFaide::EachFrame()
{
    if (_alpha <= 0)
        return;
    const float alpha = _alpha * (1 - Clamp01(game().clock().frameTime() * Speed));
    SetAlpha(alpha > Invisible ? alpha : 0);
}

// ---- The gun

void Gun::Init(ItemManager& itemManager, DamageHandler& damage, EffectsHandler& effectsHandler)
{
    _itemManager = itemManager;
    _damage = &damage;
    _effectsHandler = &effectsHandler;
    _weaponStats = object().Find<WeaponStats>();
    _weaponStats->Init();
    _weaponItem = _weaponStats->weaponItem;
    _firstPersonAim = object().Find<FirstPersonAim>();
}

void Gun::Subscribe()
{
    _listeners.Add(_itemManager->inputManager->onReloadInputDown, this, &Gun::TryReloadWeapon);
    _listeners.Add(_itemManager->playerController->collisions->OnLand, this, &Gun::OnLand);
}

void Gun::WhenStarted()
{
    for (Handle<TrailFaide>& trail : _trails)
        trail = game().world().Instantiate(_weaponItem->trail->object()).Find<TrailFaide>();
}

void Gun::WhenEnabled()
{
    if (!_itemManager)
        return;
    _firstPersonAim->canAim = true;
    gunAnimator->Play("Idle");
    _isReloading = false;
    _itemManager->uiReference->fpItemInfoUI->Show(_weaponItem->itemIcon, true);
    _weaponStats->RefreshStats();
    _currentWeaponAmmo = -1;
    ShowAmmunition();
}

void Gun::ShowAmmunition()
{
    const int inWeapon = _weaponStats->ammunitionCount;
    const int inInventory = _weaponStats->GetInventoryAmmoCount();
    if (inWeapon == _currentWeaponAmmo && inInventory == _currentInventoryAmmo)
        return;
    _currentWeaponAmmo = inWeapon;
    _currentInventoryAmmo = inInventory;
    _itemManager->uiReference->fpItemInfoUI->totalAmmunition->SetText(Format("{0}/{1}", inWeapon, inInventory));
}

void Gun::EachFrame()
{
    if (!_itemManager)
        return;
    const float seconds = game().clock().frameTime();
    ShowAmmunition();
    UpdateFire(seconds);
    UpdateReload(seconds);
    UpdateAnimation();
    _landTimer -= seconds;
}

void Gun::UpdateFire(float seconds)
{
    const bool isPulled = _itemManager->inputManager->Fire ||
                          (_weaponItem->automaticFire && _itemManager->cameraRayCast->DamageableDetected());
    // By what a held trigger fires too late, the next shot comes earlier: as many in frames of any length.
    float& untilShot = _weaponStats->currentFireTimer;
    untilShot = untilShot > 0 ? untilShot - seconds : 0;
    if (!isPulled || _isReloading || _itemManager->switching())
        return;
    if (_weaponStats->IsEmpty())
        TryReloadWeapon();
    else if (untilShot <= 0)
        Shoot();
}

void Gun::Shoot()
{
    const CameraRayCast& ray = *_itemManager->cameraRayCast;
    const RayHit& hit = ray.Hit();
    const Vector3 muzzle = MuzzleFlash->object().position();
    _trailCycle %= MaxTrails;
    _trails[std::size_t(_trailCycle++)]->Draw(muzzle,
                                              hit ? hit.point : muzzle + ray.CameraRay().direction * MissLength);
    _itemManager->audioSource->PlayOnce(_weaponItem->fireSFX);
    MuzzleFlash->Play();
    if (hit)
        _effectsHandler->PlayImpactEffect(ImpactMaterial::Bullet, hit.collider->object(), hit.point,
                                          LookRotation(hit.normal));
    _itemManager->OnGunFiredEvent.Raise();
    _weaponStats->SubtractFiredAmmo(1);
    _weaponStats->currentFireTimer += _weaponItem->timeBetweenShots;
    gunAnimator->Play("Fire");
    gunAnimator->SetInt(AnimationStateHash, Fire);
    if (hit)
        _damage->TryDamageByWeapon(*hit.collider, _weaponItem->weaponDamage, _weaponItem->weaponForce,
                                   ray.CameraRay().direction, hit.point, EffectName::None);
}

void Gun::TryReloadWeapon()
{
    if (!object().active() || _isReloading || !_weaponStats->CanReload())
        return;
    // First, since it may put the gun into other hands, which would end the reload at once.
    _firstPersonAim->SwitchAiming(false);
    _isReloading = true;
    _firstPersonAim->canAim = false;
    _itemManager->audioSource->PlayOnce(_weaponItem->reloadSFX);
    if (_itemManager->isThirdPersonState())
        OnReloadEvent.Raise(_weaponItem->reloadDuration);
    else
        gunAnimator->SetInt(AnimationStateHash, Reload);
}

void Gun::UpdateReload(float seconds)
{
    if (!_isReloading)
        return;
    if (_weaponStats->currentReloadTime > 0)
    {
        _weaponStats->currentReloadTime -= seconds;
        return;
    }
    _firstPersonAim->canAim = true;
    _weaponStats->RestoreMagazineCount(_weaponItem->maxMagazineSize);
    _weaponStats->currentReloadTime = _weaponItem->reloadDuration;
    _isReloading = false;
    // Who has held the button all the time aims on.
    if (_itemManager->inputManager->Aim)
        _firstPersonAim->SwitchAiming(true);
}

void Gun::UpdateAnimation()
{
    if (_weaponStats->currentFireTimer > 0 || _isReloading)
        return;
    const PlayerState& state = *_itemManager->playerController->playerState;
    const bool steps = !state.crouching && _itemManager->playerController->collisions->isGrounded;
    gunAnimator->SetInt(AnimationStateHash, steps && state.walking && !_firstPersonAim->isAiming ? Walk
                                            : steps && state.running && _landTimer < 0           ? Run
                                                                                                 : Idle);
}

REFLECT(TrailFaide, Component) {}

REFLECT(Gun, Component) { FIELDS(Gun, gunAnimator, MuzzleFlash) }

} // namespace game
