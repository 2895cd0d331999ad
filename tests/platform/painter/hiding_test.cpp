/*
 * Checks what counts as hidden behind houses, and which part of the picture may still show sky or
 * a level plane. Stand starts afresh with Begin, turns the house into blocks and adds them at the
 * given places; the tests then ask about balls and areas. The camera keeps its level view, so
 * expected results follow from simple proportions.
 */
#include "platform/painter/hiding.h"

#include "platform/game.h"
#include "platform/picture/camera.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

/// Looks along +z from 2 m above the ground.
struct Hidden : testing::Test
{
    Game game;
    Camera& camera = game.world().Create("Eye").Add<Camera>();
    Hiding hiding;
    Mesh house;

    Hidden()
    {
        camera.object().SetPosition({0, 2, 0});
        // Raised by half its height, so it stands on the ground and its roof is at 8.
        house.parts = {{.size = {10, 8, 10}, .position = {0, 4, 0}}};
    }

    /// Houses 10 m wide and deep.
    void Stand(std::initializer_list<Vector3> places)
    {
        // Forgets the houses of an earlier call, so a test can stand them up anew after changing
        // the camera or the parts.
        hiding.Begin(camera);
        for (const Vector3 place : places)
        {
            // Three rows of a matrix without rotation; the fourth number in each is the shift.
            for (const Block& block : BlocksOf(house))
                hiding.Add(block, {{{1, 0, 0, place.x}, {0, 1, 0, place.y}, {0, 0, 1, place.z}}});
        }
    }
};

} // namespace

TEST_F(Hidden, AHouseHidesWhatStandsWhollyBehindIt)
{
    Stand({{0, 0, 20}});
    // The front is at z = 15, 5 to either side and 6 above the eye. At z = 40 its shadow reaches 5
    // * 40 / 15 = 13.3 sideways and up to 2 + 6 * 40 / 15 = 18. So a ball at x = 13 with radius 1
    // looks out, and one at height 16 with radius 3 reaches 19.
    const struct
    {
        const char* what;
        Vector3 center;
        float radius;
        bool isHidden;
    } cases[] = {
        {"behind", {0, 1, 40}, 1, true},
        {"far behind and larger than the house", {0, 4, 400}, 20, true},
        {"behind, but higher", {0, 20, 40}, 1, false},
        {"behind, its top above the roof", {0, 16, 40}, 3, false},
        {"beside", {20, 1, 40}, 1, false},
        {"looks out at the side", {13, 1, 40}, 1, false},
        {"in front", {0, 1, 10}, 1, false},
        {"leans against the front", {0, 1, 14.9f}, 0.5f, false},
        {"about the camera", {0, 2, 0}, 1, false},
    };
    for (const auto& one : cases)
        EXPECT_EQ(hiding.Hides(one.center, one.radius), one.isHidden) << one.what;
}

TEST_F(Hidden, OnAMapHousesHideNothing)
{
    // Gives the camera a parallel view. Hiding does not apply to it, and the areas must reach the
    // picture's far edges.
    camera.parallelHeight = 50;
    Stand({{0, 0, 20}});
    EXPECT_FALSE(hiding.Hides({0, 1, 40}, 1));
    EXPECT_EQ(hiding.SkyArea().right, Hiding::Width);
    EXPECT_EQ(hiding.LevelArea(0).top, Hiding::Height);
}

TEST_F(Hidden, ARowOfHousesHidesMoreThanEachOfThemAndGapsDoNot)
{
    // The houses touch at x = 0, right before the ball, so either one alone covers just half of
    // it.
    Stand({{-5, 0, 20}, {5, 0, 20}});
    EXPECT_TRUE(hiding.Hides({0, 1, 40}, 2));
    // Three pixels of a picture 720 high.
    Stand({{-5.06f, 0, 20}, {5.06f, 0, 20}});
    EXPECT_FALSE(hiding.Hides({0, 1, 40}, 2));
}

TEST_F(Hidden, WallsBesideTheCameraHideAndThoseAroundItDoNot)
{
    // One corner of the house lies behind the camera.
    Stand({{5.5f, 0, 4}});
    EXPECT_TRUE(hiding.Hides({30, 2, 20}, 1));
    EXPECT_FALSE(hiding.Hides({0, 2, 20}, 1));
    Stand({{0, 0, 0}});
    EXPECT_FALSE(hiding.Hides({0, 2, 20}, 1));
}

TEST_F(Hidden, OnlyThickBoxesHide)
{
    // Too thin, round, tapered and bevelled: none of them fills its box, or is deep enough, to be
    // a block.
    house.parts = {{.size = {10, 8, 0.5f}},
                   {.shape = Shape::Cylinder, .size = {10, 8, 10}},
                   {.size = {10, 8, 10}, .taper = 0.5f},
                   {.size = {10, 8, 10}, .bevel = 1}};
    EXPECT_TRUE(BlocksOf(house).empty());
}

TEST_F(Hidden, SkyAndSeaAreLookedForOnlyWhereTheyMayBeSeen)
{
    // The camera looks level, so the horizon is the middle row. Rows count from the bottom.
    constexpr int Horizon = Hiding::Height / 2;
    hiding.Begin(camera);
    EXPECT_EQ(hiding.SkyArea().bottom, 0);
    EXPECT_EQ(hiding.LevelArea(-1.5f).bottom, 0);
    EXPECT_LE(hiding.LevelArea(-1.5f).top, Horizon + 3);
    // Land all around, whose end 2 km off lies less than a row below the horizon.
    house.parts = {{.size = {4000, 5, 4000}, .position = {0, -2.5f, 0}}};
    Stand({{0, 0, 0}});
    const Hiding::Area strip = hiding.LevelArea(-1.5f);
    // The land's top is at 0 and hides the plane at -1.5 up to the land's far edge, which leaves a
    // thin strip at the horizon.
    EXPECT_GE(strip.bottom, Horizon - 3);
    EXPECT_GT(strip.top, strip.bottom);
    EXPECT_EQ(strip.right - strip.left, Hiding::Width);
    EXPECT_GE(hiding.SkyArea().bottom, Horizon - 3);
    EXPECT_EQ(hiding.SkyArea().top, Hiding::Height);
    // A wall on it, which leaves a gap at its left.
    house.parts.push_back({.size = {400, 40, 10}, .position = {195, 20, 20}});
    Stand({{0, 0, 0}});
    EXPECT_LT(hiding.SkyArea().right, Hiding::Width / 2);
    EXPECT_LT(hiding.LevelArea(-1.5f).right, Hiding::Width / 2);
    // Centred, the wall spans -200 to 200 and closes the gap. An area with nothing in it has 0 as
    // its right edge.
    house.parts.back().position.x = 0;
    Stand({{0, 0, 0}});
    EXPECT_EQ(hiding.SkyArea().right, 0);
    EXPECT_EQ(hiding.LevelArea(-1.5f).right, 0);
}
