/*
 * Walks a character controller over boxes, steps, slopes and a ramp and checks where it ends up.
 * In each frame the walker component probes the ground, turns the wanted direction into a movement
 * and hands it to the controller, which resolves walls, steps and overlaps. Tests set the
 * direction through Walk and read the player's position, which is the middle of the capsule.
 */
#include "platform/game.h"
#include "platform/physics/character.h"
#include "platform/picture/mesh.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

constexpr float Frame = 1.0f / 60;

/// Walks at 3 m/s and falls while it finds no ground, as the player's mechanics do.
class Walker : public Component
{
public:
    static constexpr int Order = 10;
    Vector3 direction;
    void EachFrame() override
    {
        CharacterController& character = *object().Find<CharacterController>();
        // How far the probing sphere travels from the middle to just below the feet. With height
        // 2, radius 0.5 and skin 0.03 it is 1 - 0.5 + 0.06 = 0.56; one skin less would end right
        // at the gap the character keeps.
        const float reach = character.height() / 2 - character.radius() + 2 * character.skinWidth();
        const RayHit ground =
            game().physics().SphereCast(object().position(), character.radius(), {0, -1, 0}, reach, -1);
        const bool walkable = ground && Angle(ground.normal, Vector3::Up) <= character.slopeLimit();
        // Normalized again after the projection, so that the speed is 3 m/s along the slope and
        // not only its level part. On ground that is too steep the direction stays level.
        const Vector3 along = walkable ? Normalized(ProjectOnPlane(direction, ground.normal)) : direction;
        character.Move((along * 3 + Vector3{0, ground ? 0 : -5.0f, 0}) * game().clock().frameTime());
    }
};

class Characters : public testing::Test
{
public:
    Characters()
    {
        Box({0, -0.5f, 0}, {40, 1, 40});
        player.SetPosition({0, 1.5f, 0});
        character = &player.Add<CharacterController>();
        walker = &player.Add<Walker>();
    }
    Object& Box(Vector3 position, Vector3 size, Vector3 rotation = {})
    {
        Object& box = game.world().Create("box");
        box.SetPose(position, FromEuler(rotation));
        box.Add<BoxCollider>().size = size;
        return box;
    }
    // The direction stays set after the call, until the next Walk replaces it.
    void Walk(Vector3 direction, float seconds)
    {
        walker->direction = direction;
        game.Frames(RoundToInt(seconds / Frame), double(Frame));
    }

    Game game;
    Object& player = game.world().Create("player");
    CharacterController* character;
    Walker* walker;
};

TEST_F(Characters, StandOneSkinAboveTheGroundAndWalk)
{
    Walk({}, 1);
    EXPECT_NEAR(player.position().y, 1 + 0.03f, 0.004f);
    Walk(Vector3::Forward, 1);
    EXPECT_NEAR(player.position().z, 3, 0.02f);
    EXPECT_NEAR(character->velocity().z, 3, 0.01f);
    // With time stopped the movement and the frame time are both zero; the velocity must stay what
    // it was last.
    game.clock().SetTimeScale(0);
    Walk(Vector3::Forward, 0.5f);
    EXPECT_NEAR(character->velocity().z, 3, 0.01f);
    // Probes start beside every surface, never in it.
    EXPECT_TRUE(game.physics().SphereCast(player.position(), 0.5f, {0, -1, 0}, 0.56f, ~(1 << 1)));
}

TEST_F(Characters, SlideAlongWallsAndClimbStepsButNoHighOnes)
{
    Box({0, 2, 3}, {40, 4, 1});
    Walk(Normalized(Vector3{1, 0, 1}), 2);
    // The wall's face is at 3 - 0.5 = 2.5, and the capsule stays a radius and a skin, 0.53, away
    // from it. Along x nothing is lost: 6 m diagonally are 4.24 m sideways.
    EXPECT_NEAR(player.position().z, 2.5f - 0.53f, 0.01f);
    EXPECT_NEAR(player.position().x, 6 * std::sqrt(0.5f), 0.1f);

    Box({-3, 0.1f, 0}, {2, 0.2f, 4});
    Box({-5, 0.2f, 0}, {2, 0.4f, 4});
    // The first two boxes rise by 0.2 each. Between x = -6 and -8 there is bare ground again, so
    // this one stands 0.8 high before the player, who stops there at floor height.
    Box({-9, 0.4f, 0}, {2, 0.8f, 4});
    player.SetPosition({0, 1.1f, 0});
    Walk({-1, 0, 0}, 4);
    EXPECT_NEAR(player.position().x, -8 + 0.53f, 0.02f);
    EXPECT_NEAR(player.position().y, 1.03f, 0.04f);
}

TEST_F(Characters, WalkUpGentleSlopesOnly)
{
    for (const auto& [angle, climbs] : {std::pair(30.0f, true), std::pair(60.0f, false)})
    {
        Object& slope = Box({0, 0, 6}, {6, 0.2f, 10}, {-angle, 0, 0});
        player.SetPosition({0, 1.1f, 0});
        Walk(Vector3::Forward, 3);
        EXPECT_EQ(player.position().y > 2, climbs) << angle << " " << player.position().y;
        // Otherwise the gentle slope would still be there for the steep round.
        slope.Destroy();
    }
}

TEST_F(Characters, TeleportWithoutSweepAndLeaveOverlaps)
{
    Box({0, 2, 3}, {40, 4, 1});
    Walk({}, 0.2f);
    // Behind the wall, whose far face is at 3.5: a placement must not be swept against what lies
    // between.
    player.SetPosition({0, 1.1f, 8});
    Walk({}, 0.2f);
    EXPECT_NEAR(player.position().z, 8, 0.001f);
    Object& gate = Box({0, 1, 20}, {2, 2, 1});
    gate.Add<Body>().SetKinematic(true);
    // The gate's near face is now at 8.3, inside the player, who reaches to 8.5. He has to be
    // pushed out to 8.3 - 0.53 = 7.77.
    gate.SetPosition({0, 1, 8.8f});
    Walk({}, 0.2f);
    EXPECT_NEAR(player.position().z, 8.3f - 0.53f, 0.02f);
    // Shrinking keeps the middle where it is, so he hangs in the air and falls until it is at 0.5
    // + 0.03.
    character->SetHeight(1);
    Walk({}, 0.5f);
    EXPECT_NEAR(player.position().y, 0.53f, 0.01f);
}

TEST_F(Characters, AreHitByBodiesButDoNotPushThem)
{
    class Ear : public Component, public ContactListener
    {
    public:
        void OnContactBegin(const Contact& contact) override { last = contact; }
        Contact last;
    };
    Walk({}, 0.2f);
    Ear& ear = player.Add<Ear>();
    Object& crate = Box({0, 1, 4}, {1, 1, 1});
    Body& body = crate.Add<Body>();
    body.SetMass(50);
    body.SetUsesGravity(false);
    body.SetVelocity({0, 0, -10});
    Walk({}, 0.5f);
    ASSERT_EQ(ear.last.otherBody, &body);
    EXPECT_NEAR(ear.last.relativeVelocity().z, -10, 0.01f);
    EXPECT_NEAR(player.position().z, 0, 0.1f);
    // The crate would have got to z = -1 in this time. Half its depth and the player's radius add
    // up to 1, so it was stopped at his surface.
    EXPECT_GT(crate.position().z, 0.9f);
}

TEST_F(Characters, NeverStickToASlopeFarFromTheOrigin)
{
    const Vector3 far{294.5f, 0.15f, 96.3f};
    Box(far + Vector3{0, -0.5f, 0}, {20, 1, 20});
    Mesh slope;
    slope.parts.push_back({.shape = Shape::Ramp, .size = {6, 3.2f, 5.32f}});
    slope.Build();
    Object& ramp = game.world().Create("ramp");
    ramp.SetPosition(far + Vector3{0, 1.6f, 2.66f});
    ramp.Add<MeshCollider>().mesh = &slope;
    ramp.SetActive(false);
    ramp.SetActive(true);
    int stuck = 0;
    for (int i = 0; i < 100; ++i)
    {
        // A hundred starts that differ by millimetres, with directions a little to either side,
        // because getting stuck depends on how the rounding falls at such coordinates.
        player.SetPosition(far + Vector3{float(i) * 0.0137f - 0.7f, 1.03f, float(i) * 0.0031f - 2});
        Walk(Normalized(Vector3{float(i % 7 - 3) * 0.01f, 0, 1}), 2.8f);
        stuck += player.position().y < 3.5f;
    }
    EXPECT_EQ(stuck, 0);
}

} // namespace
