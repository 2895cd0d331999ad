/*
 * Pins down the conventions of the maths functions by worked values: handedness, order of turns,
 * tolerances, rounding and clip space. Rotations are mostly compared by where they send the axes,
 * through one shared helper; the tests share no state.
 */
#include "platform/base/math.h"

#include <gtest/gtest.h>

#include <limits>

using namespace platform;

namespace
{

/// Three axes at once, so that a wrong roll shows too.
void ExpectSameTurn(Quaternion a, Quaternion b, float tolerance = 1e-5f)
{
    // A quaternion and its negative are the same turn, so comparing components would reject equal
    // rotations.
    for (const Vector3 axis : {Vector3::Right, Vector3::Up, Vector3::Forward})
        EXPECT_LT(Distance(a * axis, b * axis), tolerance);
}

TEST(Maths, SpaceIsLeftHanded)
{
    EXPECT_EQ(FromEuler({0, 90, 0}) * Vector3::Forward, Vector3::Right);
    // A positive pitch looks down, not up.
    EXPECT_EQ(FromEuler({90, 0, 0}) * Vector3::Forward, -Vector3::Up);
    EXPECT_EQ(FromEuler({0, 0, 90}) * Vector3::Right, Vector3::Up);
    EXPECT_EQ(Cross(Vector3::Right, Vector3::Up), Vector3::Forward);
    EXPECT_NEAR(SignedAngle(Vector3::Forward, Vector3::Right, Vector3::Up), 90, 1e-4f);
    EXPECT_NEAR(SignedAngle(Vector3::Right, Vector3::Forward, Vector3::Up), -90, 1e-4f);
}

TEST(Maths, EulerAnglesTurnAboutZThenXThenY)
{
    const Quaternion pitch = AngleAxis(30, Vector3::Right);
    const Quaternion yaw = AngleAxis(50, Vector3::Up);
    const Quaternion roll = AngleAxis(70, Vector3::Forward);
    // The product works from right to left: roll first, then pitch, then yaw.
    ExpectSameTurn(FromEuler({30, 50, 70}), yaw * pitch * roll);

    // Also at and next to the poles, where yaw and roll become one.
    for (const float x : {-90.0f, -89.99f, -89.8f, -45.0f, -1e-6f, 0.0f, 20.0f, 89.8f, 90.0f, 135.0f})
    {
        // Eight yaws by eight rolls for each of the ten pitches, 640 turns in all.
        for (float y = 0; y < 360; y += 45)
        {
            for (float z = 0; z < 360; z += 45)
            {
                const Vector3 angles = ToEuler(FromEuler({x, y, z}));
                // 360 itself is not allowed. The pitch of -1e-6 tests this: adding 360 to it gives
                // exactly 360 in single precision.
                for (const float angle : {angles.x, angles.y, angles.z})
                    EXPECT_TRUE(angle >= 0 && angle < 360) << angle;
                // The turns are compared, not the angles, since different angles can mean one
                // turn: {135, 0, 0} equals {45, 180, 180}.
                ExpectSameTurn(FromEuler(angles), FromEuler({x, y, z}), 0.001f);
            }
        }
    }
    EXPECT_NEAR(ToEuler(FromEuler({89.8f, 30, 0})).x, 89.8f, 0.001f);
    EXPECT_NEAR(ToEuler(FromEuler({-10, 0, 0})).x, 350, 0.001f);
}

TEST(Maths, RotationsOfAnyLengthAreNormalisedOnUse)
{
    // A quaternion of all zeros has no direction to normalise and counts as no turn at all.
    const Quaternion none{0, 0, 0, 0};
    const Quaternion turn = FromEuler({10, 20, 30});
    const Quaternion longer{turn.x * 3, turn.y * 3, turn.z * 3, turn.w * 3};
    ExpectSameTurn(none, Quaternion());
    ExpectSameTurn(none * turn, turn);
    ExpectSameTurn(turn * none, turn);
    ExpectSameTurn(Inverse(none), Quaternion());
    ExpectSameTurn(longer, turn);
    ExpectSameTurn(Inverse(longer) * turn, Quaternion());
    ExpectSameTurn(Slerp(none, longer, 1), turn);
    ExpectSameTurn(Lerp(none, longer, 0.5f), Slerp(Quaternion(), turn, 0.5f), 1e-4f);
    EXPECT_NEAR(Angle(longer, turn), 0, 0.1f);
}

TEST(Maths, RotationsLookAndLead)
{
    for (const Vector3 direction : {Vector3{1, 2, 3}, Vector3{-4, 0.1f, -1}, Vector3{0, 0, -1}, Vector3{-1, 0, 0},
                                    Vector3{0, -2, 0}, Vector3{0, 1, 0}, Vector3{0.1f, -3, 0}})
    {
        const Vector3 unit = Normalized(direction);
        const Quaternion look = LookRotation(direction);
        EXPECT_LT(Distance(look * Vector3::Forward, unit), 1e-5f);
        // The right axis stays level and the up axis never points down, so looking adds no roll,
        // even for directions straight up or down.
        EXPECT_NEAR((look * Vector3::Right).y, 0, 1e-5f);
        EXPECT_GE((look * Vector3::Up).y, -1e-5f);
        // The start is five units long on purpose: only directions may matter.
        EXPECT_LT(Distance(FromToRotation({0, 0, 5}, direction) * Vector3::Forward, unit), 1e-5f);
    }
    EXPECT_EQ(LookRotation(Vector3::Zero), Quaternion());
    EXPECT_EQ(LookRotation(Vector3::Forward, Vector3::Right) * Vector3::Up, Vector3::Right);
    // Nearly half a turn: no axis across is well known.
    for (const float angle : {179.5f, 179.9f, 179.99f, 180.0f})
    {
        const Vector3 to = FromEuler({0, angle, 0}) * Vector3::Forward;
        EXPECT_LT(Distance(FromToRotation(Vector3::Forward, to) * Vector3::Forward, to), 0.002f) << angle;
    }
}

TEST(Maths, BlendsStayBetweenTheirEnds)
{
    const Quaternion from = FromEuler({0, 350, 0});
    const Quaternion to = FromEuler({0, 30, 0});
    // From 350 to 30 the short way is 40 degrees through zero, so a quarter of it is 10 degrees
    // and ends at no turn. RotateTowards by 10 degrees gets to the same place.
    ExpectSameTurn(Slerp(from, to, 0.25f), Quaternion());
    // Shares beyond 0 and 1 are cut, so the blend stops at its ends.
    ExpectSameTurn(Slerp(from, to, 2), to);
    ExpectSameTurn(Slerp(from, to, -1), from);
    ExpectSameTurn(RotateTowards(from, to, 10), Quaternion());
    ExpectSameTurn(RotateTowards(from, to, 90), to);
    EXPECT_EQ(Lerp(2.0f, 4.0f, 1.5f), 4);
    EXPECT_EQ(LerpUnclamped(2.0f, 4.0f, 1.5f), 5);
    EXPECT_EQ(Lerp(Vector3::Zero, Vector3::One, -1), Vector3::Zero);
    // Half of the 40 degrees is added to 350, and the result is not wrapped back to 10.
    EXPECT_NEAR(LerpAngle(350, 30, 0.5f), 370, 1e-3f);
    // A direction keeps its length on the way, even to the opposite one.
    EXPECT_EQ(Slerp(Vector3::Forward * 2, Vector3::Right * 2, 0.5f), Vector3(1, 0, 1) * std::sqrt(2.0f));
    // Opposite directions leave the axis open, so only the length is checked.
    EXPECT_NEAR(Length(Slerp(Vector3::Up, -Vector3::Up, 0.5f)), 1, 1e-5f);
    // Zero has no direction to turn from; the length alone is blended, giving half of up.
    EXPECT_EQ(Slerp(Vector3::Zero, Vector3::Up, 0.5f), Vector3::Up * 0.5f);
}

TEST(Maths, SmallVectorsCountAsZero)
{
    // The limit lies at a length of 1e-5: up to it the result is zero, just above it a full unit
    // vector.
    EXPECT_EQ(Length(Normalized(Vector3{1e-5f, 0, 0})), 0);
    EXPECT_NEAR(Length(Normalized(Vector3{1.1e-5f, 0, 0})), 1, 1e-5f);
    // Equality has a tolerance too: a difference of 0.000005 passes, one of 0.00002 does not.
    EXPECT_EQ(Vector3(1, 2, 3), Vector3(1, 2, 3.000005f));
    EXPECT_NE(Vector3(1, 2, 3), Vector3(1, 2, 3.00002f));
    EXPECT_EQ(Angle(Vector3{1e-8f, 0, 0}, Vector3{0, 1e-8f, 0}), 0);
    // Angle goes much lower than Normalized: vectors of 1e-7 still enclose 90 degrees.
    EXPECT_NEAR(Angle(Vector3{1e-7f, 0, 0}, Vector3{0, 1e-7f, 0}), 90, 1e-4f);
    EXPECT_EQ(ProjectOnPlane({1, 2, 3}, Vector3::Zero), Vector3(1, 2, 3));
    EXPECT_EQ(ProjectOnPlane({1, 2, 3}, {0, 4, 0}), Vector3(1, 0, 3));
}

TEST(Maths, SmoothDampingFollowsASpringWithoutOvershoot)
{
    // The same way in many short frames and in one long one.
    float value = 0;
    float velocity = 0;
    for (int i = 0; i < 10; ++i)
    {
        // The velocity is updated in place and must be handed back on each call. Ten steps of 0.02
        // s add up to the single one of 0.2 s below.
        const float next = SmoothDamp(value, 10, velocity, 0.3f, 0.02f);
        EXPECT_TRUE(next > value && next < 10);
        value = next;
    }
    float once = 0;
    EXPECT_NEAR(SmoothDamp(0.0f, 10, once, 0.3f, 0.2f), value, 1e-3f);
    EXPECT_NEAR(once, velocity, 1e-2f);

    const float before = velocity;
    // A step of no length may change neither the value nor the velocity.
    EXPECT_EQ(SmoothDamp(value, 10, velocity, 0.3f, 0), value);
    EXPECT_EQ(velocity, before);

    for (const float side : {-1.0f, 1.0f})
    {
        // At 1000 a second, 0.02 s would carry the value 20 units, far past a target one unit
        // away. It must land on the target exactly and lose its velocity.
        velocity = side * 1000;
        EXPECT_EQ(SmoothDamp(0.0f, side, velocity, 0.3f, 0.02f), side);
        EXPECT_EQ(velocity, 0);
    }

    velocity = 0;
    value = 0;
    for (int i = 0; i < 100; ++i)
    {
        const float next = SmoothDamp(value, 1000, velocity, 0.1f, 0.02f, 5);
        // A top speed of 5 allows 0.1 per step, thus at most 10 in the 100 steps. Ending above 8
        // shows that the limit is also nearly used.
        EXPECT_LE(next - value, 5 * 0.02f + 1e-5f);
        value = next;
    }
    EXPECT_GT(value, 8);

    velocity = 0;
    // The way to 10 leads up through 360, so the value must grow.
    EXPECT_GT(SmoothDampAngle(350, 10, velocity, 0.3f, 0.02f), 350);

    Vector2 speed;
    const Vector2 moved = SmoothDamp(Vector2::Zero, {3, 4}, speed, 0.3f, 0.02f);
    // Both parts keep the ratio of the target {3, 4}, so the path is straight.
    EXPECT_NEAR(moved.y / moved.x, 4.0f / 3, 1e-4f);
}

TEST(Maths, NumbersAreCutRoundedAndCompared)
{
    constexpr int Lowest = std::numeric_limits<int>::min();
    constexpr int Highest = std::numeric_limits<int>::max();
    // Halves go to the even neighbour: 0.5 to 0, but 1.5 and 2.5 both to 2.
    EXPECT_EQ(RoundToInt(0.5f), 0);
    EXPECT_EQ(RoundToInt(1.5f), 2);
    EXPECT_EQ(RoundToInt(2.5f), 2);
    EXPECT_EQ(RoundToInt(-2.5f), -2);
    EXPECT_EQ(ToInt(2.9f), 2);
    EXPECT_EQ(ToInt(-2.9f), -2);
    // Values out of range stop at the nearest int, and NaN becomes 0; a plain cast would be
    // undefined for these.
    EXPECT_EQ(ToInt(3e9f), Highest);
    EXPECT_EQ(ToInt(-INFINITY), Lowest);
    EXPECT_EQ(ToInt(NAN), 0);
    // The tolerance grows with the numbers: half a unit is nothing at a million, while 0.00001
    // counts at one.
    EXPECT_TRUE(Approximately(1000000, 1000000.5f));
    EXPECT_FALSE(Approximately(1, 1.00001f));
    EXPECT_TRUE(Approximately(0, std::numeric_limits<float>::denorm_min() * 7));
    EXPECT_FALSE(Approximately(0, 1e-30f));
    EXPECT_EQ(DeltaAngle(350, 10), 20);
    EXPECT_EQ(DeltaAngle(10, 350), -20);
    EXPECT_EQ(Repeat(-90, 360), 270);
}

TEST(Maths, MatricesPlaceAndProject)
{
    const Matrix4 place = Matrix4::Trs({10, 20, 30}, FromEuler({0, 90, 0}), {1, 2, 3});
    // Scaling gives (1, 2, 3), the quarter turn (3, 2, -1), and the offset then (13, 22, 29).
    EXPECT_EQ(TransformPoint(place, {1, 1, 1}), Vector3(13, 22, 29));
    EXPECT_EQ(TransformVector(place, Vector3::Forward), Vector3(3, 0, 0));
    EXPECT_LT(Distance(TransformPoint(InverseAffine(place), {13, 22, 29}), Vector3::One), 1e-4f);
    const Bounds bounds = Transform(place, {Vector3::Zero, Vector3::One});
    // The turn swaps the scaled extents 1 and 3 of x and z.
    EXPECT_LT(Distance(bounds.extents, {3, 2, 1}), 1e-4f);

    // The corners of the view lie at the corners of the clip space.
    const auto project = [](const Matrix4& matrix, Vector3 point) {
        const Vector4 clip = matrix * Vector4{point.x, point.y, point.z, 1};
        return Vector3{clip.x, clip.y, clip.z} / clip.w;
    };
    const Matrix4 perspective = Matrix4::Perspective(90, 2, 1, 9);
    // At 90 degrees the half height equals the distance, and the aspect of 2 doubles the width: 2
    // by 1 at the near plane, 18 by 9 at the far one. Depth runs from -1 to 1.
    EXPECT_LT(Distance(project(perspective, {2, 1, 1}), {1, 1, -1}), 1e-5f);
    EXPECT_LT(Distance(project(perspective, {-18, -9, 9}), {-1, -1, 1}), 1e-5f);
    const Matrix4 flat = Matrix4::Orthographic(4, 2, 1, 9);
    // The first two arguments are half sizes, so x = 4 and y = -2 lie on the edge.
    EXPECT_LT(Distance(project(flat, {4, -2, 1}), {1, -1, -1}), 1e-5f);
    EXPECT_LT(Distance(project(flat, {-4, 2, 9}), {-1, 1, 1}), 1e-5f);
}

} // namespace
