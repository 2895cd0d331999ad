/*
 * Throws pooled projectiles one at a time. Throwable is the hand, which takes a projectile in
 * Charge and lets it go in Fire; Throwing is the weapon around it, which handles input,
 * ammunition, timing and animation. A shot spends the round and starts the clip at once, but the
 * projectile may leave later, when the clip raises its hit event. EachFrame then counts down the
 * pause, refills the magazine and the hand, and picks the pose. Init has to run before Subscribe,
 * which depends on the flags it sets.
 */
#include "player/weapons/throwing.h"

#include "flow/inventory/items.h"
#include "flow/player_handler.h"
#include "platform/picture/render.h"
#include "player/controls/ui_manager.h"
#include "player/interaction/camera_ray_cast.h"
#include "player/movement/collisions.h"
#include "player/movement/player_controller.h"
#include "player/movement/player_state.h"
#include "player/weapons/arms_motion.h"
#include "player/weapons/first_person_aim.h"
#include "player/weapons/item_manager.h"
#include "player/weapons/melee.h"
#include "player/weapons/weapon_stats.h"

#include <algorithm>

namespace game
{
namespace
{

constexpr AnimationId AnimationStateHash = "State";
constexpr int IdleAnimationState = 0;
constexpr int RunAnimationState = 1;
constexpr int FireAnimationState = 2;
constexpr int WalkingAnimationState = 5;

} // namespace

// ---- The hand

void Throwable::Init(const WeaponObject& weaponItem, DamageHandler& damageHandler, const IAttackerProvider& attacker,
                     ItemManager& itemManager)
{
    _weaponItem = &weaponItem;
    _damageHandler = &damageHandler;
    _attacker = &attacker;
    _itemManager = itemManager;
}

void Throwable::Charge()
{
    // A hand that is already full keeps what it has, so TryCharge may call this again and again.
    if (!bulletTemplate || !_weaponItem || IsCharged())
        return;
    _lastBullet = _bullets.Pool(bulletTemplate);
    // The projectile gets its own pool item, with which it can return itself later. Init also
    // holds it, so it is out of physics before it is attached to the hand.
    _lastBullet->GetItem()->Init(*_weaponItem, *_damageHandler, _lastBullet, *_attacker);
    Object& bullet = *_lastBullet->GetTransform();
    bullet.SetParent(&object());
    bullet.SetPose(object().position(), object().rotation());
    bullet.SetLocalScale(Vector3::One);
    MeshRenderer::SetInFront(bullet, _itemManager->isHeldBeforeEyes());
}

void Throwable::Fire()
{
    if (!IsCharged())
        return;
    // The hand is empty from here on, so a second call for the same shot, such as a repeated clip
    // event, does nothing.
    const ThrowableBullet::Item bullet = std::exchange(_lastBullet, nullptr);
    bullet->GetTransform()->SetParent(nullptr);
    MeshRenderer::SetInFront(*bullet->GetTransform(), false);
    // The target is read at the release, not at the press of the button, so it follows the view
    // while the clip plays.
    bullet->GetItem()->Fire(_itemManager->cameraRayCast->GetHitPoint());
}

// ---- The weapon

void Throwing::Init(ItemManager& itemManager, PlayerHandler& playerHandler, DamageHandler& damageHandler)
{
    _itemManager = itemManager;
    _animator = object().FindDown<Animator>(Inactive::Included);
    _weaponAnimatorEvents = object().FindDown<WeaponAnimatorEvents>(Inactive::Included);
    _firstPersonAim = object().Find<FirstPersonAim>();
    _weaponStats = object().Find<WeaponStats>();
    // Finds the weapon item that the lines below read.
    _weaponStats->Init();
    _weaponItem = _weaponStats->weaponItem;
    _weaponStats->currentFireTimer = _weaponItem->timeBetweenShots;
    throwable->Init(*_weaponItem, damageHandler, playerHandler.GetAttackerProvider(), itemManager);
    _useAim = _firstPersonAim && _weaponItem->canAim;
    // Both are needed to wait for the clip; otherwise Fire lets the projectile go at once.
    _useFireEvent = _weaponAnimatorEvents && _weaponItem->fireByEvent;
}

void Throwing::Subscribe()
{
    _listeners.Add(_itemManager->inputManager->onFireInputDown, this, &Throwing::Fire);
    _listeners.Add(_weaponStats->OnAmmoSlotUpdated(), this, &Throwing::TryCharge);
    _listeners.Add(_weaponStats->OnEmpty, this, &Throwing::OnEmptied);
    _listeners.Add(_weaponStats->OnAvailabled, this, &Throwing::OnAvailable);
    if (_useFireEvent)
        _listeners.Add(_weaponAnimatorEvents->OnAttackHitEvent, this, &Throwing::OnAttackHit);
    if (_useAim)
        _listeners.Add(_itemManager->playerController->collisions->OnLand, this, &Throwing::OnLand);
}

void Throwing::WhenEnabled()
{
    // Not yet initialised, so there is nothing to show.
    if (!_itemManager)
        return;
    // Taken directly, without raising OnEmpty or OnAvailabled, as the ammunition may have changed
    // while the weapon was away.
    _isEmpty = GetAmmoCount() <= 0;
    if (_useAim)
        _firstPersonAim->canAim = true;
    _itemManager->firstPersonItemHeadbob->playMovementAnimations = false;
    _itemManager->uiReference->fpItemInfoUI->Show(_weaponItem->itemIcon, true);
    _weaponStats->RefreshStats();
    // Differs from any count of zero or more, so the text is written even if the number is the
    // same as before.
    _count = -1;
    ShowAmmunition();
}

void Throwing::WhenDisabled()
{
    if (_itemManager && _itemManager->firstPersonItemHeadbob)
        _itemManager->firstPersonItemHeadbob->playMovementAnimations = true;
}

void Throwing::OnEmptied()
{
    _isEmpty = true;
    OnEmpty.Raise();
}

void Throwing::OnAvailable()
{
    _isEmpty = false;
    OnAvailabled.Raise();
}

int Throwing::GetAmmoCount() const { return _weaponStats->GetTotalAmmoCount(); }

void Throwing::ShowAmmunition()
{
    if (const int count = GetAmmoCount(); std::exchange(_count, count) != count)
        _itemManager->uiReference->fpItemInfoUI->totalAmmunition->SetText(std::to_string(count));
}

void Throwing::TryReloadWeapon()
{
    // Takes no time: with room for 1, none loaded and 4 in the inventory, the next frame leaves 1
    // and 3.
    if (object().active() && _weaponStats->CanReload())
        _weaponStats->RestoreMagazineCount(_weaponItem->maxMagazineSize);
}

void Throwing::TryCharge()
{
    // The hand stays empty until the pause after a shot is over, even if the magazine is full
    // again.
    if (!_weaponStats->IsEmpty() && !throwable->IsCharged() && !_fire)
        throwable->Charge();
}

void Throwing::Fire()
{
    if (_fire || !object().active() || _weaponStats->IsEmpty() || !throwable->IsCharged())
        return;
    // Set before the round is spent, because SubtractFiredAmmo raises events, and a listener that
    // calls Fire or TryCharge has to find the shot under way.
    _fire = true;
    _weaponStats->SubtractFiredAmmo(1);
    OnFire.Raise();
    _itemManager->audioSource->PlayOnce(_weaponItem->fireSFX);
    _animator->SetInt(AnimationStateHash, FireAnimationState);
    _animator->Play("Fire");
    if (!_useFireEvent)
        throwable->Fire();
}

void Throwing::EachFrame()
{
    if (!_itemManager)
        return;
    const float seconds = game().clock().frameTime();
    // Reloading comes before charging, so a round that has just reached the magazine can be taken
    // in hand in the same frame.
    TryReloadWeapon();
    TryCharge();
    ShowAmmunition();
    UpdateAnimation();
    if (_fire)
    {
        // With 0.5 seconds between shots and frames of 0.2, the timer goes to 0.3, 0.1 and -0.1:
        // the third frame ends the shot, and the charging above fills the hand in the fourth.
        _weaponStats->currentFireTimer -= seconds;
        if (_weaponStats->currentFireTimer <= 0)
        {
            _weaponStats->currentFireTimer = _weaponItem->timeBetweenShots;
            _fire = false;
        }
    }
    _landTimer = std::max(0.0f, _landTimer - seconds);
}

void Throwing::UpdateAnimation()
{
    // Leaves the throwing state in place until the pause is over.
    if (_fire)
        return;
    const PlayerState& state = *_itemManager->playerController->playerState;
    int shown = IdleAnimationState;
    if (!_useAim)
        shown = state.running ? RunAnimationState : IdleAnimationState;
    else if (!state.crouching && _itemManager->playerController->collisions->isGrounded)
    {
        // Walking is shown only while not aiming, and running only once the landing timer has run
        // out. Crouching or in the air, the arms stay at rest.
        if (state.walking && !_firstPersonAim->isAiming)
            shown = WalkingAnimationState;
        else if (state.running && _landTimer <= 0)
            shown = RunAnimationState;
    }
    _animator->SetInt(AnimationStateHash, shown);
}

REFLECT(Throwable, Component) { FIELDS(Throwable, bulletTemplate) }

REFLECT(Throwing, Component) { FIELDS(Throwing, throwable) }

} // namespace game
