/*
 * Fixture for tests of jobs done at the wheel. Drive() has to be called first: it starts the city,
 * on which root() and machine() depend, and from then on gathers finished orders in a list. The
 * other helpers carry the job along by moving the car or by passing frames.
 */
#pragma once

#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/machines/game_machine.h"
#include "flow/machines/player_machine.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/mini_game_machine.h"
#include "tests/in_city.h"

namespace game
{

/// The player works at the wheel, in the city.
struct JobInCity : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 3}};
    /// Orders that were finished.
    std::vector<OrderCompleteData> paid;
    // Declared last and so destroyed first, before the list its callback writes to.
    Subscription finished;

    GamePlayHandler& root() { return *GamePlayHandler::Instance; }
    MiniGameMachine& machine() { return root().jobs().miniGameMachine(); }

    /// The template of the vehicle in which he begins.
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
    /// Where the order leads.
    void Put(Object& car, const Order& order)
    {
        car.Find<Body>()->MoveTo(order.Destination.Transform->position() + Vector3{0, 0.9f, 0}, {});
    }
    template <class Condition>
    void FramesUntil(int most, Condition isMet)
    {
        // The condition is asked before each frame, so one already met costs no time. Reaching the
        // limit is not reported; the caller has to check.
        for (int i = 0; i < most && !isMet(); ++i)
            game.Frame(0.02);
    }
};

} // namespace game
