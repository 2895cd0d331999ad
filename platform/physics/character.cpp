/*
 * Moves an upright capsule by casting it ahead of itself rather than simulating it. Move first
 * frees it from what overlaps it, then slides it along the wanted way, and tries a step up if
 * something steep was in the way. Carry may run between moves; its distance is summed and enters
 * the velocity at the next Move. Each Move also remembers its end position and height, by which
 * the next one decides whether to look for scenery overlaps.
 */
#include "platform/physics/character.h"

#include "platform/game.h"
#include "platform/scene/layers.h"

#include <algorithm>

namespace platform
{
namespace
{

/// Casts stop this much earlier, so that the next one does not start in touch (metres).
constexpr float Gap = 0.002f;
constexpr int MostSlides = 4;
/// How fast it is pushed out from under a lift (m/s).
constexpr float AsideSpeed = 6;

} // namespace

// Growth reaches up and down alike, so a taller capsule may now stand in the floor; Leave checks
// again because the height exceeds _freeHeight.
void CharacterController::SetHeight(float height)
{
    if (_height == height)
        return;
    _height = height;
    Reshape();
}

int CharacterController::mask() const { return game().layers().CollisionMask(object().layer()); }

RayHit CharacterController::Cast(Vector3 from, Vector3 displacement, const Collider* passed) const
{
    return game().physics().CapsuleCast(from, _radius + _skinWidth - Gap, _height + 2 * (_skinWidth - Gap),
                                        displacement, Length(displacement), mask(), this, passed);
}

bool CharacterController::IsSteep(Vector3 normal) const { return Angle(normal, Vector3::Up) > _slopeLimit + 0.01f; }

Vector3 CharacterController::Slide(Vector3 from, Vector3 displacement, bool& blocked) const
{
    Vector3 position = from;
    Vector3 left = displacement;
    Vector3 firstNormal;
    for (int i = 0; i < MostSlides && LengthSquared(left) > 1e-10f; ++i)
    {
        const RayHit hit = Cast(position, left);
        if (!hit)
            return position + left;
        const float length = Length(left);
        const float free = std::max(hit.distance - Gap, 0.0f);
        position += left * (free / length);
        // Beside the surface the gap would shrink to nothing, and what touches is held whichever way it goes.
        const float beside = (hit.distance - free) * -Dot(left, hit.normal) / length;
        // Head-on, the 2 mm kept along the way are 2 mm of clearance and nothing is added; at 30
        // degrees to the surface they are only 1 mm, so 1 mm is added.
        position += hit.normal * std::clamp(Gap - beside, 0.0f, Gap);
        left = left * (1 - free / length);

        Vector3 normal = hit.normal;
        if (normal.y > 0 && IsSteep(normal) && displacement.y <= 0)
        {
            // A slope above the limit is a wall for whoever walks, and lets slide down whoever falls.
            const Vector3 wall = Normalized(Flat(normal));
            // For level or rising movement the slope counts as upright, or the projection below
            // would turn the push into a climb; a fall keeps the true normal and is led down.
            if (left.y >= 0 || Dot(left, normal) >= 0)
                normal = wall;
        }
        // True for surfaces steeper than about 45.6 degrees, ceilings included, and for slopes
        // just turned into walls.
        blocked = blocked || normal.y < 0.7f;
        left = ProjectOnPlane(left, normal);
        // In a corner only the way along the edge is left.
        if (i > 0 && Dot(left, firstNormal) < 0)
            left = Project(left, Cross(firstNormal, normal));
        if (i == 0)
            firstNormal = normal;
        if (Dot(left, displacement) < 0)
            break;
    }
    return position;
}

// Lifts, slides ahead and sets down again; `to` comes in as the plain slide's end and changes only
// on success.
bool CharacterController::TryStep(Vector3 from, Vector3 sideways, Vector3& to) const
{
    const RayHit above = Cast(from, {0, _stepHeight, 0});
    const float lift = above ? std::max(above.distance - Gap, 0.0f) : _stepHeight;
    bool blocked = false;
    const Vector3 raised = from + Vector3{0, lift, 0};
    const Vector3 ahead = Slide(raised, sideways, blocked);
    const auto progress = [&](Vector3 position) { return Dot(position - from, sideways); };
    if (progress(ahead) <= progress(to) + 1e-5f)
        return false;
    const RayHit below = Cast(ahead, {0, -lift, 0});
    // The skin's lower end: by default a centre at 1.03 puts it at 0, so a ledge at 0.25 passes
    // and one at 0.35 is refused.
    const float feet = from.y - _height / 2 - _skinWidth;
    if (!below || below.point.y - feet > _stepHeight)
        return false;
    // The capsule may stand on the edge only: what counts is the surface behind it.
    const Vector3 top = below.point + Normalized(sideways) * 0.02f + Vector3{0, 0.05f, 0};
    const RayHit surface = game().physics().Ray(top, {0, -1, 0}, 0.1f, mask());
    if (IsSteep(below.normal) && (!surface || IsSteep(surface.normal)))
        return false;
    to = ahead - Vector3{0, std::max(below.distance - Gap, 0.0f), 0};
    return true;
}

Overlap CharacterController::DeepestOverlap(Vector3 position, Overlap::With with) const
{
    return game().physics().DeepestOverlap(position, _radius + _skinWidth - Gap, _height + 2 * (_skinWidth - Gap),
                                           mask(), this, with);
}

Vector3 CharacterController::Leave(Vector3 position, bool& pressed) const
{
    // At the same place and no taller, the last move has already dealt with scenery; the infinite
    // start value makes the first move check.
    const bool walkedHere = position == _freePosition && _height <= _freeHeight;
    for (int i = 0; i < MostSlides && !walkedHere; ++i)
    {
        const Overlap overlap = DeepestOverlap(position, Overlap::With::Scenery);
        if (!overlap)
            break;
        position += overlap.out;
    }
    Overlap overlap;
    for (int i = 0; i < MostSlides; ++i)
    {
        overlap = DeepestOverlap(position, Overlap::With::Movers);
        if (!overlap)
            return position;
        bool blocked = false;
        // Sliding, instead of adding the way out, keeps a mover from pressing the capsule through
        // a wall.
        position = Slide(position, overlap.out, blocked);
    }
    // Reached only when every round found an overlap, so its collider is not null below; a last
    // one of up to 4 mm is accepted.
    if (Length(overlap.out) <= 2 * Gap)
        return position;
    const Vector3 aside = Aside(position, *overlap.collider);
    pressed = !(aside == Vector3::Zero);
    return position + ClampLength(aside, AsideSpeed * game().clock().frameTime());
}

Vector3 CharacterController::Aside(Vector3 position, const Collider& thing) const
{
    // Off the ground, on which the way would catch.
    const Vector3 from = position + Vector3{0, 2 * Gap, 0};
    const Bounds bounds = thing.bounds();
    const Vector3 forward = Normalized(ProjectOnPlane(thing.object().forward(), Vector3::Up));
    const Vector3 right = Cross(Vector3::Up, forward);
    Vector3 shortest;
    for (const Vector3 way : {right, -right, forward, -forward})
    {
        const float reach = std::fabs(way.x) * bounds.extents.x + std::fabs(way.z) * bounds.extents.z;
        // The way until the capsule clears the bounds: standing 0.3 right of the middle of a box
        // that reaches 1 to each side, the default one needs 1.232 rightwards but 1.832 leftwards.
        const float length = Dot(bounds.center - position, way) + reach + _radius + _skinWidth + Gap;
        const bool isShorter = shortest == Vector3::Zero || length < Length(shortest);
        if (length > 0 && isShorter && !Cast(from, way * length, &thing))
            shortest = way * length;
    }
    return shortest;
}

void CharacterController::Carry(Vector3 displacement)
{
    if (displacement == Vector3::Zero)
        return;
    const Vector3 start = object().position();
    bool blocked = false;
    const Vector3 end = Slide(start, displacement, blocked);
    object().SetPosition(end);
    _carried += end - start;
    // Keeps the place known as free, or being carried would cost a scenery check at the next Move.
    if (start == _freePosition)
        _freePosition = end;
}

void CharacterController::Move(Vector3 displacement)
{
    const Vector3 start = object().position();
    bool pressed = false;
    Vector3 position = Leave(start, pressed);
    // Who is being pushed aside does not walk back.
    if (!pressed && LengthSquared(displacement) > 0)
    {
        bool blocked = false;
        const Vector3 from = position;
        position = Slide(from, displacement, blocked);
        const Vector3 sideways = Flat(displacement);
        // A rising jump takes no step, and the step starts where the slide began, not where it got
        // stuck.
        if (blocked && _stepHeight > 0 && LengthSquared(sideways) > 0 && displacement.y <= 0.001f)
            TryStep(from, sideways, position);
    }
    if (position != start)
        object().SetPosition(position);
    _freePosition = position;
    _freeHeight = _height;
    // Being pushed and carried count too: 0.05 m moved and 0.03 m carried in 0.02 s give 4 m/s. A
    // frame time of zero keeps the old velocity.
    if (const float seconds = game().clock().frameTime(); seconds > 0)
        _velocity = (position - start + _carried) / seconds;
    _carried = {};
}

REFLECT(CharacterController, Component)
{
    type.Field("height", &CharacterController::_height);
    type.Field("radius", &CharacterController::_radius);
    type.Field("skinWidth", &CharacterController::_skinWidth);
    type.Field("slopeLimit", &CharacterController::_slopeLimit);
    type.Field("stepHeight", &CharacterController::_stepHeight);
}

} // namespace platform
