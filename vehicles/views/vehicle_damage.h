#pragma once

#include "core/names.h"
#include "platform/physics/physics.h"
#include "platform/picture/render.h"
#include "platform/sound/audio.h"

namespace game
{

/// Dents a car where it is hit.
class VehicleDamage : public Component, public ContactListener
{
    REFLECTED(VehicleDamage)
public:
    /// Metres that the hardest blow moves the metal.
    float maxMoveDelta = 1;
    /// Metres a second of the hardest blow.
    float maxCollisionStrength = 50;
    /// Share of the blow's vertical part that counts.
    float YforceDamp = 0.1f;
    /// Metres around the blow.
    float demolutionRange = 0.5f;
    /// 0 pushes the metal aside, 1 towards the middle of the car.
    float directionFactor = 0;
    /// What gives way; empty for everything below.
    std::vector<Handle<MeshRenderer>> optionalMeshList;
    /// What lies on the metal, but not below it.
    std::vector<Handle<Object>> carried;
    Handle<AudioSource> crashSound;

    void WhenCreated() override;
    void OnContactBegin(const Contact& contact) override;

private:
    void Dent(MeshRenderer& renderer, Vector3 point, float force) const;
    /// Lamps, plates and panes on the metal go with it.
    void TakeAlong(const Object& part, const Mesh& metal, const std::vector<Vector3>& moves) const;
};

} // namespace game
