#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace game
{

class IVehicleTachometer;
class PlayerHandler;
class PlayerMachine;

/// What is left of the boost of the vehicle that the player drives, if it has one.
class VehicleNitroView : public Component
{
    REFLECTED(VehicleNitroView)
public:
    void Init(PlayerMachine& playerMachine, const PlayerHandler& playerHandler);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    void EachFrame() override;

private:
    void OnDriving();
    void OnWalking();

    Handle<Slider> _slider;
    PlayerMachine* _playerMachine = nullptr;
    const PlayerHandler* _playerHandler = nullptr;
    /// Of the vehicle at hand; none without a boost, and once it is gone.
    Handle<IVehicleTachometer> _tachometer;
    /// As shown last, 0 to 100.
    float _boost = 0;
    Subscriptions _listeners;
};

} // namespace game
