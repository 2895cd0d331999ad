#pragma once

#include "ui/widgets/animated_slider.h"

namespace game
{

class IDamage;
class PlayerHandler;
class PlayerMachine;

/// The health of the vehicle that the player drives, as a bar with its number. Seen only at the wheel.
class VehicleHealthView : public Component
{
    REFLECTED(VehicleHealthView)
public:
    void Init(PlayerMachine& playerMachine, const PlayerHandler& playerHandler);
    void AddListeners();
    void RemoveListeners();

private:
    void OnDriving();
    void OnWalking();
    void OnDamaged();
    void WriteNumber(float share);

    Handle<AnimatedSlider> _slider;
    Handle<Label> _value;
    PlayerMachine* _playerMachine = nullptr;
    const PlayerHandler* _playerHandler = nullptr;
    Handle<IDamage> _damage;
    Subscriptions _listeners;
    /// Of the vehicle at hand.
    Subscriptions _vehicle;
};

} // namespace game
