#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/interface/widgets.h"
#include "vehicles/vehicle.h"

#include <string>
#include <vector>

namespace game
{

class EventMachine;
class PlayerVehicleObserver;
class SaveMachine;
class VehicleMusicPlayer;

/// The driving controls: those of the kind of vehicle, with the buttons that it has.
class VehicleScreen : public Component
{
    REFLECTED(VehicleScreen)
public:
    void Init(VehicleMusicPlayer& musicPlayer, PlayerVehicleObserver& vehicleObserver, SaveMachine& saveMachine,
              EventMachine& eventMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }
    /// Reports the click on a control.
    void OnControlClick(std::string controlName);

private:
    void OnMusicStateChanged(bool) { RefreshMusicButtons(); }
    void RefreshMusicButtons();
    void OnVehicleTypeChanged(VehicleType type);
    /// Switches the buttons with the event.
    void Follow(Event<>& event, const std::vector<Handle<Object>>& buttons, bool isShown);

    Handle<Object> _carControls;
    Handle<Object> _helicopterControls;
    const Sprite* _musicOnSprite = nullptr;
    const Sprite* _musicOffSprite = nullptr;
    std::vector<Handle<Image>> _musicButtons;
    std::vector<Handle<Object>> _firePrimaryButtons;
    std::vector<Handle<Object>> _fireSecondaryButtons;

    VehicleMusicPlayer* _musicPlayer = nullptr;
    PlayerVehicleObserver* _vehicleObserver = nullptr;
    SaveMachine* _saveMachine = nullptr;
    EventMachine* _eventMachine = nullptr;
    Subscriptions _listeners;
};

} // namespace game
