#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/picture/render.h"
#include "world/streaming/culling_handler.h"
#include "world/streaming/mesh_combiner.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Culling : testing::Test
{
    Game game;
    AutoCullingSettings settings;
    CullingEntity& entity = game.world().Create("Thing").Add<CullingEntity>();

    Culling()
    {
        entity.settings = &settings;
        settings.distance = 50;
    }
};

} // namespace

TEST_F(Culling, MeasuresToTheMiddleOfTheCollidersHoweverTheThingIsTurned)
{
    settings.cullerType = CullerType::Colliders;
    entity.object().SetRotation(FromEuler({0, 180, 0}));
    BoxCollider& box = entity.object().Add<BoxCollider>();
    box.center = {0, 0, 30};
    entity.colliders = {box};
    CullingTarget target(entity);
    EXPECT_FALSE(box.enabled()) << "everything begins off";
    target.Optimize({0, 0, -70});
    EXPECT_TRUE(box.enabled());
    target.Optimize({0, 0, 40});
    EXPECT_FALSE(box.enabled());
}

TEST_F(Culling, SwitchesObjectsBackToWhatTheyWere)
{
    settings.cullerType = CullerType::Activation;
    CullingTarget shown(entity);
    EXPECT_FALSE(entity.object().active());
    shown.Optimize({0, 0, 10});
    EXPECT_TRUE(entity.object().active());

    CullingEntity& hidden = game.world().Create("Hidden").Add<CullingEntity>();
    hidden.settings = &settings;
    hidden.object().SetActive(false);
    CullingTarget target(hidden);
    target.Optimize({0, 0, 10});
    EXPECT_FALSE(hidden.object().active());
}

TEST_F(Culling, LooseThingsStandStillFarAway)
{
    settings.cullerType = CullerType::Rigidbodies;
    entity.object().Add<BoxCollider>();
    Body& body = entity.object().Add<Body>();
    entity.bodies = {body};
    CullingTarget target(entity);
    game.Frames(30, 0.02);
    EXPECT_EQ(entity.object().position().y, 0);
    target.Optimize({0, 0, 10});
    game.Frames(30, 0.02);
    EXPECT_LT(entity.object().position().y, -0.5f);
}

TEST_F(Culling, LightsFadeFromWhereTheyStandAndKeepToTheirPeriods)
{
    settings.cullerType = CullerType::Lights;
    settings.activeDayPeriods = {DayPeriod::Night};
    Light& light = entity.object().Add<Light>();
    light.intensity = 2;
    light.SetEnabled(false);
    entity.lights = {light};
    CullingTarget target(entity);
    target.ChangeDayPeriod(DayPeriod::Day);
    target.Optimize({});
    game.Frames(20, 0.05);
    EXPECT_FALSE(light.enabled());

    target.ChangeDayPeriod(DayPeriod::Night);
    target.Optimize({});
    game.Frames(5, 0.05);
    const float half = light.intensity;
    EXPECT_TRUE(light.enabled());
    EXPECT_NEAR(half, 1, 0.25f);
    target.Optimize({0, 0, 100});
    game.Frames(4, 0.05);
    EXPECT_LE(light.intensity, half);
    EXPECT_GT(light.intensity, 0.5f);
    game.Frames(10, 0.05);
    EXPECT_FALSE(light.enabled());
    target.Optimize({});
    game.Frames(20, 0.05);
    EXPECT_FLOAT_EQ(light.intensity, 2);
}

TEST(MeshCombiner, ShowsTheSameInOnePiece)
{
    Game game;
    Mesh box;
    box.parts = {{}};
    box.Build();
    Material red;
    Material blue;
    Object& target = game.world().Create("Target");
    target.SetPose({100, 0, 0}, FromEuler({0, 90, 0}));
    for (int i = 0; i < 4; ++i)
    {
        Object& part = target.AddChild("Part");
        part.SetLocalPosition({0, 0, float(i) * 10});
        MeshRenderer& renderer = part.Add<MeshRenderer>();
        renderer.mesh = &box;
        renderer.material = i == 3 ? &blue : &red;
    }
    game.world().Create("Combiner").Add<MeshCombiner>().targets = {target};
    game.Frame(0.02);
    std::vector<Bounds> shown;
    for (const Handle<MeshRenderer>& renderer : game.world().FindAll<MeshRenderer>())
    {
        if (renderer->enabled())
            shown.push_back(renderer->bounds());
    }
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_LT(Distance(shown[0].min(), {99.5f, -0.5f, -0.5f}), 0.001f);
    EXPECT_LT(Distance(shown[0].max(), {120.5f, 0.5f, 0.5f}), 0.001f);
    EXPECT_LT(Distance(shown[1].center, {130, 0, 0}), 0.001f);
}
