#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

class FirstPersonSway;
class ItemManager;
class WeaponObject;

/// Brings a weapon before the eye: the view narrows, its sight takes the crosshair's place, and the player walks.
class FirstPersonAim : public Component
{
    REFLECTED(FirstPersonAim)
public:
    void Init(ItemManager& itemManager);
    void WhenStarted() override;
    void WhenDisabled() override;

    void SwitchAiming(bool aim);

    /// Degrees.
    float aimFieldOfView = 40;
    /// Seconds; half of them pass before crosshair and walk follow.
    float aimTransitionDuration = 0.2f;
    float aimSensitivityMultiplier = 0.5f;
    Vector3 aimPosition;
    /// The button does nothing.
    bool holdAim = false;
    /// Without one the crosshair stays.
    bool hasSight = true;

    bool canAim = true;
    bool isAiming = false;

private:
    bool IsReady() const;
    void OnAimInputDown();
    void OnAimInputUp();
    void ChangeAimingState(bool aim);
    void ShowAiming(bool aim);
    void StartSwitching();
    Routine Moving();
    Routine Showing();

    Handle<ItemManager> _itemManager;
    Handle<FirstPersonSway> _firstPersonSway;
    WeaponObject* _weaponItem = nullptr;
    bool _initialized = false;
    /// Of the button, in real time.
    double _pressTime = 0;
    RoutineHandle _move;
    RoutineHandle _show;
};

} // namespace game
