#pragma once

#include "platform/base/tweens.h"
#include "platform/people/rig.h"
#include "player/movement/player_controller.h"

namespace game
{

/// Shows on the player's body what he does: steps, jumps, blows, throws, reloading, and hands that hold the weapon.
class PlayerThirdPersonAnimator : public Component
{
    REFLECTED(PlayerThirdPersonAnimator)
public:
    Handle<Animator> animator;
    float movingSmoothTime = 0.1f;
    float handGripDuration = 0.15f;
    Handle<HandConstraint> rightHandIK;
    Handle<HandConstraint> leftHandIK;
    Handle<Object> weaponSlot;
    /// Over the aiming of the weapon.
    Handle<RigLayer> weaponControlRig;
    Handle<AimConstraint> weaponAim;
    /// What the hands reach for.
    Handle<Object> rightHandGrip;
    Handle<Object> leftHandGrip;
    /// Where a blow and a throw lead the weapon, one after the other.
    std::vector<Handle<Object>> meleeFirePositions;
    float meleeFireDuration = 0.3f;
    std::vector<Handle<Object>> throwingFirePositions;
    float throwingFireDuration = 0.3f;
    Vector3 reloadingOffset{0.15f, -0.1f, -0.55f};
    /// Degrees.
    Vector3 reloadingGunTurn{-35, -15, -20};

    void Init(const Handle<InputManager>& input, const Handle<PlayerController>& controller);

    /// None for an empty hand.
    void SetRightHandGrip(const Handle<Object>& grip) { SetGrip(_right, rightHandIK, *rightHandGrip, grip); }
    void SetLeftHandGrip(const Handle<Object>& grip) { SetGrip(_left, leftHandIK, *leftHandGrip, grip); }
    void Jump();
    void Crouch(bool active);
    /// A punch, or a blow with what he holds.
    void FireMelee();
    /// Only with the left hand free.
    void FireThrowing();
    void ReloadGun(float reloadingTime);

    void EachFrame() override;
    void WhenDisabled() override;

private:
    struct Hand
    {
        bool holds = false;
        Tween fade;
    };

    void SetGrip(Hand& hand, const Handle<HandConstraint>& constraint, Object& target, const Handle<Object>& grip);
    /// From the present weight, in place of the fade under way.
    void Fade(Hand& hand, const Handle<HandConstraint>& constraint, float weight);
    void StartMovingWeapon(const std::vector<Handle<Object>>& positions, float duration);
    Routine MovingWeapon(const std::vector<Handle<Object>>& positions, float duration);
    Routine Reloading(float reloadingTime);
    void SetWeaponAiming(float weight);
    /// Ends whatever moves the weapon.
    void RestWeapon();

    Handle<InputManager> _inputManager;
    Handle<PlayerController> _characterController;
    Vector3 _startWeaponPosition;
    Quaternion _startWeaponRotation;
    Vector2 _currentMoveBlendVector;
    Vector2 _moveVelocity;
    Hand _right;
    Hand _left;
    bool _isInitialized = false;
    RoutineHandle _weaponJob;
    Tween _weaponTurn;
    Tween _weaponMove;
};

} // namespace game
