#pragma once

#include "platform/data/bound_event.h"
#include "player/movement/player_controller.h"

namespace game
{

ENUMERATION(CrouchMode, Hold, Toggle)

/// Makes the capsule low and high again, if there is room.
class Crouching : public Component
{
    REFLECTED(Crouching)
public:
    static constexpr int Order = OrderOfDefaultMovement;

    void WhenStarted() override;
    void WhenEnabled() override;
    void AfterFrame() override;
    void EachStep() override;

    void Crouch(bool value);
    void SetMechanic(bool enabled) { mechanicEnabled = enabled; }
    void EnableMovementMechanic(bool enabled) { mechanicEnabled = enabled; }
    /// Without it he keeps his standing height, as in the third-person view.
    void SetHeightAdjustment(bool enabled) { _isEnabledHeightAdjustment = enabled; }

    CrouchMode crouchMode = CrouchMode::Toggle;
    /// How fast the height changes (1/s).
    float crouchingSpeed = 10;
    /// At least half of the standing height, or the player stands up into a ceiling.
    float crouchHeight = 1;
    bool mechanicEnabled = true;
    BoundEvent<bool> OnCrouch;

private:
    void OnCrouchInput() { Crouch(!_isCrouching); }
    void OnDeath() { mechanicEnabled = false; }
    void OnHeal() { mechanicEnabled = true; }

    Handle<PlayerController> _playerController;
    float _targetHeight = 0;
    float _refHeight = 0;
    float _lastRefHeight = 0;
    float _ccInitialHeight = 0;
    bool _isCrouching = false;
    bool _isEnabledHeightAdjustment = true;
};

} // namespace game
