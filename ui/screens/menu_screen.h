/*
 * Declares the main menu as a component that holds handles to its buttons and pages, raw pointers
 * to the services it works with, and three presenters that it owns. Init takes the services,
 * AddListeners and RemoveListeners bracket the time in which the menu reacts, and OnPlayEvent lets
 * others hear of it. The pointers are null before Init, so what relies on them has to come after
 * it.
 */
#pragma once

#include "core/names.h"
#include "platform/game.h"
#include "platform/interface/widgets.h"

#include <memory>

namespace game
{

class BpEntryButtonPresenter;
class BpEntryButtonView;
class BpProvider;
class ConsentProvider;
class ConsentScreen;
class DailyQuestEntryButtonPresenter;
class DailyQuestsEntryButtonView;
class EventMachine;
class GameServicesProvider;
class HamsterButtonPresenter;
class HamsterButtonView;
class HamsterProvider;
class MediaProvider;
class RegistrationProvider;
class SceneProvider;
class UniteShopProvider;

/// The main menu.
class MenuScreen : public Component
{
    REFLECTED(MenuScreen)
public:
    // Clicks in reports.
    static constexpr const char* BtnPlay = "play";
    static constexpr const char* BtnSettings = "settings";
    static constexpr const char* BtnLeaderBoard = "leaderboard";
    static constexpr const char* BtnAchievements = "achievements";

    // Constructor and destructor are only declared here, because unique_ptr needs the complete
    // presenter types to delete them, and this header merely names those types.
    MenuScreen();
    ~MenuScreen() override;

    // References rule out null arguments. Registration has no field below that would keep it,
    // unlike the other eight.
    void Init(const RegistrationProvider& registration, GameServicesProvider& gameServices, ConsentProvider& consent,
              MediaProvider& media, EventMachine& eventMachine, const SceneProvider& scenes, UniteShopProvider& shop,
              HamsterProvider& hamster, BpProvider& battlePass);
    void AddListeners();
    void RemoveListeners();

    Event<> OnPlayEvent;

    // For links.

    void OpenURL(std::string url);
    void Youtube();
    void Discord();
    void Telegram();

private:
    void OnPlay();
    void OnShop();
    void OnSettings();
    void OnRights();
    void OnLeaders();
    void OnAchievements();
    void OnPrivacy();
    void OnConsent();
    void OnQuit() { game().Quit(); }

    Handle<Button> _playButton;
    Handle<Button> _shopButton;
    Handle<Button> _settingsButton;
    Handle<Button> _rightsButton;
    Handle<Button> _leadersButton;
    Handle<Button> _achievementsButton;
    Handle<Button> _privacyButton;
    Handle<Button> _consentButton;
    Handle<Button> _quitButton;
    Handle<HamsterButtonView> _hamsterButtonView;
    Handle<BpEntryButtonView> _battlePassEntryButton;
    Handle<DailyQuestsEntryButtonView> _dailyQuestEntryButton;
    Handle<Object> _rightsHoldersPage;
    Handle<ConsentScreen> _consentScreen;
    /// Decorations that beginners don't see.
    std::vector<Handle<Object>> _noiseItems;

    // Not owned: whoever passes these in must keep them alive as long as the menu uses them.
    GameServicesProvider* _gameServices = nullptr;
    ConsentProvider* _consent = nullptr;
    MediaProvider* _media = nullptr;
    EventMachine* _eventMachine = nullptr;
    const SceneProvider* _scenes = nullptr;
    UniteShopProvider* _shop = nullptr;
    HamsterProvider* _hamster = nullptr;
    BpProvider* _battlePass = nullptr;
    std::unique_ptr<HamsterButtonPresenter> _hamsterButtonPresenter;
    std::unique_ptr<BpEntryButtonPresenter> _battlePassButtonPresenter;
    std::unique_ptr<DailyQuestEntryButtonPresenter> _questButtonPresenter;
    // Declared last and therefore destroyed first, before the presenters and pointers above.
    Subscriptions _clicks;
};

} // namespace game
