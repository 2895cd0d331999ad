/*
 * Checks that a vehicle left in a garage is stored under the garage's id and shown there again.
 * One test uses two games on one data folder: the first drives a car onto the garage point and
 * saves, the second must show it in the workshop. The others build two garages by hand and call
 * the handler directly, once as after a load, when the vehicle stands at once, and once as after a
 * save, when it follows later.
 */
#include "core/saving/save_machine.h"
#include "core/start/bootstrapper.h"
#include "flow/garage_handler.h"
#include "flow/records.h"
#include "platform/interface/interface.h"
#include "tests/flow/game_play.h"
#include "tests/tap.h"
#include "tests/temporary_folder.h"
#include "tests/world/groups/spawner_services.h"

#include <algorithm>

using namespace game;

namespace
{

/// Two garages 20 m from the player, who has begun his game there.
struct Garages : GamePlay
{
    VehiclesCatalog& catalog = game.assets().Get<VehiclesCatalog>("VehiclesCatalog");
    UnitManager<CarUnit>& pool = root->spawnManager().Car;
    Storage<GarageData>& storage = services.saveMachine().garageStorage();
    SpawnerServices shared = ServicesForSpawners(*root);
    Object& container = game.world().Create("Garages");
    // Members are built in the order of declaration, and Garage() uses container and catalog, so
    // both must stay above this line.
    Handle<GarageSpawnGroup> workshop = Garage("Workshop", "WorkshopGarage", 20);
    Handle<GarageSpawnGroup> carPark = Garage("CarPark", "CarParkGarage", -20);
    StaticSpawners::Vehicles spawner{
        pool, {container, &game.assets().Get<StaticSpawnerSettings>("ParkedVehiclesSpawner")}, catalog, shared};
    GarageHandler garages{*root, spawner, game.assets().Get<GarageManagerData>("GarageManagerData"), storage};

    // Runs after each test body while the game still exists, so a failure in the log fails the
    // test even if its own checks pass.
    ~Garages() override { EXPECT_EQ(game.log().failures(), 0); }
    Handle<GarageSpawnGroup> Garage(const char* name, const char* id, float x)
    {
        Object& object = container.AddChild(name);
        object.SetPosition({x, 0.7f, 0});
        object.AddChild("Place").Add<UnitData>().settings = catalog.All().front();
        GarageSpawnGroup& group = object.Add<GarageSpawnGroup>();
        group.garageId = &game.assets().Get<WorldId>(id);
        group.settings = &game.assets().Get<SpawnGroupSettings>("GarageCar");
        return group;
    }
    CarUnit* shown() const
    {
        const auto found = std::ranges::find_if(pool.All(), &CarUnit::isSpawned);
        return found == pool.All().end() ? nullptr : found->get();
    }
};

/// Somebody who drives onto a garage's plate.
struct Visit : GamePlay
{
    explicit Visit(const std::filesystem::path& data) : GamePlay(false, data)
    {
        game.world().Instantiate(*game.assets().FindTemplate("GaragePoint"), {0, 0.1f, 30}, {});
        Object& car = game.world().Instantiate(*game.assets().FindTemplate("SportsCar"), {0, 0.8f, 10}, {});
        game.Frames(10, Frame);
        root->playerMachine().TryEnterVehicle(car.Find<IEnterableVehicle>());
        game.Frames(3, Frame);
        // He entered the car at z 10; now it is put where the garage point stands, at z 30, with
        // him inside.
        car.SetPosition({0, 0.8f, 30});
        game.Frames(10, Frame);
        root->Save(game.assets().Get<WorldId>("GaragePlace").id);
    }
    void TestBody() override {}
};

} // namespace

TEST(Garage, KeepsTheCarThatWasDrivenIntoItForTheNextGame)
{
    const TemporaryFolder data;
    // The temporary dies at the end of this statement, so the first game is gone before the second
    // one opens the same folder.
    Visit(data.path());
    Game game({.assets = ASSETS_FOLDER, .data = data.path(), .seed = 1});
    Bootstrapper::BeforeSceneLoadedExecute(game);
    for (int i = 0; i < 3000 && !game.interface().FindTouchable("Joystick"); ++i)
    {
        Tap(game, "PlayButton");
        game.Frame(0.02);
    }
    ASSERT_TRUE(GamePlayHandler::Instance);
    const Vector3 place = game.world().FindObject("Population/GarageVehicles/Workshop/Place")->position();
    const auto& cars = GamePlayHandler::Instance->spawnManager().Car.All();
    const auto kept = std::ranges::find_if(
        cars, [&](const auto& car) { return car->isSpawned() && Distance(car->position(), place) < 1; });
    ASSERT_NE(kept, cars.end());
    EXPECT_EQ((*kept)->Template()->assetName(), "SportsCarUnit");
}

TEST_F(Garages, ShowTheirVehicleAtOnceAfterALoad)
{
    UnitSettings& van = *catalog.GetByName("DeliveryVanUnit");
    // 52 is the car park and 51 the workshop. No vehicle has the id 999 and no garage here the id
    // 99, so just this first entry may show a car.
    storage.GetData()->SetGarageVehicle(52, van.id);
    storage.GetData()->SetGarageVehicle(51, 999);
    storage.GetData()->SetGarageVehicle(99, van.id);
    garages.OnUpdateAfterLoading(*storage.GetData());
    ASSERT_TRUE(shown());
    EXPECT_EQ(shown()->Template(), &van);
    EXPECT_LT(Distance(shown()->position(), {-20, 0.7f, 0}), 0.1f);
    EXPECT_EQ(std::ranges::count_if(pool.All(), &CarUnit::isSpawned), 1) << "the other two entries mean nothing";
}

TEST_F(Garages, FollowTheLastOfSeveralSavesAfterAWhile)
{
    const auto save = [&](const char* vehicle) {
        storage.GetData()->SetGarageVehicle(51, catalog.GetByName(vehicle)->id);
        garages.OnSaved(*storage.GetData());
    };
    const auto variants = [&] { return workshop->GetSettings()->variants->size(); };
    save("TaxiUnit");
    game.Frames(600, Frame);
    save("SportsCarUnit");
    // The second save starts the wait again: 600 + 2340 = 2940 frames after the first there is
    // still no vehicle, yet 2460 frames after the second it is there.
    game.Frames(39 * 60, Frame);
    EXPECT_EQ(variants(), 0u);
    game.Frames(2 * 60, Frame);
    ASSERT_EQ(variants(), 1u);
    EXPECT_EQ(workshop->GetSettings()->variants->front(), catalog.GetByName("SportsCarUnit"));
    // Nothing was saved for the car park, so it may not spawn a vehicle.
    EXPECT_EQ(carPark->GetSettings()->maxCount, 0);
}
