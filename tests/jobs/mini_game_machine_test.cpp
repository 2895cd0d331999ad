/*
 * Exercises the machine that runs the jobs, with plain cars and made-up orders in place of the
 * city. A test sets the player's vehicle and raises the driving or walking events, from which the
 * machine begins, interrupts or ends a job; orders are then pushed along by calls to the machine
 * itself. Taxi events are written to one string, so a single comparison covers both what happened
 * and in which sequence. Time passes only where a test runs frames or hands over a remaining time.
 */
#include "jobs/mini_game_machine.h"

#include "flow/damage/unit_damage_receiver.h"
#include "platform/game.h"
#include "tests/jobs/plain_jobs.h"
#include "tests/vehicles/plain_car.h"
#include "vehicles/jobs/specialized_vehicles.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// The members depend on each other in the order they stand: the jobs need the host and the player,
// and the machine is a reference into the jobs. The listeners come last, so they are destroyed
// before the string they write to.
struct Jobs : testing::Test
{
    Game game;
    Component& host = game.world().Create("Host").Add<UnitDamageReceiver>();
    PlayerMachine player{game};
    PlainJobs jobs{host, player};
    MiniGameMachine& machine = jobs.machine;
    std::string heard;
    Subscriptions listeners;

    Jobs()
    {
        machine.AddListeners();
        player.Start();
        machine.Start();
        DrivingJobState& taxi = machine.taxiState();
        listeners.Add(taxi.OnCancelOrderTimerStartedEvent.Subscribe([this](float left) { Hear("start", left); }));
        listeners.Add(taxi.OnCancelOrderTimerStoppedEvent.Subscribe([this] { heard += "stop "; }));
        listeners.Add(machine.taxiState().OnCancelOrderEvent.Subscribe(
            [this](const OrderPtr& order) { heard += NameOf(order->CancelReason) + " "; }));
        listeners.Add(
            machine.taxiState().OnCompleteOrderEvent.Subscribe([this](const OrderPtr&) { heard += "done "; }));
        listeners.Add(machine.taxiState().OnExitStateEvent.Subscribe([this] { heard += "exit "; }));
    }
    // The value is cut to a whole number, so a countdown of 12 seconds reads "start12 ".
    void Hear(const char* what, float value) { heard += what + std::to_string(int(value)) + " "; }

    template <class Job>
    PlainCar& MakeCar()
    {
        PlainCar& car = game.world().Create("Car").Add<PlainCar>();
        car.object().Add<UnitDamageReceiver>();
        // Component stands for no job at all and yields an ordinary car, which still can be
        // damaged.
        if constexpr (!std::same_as<Job, Component>)
            car.object().Add<Job>();
        return car;
    }
    void Drive(PlainCar& car)
    {
        // The vehicle is set before the event, so that whoever hears of the driving finds the new
        // car.
        jobs.vehicle = car;
        // A player who already drives changes straight into the next car, without walking in
        // between; the event is then raised again, as the state is not entered anew.
        if (player.explorationState().isDriving())
            player.explorationState().OnDrivingEvent.Raise();
        else
            player.explorationState().OnDriving();
    }
    void Walk()
    {
        jobs.vehicle = {};
        player.explorationState().OnWalking();
    }
    OrderPtr BeginOrder()
    {
        const OrderPtr order = PlainJobs::MakeOrder();
        machine.TaxiEnterOrder(order);
        return order;
    }
};

TEST_F(Jobs, BeginAndEndWithTheirVehicles)
{
    // Looks only at the three jobs that come with a vehicle, not at the kitchen or the collector.
    const auto active = [this] {
        for (const MiniGameType type : {MiniGameType::Taxi, MiniGameType::Ambulance, MiniGameType::Hunter})
        {
            if (machine.IsActive(type))
                return type;
        }
        return MiniGameType::None;
    };
    Drive(MakeCar<Component>());
    EXPECT_EQ(active(), MiniGameType::None);
    Drive(MakeCar<TaxiVehicle>());
    EXPECT_EQ(active(), MiniGameType::Taxi);
    EXPECT_TRUE(machine.taxiState().isSearching());
    // The collector run is refused while the taxi job is on.
    machine.TryEnterCollectorState();
    EXPECT_FALSE(machine.IsActive(MiniGameType::Collector));
    // Straight into the next vehicle.
    Drive(MakeCar<PoliceVehicle>());
    EXPECT_EQ(active(), MiniGameType::Hunter);
    Drive(MakeCar<Component>());
    EXPECT_EQ(active(), MiniGameType::None);

    PlainCar& ambulance = MakeCar<AmbulanceVehicle>();
    Drive(ambulance);
    EXPECT_EQ(active(), MiniGameType::Ambulance);
    machine.AmbulanceQuit();
    // After quitting at the wheel the job rests for about 5 seconds: nothing yet at 4.9, active
    // again at 5.1.
    game.Frames(49, 0.1);
    EXPECT_EQ(active(), MiniGameType::None);
    game.Frames(2, 0.1);
    EXPECT_EQ(active(), MiniGameType::Ambulance) << "who stays at the wheel goes on";
    Walk();
    EXPECT_EQ(active(), MiniGameType::None);

    machine.KitchenPlay();
    // The kitchen has no vehicle whose loss could end it, but the player's death does.
    player.Kill();
    EXPECT_FALSE(machine.IsActive(MiniGameType::Kitchen));
}

TEST_F(Jobs, EndWithTheSceneWhileTheyAreStillHeard)
{
    Drive(MakeCar<TaxiVehicle>());
    int ends = 0;
    const Subscription ended = machine.taxiState().OnExitStateEvent.Subscribe([&] { ++ends; });
    machine.Leaving();
    EXPECT_EQ(ends, 1);
    // Six seconds are longer than the pause after which a driver's job would begin again, so this
    // shows that leaving the scene is final.
    game.Frames(60, 0.1);
    EXPECT_FALSE(machine.IsActive(MiniGameType::Taxi)) << "although he still sits in it";
}

TEST_F(Jobs, ADriverMayLeaveHisTaxiForAWhile)
{
    // The countdown that starts when he leaves his taxi takes its length from here, hence
    // "start12".
    jobs.taxi.orderCancelTime = 12;
    PlainCar& first = MakeCar<TaxiVehicle>();
    PlainCar& second = MakeCar<TaxiVehicle>();
    PlainCar& other = MakeCar<Component>();
    TaxiState& taxi = machine.taxiState();
    Drive(first);
    BeginOrder();
    // Stepping into the other car starts the countdown, walking away from that one must not start
    // a second, and any taxi, not just the first, stops it.
    Drive(other);
    Walk();
    Drive(second);
    EXPECT_EQ(heard, "start12 stop ") << "one countdown, whatever he does meanwhile";
    EXPECT_TRUE(taxi.isDelivering());
    EXPECT_EQ(taxi.GetVehicle(), jobs.vehicle);

    // Done without him, the job ends; so it does when the handler quits it.
    Walk();
    OrderBonus bonus;
    bonus.multiplier = 0.5f;
    machine.TaxiCompleteOrder(&bonus);
    EXPECT_EQ(taxi.order()->Bonus, 23);
    // The completed order is told of first, then the countdown stops, and the job ends last.
    EXPECT_EQ(heard, "start12 stop start12 done stop exit ");
    heard.clear();
    Drive(first);
    BeginOrder();
    Walk();
    machine.TaxiQuit();
    // Quitting keeps the same sequence, with the reason for the cancellation in place of "done".
    EXPECT_EQ(heard, "start12 PlayerQuitVehicle stop exit ");
    EXPECT_EQ(taxi.order()->Status, OrderStatus::Failed);

    // Another vehicle takes the place of his.
    Drive(first);
    // With the exit locked, being without a vehicle does not end the job.
    taxi.LockExit();
    Walk();
    EXPECT_TRUE(taxi.isActive());
}

TEST_F(Jobs, ATaxiMustBeWholeAndInTime)
{
    PlainCar& car = MakeCar<TaxiVehicle>();
    UnitDamageReceiver& damage = *car.object().Find<UnitDamageReceiver>();
    TaxiState& taxi = machine.taxiState();
    // The damage is done before he gets in, so the job begins with a broken taxi and no search for
    // clients until the repair.
    damage.DoDamage(60, {}, false);
    Drive(car);
    EXPECT_EQ(taxi.vehicleState(), VehicleState::Broken);
    EXPECT_FALSE(taxi.isSearching());
    taxi.RepairVehicle();
    EXPECT_TRUE(taxi.isSearching());

    BeginOrder();
    // A blow of 40 alone leaves the taxi fit for work. It is not repaired afterwards, so the
    // second one below makes 80 and breaks it.
    damage.DoDamage(40, {}, false);
    machine.TaxiUpdateRemainingTime(0.01f);
    EXPECT_TRUE(taxi.isDelivering());
    // Only zero ends the order; 0.01 seconds left still count. The taxi is whole, so the search
    // goes on at once.
    machine.TaxiUpdateRemainingTime(0);
    EXPECT_TRUE(taxi.isSearching());
    BeginOrder();
    damage.DoDamage(40, {}, false);
    EXPECT_FALSE(taxi.isDelivering() || taxi.isSearching());
    // Neither "start" nor "exit" appears: he never left the wheel, and both failures end the order
    // but not the job.
    EXPECT_EQ(heard, "TimeOver VehicleBroken ");
}

TEST_F(Jobs, CallsAreAnsweredOnlyWhileTheyAreOffered)
{
    AmbulanceState& ambulance = machine.ambulanceState();
    Drive(MakeCar<AmbulanceVehicle>());
    const auto call = std::make_shared<AmbulanceOrder>();
    call->PickingOrder = PlainJobs::MakeOrder();
    call->DeliveringOrder = PlainJobs::MakeOrder();
    // Nothing has been offered yet, so this must change nothing.
    machine.AmbulanceAccept();
    EXPECT_TRUE(ambulance.IsWaitingCall());
    machine.AmbulanceRequestAcceptance(call);
    machine.AmbulanceCancelOrder();
    EXPECT_TRUE(ambulance.IsWaitingCall()) << "the patient has died";
    // The same call can be offered again after it was withdrawn.
    machine.AmbulanceRequestAcceptance(call);
    machine.AmbulanceAccept();
    // Comes too late: once accepted, the call is no longer an offer that could lapse.
    machine.AmbulanceCancelAcceptance();
    EXPECT_TRUE(ambulance.IsPicking());
    machine.AmbulanceDelivery();
    machine.AmbulanceCompleteOrder(nullptr);
    // The picking half is completed along the way, before the patient is delivered.
    EXPECT_EQ(call->PickingOrder->Status, OrderStatus::Completed);
    EXPECT_TRUE(ambulance.IsWaitingCall());

    HunterState& police = machine.hunterState();
    PlainCar& car = MakeCar<PoliceVehicle>();
    Drive(car);
    const auto crime = std::make_shared<HunterOrder>();
    crime->Order = PlainJobs::MakeOrder();
    // As with the ambulance, a decision without a request is ignored.
    machine.HunterAcceptDecision();
    EXPECT_TRUE(police.IsWaitingCall());
    machine.HunterRequestDecision(crime);
    machine.HunterAcceptDecision();
    // It goes on with a broken car, and without it.
    car.object().Find<UnitDamageReceiver>()->DoDamage(80, {}, false);
    // Unlike a taxi fare, the hunt survives the breakdown; the damage shows in the vehicle state
    // once the order is done.
    EXPECT_TRUE(police.IsOrder());
    machine.HunterCompleteOrder(nullptr);
    EXPECT_EQ(police.vehicleState(), VehicleState::Broken);
    police.RepairVehicle();
    machine.HunterRequestDecision(crime);
    machine.HunterAcceptDecision();
    Walk();
    EXPECT_TRUE(police.IsOrder());
    machine.HunterUpdateRemainingTime(0);
    EXPECT_EQ(crime->Order->CancelReason, OrderCancelReason::TimeOver);
    // On foot the order kept the job alive, so when time runs out both end together.
    EXPECT_FALSE(police.isActive());
}

TEST_F(Jobs, APizzaGoesThroughItsPhases)
{
    KitchenState& kitchen = machine.kitchenState();
    std::string phases;
    Subscriptions followers;
    const auto follow = [&](Event<>& event, const char* name) {
        // The name is captured by value, because the parameter is gone by the time the event is
        // raised.
        followers.Add(event.Subscribe([&phases, name] { phases += name; }));
    };
    follow(kitchen.OnEnterWaitingEvent, "+wait ");
    follow(kitchen.OnExitWaitingEvent, "-wait ");
    follow(kitchen.OnEnterCookingEvent, "+oven ");
    follow(kitchen.OnExitCookingEvent, "-oven ");
    followers.Add(kitchen.OnCancelOrderEvent.Subscribe([&](const KitchenOrderPtr&) { phases += "failed "; }));

    const auto pizza = std::make_shared<KitchenOrder>("kitchen_order", 100);
    pizza->Time = 30;
    machine.KitchenPlay();
    machine.KitchenEnterOrder(pizza);
    EXPECT_TRUE(kitchen.IsConstruction());
    // An order cannot be completed while the pizza is still being put together, so its status
    // stays untouched.
    machine.KitchenCompleteOrder(nullptr);
    EXPECT_EQ(pizza->Status, OrderStatus::None);
    machine.KitchenCooking();
    machine.KitchenPacking();
    machine.KitchenDelivery();
    OrderBonus bonus;
    bonus.multiplier = 0.21f;
    machine.KitchenCompleteOrder(&bonus);
    // A multiplier of 0.21 on an order made with 100 gives 21.
    EXPECT_EQ(pizza->Bonus, 21);
    EXPECT_EQ(pizza->Status, OrderStatus::Completed);
    // After the delivery the kitchen waits for the next order, so the job itself goes on.
    EXPECT_EQ(phases, "+wait -wait +oven -oven +wait ");

    phases.clear();
    machine.KitchenEnterOrder(std::make_shared<KitchenOrder>("kitchen_order", 100));
    machine.KitchenCooking();
    machine.KitchenQuit();
    // The oven phase is closed before the failure is told, and no waiting follows because the job
    // is over.
    EXPECT_EQ(phases, "-wait +oven -oven failed ");
    // Quitting the kitchen raises the cancel event but, unlike quitting the taxi, leaves no reason
    // on the order.
    EXPECT_EQ(kitchen.order()->CancelReason, OrderCancelReason::None);
}

TEST_F(Jobs, ACollectorRunIsBegunAndFinishedOnce)
{
    CollectorState& run = machine.collectorState();
    machine.TryEnterCollectorState();
    // Entered but not started: what is collected now does not count.
    machine.CollectorCollect({.BonusTime = 3, .Delta = 1});
    EXPECT_EQ(run.CollectedCount(), 0);
    const float now = game.clock().time();
    machine.CollectorStartCollecting({.CurrentMaximum = 2, .TimeLimit = 10, .StartTime = now});
    machine.CollectorCollect({.BonusTime = 3, .Delta = 1});
    // The limit of 10 and the bonus of 3 make 13. No frame has run since the start time was taken,
    // so nothing has been used up.
    EXPECT_FLOAT_EQ(run.RemainingTime(), 13);
    machine.CollectorCollect({.BonusTime = 3, .Delta = 5});
    // One and five would be six, but the count is held at the maximum of 2.
    EXPECT_EQ(run.CollectedCount(), 2);
    machine.CollectorFinishCollecting({.PlayerCount = 2});
    // The run was finished with time left, so it is over without counting as timed out.
    EXPECT_FALSE(run.IsTimeOut() || run.IsCollectingActive());
    machine.CollectorQuit();
    EXPECT_FALSE(run.isActive());
}

} // namespace
