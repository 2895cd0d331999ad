/*
 * Runs one whole taxi ride in the city: enter the taxi, let the first client board, move the car
 * to the destination and see the client get out. Boarding and completion happen over frames, so
 * each gets a few seconds of them before it is checked.
 */
#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "tests/in_city.h"
#include "world/units/human_actor_unit.h"
#include "world/units/human_bot_unit.h"

using namespace game;

TEST(Taxi, TakesClientsWhereTheyWantToGo)
{
    // A fixed seed, so that random choices repeat from run to run.
    Game game({.assets = ASSETS_FOLDER, .seed = 3});
    StartInCity(game);
    GamePlayHandler& root = *GamePlayHandler::Instance;
    TaxiState& taxi = root.jobs().miniGameMachine().taxiState();
    std::vector<OrderCompleteData> paid;
    const Subscription finished = root.providerContainer().eventMachine().OnOrderComplete.Subscribe(
        [&](const OrderCompleteData& order) { paid.push_back(order); });

    Object& car = game.world().Instantiate(*game.assets().FindTemplate("Taxi"), {326, 0.7f, 57}, {});
    game.Frames(20, 0.02);
    root.playerMachine().TryEnterVehicle(car.Find<IEnterableVehicle>());
    ASSERT_TRUE(taxi.isSearching());
    game.Frames(150, 0.02);
    ASSERT_TRUE(taxi.isDelivering()) << "the first client waits beside the taxi";
    // Taken while he rides; the same passenger is checked again once the order is completed.
    const TaxiPassenger& client = *root.jobs().taxiPassengersHandler().passengers().front();
    EXPECT_TRUE(client.IsBoarded());
    EXPECT_FALSE(client.humanBotUnit().IsVisible());

    const auto arrive = [&] {
        // Raised by 0.7, the height at which the car was placed at the start.
        const Vector3 place = taxi.order()->Destination.Transform->position();
        car.Find<Body>()->MoveTo(place + Vector3{0, 0.7f, 0}, {});
    };
    arrive();
    game.Frames(200, 0.02);
    ASSERT_EQ(paid.size(), 1u);
    EXPECT_EQ(paid[0].Stars, 4);
    EXPECT_EQ(taxi.order()->Status, OrderStatus::Completed);
    EXPECT_TRUE(client.humanBotUnit().IsVisible() && !client.humanActorUnit()->IsVisible());
    EXPECT_LT(Distance(client.GetPosition(), car.position()), 6);
    EXPECT_EQ(game.log().failures(), 0);
}
