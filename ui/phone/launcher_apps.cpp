/*
 * Ties icons of the phone to what they open outside it. Apps derived from LauncherApp subscribe
 * through Follow, which opens first and reports the click afterwards, or add handlers of their own
 * to the same _clicks list, as the shop does. RemoveListeners empties that list. AppSkins stands
 * apart and is started by a direct call.
 */
#include "ui/phone/launcher_apps.h"

#include "core/services/counters_handler.h"
#include "core/services/counters_provider.h"
#include "core/services/media_provider.h"
#include "flow/event_machine.h"
#include "flow/player_handler.h"
#include "platform/interface/widgets.h"
#include "shop/screen/unite_shop_provider.h"
#include "ui/phone/phone_screen.h"

namespace game
{

void LauncherApp::Follow(const Handle<Button>& icon, std::function<void()> open, const char* clickId)
{
    // The lambda owns open but keeps clickId as a bare pointer, so the text must outlive the
    // subscription; the constants passed in this code are string literals.
    _clicks.Add(icon->onClick.Subscribe([this, open = std::move(open), clickId] {
        open();
        _eventMachine.FireButtonClick(clickId);
    }));
}

void AppGifts::AddListeners()
{
    Follow(_phone.featureGifts, [this] { _eventMachine.FireGiftsShow(); }, ButtonClick);
}

AppQuests::AppQuests(const PhoneScreen& phone, EventMachine& eventMachine, CountersProvider& countersProvider)
    : LauncherApp(phone, eventMachine)
{
    // Done on construction and not in AddListeners, so that removing and adding listeners does not
    // create a second counter.
    countersProvider.CreateCounter(*phone.counterQuests, CountersHandler::DailyQuestsCounter);
}

void AppQuests::AddListeners()
{
    Follow(_phone.featureQuests, [this] { _eventMachine.FireDailyQuestsShow(CallerPhone); }, ButtonClick);
}

void AppMemes::AddListeners()
{
    Follow(_phone.featureMemes, [this] { _eventMachine.FireMemeShowCollection(); }, ButtonClick);
}

void AppSettings::AddListeners()
{
    const auto open = [this] { _eventMachine.FireSettingsShow(SettingsShowContext::Gameplay); };
    Follow(_phone.featureSettings, open, ButtonClick);
}

void AppShop::AddListeners()
{
    _clicks.Add(_phone.storeGuns02->onClick.Subscribe([this] { _shopProvider.ShowWeapons("phone"); }));
    _clicks.Add(_phone.storeVehicles01->onClick.Subscribe([this] { _shopProvider.ShowVehicles("phone"); }));
}

void AppMedia::AddListeners()
{
    Follow(_phone.mediaYoutube, [this] { _mediaProvider.OpenYoutube(); }, BtnMediaYouTube);
    Follow(_phone.mediaDiscord, [this] { _mediaProvider.OpenDiscord(); }, BtnMediaDiscord);
    Follow(_phone.mediaTelegram, [this] { _mediaProvider.OpenTelegram(); }, BtnMediaTelegram);
}

void AppSkins::StartCustomization()
{
    Vector3 look = _playerHandler.GetCameraTransform()->eulerAngles();
    // Takes out the tilt up or down and keeps the heading: angles of (40, 90, 0) become (0, 90,
    // 0).
    look.x = 0;
    _eventMachine.FireSkinCustomizationStart({{_playerHandler.GetGroundPosition(), FromEuler(look)}});
}

} // namespace game
