#include "flow/player_handler.h"

#include "core/saving/player_loader.h"
#include "flow/event_machine.h"
#include "flow/machines/game_machine.h"
#include "platform/game.h"
#include "platform/picture/camera.h"
#include "player/controls/joysticks.h"
#include "player/controls/player_vehicle_seat_control.h"
#include "player/health/health_manager.h"
#include "player/health/player_damage.h"
#include "player/movement/player_controller.h"
#include "shop/player_provider.h"
#include "tests/vehicles/plain_vehicle.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Car : PlainVehicle, IEnterableVehicle
{
    Event<>& OnEnter() override { return onEnter; }
    Event<>& OnExit() override { return onExit; }
    bool HasDriver() const override { return driver; }
    bool CanEnter() const override { return true; }
    bool CanExit() const override { return exits; }
    bool Enter(IVehicleDriver& newDriver) override
    {
        if (driver)
            return false;
        driver = &newDriver;
        return true;
    }
    void Exit() override
    {
        if (IVehicleDriver* const last = std::exchange(driver, nullptr))
            last->OnExitVehicle();
    }
    void Lock() override {}
    bool CanEnterPassenger() const override { return false; }
    bool EnterPassenger(IVehiclePassenger&) override { return false; }
    void ExitPassenger(IVehiclePassenger&) override {}
    void ExitPassengers() override {}
    Handle<IDamage> GetDamageSystem() const override { return object().Find<IDamage>(); }
    Handle<IVehicle> GetVehicle() const override { return {const_cast<Car*>(this), life()}; }
    Vector3 GetExitPosition() const override { return object().position() + Vector3{2, 0, 0}; }
    Vector3 GetNearExitPosition(Vector3) const override { return GetExitPosition(); }
    Object& GetVehicleGo() override { return object(); }
    void ActivateOptimization() override {}
    void DeactivateOptimization() override {}
    Event<> onEnter;
    Event<> onExit;
    IVehicleDriver* driver = nullptr;
    bool exits = true;
    REFLECTED(Car)
};
REFLECT(Car, PlainVehicle) {}

struct Players : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER}};
    Object& body = game.world().Instantiate(*game.assets().FindTemplate("GamePlay")->FindChild("Player"));
    HealthManager& health = *body.Find<HealthManager>();
    PlayerController& controller = *body.Find<PlayerController>();
    Object& rig = game.world().Create("Rig");
    Object& input = game.world().Create("Input");
    Object& walker = game.world().Create("Walker");
    Object& driver = game.world().Create("Driver");
    DovrenJoystickProxy& joystick = game.world().Create("Stick").Add<DovrenJoystickProxy>();
    PlayerManagerData data;
    GameMachine gameMachine{game};
    PlayerMachine playerMachine{game};
    EventMachine events{game, game.assets().Get<EventsSettings>("EventsSettings")};
    Storage<PlayerData> storage{game, "player.storage"};
    PlayerLoader loader{storage};
    PlayerProvider provider{storage};
    PlayerVehicleSeatControl seats;
    std::vector<Handle<PlayerRespawnPoint>> points;
    std::unique_ptr<PlayerHandler> player;

    Players()
    {
        input.Add<InputManager>();
        PlayerBindings bindings;
        bindings.camera = rig.Add<Camera>();
        bindings.playerAITarget = game.world().Create("Target").Add<PlayerAITarget>();
        bindings.playerCamera = rig;
        bindings.playerController = controller;
        bindings.playerWalkerElements = {walker};
        bindings.playerCarElements = {driver};
        bindings.mobileElements = {input};
        for (const float distance : {30, 10, 20, 10})
        {
            PlayerRespawnPoint& point = game.world().Create("Hospital").Add<PlayerRespawnPoint>();
            point.respawnType = RespawnType::Hospital;
            point.object().SetPosition({distance, 0, float(points.size())});
            points.push_back(point);
        }
        player = std::make_unique<PlayerHandler>(game, bindings, data, true);
        seats.Init(playerMachine);
        player->Init(gameMachine, playerMachine, events, loader, points, seats, joystick, provider);
        // The parts of the player begin.
        game.Frame(0.01);
        loader.AddListeners();
        playerMachine.AddListeners();
        player->AddListeners();
        seats.AddListeners();
        gameMachine.Start();
        playerMachine.Start();
        health.Heal();
    }
    Car& MakeCar(Vector3 position)
    {
        Car& car = game.world().Create("Car").Add<Car>();
        car.object().SetPosition(position);
        return car;
    }
    void Die()
    {
        health.Damage(1000, {});
        ASSERT_TRUE(playerMachine.hospitalState().isActive());
    }
    void LeaveHospital()
    {
        playerMachine.EnterBed();
        playerMachine.LeaveBed(LeaveState::Payment);
        gameMachine.Heal();
        ASSERT_TRUE(player->IsExplorer());
    }
};

} // namespace

TEST_F(Players, DriveFromOneVehicleToTheNextAndGetOut)
{
    EXPECT_TRUE(player->IsWalker() && walker.active() && !driver.active());
    Car& first = MakeCar({50, 0, 0});
    Car& second = MakeCar({60, 0, 0});
    playerMachine.TryEnterVehicle(first);
    EXPECT_TRUE(player->IsDriver() && driver.active() && !walker.active());
    EXPECT_TRUE(player->IsPlayerVehicle(first.object()));
    EXPECT_TRUE(player->IsRelatesToMovingPlayer(body));

    playerMachine.TryEnterVehicle(second);
    EXPECT_EQ(first.driver, nullptr);
    EXPECT_TRUE(player->IsPlayerVehicle(second.object()));

    second.exits = false;
    playerMachine.TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_TRUE(player->IsDriver());
    second.exits = true;
    playerMachine.TryLeaveVehicle(VehicleExitReason::PlayerInput);
    EXPECT_TRUE(player->IsWalker());
    EXPECT_EQ(body.position(), (Vector3{62, 0, 0}));
    EXPECT_FALSE(player->IsPlayerVehicle(second.object()));
    // A vehicle that refuses him leaves the player beside the one he came in.
    player->Teleport({5, 1, 0}, {});
    playerMachine.TryEnterVehicle(second);
    first.driver = player.get();
    playerMachine.TryEnterVehicle(first);
    EXPECT_TRUE(player->IsWalker());
    EXPECT_EQ(body.position(), (Vector3{62, 0, 0}));
    // A missing attacker is nobody's.
    EXPECT_FALSE(player->IsRelatesToPlayer({}));
}

TEST_F(Players, StandBesideAVehicleThatIsTakenAway)
{
    Car& car = MakeCar({50, 0, 0});
    car.object().Add<HealthManager>();
    PlayerDamage& damage = car.object().Add<PlayerDamage>();
    playerMachine.TryEnterVehicle(car);
    playerMachine.Pause(PlayerPauseType::Shop);
    EXPECT_FALSE(damage.DoDamage(1, {}, false));
    car.Exit();
    EXPECT_TRUE(damage.DoDamage(1, {}, false));
    EXPECT_TRUE(player->IsWalker());
    EXPECT_FALSE(player->GetCurrentVehicle());
    EXPECT_EQ(body.position(), (Vector3{52, 0, 0}));
}

TEST_F(Players, ComeBackAtTheNearestPointOrWhereTheyWere)
{
    std::vector<Vector3> places;
    const Subscription teleports = player->OnPlayerTeleportedEvent.Subscribe([&](Vector3 p) { places.push_back(p); });
    Die();
    LeaveHospital();
    EXPECT_EQ(health.health(), 100);
    EXPECT_EQ(body.position(), (Vector3{10, 0, 1}));

    // At the wheel the vehicle is left too.
    Car& car = MakeCar({50, 0, 0});
    playerMachine.TryEnterVehicle(car);
    Die();
    player->EnableRespawn();
    LeaveHospital();
    EXPECT_EQ(body.position(), (Vector3{52, 0, 0}));
    EXPECT_EQ(car.driver, nullptr);
    EXPECT_TRUE(player->IsWalker());

    playerMachine.TryEnterVehicle(car);
    Die();
    car.object().Destroy();
    LeaveHospital();
    EXPECT_EQ(places, (std::vector<Vector3>{{10, 0, 1}, {52, 0, 0}, {30, 0, 0}}));
}

TEST_F(Players, OwnWhatTheyThrewForAWhile)
{
    std::vector<Object*> things;
    for (int i = 0; i < 6; ++i)
    {
        things.push_back(&game.world().Create("Thing"));
        player->OwnItem(*things.back());
    }
    EXPECT_FALSE(player->IsOwner(*things[0]));
    EXPECT_TRUE(player->IsOwner(*things[1]));
    player->UnOwnItem(*things[5]);
    game.Frame(4.9);
    EXPECT_TRUE(player->IsRelatesToPlayer(*things[5]));
    game.Frame(0.1);
    EXPECT_FALSE(player->IsRelatesToPlayer(*things[5]));
    player->OwnItem(*things[5]);
    EXPECT_TRUE(player->IsOwner(*things[5]));
}

TEST_F(Players, KeepTheirHealthAndAreSafeInAPause)
{
    health.Damage(30, {});
    storage.Save();
    EXPECT_EQ(storage.GetData()->health, 70);
    storage.GetData()->health = 0;
    storage.Update();
    EXPECT_EQ(health.health(), 1);
    events.FireHealthPurchased(40);
    EXPECT_EQ(health.health(), 41);
    playerMachine.Pause(PlayerPauseType::Shop);
    health.Damage(30, {});
    EXPECT_EQ(health.health(), 41);
    EXPECT_TRUE(player->IsPaused());
}
