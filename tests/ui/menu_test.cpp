#include "analytics/records.h"
#include "core/saving/save_machine.h"
#include "core/services/house_game_services.h"
#include "core/start/bootstrapper.h"
#include "core/start/provider_container.h"
#include "core/start/scene_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/menu/menu_handler.h"
#include "platform/interface/interface.h"
#include "platform/interface/widgets.h"
#include "platform/services/gameservices.h"
#include "platform/sound/audio.h"
#include "shop/offers/mm_unite_offers_view.h"
#include "tests/tap.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// The menu as a player sees it who comes back.
struct Menus : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    std::string clicks;

    Menus()
    {
        Bootstrapper::BeforeSceneLoadedExecute(game);
        ProviderContainer::Instance->SetEnabled(false);
        ProviderContainer::Instance->sceneProvider().LoadMainMenu();
        EXPECT_TRUE(Wait([&] { return game.interface().FindTouchable("PlayButton") != nullptr; }));
        ProviderContainer::Instance->eventMachine().OnButtonClicked.AddFor(
            life.life(), [this](const std::string& name) { clicks += name + " "; });
    }
    ~Menus() override { EXPECT_EQ(game.log().failures(), 0); }

    template <class Condition>
    bool Wait(Condition condition)
    {
        for (int i = 0; i < 2000 && !condition(); ++i)
            game.Frame(0.05);
        return condition();
    }
    void Tap(const char* control) { EXPECT_TRUE(::game::Tap(game, control)) << control; }

    struct Listener
    {
        OwnLife own;
        const Life& life() const { return own; }
    } life;
};

} // namespace

TEST_F(Menus, EachButtonDoesItsOwnThing)
{
    for (const char* const page : {"LeadersButton", "AchievementsButton"})
    {
        Tap(page);
        game.Frame(0.05);
        EXPECT_FALSE(game.interface().FindTouchable("PlayButton")) << "below the service's page";
        Tap("CloseGameServices");
        game.Frame(0.05);
    }
    EXPECT_EQ(clicks, "leaderboard achievements ");
    Tap("RightsButton");
    game.Frame(0.05);
    EXPECT_FALSE(game.interface().FindTouchable("PlayButton")) << "below the page";
    Tap("CloseButton");
    game.Frame(0.05);
    EXPECT_TRUE(game.interface().FindTouchable("PlayButton"));
}

TEST_F(Menus, AchievementsTellHowFarThePlayerIs)
{
    ProviderContainer::Instance->saveMachine().gameServiceStorage().GetData()->SetCount(
        AchievementCounterType::PurchaseVehicle, 3);
    game.gameServices().SignIn({});
    game.Frame(0.05);
    game.gameServices().SubmitAchievement("VehicleLevel1", 100, {});
    Tap("AchievementsButton");
    game.Frame(0.05);
    const std::vector<Handle<GameServicesItem>> lines = game.world().FindAll<GameServicesItem>();
    ASSERT_EQ(lines.size(), 39u);
    std::string vehicles;
    for (const Handle<GameServicesItem>& line : lines)
    {
        if (line->titleText->text().starts_with("Vehicles"))
            vehicles += line->counterText->text() + (line->reachedState->active() ? "! " : " ");
    }
    EXPECT_EQ(vehicles, "1/1! 3/4 ");
}

TEST_F(Menus, TheHeadlineSwingsWhileTheGameRuns)
{
    const MenuHandlerAndroid& menu = *game.world().Find<MenuHandlerAndroid>();
    const double before = menu.headlineDirector->time();
    game.Frames(10, 0.05);
    EXPECT_NE(menu.headlineDirector->time(), before);
    game.Frames(200, 0.05);
    EXPECT_LT(menu.headlineDirector->time(), menu.headlineDirector->duration()) << "for ever";
}

TEST_F(Menus, OfferWhatThePlayerLacks)
{
    const Handle<MmUniteOffersView> view = game.world().Find<MmUniteOffersView>();
    const auto count = [&] { return view->offersList->childCount(); };
    ASSERT_TRUE(Wait([&] { return count() == 3; }));
    const AudioSource& music = *game.world().Find<MenuHandlerAndroid>()->trackSource;
    const float volume = music.volume;
    view->offersList->child(0).Find<Button>()->onClick.Raise();
    const MmUniteOfferScreen& offer = *view->offerScreen;
    EXPECT_TRUE(offer.object().active());
    EXPECT_EQ(offer.titleText->text(), "Starter pack");
    EXPECT_EQ(offer.content->childCount(), 1);
    EXPECT_EQ(music.volume, 0);
    // However often he taps, he gets it once.
    for (int i = 0; i < 2; ++i)
        offer.buyButton->onClick.Raise();
    InventoryMachine& inventory = ProviderContainer::Instance->inventoryMachine();
    EXPECT_TRUE(inventory.HasPersistentItem(game.assets().Get<ItemObject>("SuitTouristItem")));
    ASSERT_TRUE(view->purchasesScreen->object().active());
    view->purchasesScreen->takeButton->onClick.Raise();
    EXPECT_FALSE(offer.object().active());
    EXPECT_FALSE(view->purchasesScreen->object().active());
    EXPECT_EQ(music.volume, volume);
    game.Frame(0.05);
    EXPECT_EQ(count(), 2);

    view->offersList->child(0).Find<Button>()->onClick.Raise();
    EXPECT_TRUE(offer.object().active());
    offer.closeButton->onClick.Raise();
    EXPECT_TRUE(Wait([&] { return !offer.object().active(); }));
    EXPECT_EQ(count(), 2);
}

TEST_F(Menus, PlayLoadsTheCityOnce)
{
    const Handle<MenuHandlerAndroid> menu = game.world().Find<MenuHandlerAndroid>();
    const Handle<Button> play = game.interface().FindTouchable("PlayButton")->object().Find<Button>();
    play->onClick.Raise();
    play->onClick.Raise();
    EXPECT_EQ(clicks, "play ");
    EXPECT_EQ(menu->trackSource->volume, 0);
    EXPECT_FALSE(menu->headlineDirector->playing());
    EXPECT_TRUE(Wait([&] { return game.scenes().active() == "City"; }));
    EXPECT_FALSE(menu);
}
