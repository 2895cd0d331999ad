#pragma once

#include "core/names.h"
#include "platform/people/npc.h"
#include "platform/physics/physics.h"

namespace game
{

/// Where people aim at a body: at the side of its collider that they face.
class NpcTargetModifierExtension : public Component, public ITargetPositionModifier
{
    REFLECTED(NpcTargetModifierExtension)
public:
    /// From so far away the side is looked for (metres).
    static constexpr float MaxRayLength = 10;

    float heightOffset = 0;
    /// How deep inside the collider the point lies.
    float insideOffset = 0.1f;
    Handle<Collider> targetCollider;

    Vector3 GetHeightPositionModifier() const override { return object().up() * heightOffset; }
    Vector3 GetTargetPosition(Vector3 viewPoint) const override;
};

/// Gives a person's animator its controller.
class NpcAnimationControllerExtension : public Component, public IAnimatorControllerExtension
{
    REFLECTED(NpcAnimationControllerExtension)
public:
    platform::AnimatorController* animatorController = nullptr;

    platform::AnimatorController* GetAnimatorController() const override { return animatorController; }
};

} // namespace game
