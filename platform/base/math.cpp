/*
 * Does the arithmetic of numbers, vectors, rotations, boxes and matrices. The smoothing functions
 * keep no state of their own: the caller holds the velocity and passes it back each frame. Angles
 * are in degrees outside and become radians just for the trigonometry. Slerp falls back on Lerp
 * where the angle gets too small. Matrices store their columns one after another and multiply
 * column vectors, so the right-hand factor acts first.
 */
#include "platform/base/math.h"

#include <algorithm>
#include <limits>

namespace platform
{
namespace
{

// A squared distance: vectors less than 0.00001 apart count as equal, so equality here isn't
// transitive.
constexpr float EqualDistanceSquared = 1e-10f;
constexpr float SmallestLength = 1e-5f;

float ClampLength(float value, float most) { return Clamp(value, -most, most); }
float Dot(float a, float b) { return a * b; }

template <class Value>
Value Damp(Value from, Value to, Value& velocity, float smoothTime, float frameTime, float maxSpeed)
{
    if (frameTime <= 0)
        return from;
    smoothTime = std::max(smoothTime, 0.0001f);
    const float rate = 2 / smoothTime;
    const float decay = std::exp(-rate * frameTime);
    // The spring pulls no harder than the speed limit lets it move.
    const Value offset = ClampLength(from - to, maxSpeed * smoothTime);
    const Value push = (velocity + offset * rate) * frameTime;
    const Value result = from - offset + (offset + push) * decay;
    // Past the target as seen from the start: stop there, since the speed carried in could
    // otherwise swing it beyond.
    if (Dot(to - from, result - to) > 0)
    {
        velocity = {};
        return to;
    }
    velocity = (velocity - push * rate) * decay;
    return result;
}

} // namespace

// ---- Numbers

float InverseLerp(float from, float to, float value) { return from != to ? Clamp01((value - from) / (to - from)) : 0; }

// Floor, unlike truncation, brings negatives into range: Repeat(-30, 360) is 330. Rounding can
// give length itself, so the upper end is included.
float Repeat(float value, float length) { return Clamp(value - std::floor(value / length) * length, 0, length); }

float DeltaAngle(float from, float to)
{
    // The shorter way round, above -180 and up to 180: from 350 to 10 is 20, from 10 to 350 is 340
    // and so -20.
    const float delta = Repeat(to - from, 360);
    return delta > 180 ? delta - 360 : delta;
}

float LerpAngle(float from, float to, float fraction) { return from + DeltaAngle(from, to) * Clamp01(fraction); }

float MoveTowards(float from, float to, float most)
{
    return std::fabs(to - from) <= most ? to : from + std::copysign(most, to - from);
}

bool Approximately(float a, float b)
{
    // Without this floor two zeros would fail the strict comparison, as their relative tolerance
    // is zero.
    const float smallest = std::numeric_limits<float>::denorm_min() * 8;
    return std::fabs(b - a) < std::max(1e-6f * std::max(std::fabs(a), std::fabs(b)), smallest);
}

// Halves go to the even neighbour in the default rounding mode: 2.5 gives 2, 3.5 gives 4.
int RoundToInt(float value) { return ToInt(std::nearbyint(value)); }
int CeilToInt(float value) { return ToInt(std::ceil(value)); }
int FloorToInt(float value) { return ToInt(std::floor(value)); }
int ToInt(float value) { return ToInt(double(value)); }

int ToInt(double value)
{
    // clamp lets NaN through, and converting that to int is undefined.
    if (std::isnan(value))
        return 0;
    // Clamped as double, which holds the largest int exactly; a float would round it up to one too
    // many.
    return int(std::clamp(value, double(std::numeric_limits<int>::min()), double(std::numeric_limits<int>::max())));
}

float SmoothDamp(float from, float to, float& velocity, float smoothTime, float frameTime, float maxSpeed)
{
    return Damp(from, to, velocity, smoothTime, frameTime, maxSpeed);
}

float SmoothDampAngle(float from, float to, float& velocity, float smoothTime, float frameTime, float maxSpeed)
{
    // The target is moved to within half a turn, so the result may leave 0 to 360: from 350 to 10
    // it heads for 370.
    return Damp(from, from + DeltaAngle(from, to), velocity, smoothTime, frameTime, maxSpeed);
}

Vector2 SmoothDamp(Vector2 from, Vector2 to, Vector2& velocity, float smoothTime, float frameTime, float maxSpeed)
{
    return Damp(from, to, velocity, smoothTime, frameTime, maxSpeed);
}

Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& velocity, float smoothTime, float frameTime, float maxSpeed)
{
    return Damp(from, to, velocity, smoothTime, frameTime, maxSpeed);
}

// ---- Vectors

bool Vector2::operator==(Vector2 other) const { return LengthSquared(*this - other) < EqualDistanceSquared; }
bool Vector3::operator==(Vector3 other) const { return LengthSquared(*this - other) < EqualDistanceSquared; }

Vector2 Normalized(Vector2 vector)
{
    const float length = Length(vector);
    return length > SmallestLength ? vector / length : Vector2();
}

Vector2 ClampLength(Vector2 vector, float most)
{
    const float length = Length(vector);
    return length > most ? vector / length * most : vector;
}

Vector3 ClampLength(Vector3 vector, float most)
{
    const float length = Length(vector);
    return length > most ? vector / length * most : vector;
}

Vector2 Lerp(Vector2 from, Vector2 to, float fraction) { return from + (to - from) * Clamp01(fraction); }

Color Lerp(Color from, Color to, float fraction)
{
    return {Lerp(from.r, to.r, fraction), Lerp(from.g, to.g, fraction), Lerp(from.b, to.b, fraction),
            Lerp(from.a, to.a, fraction)};
}

Vector3 Slerp(Vector3 from, Vector3 to, float fraction)
{
    const Vector3 direction = Normalized(from);
    if (direction == Vector3::Zero || Normalized(to) == Vector3::Zero)
        return Lerp(from, to, fraction);
    // Turns the direction and blends the length apart from it: halfway from (2, 0, 0) to (0, 4, 0)
    // has length 3 at 45 degrees.
    const Quaternion turn = Slerp(Quaternion(), FromToRotation(from, to), fraction);
    return turn * direction * Lerp(Length(from), Length(to), fraction);
}

Vector3 MoveTowards(Vector3 from, Vector3 to, float most)
{
    const float distance = Distance(from, to);
    // The check for zero keeps a negative most, which moves away from the target, from dividing by
    // zero.
    return distance <= most || distance == 0 ? to : from + (to - from) / distance * most;
}

float Angle(Vector2 a, Vector2 b) { return Angle(Vector3{a.x, a.y, 0}, Vector3{b.x, b.y, 0}); }

float Angle(Vector3 a, Vector3 b)
{
    const float lengths = std::sqrt(LengthSquared(a) * LengthSquared(b));
    // Rounding can push the cosine just past 1, where acos gives NaN.
    return lengths < 1e-15f ? 0 : std::acos(Clamp(Dot(a, b) / lengths, -1, 1)) * RadiansToDegrees;
}

float SignedAngle(Vector3 a, Vector3 b, Vector3 axis)
{
    const float angle = Angle(a, b);
    return Dot(axis, Cross(a, b)) < 0 ? -angle : angle;
}

Vector3 Project(Vector3 vector, Vector3 onto)
{
    const float length = LengthSquared(onto);
    return length > 0 ? onto * (Dot(vector, onto) / length) : Vector3();
}

Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal) { return vector - Project(vector, normal); }

bool Bounds::Contains(Vector3 point) const
{
    const Vector3 offset = point - center;
    return std::fabs(offset.x) <= extents.x && std::fabs(offset.y) <= extents.y && std::fabs(offset.z) <= extents.z;
}

bool Bounds::Intersects(const Bounds& other) const
{
    // One box grown by the other's extents holds the other's centre exactly when the two overlap;
    // touching counts.
    return Bounds{center, extents + other.extents}.Contains(other.center);
}

void Bounds::Include(Vector3 point)
{
    const Vector3 low{std::min(min().x, point.x), std::min(min().y, point.y), std::min(min().z, point.z)};
    const Vector3 high{std::max(max().x, point.x), std::max(max().y, point.y), std::max(max().z, point.z)};
    *this = {(low + high) / 2, (high - low) / 2};
}

void Bounds::Include(const Bounds& other)
{
    Include(other.min());
    Include(other.max());
}

// A true distance only for a normal of length 1; negative on the side away from it.
float Plane::DistanceTo(Vector3 point) const { return Dot(normal, point) + distance; }

// ---- Rotations

Quaternion AngleAxis(float degrees, Vector3 axis)
{
    const Vector3 unit = Normalized(axis);
    const float half = degrees * DegreesToRadians / 2;
    const float sine = std::sin(half);
    return {unit.x * sine, unit.y * sine, unit.z * sine, std::cos(half)};
}

Quaternion FromEuler(Vector3 degrees)
{
    const Vector3 half = degrees * (DegreesToRadians / 2);
    const Vector3 sine{std::sin(half.x), std::sin(half.y), std::sin(half.z)};
    const Vector3 cosine{std::cos(half.x), std::cos(half.y), std::cos(half.z)};
    // Yaw times pitch; the next step multiplies by roll. A vector is thus turned about z first,
    // then x, then y, the order that ToEuler takes apart.
    const Quaternion looks{cosine.y * sine.x, sine.y * cosine.x, -sine.y * sine.x, cosine.y * cosine.x};
    return {looks.x * cosine.z + looks.y * sine.z, looks.y * cosine.z - looks.x * sine.z,
            looks.w * sine.z + looks.z * cosine.z, looks.w * cosine.z - looks.z * sine.z};
}

Vector3 ToEuler(Quaternion rotation)
{
    const Vector3 right = rotation * Vector3::Right;
    const Vector3 up = rotation * Vector3::Up;
    // Roll leaves forward where it is, so forward alone gives pitch and yaw. Pitch stays within 90
    // degrees of level: (100, 0, 0) comes back as (80, 180, 180), the same rotation.
    const Vector3 forward = rotation * Vector3::Forward;
    const float level = std::hypot(forward.x, forward.z);
    // Close to straight up or down, yaw and roll turn about the same axis: all of it counts as yaw.
    const bool steep = level < 0.0005f;
    const auto degrees = [](float y, float x) {
        const float angle = std::atan2(y, x) * RadiansToDegrees;
        const float positive = angle < 0 ? angle + 360 : angle;
        // A hair below zero rounds up to the full turn.
        return positive < 360 ? positive : 0;
    };
    return {degrees(-forward.y, level), steep ? degrees(-right.z, right.x) : degrees(forward.x, forward.z),
            steep ? 0 : degrees(right.y, up.y)};
}

Quaternion LookRotation(Vector3 forward, Vector3 up)
{
    const Vector3 z = Normalized(forward);
    if (z == Vector3::Zero)
        return {};
    Vector3 x = Normalized(Cross(up, z));
    // With up along forward, or zero, there is no sideways axis, and the direct turn from Forward
    // is taken.
    if (x == Vector3::Zero)
        return FromToRotation(Vector3::Forward, z);
    const Vector3 y = Cross(z, x);
    const float trace = x.x + y.y + z.z;
    // Divides by w if that is large, else by the largest of x, y and z, so that s stays well above
    // zero. Looking straight back with up along y, the trace is -1 and would give s = 0; the y
    // branch gives s = 4 and the quaternion (0, 1, 0, 0).
    if (trace > 0)
    {
        const float s = std::sqrt(trace + 1) * 2;
        return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    }
    if (x.x > y.y && x.x > z.z)
    {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        return {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    }
    if (y.y > z.z)
    {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        return {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    }
    const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
    return {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
}

Quaternion FromToRotation(Vector3 from, Vector3 to)
{
    const Vector3 a = Normalized(from);
    const Vector3 b = Normalized(to);
    const float cosine = Dot(a, b);
    // Near opposite directions the cross product and 1 + cosine both vanish, leaving nothing to
    // normalize below.
    if (cosine < -0.999999f)
    {
        // Half a turn about any axis across.
        const Vector3 across = std::fabs(a.x) < 0.9f ? Vector3::Right : Vector3::Up;
        return AngleAxis(180, Cross(a, across));
    }
    const Vector3 axis = Cross(a, b);
    return Normalized(Quaternion{axis.x, axis.y, axis.z, 1 + cosine});
}

Quaternion Lerp(Quaternion from, Quaternion to, float fraction)
{
    from = Normalized(from);
    to = Normalized(to);
    const float t = Clamp01(fraction);
    // q and -q are the same rotation; the sign picks the nearer one, so the blend takes the
    // shorter way.
    const float sign = Dot(from, to) < 0 ? -1.0f : 1.0f;
    const auto part = [&](float a, float b) { return a + (sign * b - a) * t; };
    return Normalized(Quaternion{part(from.x, to.x), part(from.y, to.y), part(from.z, to.z), part(from.w, to.w)});
}

Quaternion Slerp(Quaternion from, Quaternion to, float fraction)
{
    from = Normalized(from);
    to = Normalized(to);
    const float cosine = std::fabs(Dot(from, to));
    // Below about 3.6 degrees of rotation the sines get too small to divide by, and a straight
    // blend differs little.
    if (cosine > 0.9995f)
        return Lerp(from, to, fraction);
    const float t = Clamp01(fraction);
    const float angle = std::acos(cosine);
    const float a = std::sin((1 - t) * angle) / std::sin(angle);
    const float b = std::copysign(std::sin(t * angle) / std::sin(angle), Dot(from, to));
    return Normalized(
        Quaternion{from.x * a + to.x * b, from.y * a + to.y * b, from.z * a + to.z * b, from.w * a + to.w * b});
}

float Angle(Quaternion a, Quaternion b)
{
    return std::acos(std::min(std::fabs(Dot(Normalized(a), Normalized(b))), 1.0f)) * 2 * RadiansToDegrees;
}

Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees)
{
    const float angle = Angle(from, to);
    // At 90 degrees apart and a limit of 30, this goes a third of the way. A negative limit stays
    // at from, as Slerp clamps the fraction.
    return angle <= mostDegrees || angle == 0 ? to : Slerp(from, to, mostDegrees / angle);
}

// ---- Matrices

Matrix4 Matrix4::Trs(Vector3 position, Quaternion q, Vector3 scale)
{
    // Dividing by the squared length lets q be of other lengths than 1; a zero one counts as no
    // rotation.
    const float lengthSquared = platform::Dot(q, q);
    const float twice = lengthSquared > 0 ? 2 / lengthSquared : 0;
    const Vector3 by{q.x * twice, q.y * twice, q.z * twice};
    const float xx = q.x * by.x, yy = q.y * by.y, zz = q.z * by.z;
    const float xy = q.x * by.y, yz = q.y * by.z, zx = q.z * by.x;
    const float wx = q.w * by.x, wy = q.w * by.y, wz = q.w * by.z;
    const Vector3 x = Vector3{1 - yy - zz, xy + wz, zx - wy} * scale.x;
    const Vector3 y = Vector3{xy - wz, 1 - xx - zz, yz + wx} * scale.y;
    const Vector3 z = Vector3{zx + wy, yz - wx, 1 - xx - yy} * scale.z;
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Matrix4 Matrix4::Perspective(float fieldOfView, float aspect, float near, float far)
{
    const float scale = 1 / std::tan(fieldOfView * DegreesToRadians / 2);
    const float depth = far - near;
    // The 1 copies z into w, for the later division. With near 1 and far 3, z becomes 2z - 3: -1 /
    // 1 at the near plane and 3 / 3 at the far one, so depth runs from -1 to 1.
    return {{scale / aspect, 0, 0, 0, 0, scale, 0, 0, 0, 0, (far + near) / depth, 1, 0, 0, -2 * far * near / depth, 0}};
}

Matrix4 Matrix4::Orthographic(float halfWidth, float halfHeight, float near, float far)
{
    const float depth = far - near;
    return {{1 / halfWidth, 0, 0, 0, 0, 1 / halfHeight, 0, 0, 0, 0, 2 / depth, 0, 0, 0, -(far + near) / depth, 1}};
}

Matrix4 Matrix4::operator*(const Matrix4& other) const
{
    Matrix4 product;
    for (int column = 0; column < 4; ++column)
    {
        for (int row = 0; row < 4; ++row)
        {
            float sum = 0;
            for (int i = 0; i < 4; ++i)
                sum += m[i * 4 + row] * other.m[column * 4 + i];
            product.m[column * 4 + row] = sum;
        }
    }
    return product;
}

Vector4 Matrix4::operator*(Vector4 v) const
{
    const auto row = [&](int i) { return m[i] * v.x + m[4 + i] * v.y + m[8 + i] * v.z + m[12 + i] * v.w; };
    return {row(0), row(1), row(2), row(3)};
}

Matrix4 InverseAffine(const Matrix4& matrix)
{
    const float* const m = matrix.m;
    const Vector3 x{m[0], m[1], m[2]};
    const Vector3 y{m[4], m[5], m[6]};
    const Vector3 z{m[8], m[9], m[10]};
    const float determinant = Dot(x, Cross(y, z));
    if (determinant == 0)
        return {};
    // Cross products over the determinant give the rows of the inverse; the bottom row is taken to
    // be 0, 0, 0, 1. Scale 2 at (6, 0, 0) gives scale 0.5 at (-3, 0, 0).
    const Vector3 a = Cross(y, z) / determinant;
    const Vector3 b = Cross(z, x) / determinant;
    const Vector3 c = Cross(x, y) / determinant;
    const Vector3 position = matrix.position();
    return {{a.x, b.x, c.x, 0, a.y, b.y, c.y, 0, a.z, b.z, c.z, 0, -Dot(a, position), -Dot(b, position),
             -Dot(c, position), 1}};
}

Bounds Transform(const Matrix4& matrix, const Bounds& bounds)
{
    const float* const m = matrix.m;
    const Vector3 e = bounds.extents;
    const auto extent = [&](int row) {
        // Absolute values add up the farthest reach of the corners: extents (1, 1, 0) turned by 45
        // degrees about z become 1.41, 1.41 and 0.
        return std::fabs(m[row]) * e.x + std::fabs(m[4 + row]) * e.y + std::fabs(m[8 + row]) * e.z;
    };
    return {TransformPoint(matrix, bounds.center), {extent(0), extent(1), extent(2)}};
}

} // namespace platform
