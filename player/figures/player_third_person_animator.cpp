/*
 * Turns the player's movement and actions into animator parameters, hand weights and motion of the
 * weapon slot. EachFrame feeds the walking values, while blows, throws and reloading move the slot
 * in one job at a time. Whatever starts such a job, or changes a grip, first calls RestWeapon,
 * which ends the last one and restores the pose that Init recorded. Until Init has run, EachFrame
 * and RestWeapon do nothing.
 */
#include "player/figures/player_third_person_animator.h"

#include "platform/game.h"
#include "player/controls/input_manager.h"
#include "player/movement/collisions.h"
#include "player/movement/player_state.h"

namespace game
{
namespace
{

// The names must agree with the parameters of the animator that is assigned.
constexpr AnimationId Speed = "Speed";
constexpr AnimationId Horizontal = "Horizontal";
constexpr AnimationId Vertical = "Vertical";
constexpr AnimationId JumpTrigger = "Jump";
constexpr AnimationId CrouchFlag = "Crouch";
constexpr AnimationId Climb = "Climb";
constexpr AnimationId Fall = "Fall";
constexpr AnimationId GunReloading = "GunReloading";
constexpr AnimationId FireHands = "FireHands";

/// m/s that a wall leaves to who pushes against it.
constexpr float Standstill = 0.1f;
/// Seconds in the air that are no more than a step down.
constexpr float LongestStep = 0.2f;

} // namespace

void PlayerThirdPersonAnimator::Init(const Handle<InputManager>& input, const Handle<PlayerController>& controller)
{
    _inputManager = input;
    _characterController = controller;
    // This becomes the pose that every later motion returns to, so Init must be called while the
    // weapon is at rest.
    _startWeaponPosition = weaponSlot->localPosition();
    _startWeaponRotation = weaponSlot->localRotation();
    _isInitialized = true;
}

void PlayerThirdPersonAnimator::EachFrame()
{
    if (!_isInitialized)
        return;
    // Who pushes against a wall stands still, and so does who stands in a lift.
    const bool walks = Length(_characterController->characterController->velocity()) > Standstill;
    // The actual velocity tells of the wall, the wanted one of the lift. Normalizing leaves only
    // whether he wants to move: 3 m/s and 6 m/s both give 1.
    animator->SetFloat(Speed, walks ? Length(Normalized(_characterController->velocity)) : 0);
    // _moveVelocity carries the smoothing from frame to frame and must not be used for anything
    // else.
    _currentMoveBlendVector = SmoothDamp(_currentMoveBlendVector, _inputManager->moveInput(), _moveVelocity,
                                         movingSmoothTime, game().clock().frameTime());
    animator->SetFloat(Horizontal, _currentMoveBlendVector.x);
    animator->SetFloat(Vertical, _currentMoveBlendVector.y);
    animator->SetBool(Climb, _characterController->playerState->climbing);
    animator->SetBool(Fall, _characterController->collisions->fallingTime() > LongestStep);
}

void PlayerThirdPersonAnimator::WhenDisabled()
{
    // Else he might be switched on again with the weapon halfway through a blow.
    if (_isInitialized)
        RestWeapon();
}

// ---- Hands --------------------------------------------------------------------------------------------------

void PlayerThirdPersonAnimator::SetGrip(Hand& hand, const Handle<HandConstraint>& constraint, Object& target,
                                        const Handle<Object>& grip)
{
    // Before the pose is read, so that a grip hanging from the weapon slot is found at its resting
    // place. This may fade the left hand by its old state; the Fade at the end replaces that.
    RestWeapon();
    hand.holds = bool(grip);
    // The pose is taken once, at this moment; a grip that moves relative to the target later has
    // to be set again.
    if (grip)
        target.SetPose(grip->position(), grip->rotation());
    Fade(hand, constraint, grip ? 1 : 0);
}

void PlayerThirdPersonAnimator::Fade(Hand& hand, const Handle<HandConstraint>& constraint, float weight)
{
    // Even if the weight already fits: a running fade may just be passing that value and would go
    // on. Broken off at 0.4 on its way to 1, a fade to 0 starts from 0.4 and takes the whole
    // handGripDuration.
    hand.fade.Stop();
    if (constraint->weight == weight)
        return;
    hand.fade = game().tweens().Value(constraint->weight, weight,
                                      {.duration = handGripDuration, .ease = Ease::Linear, .owner = life()},
                                      [constraint](float value) {
                                          // The tween holds a handle of its own, and the
                                          // constraint may be gone before it ends.
                                          if (constraint)
                                              constraint->weight = value;
                                      });
}

// ---- Actions ------------------------------------------------------------------------------------------------

void PlayerThirdPersonAnimator::Jump() { animator->SetTrigger(JumpTrigger); }

void PlayerThirdPersonAnimator::Crouch(bool active) { animator->SetBool(CrouchFlag, active); }

void PlayerThirdPersonAnimator::FireMelee()
{
    // Empty hands punch by the animator's own clip; with anything in either hand the slot is moved
    // instead.
    if (!_right.holds && !_left.holds)
        animator->SetTrigger(FireHands);
    else
        StartMovingWeapon(meleeFirePositions, meleeFireDuration);
}

void PlayerThirdPersonAnimator::FireThrowing()
{
    if (!_left.holds)
        StartMovingWeapon(throwingFirePositions, throwingFireDuration);
}

void PlayerThirdPersonAnimator::StartMovingWeapon(const std::vector<Handle<Object>>& positions, float duration)
{
    RestWeapon();
    // The routine keeps the vector by reference over many frames, so it must be one that lasts,
    // such as a member, and must not change meanwhile.
    _weaponJob = StartRoutine(MovingWeapon(positions, duration));
}

Routine PlayerThirdPersonAnimator::MovingWeapon(const std::vector<Handle<Object>>& positions, float duration)
{
    // One leg for each position and one more back to rest: two positions in 0.3 s make three legs
    // of 0.1 s. Without positions a single leg remains, from rest to rest.
    const float step = duration / float(positions.size() + 1);
    for (std::size_t i = 0; i <= positions.size(); ++i)
    {
        // Read anew for each leg, so that it starts where the last one really ended.
        const Vector3 from = weaponSlot->localPosition();
        const Vector3 to = i < positions.size() ? positions[i]->localPosition() : _startWeaponPosition;
        for (float elapsed = 0; elapsed < step;)
        {
            co_await NextFrame();
            elapsed += game().clock().frameTime();
            weaponSlot->SetLocalPosition(platform::Lerp(from, to, elapsed / step));
        }
    }
}

void PlayerThirdPersonAnimator::ReloadGun(float reloadingTime)
{
    RestWeapon();
    animator->SetTrigger(GunReloading);
    _weaponJob = StartRoutine(Reloading(reloadingTime));
}

Routine PlayerThirdPersonAnimator::Reloading(float reloadingTime)
{
    // Lowers the weapon, waits and raises it again. With handGripDuration 0.15 and a reloading
    // time of 2 s that is 0.15 + 1.7 + 0.15.
    const TweenSettings settings{.duration = handGripDuration, .ease = Ease::Linear, .owner = life()};
    const auto lead = [&](Vector3 position, Quaternion rotation) {
        _weaponTurn = game().tweens().LocalRotation(weaponSlot, rotation, settings);
        _weaponMove = game().tweens().LocalPosition(weaponSlot, position, settings);
    };
    // While they have weight, the aiming constraints would work against the turn of the slot.
    SetWeaponAiming(0);
    Fade(_left, leftHandIK, 0);
    // The turn is added to the resting angles axis by axis, in degrees, and the offset to the
    // resting position.
    lead(_startWeaponPosition + reloadingOffset, FromEuler(ToEuler(_startWeaponRotation) + reloadingGunTurn));
    co_await Seconds(handGripDuration);
    // A reloading time under twice handGripDuration leaves no pause, and the motion still takes
    // both fades.
    if (const float delay = reloadingTime - 2 * handGripDuration; delay > 0)
        co_await Seconds(delay);
    // Asked only now, so that a left hand that held nothing stays free.
    Fade(_left, leftHandIK, _left.holds ? 1 : 0);
    lead(_startWeaponPosition, _startWeaponRotation);
    co_await Seconds(handGripDuration);
    SetWeaponAiming(1);
}

void PlayerThirdPersonAnimator::SetWeaponAiming(float weight)
{
    weaponAim->weight = weight;
    weaponControlRig->weight = weight;
}

void PlayerThirdPersonAnimator::RestWeapon()
{
    // Before Init there is no resting pose to restore, and when the component is disabled the slot
    // may already be gone.
    if (!_isInitialized || !weaponSlot)
        return;
    // The job and its tweens end before the pose is set, or they would move the slot away again.
    _weaponJob.Stop();
    _weaponTurn.Stop();
    _weaponMove.Stop();
    weaponSlot->SetLocalPosition(_startWeaponPosition);
    weaponSlot->SetLocalRotation(_startWeaponRotation);
    // A reloading that was broken off has left the aiming at 0 and perhaps the left hand released.
    // The right hand needs no such care, since no job lets go of it.
    SetWeaponAiming(1);
    if (_left.holds)
        Fade(_left, leftHandIK, 1);
}

REFLECT(PlayerThirdPersonAnimator, Component)
{
    FIELDS(PlayerThirdPersonAnimator, animator, movingSmoothTime, handGripDuration, rightHandIK, leftHandIK, weaponSlot,
           weaponControlRig, weaponAim, rightHandGrip, leftHandGrip, meleeFirePositions, meleeFireDuration,
           throwingFirePositions, throwingFireDuration, reloadingOffset, reloadingGunTurn)
}

} // namespace game
