#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace game
{

/// Where the player's driving controls meet: touch controls and keys write, the vehicle that he drives reads. There is one
/// for the whole game, since there is one player.
struct VehicleInputSystem
{
    // -1 to 1.
    static inline float Horizontal = 0;
    static inline float Vertical = 0;
    /// Of a second stick, with which helicopters climb.
    static inline float HorizontalSecondary = 0;
    static inline float VerticalSecondary = 0;

    static inline bool Braking = false;
    static inline bool Shifting = false;
    static inline bool SpeedUp = false;
    static inline bool SpeedDown = false;
    static inline bool SecondaryFire = false;

    /// How far a finger turns the camera in this frame.
    static inline float CameraDeltaY = 0;

    static inline Event<> OnResetVehicle;
    static inline Event<> OnActivateHorn;
    static inline Event<> OnSwitchCamera;
    static inline Event<> OnExitVehicle;
    static inline Event<> OnActivateSiren;
    static inline Event<> OnDeactivateSiren;
    static inline Event<> OnToggleSiren;
    static inline Event<> OnToggleVehicleMusic;
    static inline Event<> OnPrimaryFire;
};

} // namespace game
