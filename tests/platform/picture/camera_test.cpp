/*
 * Checks how cameras turn places in the world into pixels and back, and which virtual camera a
 * brain shows. The first two tests go both ways, by WorldToScreen and ViewportRay, and compare the
 * result with the frustum's planes. The others switch and move virtual cameras and read the place
 * that comes out.
 */
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

TEST(Cameras, MapBetweenWorldAndScreen)
{
    Game game;
    Camera& camera = game.world().Create("camera").Add<Camera>();
    camera.fieldOfView = 90;
    // With an aspect of 1 and 90 degrees the view is as wide to each side as it is deep, so 10
    // units ahead it ends 10 units to the left.
    camera.SetAspect(1);
    camera.object().SetPose({0, 1, 0}, FromEuler({0, 90, 0}));
    const Vector3 middle = camera.WorldToScreen({10, 1, 0});
    EXPECT_LT(Distance(middle, {640, 360, 10}), 0.01f);
    // Looking along +x, what lies at -z is on the right, and a rising point is higher.
    EXPECT_GT(camera.WorldToScreen({10, 1, -2}).x, 640);
    EXPECT_GT(camera.WorldToScreen({10, 3, 0}).y, 360);
    EXPECT_LT(camera.WorldToScreen({-10, 1, 0}).z, 0);
    EXPECT_EQ(camera.ViewportRay({0.5f, 0.5f}).direction, Vector3::Right);
    const Vector3 corner = camera.WorldToScreen(camera.object().position() + camera.ViewportRay({1, 1}).direction * 7);
    EXPECT_LT(Distance(Vector2{corner.x, corner.y}, {1280, 720}), 0.1f);
    int outside = 0;
    for (const Plane& plane : camera.FrustumPlanes())
    {
        EXPECT_GT(plane.DistanceTo({10, 1, 0}), 0);
        // At a depth of 10, z = 12 is 2 units beyond the left edge and inside the other planes, so
        // the sum must be 1.
        outside += plane.DistanceTo({10, 1, 12}) < 0;
    }
    EXPECT_EQ(outside, 1);
    EXPECT_LT(camera.FrustumPlanes()[0].DistanceTo({10, 1, 12}), 0) << "the left side";
}

TEST(Cameras, AParallelViewMapsWithoutDepth)
{
    Game game;
    CameraTexture map;
    map.width = 200;
    map.height = 100;
    Camera& camera = game.world().Create("camera").Add<Camera>();
    camera.texture = &map;
    camera.parallelHeight = 10;
    camera.object().SetPose({100, 50, 0}, FromEuler({90, 0, 0}));
    for (const float height : {0.0f, 40.0f})
    {
        const Vector3 seen = camera.WorldToScreen({110, height, 5});
        // The 100 rows span twice the parallelHeight, so a unit is 5 pixels: 10 units to the right
        // give 100 + 50, 5 units up give 50 + 25. Height changes nothing but the depth.
        EXPECT_LT(Distance(seen, {150, 75, 50 - height}), 0.01f);
        const Camera::Line line = camera.ViewportRay({0.75f, 0.75f});
        EXPECT_LT(Distance(line.origin + line.direction * (50 - height), {110, height, 5}), 0.01f);
        // The view is 40 units wide and 20 high, so it ends at x = 120 and at z = 10.
        for (const Plane& plane : camera.FrustumPlanes())
            EXPECT_GT(plane.DistanceTo({119, height, 9}), 0);
    }
    EXPECT_LT(camera.FrustumPlanes()[1].DistanceTo({121, 0, 0}), 0) << "the right side";
    EXPECT_FALSE(game.screen().mainCamera());
}

TEST(Cameras, TheHighestPriorityShowsAndTheLatestOfEquals)
{
    Game game;
    Object& rig = game.world().Create("rig");
    CameraBrain& brain = rig.Add<CameraBrain>();
    Object& eye = rig.AddChild("eye");
    Camera& camera = eye.Add<Camera>();
    Object& player = game.world().Create("player");
    VirtualCamera& walking = game.world().Create("walking").Add<VirtualCamera>();
    OrbitCamera& orbit = game.world().Create("orbit").Add<OrbitCamera>();
    EXPECT_TRUE(brain.Shows(orbit)) << "asked before the first update";
    // Being switched on again makes this one the latest among equal priorities.
    walking.object().SetActive(false);
    walking.object().SetActive(true);
    EXPECT_TRUE(brain.Shows(walking));
    orbit.priority = 20;
    orbit.follow = player;
    orbit.fieldOfView = 40;
    orbit.pitch = 0;
    orbit.yaw = 90;
    player.SetPosition({5, 0, 0});
    brain.ManualUpdate();
    // Yaw 90 looks along +x, so the camera stands 4 units before the player, at 5 - 4 = 1.
    EXPECT_EQ(eye.position(), Vector3(1, 0, 0));
    EXPECT_EQ(camera.fieldOfView, 40);
    // A shake of the real camera stays visible.
    eye.SetLocalPosition({0, 1, 0});
    brain.ManualUpdate();
    EXPECT_EQ(eye.position(), Vector3(1, 1, 0));
    // A set shot wins over the higher priority of the orbit until its object is destroyed.
    brain.SetShot(walking);
    EXPECT_TRUE(brain.Shows(walking));
    walking.object().Destroy();
    EXPECT_TRUE(brain.Shows(orbit));
}

TEST(Cameras, ComeBeforeWallsAtTheirHeight)
{
    Game game;
    Object& body = game.world().Create("body");
    Object& wall = game.world().Create("wall");
    wall.SetPosition({0, 2, 2});
    wall.Add<BoxCollider>().size = {10, 8, 0.2f};
    VirtualCamera& camera = game.world().Create("camera").Add<VirtualCamera>();
    camera.follow = camera.lookAt = body;
    camera.object().SetLocalPosition({0, 2, 4});
    EXPECT_EQ(camera.viewPosition(), Vector3(0, 2, 4));
    camera.solidLayers = {"Default"};
    camera.SetEnabled(false);
    camera.SetEnabled(true);
    const Vector3 place = camera.viewPosition();
    EXPECT_NEAR(place.y, 2, 0.01f);
    // The wall's face towards the body is at 2 - 0.1 = 1.9, so the camera has to stop 0.2 to 0.4
    // short of it.
    EXPECT_GT(place.z, 1.5f);
    EXPECT_LT(place.z, 1.7f);
    EXPECT_GT(Dot(camera.viewRotation(place) * Vector3::Forward, body.position() - place), 0);
}

} // namespace
