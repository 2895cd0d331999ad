/*
 * Bends a car's meshes where something hits it. A contact becomes a force from 0 to 1, which sets
 * the loudness of the crash and the depth of the dent. Each listed mesh near the point gets its
 * vertices pushed, and the moves are kept. By those moves the meshes that lie on the metal, but
 * are not in the list, are then bent along.
 */
#include "vehicles/views/vehicle_damage.h"

#include <algorithm>
#include <cmath>

namespace game
{

namespace
{

/// Things lie on the metal up to so far from it (m).
constexpr float OnMetal = 0.15f;

/// How near a triangle a point lies, and the shares of its corners in the nearest place.
struct Nearness
{
    // Stays infinite for a triangle without area, which so loses against any limit.
    float distance = INFINITY;
    Vector3 shares;
};

// Projects the point onto the triangle's plane by solving for the shares of b and c, then clamps
// them in turn so that no share is negative and the three add up to 1. A point at a + ab / 4 + ac
// / 2 gives the shares 0.25, 0.25 and 0.5.
Nearness NearnessOf(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
{
    const Vector3 ab = b - a;
    const Vector3 ac = c - a;
    const Vector3 ap = point - a;
    const float abab = Dot(ab, ab);
    const float abac = Dot(ab, ac);
    const float acac = Dot(ac, ac);
    const float area = abab * acac - abac * abac;
    if (area < 1e-10f)
        return {};
    const float ofB = Clamp01((acac * Dot(ap, ab) - abac * Dot(ap, ac)) / area);
    const float ofC = Clamp((abab * Dot(ap, ac) - abac * Dot(ap, ab)) / area, 0, 1 - ofB);
    return {Length(ap - ab * ofB - ac * ofC), {1 - ofB - ofC, ofB, ofC}};
}

} // namespace

void VehicleDamage::WhenCreated()
{
    if (optionalMeshList.empty())
        optionalMeshList = object().FindAllDown<MeshRenderer>();
}

void VehicleDamage::OnContactBegin(const Contact& contact)
{
    Vector3 velocity = contact.relativeVelocity();
    velocity.y *= YforceDamp;
    const Vector3 toMe = object().position() - contact.point;
    // The speed is weighed by how well the normal points from the contact to the car's origin, and
    // a negative result is dropped below. A level 20 m/s with both in line gives 20 / 50 = 0.4.
    const float strength = Length(velocity) * Dot(contact.normal, Normalized(toMe));
    const float force = Clamp01(strength / maxCollisionStrength);
    // While the last crash still sounds, new contacts are ignored, so a car that scrapes along is
    // not dented anew at each touch.
    if (Length(toMe) <= 1 || force <= 0 || (crashSound && crashSound->playing()))
        return;
    if (crashSound)
    {
        // A light crash dents little, but it is heard.
        crashSound->volume = std::sqrt(force);
        crashSound->Play();
    }
    for (const Handle<MeshRenderer>& renderer : optionalMeshList)
    {
        if (renderer && renderer->mesh)
            Dent(*renderer, contact.point, force);
    }
}

void VehicleDamage::Dent(MeshRenderer& renderer, Vector3 point, float force) const
{
    const Object& part = renderer.object();
    const Vector3 position = part.position();
    const Quaternion rotation = part.rotation();
    const Vector3 scale = part.scale();
    // What lies too far away is not made its own mesh for it.
    const Bounds bounds = renderer.bounds();
    const Vector3 reach{demolutionRange, demolutionRange, demolutionRange};
    if (!bounds.Intersects({point, reach}))
        return;
    Mesh& mesh = renderer.OwnMesh();
    // Squared like the distances below, so the dent fades with the square: 0.25 m from the point,
    // with a range of 0.5 m, 1 - 0.0625 / 0.25 = 0.75 of the move is left.
    const float range = demolutionRange * demolutionRange;
    std::vector<Vector3> moves(mesh.vertices().size());
    for (std::size_t i = 0; i < moves.size(); ++i)
    {
        Vertex& vertex = mesh.writableVertices()[i];
        const Vector3 place = position + rotation * Scale(vertex.position, scale);
        const float distance = LengthSquared(place - point);
        if (distance >= range)
            continue;
        Vector3 toMiddle = object().position() - place;
        toMiddle.y = 0;
        const Vector3 direction = Normalized(Slerp(Normalized(place - point), Normalized(toMiddle), directionFactor));
        const Vector3 moved = direction * ((1 - distance / range) * force * maxMoveDelta);
        moves[i] = Inverse(rotation) * moved;
        vertex.position += moves[i];
    }
    mesh.Reshaped();
    renderer.Refresh();
    TakeAlong(part, mesh, moves);
}

// Runs after Dent has moved the metal, so it takes the moves off again to compare with the old
// shape. A vertex on the metal takes the move of the triangle nearest to it, mixed by the corners'
// shares; every triangle is tried for every vertex.
void VehicleDamage::TakeAlong(const Object& part, const Mesh& metal, const std::vector<Vector3>& moves) const
{
    const std::vector<Vertex>& vertices = metal.vertices();
    const std::vector<std::uint32_t>& corners = metal.indices();
    const auto before = [&](std::uint32_t corner) { return vertices[corner].position - moves[corner]; };
    const auto moveOf = [&](Vector3 point) {
        float nearest = OnMetal;
        Vector3 move;
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3)
        {
            const Nearness near = NearnessOf(point, before(corners[i]), before(corners[i + 1]), before(corners[i + 2]));
            if (near.distance >= nearest)
                continue;
            nearest = near.distance;
            move = moves[corners[i]] * near.shares.x + moves[corners[i + 1]] * near.shares.y +
                   moves[corners[i + 2]] * near.shares.z;
        }
        return move;
    };
    std::vector<Handle<MeshRenderer>> others = part.FindAllDown<MeshRenderer>();
    for (const Handle<Object>& object : carried)
        std::ranges::copy(object->FindAllDown<MeshRenderer>(Inactive::Included), std::back_inserter(others));
    for (const Handle<MeshRenderer>& other : others)
    {
        // A mesh in the list is dented by itself and would move twice.
        if (!other->mesh || std::ranges::find(optionalMeshList, other) != optionalMeshList.end())
            continue;
        const Object& own = other->object();
        Mesh& mesh = other->OwnMesh();
        for (Vertex& vertex : mesh.writableVertices())
        {
            const Vector3 move = moveOf(part.ToLocalPoint(own.ToWorldPoint(vertex.position)));
            vertex.position += own.ToLocalDirection(part.ToWorldDirection(move));
        }
        mesh.Reshaped();
        other->Refresh();
    }
}

REFLECT(VehicleDamage, Component)
{
    FIELDS(VehicleDamage, maxMoveDelta, maxCollisionStrength, YforceDamp, demolutionRange, directionFactor)
    FIELDS(VehicleDamage, optionalMeshList)
    type.Field("crashSound", &VehicleDamage::crashSound).Optional();
    OPTIONAL_FIELDS(VehicleDamage, carried)
}

} // namespace game
