#include "flow/menu/menu_handler.h"

#include "analytics/analytics_provider.h"
#include "core/adverts/break_pause_provider.h"
#include "core/settings/screen_resolution_provider.h"
#include "core/start/provider_container.h"
#include "core/start/scene_provider.h"
#include "core/time/time_scale_provider.h"
#include "flow/player_attention.h"
#include "flow/scene_objects.h"
#include "platform/game.h"
#include "platform/services/device.h"
#include "platform/sound/audio.h"
#include "progression/battlepass/bp_provider.h"
#include "progression/discount/discount_offer_popup_provider.h"
#include "shop/offers/mm_unite_offers_view.h"
#include "shop/player_provider.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

// ---- The scene

void MenuHandler::WhenCreated()
{
    _services = ProviderContainer::Instance;
    // A scene that is shown alone has nobody to play it.
    if (!_services)
        return object().SetActive(false);
    _cameras = SceneObjects::GetSceneObjects<Camera>(game());
    menuScreen->Init(_services->registrationProvider(), _services->gameServicesProvider(), _services->consentProvider(),
                     _services->mediaProvider(), _services->eventMachine(), _services->sceneProvider(),
                     _services->uniteShopProvider(), _services->hamsterProvider(), _services->battlePassProvider());
    _services->breakPauseProvider().SetMode(BreakMode::Instant);
    _adverts = std::make_unique<AdvertsMainMenuController>(_services->advertsProvider());
    _adverts->AddListeners();
    menuScreen->AddListeners();
    _listeners.Add(menuScreen->OnPlayEvent, this, &MenuHandler::Play);
    _listeners.Add(_services->screenResolutionProvider().OnResolutionChanged, this, &MenuHandler::RefreshCameras);
    _listeners.Add(_services->timeScaleProvider().OnPauseEvent, this, &MenuHandler::OnTimeScalePause);
    _listeners.Add(_services->timeScaleProvider().OnPlayEvent, this, &MenuHandler::OnTimeScalePlay);
    _listeners.Add(_services->uniteShopProvider().OnShowEvent, this, &MenuHandler::OnShopShowed);
    _listeners.Add(_services->uniteShopProvider().OnCloseEvent, this, &MenuHandler::OnShopClosed);
}

void MenuHandler::WhenStarted() { StartRoutine(Starting()); }

Routine MenuHandler::Starting()
{
    _services->analyticsProvider().LogEvent("main_menu");
    RefreshCameras();
    co_await NextFrame();
    Begin();
    game().tasks().Watch(_services->uniteShopProvider().InitMainMenuOffers(*offersView));
    // One thing at a time: whatever has no turn here comes in the city.
    if (PlayerAttention& attention = _services->playerAttention(); attention.HadPeace())
    {
        BpProvider& battlePass = _services->battlePassProvider();
        battlePass.AutoShow(BpProvider::MenuAutoShowPlacement);
        if (battlePass.HasScreen() ||
            _services->discountOfferPopupProvider().PopupMainOffer(DiscountOfferPopupProvider::MenuAutoShowPlacement))
            attention.Take();
    }
    game().device().ReportFullyDrawn();
}

void MenuHandler::RefreshCameras() { _services->screenResolutionProvider().RefreshCameras(_cameras); }

void MenuHandler::OnTimeScalePause()
{
    if (!_isShopOpen)
        OnPause();
}

void MenuHandler::OnTimeScalePlay()
{
    if (!_isShopOpen)
        OnPlay();
}

void MenuHandler::OnShopShowed()
{
    _isShopOpen = true;
    OnPause();
    ShowMenu(false);
}

void MenuHandler::OnShopClosed()
{
    _isShopOpen = false;
    ShowMenu(true);
    OnPlay();
}

void MenuHandler::ShowMenu(bool isShown)
{
    SetActive(menuScreen, isShown);
    SceneObjects::SetStateGo(_cameras, isShown);
}

void MenuHandler::Play() { _services->sceneProvider().LoadGameplay(); }

void MenuHandler::WhenDestroyed()
{
    if (!_services)
        return;
    _services->uniteShopProvider().DisposeMainMenuOffers();
    _adverts->RemoveListeners();
    _listeners.Clear();
    if (menuScreen)
        menuScreen->RemoveListeners();
}

// ---- With music and scenery

void MenuHandlerAndroid::Begin()
{
    for (const Handle<Director>& director : directors)
        director->Play();
    headlineDirector->Play();
    _skin = services().playerProvider().OnSkinUpdatedEvent.Subscribe([this] { SyncSkin(); });
    SyncSkin();
    _offers.Add(services().uniteShopProvider().OnMainMenuOfferShowEvent.Subscribe(
        [this] { _volume = std::exchange(trackSource->volume, 0.0f); }));
    _offers.Add(services().uniteShopProvider().OnMainMenuOfferHideEvent.Subscribe([this] {
        if (trackSource)
            trackSource->volume = _volume;
    }));
}

void MenuHandlerAndroid::SyncSkin() { services().playerProvider().SyncToConfiguration(*skinConfiguration); }

void MenuHandlerAndroid::Play()
{
    trackSource->volume = 0;
    headlineDirector->Stop();
    for (const Handle<Director>& director : directors)
        director->Stop();
    MenuHandler::Play();
}

void MenuHandlerAndroid::OnPause() { headlineDirector->Pause(); }
void MenuHandlerAndroid::OnPlay() { headlineDirector->Resume(); }

REFLECT(MenuHandler, Component) { FIELDS(MenuHandler, menuScreen, offersView) }

REFLECT(MenuHandlerAndroid, MenuHandler)
{
    FIELDS(MenuHandlerAndroid, trackSource, directors, headlineDirector, skinConfiguration)
}

} // namespace game
