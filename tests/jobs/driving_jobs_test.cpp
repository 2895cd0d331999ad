#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "tests/in_city.h"
#include "world/units/human_actor_unit.h"
#include "world/units/human_bot_unit.h"

using namespace game;

namespace
{

struct Drivers : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 3}};
    std::vector<OrderCompleteData> paid;
    Subscription finished;

    GamePlayHandler& root() { return *GamePlayHandler::Instance; }
    /// With the player at the wheel.
    Object& Drive(const char* vehicle)
    {
        StartInCity(game);
        finished = root().providerContainer().eventMachine().OnOrderComplete.Subscribe(
            [this](const OrderCompleteData& order) { paid.push_back(order); });
        Object& car = game.world().Instantiate(*game.assets().FindTemplate(vehicle), {326, 0.9f, 57}, {});
        game.Frames(20, 0.02);
        root().playerMachine().TryEnterVehicle(car.Find<IEnterableVehicle>());
        return car;
    }
    void Put(Object& car, const Order& order)
    {
        car.Find<Body>()->MoveTo(order.Destination.Transform->position() + Vector3{0, 0.9f, 0}, {});
    }
};

} // namespace

TEST_F(Drivers, OfTaxisTakeClientsWhereTheyWantToGo)
{
    Object& car = Drive("Taxi");
    TaxiState& taxi = root().jobs().miniGameMachine().taxiState();
    ASSERT_TRUE(taxi.isSearching());
    game.Frames(150, 0.02);
    ASSERT_TRUE(taxi.isDelivering()) << "the first client waits beside the taxi";
    const TaxiPassenger& client = *root().jobs().taxiPassengersHandler().passengers().front();
    EXPECT_TRUE(client.IsBoarded());
    EXPECT_FALSE(client.humanBotUnit().IsVisible());

    Put(car, *taxi.order());
    game.Frames(200, 0.02);
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].Stars, 4);
    EXPECT_EQ(taxi.order()->Status, OrderStatus::Completed);
    EXPECT_TRUE(client.humanBotUnit().IsVisible() && !client.humanActorUnit()->IsVisible());
    EXPECT_LT(Distance(client.GetPosition(), car.position()), 6);
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Drivers, OfAmbulancesBringPatientsToHospital)
{
    Object& car = Drive("AmbulanceVan");
    MiniGameMachine& machine = root().jobs().miniGameMachine();
    AmbulanceState& ambulance = machine.ambulanceState();
    for (int i = 0; i < 300 && !ambulance.IsWaitingAcceptance(); ++i)
        game.Frame(0.02);
    machine.AmbulanceAccept();
    ASSERT_TRUE(ambulance.IsPicking());
    Put(car, *ambulance.order()->PickingOrder);
    for (int i = 0; i < 400 && !ambulance.IsDelivering(); ++i)
        game.Frame(0.02);
    ASSERT_TRUE(ambulance.IsDelivering());
    Put(car, *ambulance.order()->DeliveringOrder);
    for (int i = 0; i < 300 && paid.empty(); ++i)
        game.Frame(0.02);
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].MiniGameType, MiniGameType::Ambulance);
    EXPECT_EQ(game.log().failures(), 0);
}
