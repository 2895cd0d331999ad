#include "world/units/human_actor_unit.h"

namespace game
{

void HumanActorUnit::Init(Object& actor)
{
    _id = actor.id();
    _transform = actor;
    _animator = actor.FindDown<Animator>(Inactive::Included);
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
    Hide();
    _isSpawned = false;
}

} // namespace game
