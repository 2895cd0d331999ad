/*
 * Writes the unscaled clock to the listed materials each frame. The instances share one count,
 * raised on creation and lowered on destruction, and the one that brings it to zero sets its
 * materials back to 0.
 */
#include "core/helpers/shader_unscaled_time_support.h"

#include "platform/game.h"

namespace game
{

void ShaderUnscaledTimeSupport::SetUnscaledTime(float time)
{
    for (Material* const material : materials)
    {
        // Empty slots in the list are allowed.
        if (material)
            material->SetFloat(UnscaledTime, time);
    }
}

void ShaderUnscaledTimeSupport::EachFrame() { SetUnscaledTime(game().clock().unscaledTime()); }

void ShaderUnscaledTimeSupport::WhenDestroyed()
{
    if (--_instancesCount <= 0)
        SetUnscaledTime(0);
}

REFLECT(ShaderUnscaledTimeSupport, Component) { FIELDS(ShaderUnscaledTimeSupport, materials) }

} // namespace game
