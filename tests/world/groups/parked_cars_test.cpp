#include "flow/damage/damage_handler.h"
#include "tests/flow/game_play.h"
#include "world/groups/parked_cars.h"
#include "world/units/spawn_manager.h"

using namespace game;

namespace
{

struct ParkedCarsTest : GamePlay
{
    UnitManager<CarUnit>& cars = root->spawnManager().Car;

    ParkedCarsTest()
    {
        Object& ground = game.world().Create("Street");
        ground.SetPosition({0, -0.9f, 0});
        ground.Add<BoxCollider>().size = {800, 2, 800};
    }
    ~ParkedCarsTest() override { EXPECT_EQ(game.log().failures(), 0); }

    Object& Park(const char* model, Vector3 position = Place)
    {
        return game.world().Instantiate(*game.assets().FindTemplate(model), position, FromEuler({0, 90, 0}));
    }
    void Go(float x)
    {
        root->playerHandler().PlayerTeleport({x, 1.2f, 0}, FromEuler({0, 90, 0}));
        game.Frames(60, Frame);
    }
    /// Null while there are only models.
    CarUnit* FindCar() const
    {
        const auto car = std::ranges::find_if(cars.All(), &CarUnit::isSpawned);
        return car == cars.All().end() ? nullptr : car->get();
    }

    static constexpr Vector3 Place{0, 0.1f, 20};
};

} // namespace

TEST_F(ParkedCarsTest, LookAliveAsTheyDidBefore)
{
    for (const char* const name :
         {"CarRed", "CarBlack", "CarBlue", "CarCream", "CarGreen", "CarSilver", "CarYellow", "Van", "Ambulance"})
    {
        SCOPED_TRACE(name);
        Go(100);
        Object& model = Park(name);
        game.Frames(60, Frame);
        EXPECT_TRUE(model.active());
        EXPECT_FALSE(FindCar());

        Go(0);
        const CarUnit* const car = FindCar();
        ASSERT_TRUE(car);
        EXPECT_FALSE(model.active());
        const Handle<MeshRenderer> body = car->transform()->FindChild("Shell")->Find<MeshRenderer>();
        EXPECT_EQ(body->mesh, model.Find<MeshRenderer>()->mesh);
        EXPECT_EQ(body->material, model.Find<MeshRenderer>()->material);
        EXPECT_LT(Distance(body->object().position(), model.position()), 0.03f);
        EXPECT_LT(Angle(body->object().rotation(), model.rotation()), 1);

        Go(100);
        EXPECT_TRUE(model.active());
        EXPECT_FALSE(FindCar());
        model.Destroy();
    }
}

TEST_F(ParkedCarsTest, LeaveTheirPlaceEmptyUntilNobodyRemembersThem)
{
    Object* model = &Park("CarRed");
    Go(0);
    CarUnit* const car = FindCar();
    ASSERT_TRUE(car);
    car->transform()->SetPosition({100, 0.7f, 20});
    // The piece of the city goes and comes back while he drives.
    model->Destroy();
    Go(100);
    model = &Park("CarRed");
    EXPECT_FALSE(model->active());
    Go(0);
    EXPECT_FALSE(model->active());
    EXPECT_EQ(FindCar(), car);

    Go(-100);
    EXPECT_TRUE(car->isSpawned());
    Go(-350);
    EXPECT_FALSE(car->isSpawned());
    EXPECT_TRUE(model->active());
}

TEST_F(ParkedCarsTest, WaitUntilTheirPlaceIsFree)
{
    const Object& model = Park("CarRed");
    Go(0);
    // Somebody else has taken the car away, and another one stands there.
    cars.Release(*FindCar());
    CarUnit& other = cars.Pool(game.assets().Get<UnitSettings>("TaxiUnit"), Place + Vector3{1, 0.6f, 0}, {});
    Go(350);
    EXPECT_FALSE(model.active());
    cars.Release(other);
    game.Frames(60, Frame);
    EXPECT_TRUE(model.active());
}

TEST_F(ParkedCarsTest, AreHurtFromAfar)
{
    Go(120);
    const Object& model = Park("CarRed");
    Object& shot = Park("Van", {0, 0.1f, -20});
    root->damageHandler().TryDamageByWeapon(*shot.Find<Collider>(), 30, 1, {-1, 0, 0}, shot.position(),
                                            EffectName::None);
    const CarUnit* const van = FindCar();
    ASSERT_TRUE(van);
    EXPECT_EQ(van->damage()->GetHealth(), van->damage()->GetMaxHealth() - 30);
    EXPECT_FALSE(shot.active());

    root->damageHandler().TryDamageByExplosion(Place, {}, ExplosionType::Rocket);
    game.Frames(60, Frame);
    EXPECT_FALSE(model.active());
    const auto& wreck = *cars.All().back();
    EXPECT_EQ(wreck.Template()->assetName(), "SedanRedUnit");
    EXPECT_TRUE(wreck.IsDead());
    EXPECT_EQ(std::ranges::count_if(cars.All(), &CarUnit::isSpawned), 2);
}

TEST_F(ParkedCarsTest, GoWithTheirPieceOfTheCity)
{
    Object& model = Park("CarRed");
    Go(0);
    EXPECT_TRUE(FindCar());
    model.Destroy();
    EXPECT_FALSE(FindCar());
}
