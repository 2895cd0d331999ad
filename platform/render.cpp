#include "platform/render.h"

#include "platform/game.h"

#include <algorithm>

namespace platform
{

void MeshRenderer::WhenEnabled()
{
    Rendering& rendering = game().rendering();
    rendering._renderers.push_back(this);
    ++rendering._version;
    object().Follow(Follower::Picture);
}

void MeshRenderer::WhenDisabled()
{
    Rendering& rendering = game().rendering();
    // Order does not matter to who draws.
    const auto place = std::ranges::find(rendering._renderers, this);
    std::swap(*place, rendering._renderers.back());
    rendering._renderers.pop_back();
    ++rendering._version;
}

void MeshRenderer::Refresh()
{
    ++game().rendering()._version;
}

Bounds MeshRenderer::bounds() const
{
    return mesh ? Transform(object().toWorld(), mesh->bounds()) : Bounds{object().position(), {}};
}

REFLECT(Material, Asset)
{
    FIELDS(Material, surface, color, detail, scale, gloss)
}

REFLECT(MeshRenderer, Component)
{
    FIELDS(MeshRenderer, mesh, material, shadows)
}

REFLECT(Sun, Component)
{
    FIELDS(Sun, color, intensity)
}

REFLECT(Sky, Component)
{
    FIELDS(Sky, zenith, horizon, ground, ambient, hazeDistance)
}

REFLECT(LineRenderer, Component)
{
    FIELDS(LineRenderer, points, width, from, to)
}

} // namespace platform
