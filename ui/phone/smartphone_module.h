/*
 * Joins one telephone screen to the apps behind it. The caller gathers what the apps need in a
 * struct made mainly of references, builds the module from it together with the screen and the
 * settings, and then switches its listening on and off with AddListeners and RemoveListeners. The
 * module holds the apps as values of its own, so they live and die with it. What the phone shows
 * is kept in two members, a flag for being open and a pointer to the page, and a page counts as
 * shown when both agree.
 */
#pragma once

#include "ui/phone/app_ammo.h"
#include "ui/phone/app_camera.h"
#include "ui/phone/app_my_vehicles.h"
#include "ui/phone/app_share.h"
#include "ui/phone/app_time.h"
#include "ui/phone/launcher_apps.h"

namespace game
{

// The header uses these types through pointers and references alone, so declaring them is enough
// here.
struct ElementsState;
class InputManager;
class MemesProvider;
class PlayerMachine;

class AppsSettings : public Asset
{
    REFLECTED(AppsSettings)
public:
    AppMyVehiclesSettings* appMyVehiclesSettings = nullptr;

    // Dereferences the pointer without a test. It starts as null, so it must be set before the
    // first call.
    const AppMyVehiclesSettings& AppMyVehicleSettings() const { return *appMyVehiclesSettings; }
};

/// What the phone works with.
struct SmartphoneServices
{
    /// Runs the clock.
    Component& host;
    // The references own nothing: the objects must outlive whoever keeps hold of them.
    PlayerHandler& playerHandler;
    PlayerMachine& playerMachine;
    InputManager& input;
    Handle<ItemManager> itemManager;
    const DayNightCycleHandler& dayNightCycleHandler;
    PaycheckHandler& paycheckHandler;
    InventoryMachine& inventoryMachine;
    const InventoryMapperProvider& inventoryMapper;
    MediaProvider& mediaProvider;
    ScreenShareProvider& screenShareProvider;
    UniteShopProvider& shopProvider;
    EventMachine& eventMachine;
    CountersProvider& countersProvider;
    AdvertsProvider& advertsProvider;
    MemesProvider& memesProvider;
    AppMyVehicles::BringVehicle bringVehicle;
};

/// The player's telephone: raises and lowers it, turns its pages, and has him walk as its camera wants it.
class SmartphoneModule
{
public:
    // Names under which clicks and the menu are reported.
    static constexpr const char* Menu = "phone";
    static constexpr const char* BtnAppMap = "BtnPhoneMap";
    static constexpr const char* BtnAppCamera = "BtnPhoneCameraOpen";
    static constexpr const char* BtnAppCameraMakePhoto = "BtnPhoneCameraMakePhoto";
    static constexpr const char* BtnAppCameraShareOpen = "BtnPhoneCameraShareOpen";
    static constexpr const char* BtnAppCameraClose = "BtnPhoneCameraClose";
    static constexpr const char* BtnAppMyVehicles = "BtnPhoneMyVehiclesOpen";
    static constexpr const char* BtnAppAmmo = "BtnPhoneAmmoOpen";
    static constexpr const char* BtnAppCloth = "BtnPhoneClothOpen";
    static constexpr const char* BtnAppHomePage = "BtnPhoneHomePage";

    // Because of its reference members a module cannot be assigned anew; another phone needs
    // another module.
    SmartphoneModule(PhoneScreen& phone, const AppsSettings& settings, const SmartphoneServices& services);
    void AddListeners();
    void RemoveListeners();

    Event<> OnEnterStateCloth;

private:
    void Toggle();
    void Open();
    void Close();
    /// If it is open.
    void PutAway();
    void OnPowerOff();
    void OnHomePage();
    void OnMap();
    void OnCamera();
    void OnCameraClosed();
    void OnPhotoBegun();
    void OnPhotoFinished();
    void OnPhotoComplete(const ShareTaskContext& context);
    void OnShareClosed();
    void OnMyVehicles();
    void OnAmmo();
    void OnCloth();
    void OnPhoneEnabled();
    void OnPhoneDisabled();

    void SetState(const ElementsState& state);
    // Compares addresses, not contents, so a copy of a page's state would never match. A closed
    // phone gives false whatever _state points to.
    bool IsShown(const ElementsState& state) const { return _opened && _state == &state; }
    /// He walks normally again if the camera was on.
    void PutCameraAway();

    PhoneScreen& _phone;
    InputManager& _input;
    PlayerMachine& _playerMachine;
    EventMachine& _eventMachine;
    AdvertsProvider& _advertsProvider;
    MemesProvider& _memesProvider;
    AppCamera _appCamera;
    AppShare _appShare;
    AppMedia _appMedia;
    AppShop _appShop;
    AppTime _appTime;
    AppMyVehicles _appMyVehicles;
    AppAmmo _appAmmo;
    AppSkins _appSkins;
    AppGifts _appGifts;
    AppQuests _appQuests;
    AppMemes _appMemes;
    AppSettings _appSettings;
    bool _opened = false;
    /// The page that is seen; null while the phone is switched off.
    const ElementsState* _state = nullptr;
    // Declared after the apps and so destroyed before them: first the subscriptions, then _life,
    // then the apps. Moved further up, these two would outlive the apps.
    OwnLife _life;
    Subscriptions _listeners;
};

} // namespace game
