/*
 * Opens and closes the phone, switches its pages and carries events between its apps. SetState
 * enters a page and remembers it, so that photo events can be checked against the page now shown;
 * _opened tells separately whether the phone is up. A photo leads from the camera page to the one
 * for taking pictures, back to the camera when the picture is taken, and on to the share page when
 * its file is there. PutCameraAway returns the player to normal walking when the phone closes or
 * goes home.
 */
#include "ui/phone/smartphone_module.h"

#include "core/adverts/adverts_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/machines/player_machine.h"
#include "platform/interface/widgets.h"
#include "player/controls/input_manager.h"
#include "progression/memes/memes_provider.h"
#include "ui/phone/phone_screen.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

// The clock's label and the quests' counter are read from the phone during construction, so its
// widgets must be set before the module is built.
SmartphoneModule::SmartphoneModule(PhoneScreen& phone, const AppsSettings& settings, const SmartphoneServices& services)
    : _phone(phone), _input(services.input), _playerMachine(services.playerMachine),
      _eventMachine(services.eventMachine), _advertsProvider(services.advertsProvider),
      _memesProvider(services.memesProvider),
      _appCamera(phone, services.screenShareProvider, services.eventMachine, services.advertsProvider),
      _appShare(phone, services.screenShareProvider, services.eventMachine),
      _appMedia(phone, services.eventMachine, services.mediaProvider),
      _appShop(phone, services.eventMachine, services.shopProvider),
      _appTime(services.host, services.dayNightCycleHandler, phone.currentTime),
      _appMyVehicles(phone, services.bringVehicle, services.inventoryMachine.settings(), services.inventoryMapper,
                     settings.AppMyVehicleSettings()),
      _appAmmo(phone, services.itemManager, services.paycheckHandler, services.inventoryMachine,
               services.inventoryMapper),
      _appSkins(services.playerHandler, services.eventMachine), _appGifts(phone, services.eventMachine),
      _appQuests(phone, services.eventMachine, services.countersProvider), _appMemes(phone, services.eventMachine),
      _appSettings(phone, services.eventMachine)
{
}

// Pair it with RemoveListeners: with two subscriptions one key press would run Toggle twice and
// leave the phone as it was.
void SmartphoneModule::AddListeners()
{
    _listeners.Add(_input.onTriggerPhoneDown, this, &SmartphoneModule::Toggle);
    _listeners.Add(_phone.osNavigationHome->onClick, this, &SmartphoneModule::OnHomePage);
    _listeners.Add(_phone.osNavigationOff->onClick, this, &SmartphoneModule::OnPowerOff);
    _listeners.Add(_phone.featureMap->onClick, this, &SmartphoneModule::OnMap);
    _listeners.Add(_phone.featureCamera->onClick, this, &SmartphoneModule::OnCamera);
    _listeners.Add(_phone.featureMyVehicles->onClick, this, &SmartphoneModule::OnMyVehicles);
    _listeners.Add(_phone.featureAmmo->onClick, this, &SmartphoneModule::OnAmmo);
    _listeners.Add(_phone.featureCloth->onClick, this, &SmartphoneModule::OnCloth);
    _listeners.Add(_appShare.OnCloseEvent, this, &SmartphoneModule::OnShareClosed);
    _appShare.AddListeners();
    _listeners.Add(_appCamera.OnCloseEvent, this, &SmartphoneModule::OnCameraClosed);
    _listeners.Add(_appCamera.OnPhotoCompleteEvent, this, &SmartphoneModule::OnPhotoComplete);
    _listeners.Add(_appCamera.OnMakePhotoBeginEvent, this, &SmartphoneModule::OnPhotoBegun);
    _listeners.Add(_appCamera.OnMakePhotoFinishEvent, this, &SmartphoneModule::OnPhotoFinished);
    _listeners.Add(_phone.OnEnableEvent, this, &SmartphoneModule::OnPhoneEnabled);
    _listeners.Add(_phone.OnDisableEvent, this, &SmartphoneModule::OnPhoneDisabled);
    // Who has fallen or was caught does not get up with it in his hand.
    _listeners.Add(_playerMachine.hospitalState().OnEnterStateEvent, this, &SmartphoneModule::PutAway);
    _listeners.Add(_playerMachine.prisonState().OnEnterStateEvent, this, &SmartphoneModule::PutAway);
    // He is led to a card: the phone would be in the way.
    _listeners.Add(_memesProvider.OnMemeShowHintEvent.Subscribe([this](const NonConsumableObject&) { PutAway(); }));
    _appCamera.AddListeners();
    _appMedia.AddListeners();
    _appShop.AddListeners();
    _appGifts.AddListeners();
    _appQuests.AddListeners();
    _appMemes.AddListeners();
    _appSettings.AddListeners();
}

void SmartphoneModule::RemoveListeners()
{
    _listeners.Clear();
    _appShare.RemoveListeners();
    _appCamera.RemoveListeners();
    _appMedia.RemoveListeners();
    _appShop.RemoveListeners();
    _appGifts.RemoveListeners();
    _appQuests.RemoveListeners();
    _appMemes.RemoveListeners();
    _appSettings.RemoveListeners();
}

void SmartphoneModule::SetState(const ElementsState& state)
{
    // Only the address is kept, so the state must outlive this call; the callers here pass members
    // of _phone.
    _state = &state;
    ElementsState::EnterState(_phone.all, state);
}

void SmartphoneModule::PutCameraAway()
{
    // PutAway also runs when the player enters hospital or prison. Without this test NormalWalking
    // would be asked for there too and could take him out of that state.
    if (_playerMachine.walkingSelfieState().isActive() || _playerMachine.walkingMakePhotoState().isActive())
        _playerMachine.NormalWalking();
}

// ---- Up and down

void SmartphoneModule::Toggle()
{
    if (_opened)
        Close();
    else
        Open();
}

void SmartphoneModule::Open()
{
    SetState(_phone.smartphoneState);
    _opened = true;
    // The opposite animation is stopped first, so that a quick second press does not leave both
    // running.
    _phone.hidePhone->Stop();
    _phone.showPhone->Run();
    _appTime.Start();
    _eventMachine.FireMenuView(Menu);
}

void SmartphoneModule::Close()
{
    PutCameraAway();
    _opened = false;
    _phone.showPhone->Stop();
    _phone.hidePhone->Run();
    _appTime.Stop();
    // Drops the picture and its context when the phone is closed from the share page.
    _appShare.Dispose();
}

void SmartphoneModule::PutAway()
{
    // The events that lead here also come while the phone is down, and Close would then run the
    // hiding animation again.
    if (_opened)
        Close();
}

// The advert's callback goes to PutAway and not to Close, because the phone may have been put away
// by the time it comes.
void SmartphoneModule::OnPowerOff()
{
    // The phone's own button may be faster.
    if (_opened)
        _advertsProvider.ShowInterstitial(_life, "phone_close", [this] { PutAway(); }, InterStyle::Gift);
}

void SmartphoneModule::OnPhoneEnabled()
{
    // An animation that was cut off is not resumed: both are stopped, and the one that matches
    // _opened is set straight to its end.
    _phone.showPhone->Stop();
    _phone.hidePhone->Stop();
    if (!_opened)
        return _phone.hidePhone->SetFinishState();
    // A window that covered it may have come during a selfie.
    PutCameraAway();
    // The phone comes back on its home page, whichever page was open when it was disabled.
    SetState(_phone.smartphoneState);
    _phone.showPhone->SetFinishState();
    _appTime.Start();
}

void SmartphoneModule::OnPhoneDisabled()
{
    // Only the page is forgotten. _opened stays as it is, so that OnPhoneEnabled can tell whether
    // to bring the phone back.
    _state = nullptr;
    _appTime.Stop();
    _appShare.Dispose();
}

// ---- Pages

void SmartphoneModule::OnHomePage()
{
    PutCameraAway();
    SetState(_phone.smartphoneState);
    _eventMachine.FireButtonClick(BtnAppHomePage);
}

void SmartphoneModule::OnMap()
{
    _eventMachine.FireOpenMap();
    _eventMachine.FireButtonClick(BtnAppMap);
}

void SmartphoneModule::OnCamera()
{
    _playerMachine.SelfieWalking();
    SetState(_phone.cameraState);
    _eventMachine.FireButtonClick(BtnAppCamera);
}

void SmartphoneModule::OnCameraClosed()
{
    PutCameraAway();
    SetState(_phone.smartphoneState);
    _eventMachine.FireButtonClick(BtnAppCameraClose);
}

// Runs inside the camera's routine before it waits for the end of the frame, so the page for
// taking pictures is in place when the screenshot is requested.
void SmartphoneModule::OnPhotoBegun()
{
    _playerMachine.MakePhotoWalking();
    SetState(_phone.makePhotoState);
    _eventMachine.FireButtonClick(BtnAppCameraMakePhoto);
}

void SmartphoneModule::OnPhotoFinished()
{
    // A player who has meanwhile gone to the home page is not pulled back to the camera. OnCamera
    // is used whole, so its click is reported here as well.
    if (IsShown(_phone.makePhotoState))
        OnCamera();
}

void SmartphoneModule::OnPhotoComplete(const ShareTaskContext& context)
{
    // The player may have gone on to something else.
    if (!IsShown(_phone.cameraState))
        return;
    // Filled before the page is entered, so that it does not appear with an empty image.
    _appShare.SetContext(context);
    SetState(_phone.shareState);
    _eventMachine.FireButtonClick(BtnAppCameraShareOpen);
}

// Opening the share page did not end the selfie state, so only the page has to change back.
void SmartphoneModule::OnShareClosed() { SetState(_phone.cameraState); }

void SmartphoneModule::OnMyVehicles()
{
    // The vehicles are gathered anew on each visit, so one gained since the last visit is among
    // them.
    _appMyVehicles.CreateContent();
    SetState(_phone.myVehiclesState);
    _eventMachine.FireButtonClick(BtnAppMyVehicles);
}

void SmartphoneModule::OnAmmo()
{
    _appAmmo.CreateContent();
    SetState(_phone.ammoState);
    _eventMachine.FireButtonClick(BtnAppAmmo);
}

void SmartphoneModule::OnCloth()
{
    // No page of the phone is entered here: listeners hear of it first, and then an event asks for
    // the wardrobe.
    OnEnterStateCloth.Raise();
    _appSkins.StartCustomization();
    _eventMachine.FireButtonClick(BtnAppCloth);
}

REFLECT(AppsSettings, Asset) { FIELDS(AppsSettings, appMyVehiclesSettings) }

} // namespace game
