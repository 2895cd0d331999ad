#pragma once

#include "core/adverts/adverts_main_menu_controller.h"
#include "core/names.h"
#include "platform/cutscenes/timeline.h"
#include "platform/picture/camera.h"
#include "shop/skins/skin_configuration.h"
#include "ui/screens/menu_screen.h"

namespace platform
{
class AudioSource;
}

namespace game
{

class MmUniteOffersView;
class PlayerProvider;
class ProviderContainer;

/// The root of the menu scene: starts the game when the player wants to.
class MenuHandler : public Component
{
    REFLECTED(MenuHandler)
public:
    Handle<MenuScreen> menuScreen;
    Handle<MmUniteOffersView> offersView;

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

    virtual void Play();
    virtual void OnPause() {}
    virtual void OnPlay() {}
    void RefreshCameras();

protected:
    /// The scenery begins to move.
    virtual void Begin() {}
    ProviderContainer& services() const { return *_services; }

private:
    void OnTimeScalePause();
    void OnTimeScalePlay();
    void OnShopShowed();
    void OnShopClosed();
    void ShowMenu(bool isShown);
    Routine Starting();

    Handle<ProviderContainer> _services;
    std::unique_ptr<AdvertsMainMenuController> _adverts;
    std::vector<Handle<Camera>> _cameras;
    /// The scenery stands still behind it.
    bool _isShopOpen = false;
    Subscriptions _listeners;
};

/// With music, scenery that moves and somebody who wears what the player does.
class MenuHandlerAndroid : public MenuHandler
{
    REFLECTED(MenuHandlerAndroid)
public:
    Handle<AudioSource> trackSource;
    /// The scenery.
    std::vector<Handle<Director>> directors;
    Handle<Director> headlineDirector;
    Handle<SkinConfiguration> skinConfiguration;

    void Play() override;
    void OnPause() override;
    void OnPlay() override;

protected:
    void Begin() override;

private:
    void SyncSkin();

    Subscription _skin;
    // An offer is looked at without music.

    Subscriptions _offers;
    float _volume = 0;
};

} // namespace game
