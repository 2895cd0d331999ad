#pragma once

#include "core/names.h"
#include "platform/base/events.h"

namespace game
{

class EventMachine;
class ISkinData;
class PlayerMachine;
class PlayerSkin;
class SkinProvider;
class VehicleCamera;

/// Dresses the player in what he has just bought.
class PlayerSkinPurchaseListener
{
public:
    void Init(EventMachine& eventMachine, SkinProvider& skinProvider, PlayerSkin& playerSkin);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnPurchased(ISkinData* skin);

    EventMachine* _eventMachine = nullptr;
    SkinProvider* _skinProvider = nullptr;
    PlayerSkin* _playerSkin = nullptr;
    Subscriptions _listeners;
};

/// Takes hair and hat out of the driver's sight while the camera looks out of his eyes; their shadows stay.
class PlayerSkinVehicleListener
{
public:
    /// None for a scene without vehicles.
    void Init(PlayerSkin& playerSkin, PlayerMachine& playerMachine, VehicleCamera* vehicleCamera);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnViewChanged(int view);
    void OnOutside() { Show(true); }
    void Show(bool visible);

    PlayerSkin* _playerSkin = nullptr;
    PlayerMachine* _playerMachine = nullptr;
    VehicleCamera* _vehicleCamera = nullptr;
    Subscriptions _listeners;
};

} // namespace game
