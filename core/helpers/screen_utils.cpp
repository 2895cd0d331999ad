/*
 * Puts a marker on the line from just ahead of the camera to each target, and stops it at the
 * nearest side plane that the line crosses. UpdateIntersections does the geometry; the number of
 * the crossed plane then picks pivot and rotation from two tables, whose last entry serves targets
 * inside.
 */
#include "core/helpers/screen_utils.h"

#include "platform/picture/camera.h"

#include <optional>

namespace game
{
namespace
{

constexpr int SidePlanes = 4;
constexpr int Inside = SidePlanes;
constexpr std::array<Vector2, SidePlanes + 1> Pivots{{{0, 0.5f}, {1, 0.5f}, {0.5f, 0}, {0.5f, 1}, {0.5f, 0.5f}}};
constexpr std::array<float, SidePlanes + 1> Rotations{90, -90, 180, 0, 0};
/// Rays begin a little ahead of the camera, where the side planes are apart.
constexpr float RayStart = 2;

// Folds every number outside 0 to 3 into the last entry: -1 and 7 both read index 4, so no lookup
// leaves the tables.
std::size_t IndexOf(int plane) { return std::size_t(plane >= 0 && plane < SidePlanes ? plane : Inside); }

/// How far along the ray the plane is entered; none for a parallel one.
std::optional<float> Enter(const Plane& plane, Vector3 origin, Vector3 direction)
{
    // The direction has length 1, so the quotient below is in metres: 3 from the plane, changing
    // by -0.5 per metre, gives 6.
    const float along = Dot(plane.normal, direction);
    if (Approximately(along, 0))
        return std::nullopt;
    return -plane.DistanceTo(origin) / along;
}

} // namespace

Vector2 ScreenUtils::GetPivot(int planeIndex) { return Pivots[IndexOf(planeIndex)]; }
float ScreenUtils::GetRotation(int planeIndex) { return Rotations[IndexOf(planeIndex)]; }

void ScreenUtils::UpdateIntersections(std::unordered_map<Handle<Object>, FrustumIntersection>& intersections,
                                      const Camera& camera)
{
    // Goes first, since the loop below dereferences every key.
    std::erase_if(intersections, [](const auto& entry) { return !entry.first; });
    const std::array<Plane, 6> planes = camera.FrustumPlanes();
    const Vector3 origin = camera.object().position() + camera.object().forward() * RayStart;
    for (auto& [target, marker] : intersections)
    {
        const Vector3 way = target->position() - origin;
        const Vector3 direction = Normalized(way);
        // A target nearer than its offset gives 0 instead of a negative length, and then no plane
        // can count as crossed.
        marker.TargetDistance = std::max(Length(way) - marker.OffsetRadius, 0.0f);
        float distance = marker.TargetDistance;
        int crossed = Inside;
        for (int i = 0; i < SidePlanes; ++i)
        {
            const std::optional<float> entry = Enter(planes[std::size_t(i)], origin, direction);
            // Each hit shortens the distance, so the nearest plane wins: with a target at 10 and
            // entries at 8 and 5, the marker stops at 5. Entries of 0 or less lie behind the ray.
            if (entry && *entry > 0 && *entry < distance)
            {
                distance = *entry;
                crossed = i;
            }
        }
        marker.IsIntersect = crossed != Inside;
        marker.WorldPosition = origin + direction * distance;
        marker.Pivot = GetPivot(crossed);
        marker.Rotation = GetRotation(crossed);
        marker.IntersectionDistance = distance;
    }
}

} // namespace game
