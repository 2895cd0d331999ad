#pragma once

#include "core/names.h"
#include "platform/picture/render.h"

#include <vector>

namespace game
{

/// Keeps surfaces moving while the game is paused.
class ShaderUnscaledTimeSupport : public Component
{
    REFLECTED(ShaderUnscaledTimeSupport)
public:
    static constexpr PropertyId UnscaledTime = Material::UnscaledTime;

    std::vector<Material*> materials;

    void SetUnscaledTime(float time);

    void WhenCreated() override { ++_instancesCount; }
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    /// The last one gives the materials back to the game's time.
    static inline int _instancesCount = 0;
};

} // namespace game
