#include "vehicles/views/vehicle_damage.h"

namespace game
{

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
    const float strength = Length(velocity) * Dot(contact.normal, Normalized(toMe));
    if (Length(toMe) <= 1 || (crashSound && crashSound->playing()))
        return;
    if (crashSound)
    {
        crashSound->volume = Clamp01(strength / 1000);
        crashSound->Play();
    }
    const float force = Clamp01(strength / maxCollisionStrength);
    if (force <= 0)
        return;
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
    const float range = demolutionRange * demolutionRange;
    for (Vertex& vertex : mesh.writableVertices())
    {
        const Vector3 place = position + rotation * Scale(vertex.position, scale);
        const float distance = LengthSquared(place - point);
        if (distance >= range)
            continue;
        Vector3 toMiddle = object().position() - place;
        toMiddle.y = 0;
        const Vector3 direction = Normalized(Slerp(Normalized(place - point), Normalized(toMiddle), directionFactor));
        const Vector3 moved = direction * ((1 - distance / range) * force * maxMoveDelta);
        vertex.position += Inverse(rotation) * moved;
    }
    mesh.Reshaped();
    renderer.Refresh();
}

REFLECT(VehicleDamage, Component)
{
    FIELDS(VehicleDamage, maxMoveDelta, maxCollisionStrength, YforceDamp, demolutionRange, directionFactor)
    FIELDS(VehicleDamage, optionalMeshList)
    type.Field("crashSound", &VehicleDamage::crashSound).Optional();
}

} // namespace game
