/*
 * Brings a posed figure into the world and takes it out.
 */
#include "world/units/human_actor_unit.h"

#include "player/figures/outfit.h"

namespace game
{

void HumanActorUnit::Init(Object& actor)
{
    _id = actor.id();
    _transform = actor;
    _riggedActor = actor.Find<RiggedActor>();
    _isSpawned = true;
}

void HumanActorUnit::Respawn(Vector3 position, Quaternion rotation)
{
    _transform->SetPose(position, rotation);
    Show();
    _isSpawned = true;
}

void HumanActorUnit::Release()
{
    // Let go of first, so that the figure does not come back still tied to its old rig.
    UnsetRig();
    Hide();
    _isSpawned = false;
}

void HumanActorUnit::Dress() { outfit()->PutOn(*_transform); }

} // namespace game
