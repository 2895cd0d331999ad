/*
 * Keeps the vehicle controls in step with the game: fire buttons and control sets follow the
 * vehicle observer, and the music buttons follow the player and the loaded save. Init stores the
 * sources and must run before AddListeners, which subscribes to them and then refreshes the music
 * buttons once. Control clicks are passed on to the event machine by name.
 */
#include "ui/screens/vehicle_screen.h"

#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/scene_objects.h"
#include "platform/game.h"
#include "vehicles/observers/player_vehicle_observer.h"
#include "vehicles/radio/vehicle_music_player.h"

namespace game
{

void VehicleScreen::Init(VehicleMusicPlayer& musicPlayer, PlayerVehicleObserver& vehicleObserver,
                         SaveMachine& saveMachine, EventMachine& eventMachine)
{
    _musicPlayer = &musicPlayer;
    _vehicleObserver = &vehicleObserver;
    _saveMachine = &saveMachine;
    _eventMachine = &eventMachine;
}

void VehicleScreen::AddListeners()
{
    _listeners.Add(_saveMachine->vehicleMusicStorage().OnLoadedEvent, this, &VehicleScreen::RefreshMusicButtons);
    _listeners.Add(_musicPlayer->OnMusicStateChanged, this, &VehicleScreen::OnMusicStateChanged);
    Follow(_vehicleObserver->OnWeaponPrimaryShowEvent, _firePrimaryButtons, true);
    Follow(_vehicleObserver->OnWeaponPrimaryHideEvent, _firePrimaryButtons, false);
    Follow(_vehicleObserver->OnWeaponSecondaryShowEvent, _fireSecondaryButtons, true);
    Follow(_vehicleObserver->OnWeaponSecondaryHideEvent, _fireSecondaryButtons, false);
    _listeners.Add(_vehicleObserver->OnVehicleTypeChangedEvent, this, &VehicleScreen::OnVehicleTypeChanged);
    // The record may have been loaded before anybody listened.
    RefreshMusicButtons();
}

void VehicleScreen::OnControlClick(std::string controlName)
{
    // Callable by name through the registration below, so a click may arrive before Init has set
    // the machine; it is then ignored.
    if (_eventMachine)
        _eventMachine->FireControlClick(controlName);
}

void VehicleScreen::RefreshMusicButtons()
{
    // Reads the current state from the player rather than from an event, so it can be called at
    // any time after Init.
    const Sprite* const sprite = _musicPlayer->IsMusicOn() ? _musicOnSprite : _musicOffSprite;
    for (const Handle<Image>& button : _musicButtons)
        button->SetSprite(sprite);
}

void VehicleScreen::OnVehicleTypeChanged(VehicleType type)
{
    // At most one set is on: a type that is neither car nor helicopter hides both.
    SetActive(_carControls, type == VehicleType::Car);
    SetActive(_helicopterControls, type == VehicleType::Helicopter);
}

void VehicleScreen::Follow(Event<>& event, const std::vector<Handle<Object>>& buttons, bool isShown)
{
    // The list is captured by reference and read when the event fires, so pass a member that
    // outlives the subscription, never a temporary. The flag is copied, which lets one method
    // serve both the show and the hide events.
    _listeners.Add(event.Subscribe([&buttons, isShown] { SceneObjects::SetState(buttons, isShown); }));
}

REFLECT(VehicleScreen, Component)
{
    type.Field("carControls", &VehicleScreen::_carControls);
    type.Field("helicopterControls", &VehicleScreen::_helicopterControls);
    type.Field("musicOnSprite", &VehicleScreen::_musicOnSprite);
    type.Field("musicOffSprite", &VehicleScreen::_musicOffSprite);
    type.Field("musicButtons", &VehicleScreen::_musicButtons);
    type.Field("firePrimaryButtons", &VehicleScreen::_firePrimaryButtons);
    type.Field("fireSecondaryButtons", &VehicleScreen::_fireSecondaryButtons);
    type.Operation("OnControlClick", &VehicleScreen::OnControlClick);
}

} // namespace game
