/*
 * Connects the buttons of the main menu with the services behind them. Init stores the services
 * and must come before AddListeners, which subscribes to the clicks and builds the presenters of
 * three special buttons; RemoveListeners undoes both. The handlers do little themselves: they call
 * a service, raise an event for whoever starts the game or switch on another page, and several
 * also report the click. Play and shop first make sure that no scene is loading.
 */
#include "ui/screens/menu_screen.h"

#include "core/adverts/consent_provider.h"
#include "core/services/game_services_provider.h"
#include "core/services/media_provider.h"
#include "core/start/registration_provider.h"
#include "core/start/scene_provider.h"
#include "flow/event_machine.h"
#include "flow/scene_objects.h"
#include "progression/battlepass/screen/bp_entry_button.h"
#include "progression/battlepass/screen/daily_quest_entry_button.h"
#include "progression/partner/hamster_button.h"
#include "progression/partner/hamster_provider.h"
#include "shop/screen/unite_shop_provider.h"
#include "ui/screens/consent_screen.h"

namespace game
{

// Constructor and destructor are defined here, where the includes make the presenters' types
// complete; a unique_ptr needs that to delete what it holds.
MenuScreen::MenuScreen() = default;
MenuScreen::~MenuScreen() = default;

void MenuScreen::Init(const RegistrationProvider& registration, GameServicesProvider& gameServices,
                      ConsentProvider& consent, MediaProvider& media, EventMachine& eventMachine,
                      const SceneProvider& scenes, UniteShopProvider& shop, HamsterProvider& hamster,
                      BpProvider& battlePass)
{
    // Plain addresses without ownership: the services must outlive the menu. The registration is
    // not stored, as it is read just once, below.
    _gameServices = &gameServices;
    _consent = &consent;
    _media = &media;
    _eventMachine = &eventMachine;
    _scenes = &scenes;
    _shop = &shop;
    _hamster = &hamster;
    _battlePass = &battlePass;
    // Strictly greater, so the items get false in the first session and true from the next one on.
    // It is decided here once and not looked at again.
    SceneObjects::SetState(_noiseItems, registration.GetSessions() > RegistrationProvider::FirstSession);
}

void MenuScreen::AddListeners()
{
    _clicks.Add(_playButton->onClick, this, &MenuScreen::OnPlay);
    _clicks.Add(_shopButton->onClick, this, &MenuScreen::OnShop);
    _clicks.Add(_settingsButton->onClick, this, &MenuScreen::OnSettings);
    _clicks.Add(_rightsButton->onClick, this, &MenuScreen::OnRights);
    _clicks.Add(_leadersButton->onClick, this, &MenuScreen::OnLeaders);
    _clicks.Add(_achievementsButton->onClick, this, &MenuScreen::OnAchievements);
    _clicks.Add(_privacyButton->onClick, this, &MenuScreen::OnPrivacy);
    _clicks.Add(_consentButton->onClick, this, &MenuScreen::OnConsent);
    _clicks.Add(_quitButton->onClick, this, &MenuScreen::OnQuit);
    // The presenters are made here and not in Init, so they exist just while the menu listens.
    // They are built on the views of this screen, which must be assigned by then.
    _hamsterButtonPresenter = _hamster->CreateButton(*_hamsterButtonView);
    _battlePassButtonPresenter = std::make_unique<BpEntryButtonPresenter>(*_battlePass, *_battlePassEntryButton);
    _questButtonPresenter = std::make_unique<DailyQuestEntryButtonPresenter>(*_battlePass, *_dailyQuestEntryButton);
}

void MenuScreen::RemoveListeners()
{
    // Can be called twice in a row: resetting an empty pointer does nothing.
    _clicks.Clear();
    _hamsterButtonPresenter.reset();
    _battlePassButtonPresenter.reset();
    _questButtonPresenter.reset();
}

// A press during a load is dropped whole, with neither event nor report, so impatient clicking
// does not start or count the game twice.
void MenuScreen::OnPlay()
{
    // After a load that has failed it may be tried again.
    if (_scenes->isLoading())
        return;
    OnPlayEvent.Raise();
    _eventMachine->FireButtonClick(BtnPlay);
}

void MenuScreen::OnShop()
{
    // Not while the menu is on its way out.
    if (!_scenes->isLoading())
        _shop->Show("main_menu");
}

// Sends two reports: one says that the settings are shown and from where, the other names the
// button.
void MenuScreen::OnSettings()
{
    _eventMachine->FireSettingsShow(SettingsShowContext::MainMenu);
    _eventMachine->FireButtonClick(BtnSettings);
}

// The page belongs to the scene, so it is simply switched on, without a service or a report.
void MenuScreen::OnRights() { SetActive(_rightsHoldersPage, true); }

void MenuScreen::OnLeaders()
{
    _gameServices->ShowLeaderboards();
    _eventMachine->FireButtonClick(BtnLeaderBoard);
}

void MenuScreen::OnAchievements()
{
    _gameServices->ShowAchievements();
    _eventMachine->FireButtonClick(BtnAchievements);
}

// Goes straight to the policy, without the consent screen.
void MenuScreen::OnPrivacy() { _consent->OpenPrivacyPolicy(); }

// The order counts. Switching the screen on makes it put its panels back to their start, Init then
// sets the toggles to the stored choices, and the last call brings in the terms. Started before it
// was switched on, the animation would be set back again.
void MenuScreen::OnConsent()
{
    SetActive(_consentScreen, true);
    _consentScreen->Init(*_consent);
    _consentScreen->StartFullPath();
}

// AddListeners connects no button to this method or the three after it. They are registered as
// operations below and can be called by name.
void MenuScreen::OpenURL(std::string url) { _media->OpenURL(url); }
void MenuScreen::Youtube() { _media->OpenYoutube(); }
void MenuScreen::Discord() { _media->OpenDiscord(); }
void MenuScreen::Telegram() { _media->OpenTelegram(); }

REFLECT(MenuScreen, Component)
{
    // A new button needs an entry here besides its click in AddListeners, or the reflection does
    // not know its handle.
    type.Field("playButton", &MenuScreen::_playButton);
    type.Field("shopButton", &MenuScreen::_shopButton);
    type.Field("settingsButton", &MenuScreen::_settingsButton);
    type.Field("rightsButton", &MenuScreen::_rightsButton);
    type.Field("leadersButton", &MenuScreen::_leadersButton);
    type.Field("achievementsButton", &MenuScreen::_achievementsButton);
    type.Field("privacyButton", &MenuScreen::_privacyButton);
    type.Field("consentButton", &MenuScreen::_consentButton);
    type.Field("consentScreen", &MenuScreen::_consentScreen);
    type.Field("quitButton", &MenuScreen::_quitButton);
    type.Field("hamsterButtonView", &MenuScreen::_hamsterButtonView);
    type.Field("battlePassEntryButton", &MenuScreen::_battlePassEntryButton);
    type.Field("dailyQuestEntryButton", &MenuScreen::_dailyQuestEntryButton);
    type.Field("rightsHoldersPage", &MenuScreen::_rightsHoldersPage);
    type.Field("noiseItems", &MenuScreen::_noiseItems);
    // Whatever calls an operation by name depends on the quoted string, so it has to stay even if
    // the method is renamed.
    type.Operation("OpenURL", &MenuScreen::OpenURL);
    type.Operation("Youtube", &MenuScreen::Youtube);
    type.Operation("Discord", &MenuScreen::Discord);
    type.Operation("Telegram", &MenuScreen::Telegram);
}

} // namespace game
