#pragma once

#include "platform/physics/physics.h"
#include "world/streaming/culling_settings.h"

namespace game
{

/// Marks a thing of which parts are off while the player is far away.
class CullingEntity : public Component
{
    REFLECTED(CullingEntity)
public:
    /// After the root of the gameplay scene, with which it registers.
    static constexpr int Order = 1;

    void WhenCreated() override;
    void WhenDestroyed() override;

    AutoCullingSettings* settings = nullptr;
    std::vector<Handle<Collider>> colliders;
    std::vector<Handle<Body>> bodies;
    std::vector<Handle<Light>> lights;
};

} // namespace game
