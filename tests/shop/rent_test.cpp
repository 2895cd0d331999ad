#include "core/adverts/consent_provider.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/interface/interface.h"
#include "platform/services/adverts.h"
#include "shop/rent/rent_provider.h"
#include "shop/rent/rent_service_data.h"
#include "shop/shop_module.h"
#include "tests/flow/game_play.h"

using namespace game;

namespace
{

/// A shotgun is lent for two seconds.
struct Rents : GamePlay
{
    InventoryMachine& inventory = services.inventoryMachine();
    RentProvider& rents = root->shop().rentProvider();
    WeaponObject& shotgun = game.assets().Get<WeaponObject>("Shotgun");
    std::string trace;
    Subscriptions listeners;

    Rents()
    {
        game.assets().Get<RentServiceData>("RentServiceData").weaponDuration = 2;
        listeners.Add(rents.OnOfferItemEvent.Subscribe([this](const RentPtr& rent, ProductItemData* product) {
            trace += Format("over:{0},{1} ", rent->GetName(), product ? product->assetName() : "");
        }));
        listeners.Add(rents.OnCountChangedEvent.Subscribe([this](int count) { trace += Format("{0} ", count); }));
        listeners.Add(rents.OnAlertItemChangedEvent.Subscribe(
            [this](const RentPtr& rent) { trace += rent ? "alert " : "calm "; }));
        rents.RentWeapon(shotgun, 12, false);
        game.Frames(30, Frame);
        // The game waits until the player has seen what he got.
        while (Element* const card = game.interface().FindTouchable("Continue"))
        {
            game.interface().PointerDown(1, card->placement().center());
            game.interface().PointerUp(1);
            game.Frames(30, Frame);
        }
    }
    /// Until nothing is lent any more.
    void WaitForEnd()
    {
        for (int i = 0; i < 300 && !rents.IsAllRentFinished(); ++i)
            game.Frame(Frame);
    }
};

TEST_F(Rents, EndOneLookAfterTheirOffer)
{
    bool hadItThen = false;
    listeners.Add(rents.OnOfferItemEvent.Subscribe(
        [&](const RentPtr&, ProductItemData*) { hadItThen = inventory.HasTemporaryItem(shotgun); }));
    WaitForEnd();
    EXPECT_EQ(trace, "1 alert over:gun_shotgun_00,ShotgunProduct 0 calm ");
    EXPECT_TRUE(hadItThen);
    EXPECT_FALSE(inventory.HasAnyItem(shotgun));
}

TEST_F(Rents, LastLongerForAnAdvert)
{
    services.consentProvider().RequireConsent();
    RentPtr over;
    listeners.Add(rents.OnOfferItemEvent.Subscribe([&](const RentPtr& rent, ProductItemData*) { over = rent; }));
    // The advert begins only after it went back.
    WaitForEnd();
    ASSERT_TRUE(over && over->IsFinished());
    trace.clear();
    ASSERT_TRUE(rents.TryProlongation(root->life(), over, true, [this] { trace += "longer "; }));
    game.Frames(20, Frame);
    game.adverts().Finish();
    game.Frames(10, Frame);
    EXPECT_EQ(trace, "1 longer ");
    EXPECT_EQ(inventory.GetItemAmount(*shotgun.ammunitionType), 12);
    EXPECT_TRUE(inventory.HasTemporaryItem(shotgun));
}

} // namespace
