/*
 * Keeps the lists a picture is drawn from. Mesh renderers with the same mesh, material and shadow
 * mode share one batch: Add gives a renderer a place in its batch, Place writes matrix, bounds and
 * layer there, Remove takes it out again. Update rewrites the places of objects that the world
 * reports as moved. Suns, skies and lines are plain lists of pointers, joined and left in the
 * enable hooks.
 */
#include "platform/render.h"

#include "platform/game.h"

#include <algorithm>

namespace platform
{

void MeshRenderer::WhenEnabled()
{
    game().rendering().Add(*this);
    // Add leaves the place empty; following makes the world list the object, so that Update fills
    // it.
    object().Follow(Follower::Picture);
}

void MeshRenderer::WhenDisabled()
{
    game().rendering().Remove(*this);
}

void MeshRenderer::Refresh()
{
    // Below zero means in no batch. Otherwise Remove finds the old batch by its number, whatever
    // the fields say now.
    if (_batch < 0)
        return;
    game().rendering().Remove(*this);
    game().rendering().Add(*this);
    game().rendering().Place(*this);
}

Bounds MeshRenderer::bounds() const
{
    return mesh ? Transform(object().toWorld(), mesh->bounds()) : Bounds{object().position(), {}};
}

void Sun::WhenEnabled()
{
    game().rendering()._suns.push_back(this);
}

void Sun::WhenDisabled()
{
    std::erase(game().rendering()._suns, this);
}

void Sky::WhenEnabled()
{
    game().rendering()._skies.push_back(this);
}

void Sky::WhenDisabled()
{
    std::erase(game().rendering()._skies, this);
}

void LineRenderer::WhenEnabled()
{
    game().rendering()._lines.push_back(this);
}

void LineRenderer::WhenDisabled()
{
    std::erase(game().rendering()._lines, this);
}

// ---- What there is to draw

void Rendering::Add(MeshRenderer& renderer)
{
    // A new key gets the count of batches as its number: with three batches, an unseen key becomes
    // number 3.
    const auto [entry, isNew] =
        _numbers.try_emplace({renderer.mesh, renderer.material, renderer.shadows}, int(_batches.size()));
    if (isNew)
    {
        _batches.push_back({renderer.mesh, renderer.material, renderer.shadows});
        _byMesh.clear();
        for (const auto& [key, number] : _numbers)
            _byMesh.push_back(number);
    }
    Batch& batch = _batches[std::size_t(entry->second)];
    renderer._batch = entry->second;
    renderer._place = int(batch.places.size());
    batch.places.emplace_back();
    batch.renderers.push_back(&renderer);
}

void Rendering::Remove(MeshRenderer& renderer)
{
    Batch& batch = _batches[std::size_t(renderer._batch)];
    // The last one fills the gap: order does not matter to who draws.
    const auto gap = std::size_t(renderer._place);
    batch.places[gap] = batch.places.back();
    batch.renderers[gap] = batch.renderers.back();
    batch.renderers[gap]->_place = int(gap);
    batch.places.pop_back();
    batch.renderers.pop_back();
    // Comes last, since the renderer may itself be the last one and have just been given the gap
    // as its place.
    renderer._batch = renderer._place = -1;
}

void Rendering::Place(const MeshRenderer& renderer)
{
    Batch::Place& place = _batches[std::size_t(renderer._batch)].places[std::size_t(renderer._place)];
    // The matrix lies column by column: row 0 takes m[0], m[4], m[8] and m[12]. The fourth row is
    // left out.
    const float* const m = renderer.object().toWorld().m;
    for (int row = 0; row < 3; ++row)
        place.rows[row] = {m[row], m[row + 4], m[row + 8], m[row + 12]};
    const Bounds bounds = renderer.bounds();
    place.center = bounds.center;
    place.radius = Length(bounds.extents);
    place.layer = renderer.object().layer();
}

void Rendering::Update(World& world)
{
    world.VisitMoved(Follower::Picture, [this](Object& object) {
        for (int i = 0; i < object.componentCount(); ++i)
        {
            const MeshRenderer* const renderer = dynamic_cast<MeshRenderer*>(&object.component(i));
            if (renderer && renderer->_batch >= 0)
                Place(*renderer);
        }
    });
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
