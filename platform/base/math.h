#pragma once

#include <cmath>
#include <compare>
#include <cstdint>

/// Space is left-handed: x right, y up, z forward. Angles are in degrees; yaw 90 turns +z into +x, positive pitch
/// looks down.

namespace platform
{

inline constexpr float Pi = 3.14159274f;
inline constexpr float DegreesToRadians = Pi / 180;
inline constexpr float RadiansToDegrees = 180 / Pi;

struct Vector2
{
    float x = 0;
    float y = 0;

    static const Vector2 Zero;
    static const Vector2 One;

    constexpr Vector2 operator+(Vector2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vector2 operator-(Vector2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2 operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr Vector2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    constexpr Vector2& operator+=(Vector2 other) { return *this = *this + other; }
    constexpr Vector2& operator-=(Vector2 other) { return *this = *this - other; }
    constexpr Vector2& operator*=(float factor) { return *this = *this * factor; }
    /// Equal when they are less than 1e-5 apart.
    bool operator==(Vector2 other) const;
};

struct Vector3
{
    float x = 0;
    float y = 0;
    float z = 0;

    static const Vector3 Zero;
    static const Vector3 One;
    static const Vector3 Right;
    static const Vector3 Up;
    static const Vector3 Forward;

    constexpr Vector3 operator+(Vector3 other) const { return {x + other.x, y + other.y, z + other.z}; }
    constexpr Vector3 operator-(Vector3 other) const { return {x - other.x, y - other.y, z - other.z}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3 operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
    constexpr Vector3 operator/(float divisor) const { return {x / divisor, y / divisor, z / divisor}; }
    constexpr Vector3& operator+=(Vector3 other) { return *this = *this + other; }
    constexpr Vector3& operator-=(Vector3 other) { return *this = *this - other; }
    constexpr Vector3& operator*=(float factor) { return *this = *this * factor; }
    constexpr Vector3& operator/=(float divisor) { return *this = *this / divisor; }
    /// Equal when they are less than 1e-5 apart.
    bool operator==(Vector3 other) const;
};

struct Vector4
{
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 0;

    constexpr bool operator==(const Vector4&) const = default;
};

struct Vector2Int
{
    int x = 0;
    int y = 0;

    constexpr auto operator<=>(const Vector2Int&) const = default;
};

struct Vector3Int
{
    int x = 0;
    int y = 0;
    int z = 0;

    constexpr auto operator<=>(const Vector3Int&) const = default;
};

struct Color
{
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    constexpr Color operator*(float factor) const { return {r * factor, g * factor, b * factor, a * factor}; }
    constexpr bool operator==(const Color&) const = default;
};

/// A rotation; all zeros read as the identity, other lengths are normalised where they are used.
struct Quaternion
{
    float x = 0;
    float y = 0;
    float z = 0;
    float w = 1;

    /// First `other`, then this.
    constexpr Quaternion operator*(Quaternion other) const;
    constexpr Vector3 operator*(Vector3 vector) const;
    constexpr bool operator==(const Quaternion&) const = default;
};

struct Rect
{
    /// The lower left corner.
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr Vector2 min() const { return {x, y}; }
    constexpr Vector2 max() const { return {x + width, y + height}; }
    constexpr Vector2 center() const { return {x + width / 2, y + height / 2}; }
    constexpr Vector2 size() const { return {width, height}; }
    constexpr bool Contains(Vector2 point) const
    {
        return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
    }
    constexpr bool operator==(const Rect&) const = default;
};

/// A box along the axes.
struct Bounds
{
    Vector3 center;
    /// Half the size.
    Vector3 extents;

    constexpr Vector3 min() const { return center - extents; }
    constexpr Vector3 max() const { return center + extents; }
    constexpr Vector3 size() const { return extents * 2; }
    bool Contains(Vector3 point) const;
    bool Intersects(const Bounds& other) const;
    void Include(Vector3 point);
    void Include(const Bounds& other);
};

/// Points with Dot(normal, point) + distance = 0; the normal points to the positive side.
struct Plane
{
    Vector3 normal;
    float distance = 0;

    float DistanceTo(Vector3 point) const;
};

/// Column after column, for column vectors.
struct Matrix4
{
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    static Matrix4 Trs(Vector3 position, Quaternion rotation, Vector3 scale);
    /// Clip space of OpenGL, from a view that looks along +z. The vertical field of view is in degrees.
    static Matrix4 Perspective(float fieldOfView, float aspect, float near, float far);
    static Matrix4 Orthographic(float halfWidth, float halfHeight, float near, float far);

    Matrix4 operator*(const Matrix4& other) const;
    Vector4 operator*(Vector4 vector) const;
    constexpr Vector3 position() const { return {m[12], m[13], m[14]}; }
};

// ---- Numbers ------------------------------------------------------------------------------------------------

constexpr float Clamp(float value, float low, float high) { return value < low ? low : value > high ? high : value; }
constexpr float Clamp01(float value) { return Clamp(value, 0, 1); }
constexpr float LerpUnclamped(float from, float to, float fraction) { return from + (to - from) * fraction; }
/// Clamps its fraction to 0..1, as all other blends here.
constexpr float Lerp(float from, float to, float fraction) { return LerpUnclamped(from, to, Clamp01(fraction)); }
/// Where a value lies between two others, 0..1; 0 when they are equal.
float InverseLerp(float from, float to, float value);
/// The shorter way round.
float LerpAngle(float from, float to, float fraction);
/// The value within 0..length.
float Repeat(float value, float length);
/// From one angle to the other the shorter way, in -180..180.
float DeltaAngle(float from, float to);
float MoveTowards(float from, float to, float most);
/// Difference below the larger of 1e-6 × the greater magnitude and 8 × the smallest positive float.
bool Approximately(float a, float b);
/// To the nearest whole number, halves to even.
int RoundToInt(float value);
int CeilToInt(float value);
int FloorToInt(float value);
/// Cut toward zero and saturated; not-a-number gives 0.
int ToInt(float value);
int ToInt(double value);

/// Moves toward the target like a critically damped spring of rate 2 / `smoothTime`, without overshoot and the same
/// way at every frame rate. The caller keeps the velocity; a frame time of 0 changes nothing.
float SmoothDamp(float from, float to, float& velocity, float smoothTime, float frameTime, float maxSpeed = INFINITY);
float SmoothDampAngle(float from, float to, float& velocity, float smoothTime, float frameTime,
                      float maxSpeed = INFINITY);
Vector2 SmoothDamp(Vector2 from, Vector2 to, Vector2& velocity, float smoothTime, float frameTime,
                   float maxSpeed = INFINITY);
Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& velocity, float smoothTime, float frameTime,
                   float maxSpeed = INFINITY);

// ---- Vectors ------------------------------------------------------------------------------------------------

constexpr Vector2 operator*(float factor, Vector2 vector) { return vector * factor; }
constexpr Vector3 operator*(float factor, Vector3 vector) { return vector * factor; }
constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Dot(Vector3 a, Vector3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vector3 Cross(Vector3 a, Vector3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
/// Component by component.
constexpr Vector3 Scale(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr float LengthSquared(Vector2 vector) { return Dot(vector, vector); }
constexpr float LengthSquared(Vector3 vector) { return Dot(vector, vector); }
inline float Length(Vector2 vector) { return std::sqrt(Dot(vector, vector)); }
inline float Length(Vector3 vector) { return std::sqrt(Dot(vector, vector)); }
inline float Distance(Vector2 a, Vector2 b) { return Length(b - a); }
inline float Distance(Vector3 a, Vector3 b) { return Length(b - a); }
/// Zero for a length of 1e-5 or less.
Vector2 Normalized(Vector2 vector);
inline Vector3 Normalized(Vector3 vector)
{
    const float length = Length(vector);
    return length > 1e-5f ? vector / length : Vector3();
}
Vector2 ClampLength(Vector2 vector, float most);
Vector3 ClampLength(Vector3 vector, float most);
Vector2 Lerp(Vector2 from, Vector2 to, float fraction);
constexpr Vector3 Lerp(Vector3 from, Vector3 to, float fraction) { return from + (to - from) * Clamp01(fraction); }
constexpr Vector3 LerpUnclamped(Vector3 from, Vector3 to, float fraction) { return from + (to - from) * fraction; }
Color Lerp(Color from, Color to, float fraction);
/// Turns the direction evenly, the shorter way, and blends the length.
Vector3 Slerp(Vector3 from, Vector3 to, float fraction);
Vector3 MoveTowards(Vector3 from, Vector3 to, float most);
/// 0..180; 0 when the product of the lengths is below 1e-15.
float Angle(Vector2 a, Vector2 b);
float Angle(Vector3 a, Vector3 b);
/// Positive when the turn from a to b about the axis is.
float SignedAngle(Vector3 a, Vector3 b, Vector3 axis);
Vector3 Project(Vector3 vector, Vector3 onto);
/// A zero normal leaves the vector.
Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal);
/// Without its height.
inline Vector3 Flat(Vector3 vector) { return {vector.x, 0, vector.z}; }

// ---- Rotations ----------------------------------------------------------------------------------------------

constexpr float Dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

constexpr Quaternion Quaternion::operator*(Quaternion o) const
{
    constexpr Quaternion Zeros{0, 0, 0, 0};
    if (*this == Zeros || o == Zeros)
        return *this == Zeros ? o : *this;
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

constexpr Vector3 Quaternion::operator*(Vector3 vector) const
{
    const float lengthSquared = Dot(*this, *this);
    if (lengthSquared == 0)
        return vector;
    const Vector3 axis{x, y, z};
    const Vector3 turned = Cross(axis, vector) * (2 / lengthSquared);
    return vector + turned * w + Cross(axis, turned);
}

inline Quaternion Normalized(Quaternion q)
{
    const float length = std::sqrt(Dot(q, q));
    if (length == 0)
        return {};
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

inline Quaternion Inverse(Quaternion rotation)
{
    const Quaternion unit = Normalized(rotation);
    return {-unit.x, -unit.y, -unit.z, unit.w};
}

Quaternion AngleAxis(float degrees, Vector3 axis);
/// About z, then x, then y.
Quaternion FromEuler(Vector3 degrees);
/// Each in [0, 360); without roll when looking straight up or down.
Vector3 ToEuler(Quaternion rotation);
Quaternion LookRotation(Vector3 forward, Vector3 up = {0, 1, 0});
Quaternion FromToRotation(Vector3 from, Vector3 to);
Quaternion Slerp(Quaternion from, Quaternion to, float fraction);
Quaternion Lerp(Quaternion from, Quaternion to, float fraction);
Quaternion RotateTowards(Quaternion from, Quaternion to, float mostDegrees);
float Angle(Quaternion a, Quaternion b);

// ---- Matrices -----------------------------------------------------------------------------------------------

/// Without the translation.
constexpr Vector3 TransformVector(const Matrix4& a, Vector3 v)
{
    return {a.m[0] * v.x + a.m[4] * v.y + a.m[8] * v.z, a.m[1] * v.x + a.m[5] * v.y + a.m[9] * v.z,
            a.m[2] * v.x + a.m[6] * v.y + a.m[10] * v.z};
}
constexpr Vector3 TransformPoint(const Matrix4& matrix, Vector3 point)
{
    return TransformVector(matrix, point) + matrix.position();
}
/// Of a matrix without perspective; a flat one gives the identity.
Matrix4 InverseAffine(const Matrix4& matrix);
Bounds Transform(const Matrix4& matrix, const Bounds& bounds);

inline constexpr Vector2 Vector2::Zero{0, 0};
inline constexpr Vector2 Vector2::One{1, 1};
inline constexpr Vector3 Vector3::Zero{0, 0, 0};
inline constexpr Vector3 Vector3::One{1, 1, 1};
inline constexpr Vector3 Vector3::Right{1, 0, 0};
inline constexpr Vector3 Vector3::Up{0, 1, 0};
inline constexpr Vector3 Vector3::Forward{0, 0, 1};

} // namespace platform
