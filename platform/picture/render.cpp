#include "platform/picture/render.h"

#include "platform/effects/effects.h"
#include "platform/game.h"

#include <algorithm>

namespace platform
{

void Material::SetFloat(PropertyId property, float value)
{
    const auto found = std::ranges::find(_floats, property, &std::pair<PropertyId, float>::first);
    if (found != _floats.end())
        found->second = value;
    else
        _floats.emplace_back(property, value);
}

float Material::GetFloat(PropertyId property) const
{
    const auto found = std::ranges::find(_floats, property, &std::pair<PropertyId, float>::first);
    return found != _floats.end() ? found->second : 0;
}

void MeshRenderer::WhenEnabled()
{
    game().rendering().Add(*this);
    object().Follow(Follower::Picture);
}

void MeshRenderer::WhenDisabled() { game().rendering().Remove(*this); }

void MeshRenderer::Refresh()
{
    if (_batch < 0)
        return;
    game().rendering().Remove(*this);
    game().rendering().Add(*this);
    game().rendering().Place(*this);
}

void MeshRenderer::SetInFront(const Object& object, bool inFront)
{
    for (const Handle<MeshRenderer>& renderer : object.FindAllDown<MeshRenderer>(Inactive::Included))
    {
        if (std::exchange(renderer->inFront, inFront) != inFront)
            renderer->Refresh();
    }
}

Mesh& MeshRenderer::OwnMesh()
{
    if (!_ownMesh)
    {
        _ownMesh = std::make_unique<Mesh>();
        if (mesh)
            _ownMesh->CopyForm(*mesh);
        Refresh();
    }
    return *_ownMesh;
}

Bounds MeshRenderer::bounds() const
{
    const Mesh* const shown = shownMesh();
    if (!shown)
        return {object().position(), {}};
    const std::vector<Bounds>& parts = shown->boneBounds();
    Bounds all = Transform(Carrier(0).toWorld(), parts[0]);
    for (std::size_t bone = 1; bone < parts.size(); ++bone)
        all.Include(Transform(Carrier(int(bone)).toWorld(), parts[bone]));
    return all;
}

void SkinnedRenderer::WhenEnabled()
{
    // Placed in every frame: nobody has to follow its own object too.
    game().rendering().Add(*this);
    game().rendering()._skinned.push_back(this);
}

void SkinnedRenderer::WhenDisabled()
{
    std::erase(game().rendering()._skinned, this);
    MeshRenderer::WhenDisabled();
}

const Object& SkinnedRenderer::Carrier(int bone) const
{
    const Object* carrier = bone < int(bones.size()) ? bones[std::size_t(bone)].get() : nullptr;
    if (!carrier)
        carrier = rootBone.get();
    return carrier ? *carrier : object();
}

void LineRenderer::WhenEnabled() { game().rendering()._lines.push_back(this); }

void LineRenderer::WhenDisabled() { std::erase(game().rendering()._lines, this); }

void Trail::WhenEnabled()
{
    points.clear();
    _times.clear();
    LineRenderer::WhenEnabled();
}

void Trail::AfterFrame()
{
    const double now = game().clock().exactTime();
    const auto faded = std::ranges::find_if(_times, [&](double time) { return now - time < double(seconds); });
    points.erase(points.begin(), points.begin() + (faded - _times.begin()));
    _times.erase(_times.begin(), faded);
    // Its head follows the object; a new point stays behind when there is a way between them.
    const Vector3 head = object().position();
    const std::size_t count = points.size();
    if (count > 1 && Distance(points[count - 2], head) < width)
    {
        points.back() = head;
        _times.back() = now;
        return;
    }
    points.push_back(head);
    _times.push_back(now);
}

void SpriteRenderer::WhenEnabled() { game().rendering()._sprites.push_back(this); }

void SpriteRenderer::WhenDisabled() { std::erase(game().rendering()._sprites, this); }

// ---- What there is to draw

Rendering::Rendering(Game& game) : _effects(std::make_unique<Effects>(game)) {}

Rendering::~Rendering() = default;

void Rendering::Add(MeshRenderer& renderer)
{
    const Mesh* const mesh = renderer.shownMesh();
    const int bones = mesh ? int(mesh->boneBounds().size()) : 1;
    const auto [entry, isNew] = _numbers.try_emplace(
        {mesh, bones, renderer.material, renderer.shadows, renderer.inFront}, int(_batches.size()));
    if (isNew)
    {
        _batches.push_back({mesh, bones, renderer.material, renderer.shadows, renderer.inFront});
        _byMesh.clear();
        for (const auto& [key, number] : _numbers)
            _byMesh.push_back(number);
    }
    Batch& batch = _batches[std::size_t(entry->second)];
    renderer._batch = entry->second;
    renderer._place = int(batch.places.size());
    batch.places.emplace_back();
    batch.poses.resize(batch.places.size() * std::size_t(bones));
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
    const auto bones = std::size_t(batch.bones);
    for (std::size_t bone = 0; bone < bones; ++bone)
        batch.poses[gap * bones + bone] = batch.poses[batch.places.size() * bones + bone];
    batch.poses.resize(batch.places.size() * bones);
    batch.renderers.pop_back();
    renderer._batch = renderer._place = -1;
}

void Rendering::Place(const MeshRenderer& renderer)
{
    Batch& batch = _batches[std::size_t(renderer._batch)];
    for (int bone = 0; bone < batch.bones; ++bone)
    {
        Batch::Pose& pose = batch.poses[std::size_t(renderer._place * batch.bones + bone)];
        const float* const m = renderer.Carrier(bone).toWorld().m;
        for (int row = 0; row < 3; ++row)
            pose.rows[row] = {m[row], m[row + 4], m[row + 8], m[row + 12]};
    }
    Batch::Place& place = batch.places[std::size_t(renderer._place)];
    const Bounds bounds = renderer.bounds();
    place.center = bounds.center;
    place.radius = Length(bounds.extents);
    place.layer = renderer.object().layer();
}

std::span<const Batch::Pose> Rendering::PosesOf(const MeshRenderer& renderer) const
{
    if (renderer._batch < 0)
        return {};
    const Batch& batch = _batches[std::size_t(renderer._batch)];
    return std::span(batch.poses).subspan(std::size_t(renderer._place * batch.bones), std::size_t(batch.bones));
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
    for (const SkinnedRenderer* const renderer : _skinned)
        Place(*renderer);
}

REFLECT(Material, Asset)
{
    type.HasDefaults();
    FIELDS(Material, surface, color, detail, scale, gloss)
}

REFLECT(MeshRenderer, Component) { FIELDS(MeshRenderer, mesh, material, shadows) }

REFLECT(SkinnedRenderer, MeshRenderer)
{
    FIELDS(SkinnedRenderer, bones)
    // Clothes get it from the figure that puts them on.
    type.Field("rootBone", &SkinnedRenderer::rootBone).Optional();
}

REFLECT(LineRenderer, Component) { FIELDS(LineRenderer, points, width, from, to) }

REFLECT(Trail, LineRenderer) { FIELDS(Trail, seconds) }

REFLECT(SpriteRenderer, Component)
{
    FIELDS(SpriteRenderer, color, size, facesCamera)
    type.Field("sprite", &SpriteRenderer::sprite).Optional();
}

} // namespace platform
