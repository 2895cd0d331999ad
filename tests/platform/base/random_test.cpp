/*
 * Checks a random source for the spread of its draws, its dependence on the seed, and the queue by
 * which tests dictate results. The first test counts many draws into equal boxes and compares them
 * with the expected shares.
 */
#include "platform/base/random.h"

#include <gtest/gtest.h>

#include <set>

using namespace platform;

namespace
{

TEST(Random, DrawsCoverTheirRangeEvenly)
{
    constexpr int Draws = 40000;
    // With a fixed seed the counts are the same in each run, so the tolerances cannot fail by bad
    // luck.
    Random random(7);
    std::array<int, 4> indices{};
    std::array<int, 4> ints{};
    std::array<int, 4> quarters{};
    int innerDisc = 0;
    int innerBall = 0;
    Vector3 ballSum;
    Vector3 directionSum;
    for (int i = 0; i < Draws; ++i)
    {
        ++indices.at(std::size_t(random.Index(4)));
        // Both ends can come up, so -1 to 2 gives four values, moved to the indices 0 to 3.
        ++ints.at(std::size_t(random.Int(-1, 2) + 1));
        const float number = random.Float(-2, 2);
        ASSERT_TRUE(number >= -2 && number <= 2);
        // The upper end may be drawn as well: 2 + 2 would be index 4, and min puts it into the
        // last box.
        ++quarters.at(std::size_t(std::min(number + 2, 3.0f)));
        const Vector2 disc = random.InDisc();
        const Vector3 ball = random.InBall();
        ASSERT_TRUE(Length(disc) <= 1 && Length(ball) <= 1);
        // Half the radius holds a quarter of the disc and an eighth of the ball.
        innerDisc += Length(disc) < 0.5f;
        innerBall += Length(ball) < 0.5f;
        ballSum += ball;
        directionSum += random.Rotation() * Vector3::Forward;
    }
    for (const auto& counts : {indices, ints, quarters})
    {
        for (const int count : counts)
            EXPECT_NEAR(count, Draws / 4, 500);
    }
    EXPECT_NEAR(innerDisc, Draws / 4, 500);
    EXPECT_NEAR(innerBall, Draws / 8, 400);
    EXPECT_LT(Length(ballSum / Draws), 0.02f);
    EXPECT_LT(Length(directionSum / Draws), 0.02f);
    EXPECT_EQ(random.Index(0), 0);
    EXPECT_EQ(random.Float(3, 3), 3);
    // The full range has more values than an int can count, so its width must not be computed as
    // int.
    const int any = random.Int(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
    EXPECT_NE(any, random.Int(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

TEST(Random, SeedsDecideTheDraws)
{
    std::set<std::string> ids;
    for (const std::uint64_t seed : {0, 1, 2})
    {
        EXPECT_EQ(Random(seed).Id(), Random(seed).Id());
        ids.insert(Random(seed).Id());
        ids.insert(Random().Id());
    }
    // Three seeded ids and three unseeded ones, all different; the set would swallow a duplicate.
    EXPECT_EQ(ids.size(), 6);
    EXPECT_EQ(ids.begin()->find_first_not_of("0123456789abcdef"), std::string::npos);
    EXPECT_EQ(ids.begin()->size(), 32);
}

TEST(Random, EveryCallTakesOneQueuedResult)
{
    Random random(1);
    random.Queue(12.5);
    random.Queue(3);
    random.Queue(-4);
    random.Queue(Vector2{0.5f, 0});
    random.Queue(Vector3{0, 0.5f, 0});
    random.Queue(Quaternion{0, 1, 0, 0});
    random.Queue(Random::Bytes16{0x0a, 0xff});
    random.Queue(1);
    // Queued results come back in the order they were queued, one per call.
    EXPECT_EQ(random.Float(10, 20), 12.5f);
    EXPECT_EQ(random.Index(8), 3);
    EXPECT_EQ(random.Int(-5, 5), -4);
    EXPECT_EQ(random.InDisc(), Vector2(0.5f, 0));
    EXPECT_EQ(random.InBall(), Vector3(0, 0.5f, 0));
    EXPECT_EQ(random.Rotation(), Quaternion(0, 1, 0, 0));
    // The bytes not given are zero, and each byte fills two digits.
    EXPECT_EQ(random.Id(), "0aff0000000000000000000000000000");
    // A number is next in the queue, but this call needs a vector.
    EXPECT_THROW(random.InBall(), std::bad_variant_access);
}

} // namespace
