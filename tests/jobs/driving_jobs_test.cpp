/*
 * Works through taxi and ambulance jobs in the running city, including a patient who is lost and a
 * repair that is tapped twice. Each test gets its car from Drive(), then moves the job on by
 * placing the car at an order's destination and letting frames pass. Finished orders arrive in the
 * fixture's list, whose size is asserted before its first entry is read. Waits have an upper
 * limit, so a state that is never reached fails a check instead of hanging the test.
 */
#include "flow/damage/damage.h"
#include "flow/inventory/inventory_machine.h"
#include "navigation/map/map_components.h"
#include "navigation/navigator/navigation_arrow.h"
#include "platform/interface/minimap.h"
#include "tests/jobs/job_in_city.h"
#include "tests/tap.h"
#include "world/units/human_actor_unit.h"
#include "world/units/human_bot_unit.h"

using namespace game;

using Drivers = JobInCity;

TEST_F(Drivers, OfTaxisTakeClientsWhereTheyWantToGo)
{
    Object& car = Drive("Taxi");
    TaxiState& taxi = machine().taxiState();
    ASSERT_TRUE(taxi.isSearching());
    // The player's own mark is set first, so that the test can see it vanish once the client is
    // aboard.
    game.world().Find<MiniMapView>()->SetMark({100, 0, 100});
    game.Frames(10, 0.02);
    ASSERT_TRUE(game.world().Find<PlayerMapPointerExtension>());
    game.Frames(140, 0.02);
    ASSERT_TRUE(taxi.isDelivering()) << "the first client waits beside the taxi";
    const TaxiPassenger& client = *root().jobs().taxiPassengersHandler().passengers().front();
    EXPECT_TRUE(client.IsBoarded());
    EXPECT_FALSE(client.humanBotUnit().IsVisible());
    EXPECT_FALSE(game.world().Find<PlayerMapPointerExtension>()) << "his own mark would lead him astray";
    EXPECT_EQ(game.world().Find<NavigationArrow>()->ActiveTarget(), taxi.order()->Destination.Transform);

    // He drives on without an answer to whether he gives up.
    root().providerContainer().eventMachine().FireOrderRequestQuit();
    // The dialogue is shown and hidden by its scale, 1 or 0, so its presence in the scene alone
    // would say nothing.
    game.Frames(20, 0.02);
    const Object& question = *root().object().FindChild("JobsModule/OrdersScreen/Area/Dialogue");
    EXPECT_EQ(question.localScale().x, 1);
    Put(car, *taxi.order());
    game.Frames(200, 0.02);
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(question.localScale().x, 0);
    EXPECT_EQ(paid[0].Stars, 4);
    EXPECT_EQ(taxi.order()->Status, OrderStatus::Completed);
    EXPECT_TRUE(client.humanBotUnit().IsVisible() && !client.humanActorUnit()->IsVisible());
    EXPECT_LT(Distance(client.GetPosition(), car.position()), 6);
    // In the car's own space x runs sideways, so this measures the gap beside the car whichever
    // way it faces.
    EXPECT_GT(std::fabs(car.ToLocalPoint(client.GetPosition()).x), 2) << "clear of the taxi";
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Drivers, OfAmbulancesBringPatientsToHospital)
{
    Object& car = Drive("AmbulanceVan");
    AmbulanceState& ambulance = machine().ambulanceState();
    FramesUntil(300, [&] { return ambulance.IsWaitingAcceptance(); });
    // Accepting counts only while a call is offered, hence the wait before it.
    machine().AmbulanceAccept();
    ASSERT_TRUE(ambulance.IsPicking());
    // An ambulance order has two halves with destinations of their own: first the patient, then
    // the hospital.
    Put(car, *ambulance.order()->PickingOrder);
    FramesUntil(400, [&] { return ambulance.IsDelivering(); });
    ASSERT_TRUE(ambulance.IsDelivering());
    Put(car, *ambulance.order()->DeliveringOrder);
    FramesUntil(300, [&] { return !paid.empty(); });
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].MiniGameType, MiniGameType::Ambulance);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Drivers, OfAmbulancesLoseThePatientWithTheVehicle)
{
    Object& car = Drive("AmbulanceVan");
    AmbulanceState& ambulance = machine().ambulanceState();
    FramesUntil(300, [&] { return ambulance.IsWaitingAcceptance(); });
    machine().AmbulanceAccept();
    Put(car, *ambulance.order()->PickingOrder);
    FramesUntil(400, [&] { return ambulance.IsDelivering(); });
    ASSERT_TRUE(ambulance.IsDelivering());
    // The player gets out before the vehicle is switched off, so the order has to fail through the
    // loss of the vehicle while nobody sits in it.
    root().playerMachine().TryLeaveVehicle(VehicleExitReason::OrderQuitAccept);
    car.SetActive(false);
    game.Frames(30, 0.02);
    EXPECT_FALSE(ambulance.IsOrder());
    // The order can still be read from the state after it has ended, and the failure is noted on
    // its delivering half.
    EXPECT_EQ(ambulance.order()->DeliveringOrder->Status, OrderStatus::Failed);
}

TEST_F(Drivers, PayOnceForARepair)
{
    Object& car = Drive("Taxi");
    InventoryMachine& inventory = root().providerContainer().inventoryMachine();
    // Adds the difference, so the player holds exactly 500 whatever he started with.
    inventory.ChangeMoneyAmount(500 - inventory.GetMoneyAmount());
    IDamage& damage = *car.Find<IEnterableVehicle>()->GetDamageSystem();
    // Takes three quarters of the health: 75 of 100 would go.
    damage.DoDamage(damage.GetHealth() * 3 / 4, {}, false);
    game.Frames(100, 0.02);
    ASSERT_EQ(machine().taxiState().vehicleState(), VehicleState::Broken);
    EXPECT_TRUE(Tap(game, "RepairButton"));
    // While the banner leaves.
    game.Frames(5, 0.02);
    EXPECT_TRUE(Tap(game, "RepairButton"));
    // One repair costs 100; paying for both taps would leave 300.
    EXPECT_EQ(inventory.GetMoneyAmount(), 400);
    EXPECT_EQ(damage.GetHealthPercent(), 1);
}
