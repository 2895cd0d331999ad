#include "platform/picture/mesh.h"

#include "platform/interface/lettering.h"

#include <algorithm>

namespace platform
{
namespace
{

/// Points of a half circle from bottom to top.
std::vector<Vector2> Arc(float radius, float center, int steps, float from, float to)
{
    std::vector<Vector2> points;
    for (int i = 0; i <= steps; ++i)
    {
        const float angle = (from + (to - from) * float(i) / float(steps)) * DegreesToRadians;
        points.push_back({std::max(radius * std::cos(angle), 0.0f), center + radius * std::sin(angle)});
    }
    return points;
}

/// Share of a side that a bevel takes at each end.
float CutOf(float bevel, float side) { return side != 0 ? std::min(bevel / std::abs(side), 0.5f) : 0.5f; }

/// From a unit shape into the mesh: the part's size stretches positions, and normals by its inverse.
void Place(Vertex& vertex, const MeshPart& part)
{
    const Vector3 size = part.size;
    const float width = LerpUnclamped(1, part.taper, vertex.position.y + 0.5f);
    const auto shrink = [](float value, float by) { return by != 0 ? value / by : value; };
    // Sides that draw together look up.
    const Vector3 outwards = Scale(vertex.normal, vertex.position);
    vertex.normal.y = vertex.normal.y * width + (outwards.x + outwards.z) * (1 - part.taper);
    vertex.position = part.position + part.rotation * Scale(vertex.position, {size.x * width, size.y, size.z * width});
    vertex.normal =
        Normalized(part.rotation * Normalized(Vector3{shrink(vertex.normal.x, size.x), shrink(vertex.normal.y, size.y),
                                                      shrink(vertex.normal.z, size.z)}));
    vertex.color = part.color;
    // Names shine by night.
    if (part.shape == Shape::Letters)
        vertex.color.a = 0;
    vertex.bone = std::max(part.bone, 0);
}

/// Puts the part's further copies behind its first one, which begins there.
void Repeat(const MeshPart& part, std::vector<Vertex>& vertices, std::size_t firstVertex,
            std::vector<std::uint32_t>& indices, std::size_t firstIndex)
{
    const std::size_t lastVertex = vertices.size();
    const std::size_t lastIndex = indices.size();
    for (int copy = 1; copy < part.count; ++copy)
    {
        const auto offset = std::uint32_t(vertices.size() - firstVertex);
        for (std::size_t i = firstVertex; i < lastVertex; ++i)
        {
            Vertex vertex = vertices[i];
            vertex.position = vertex.position + part.step * float(copy);
            vertices.push_back(vertex);
        }
        for (std::size_t i = firstIndex; i < lastIndex; ++i)
            indices.push_back(indices[i] + offset);
    }
}

} // namespace

void Mesh::WhenLoaded(Game&) { Build(); }

void Mesh::Build()
{
    _vertices.clear();
    _indices.clear();
    for (const MeshPart& part : parts)
    {
        const std::size_t first = _vertices.size();
        const std::size_t firstIndex = _indices.size();
        const int segments = std::max(part.segments, 3);
        // Unit shapes; Place stretches them.
        switch (part.shape)
        {
        case Shape::Box:
            if (part.bevel > 0)
                AddBevelledBox(
                    {CutOf(part.bevel, part.size.x), CutOf(part.bevel, part.size.y), CutOf(part.bevel, part.size.z)});
            else
                AddBox({-0.5f, -0.5f, -0.5f}, {0.5f, 0.5f, 0.5f});
            break;
        case Shape::Plane: AddFace({{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}}); break;
        case Shape::Cylinder: AddRound({{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}}, segments, false); break;
        case Shape::Cone: AddRound({{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}}, segments, false); break;
        case Shape::Sphere: AddRound(Arc(0.5f, 0, std::max(segments / 2, 2), -90, 90), segments, true); break;
        case Shape::Dome:
        {
            std::vector<Vector2> profile = Arc(0.5f, 0, std::max(segments / 4, 1), 0, 90);
            for (Vector2& point : profile)
                point.y = point.y * 2 - 0.5f;
            AddRound(profile, segments, true);
            break;
        }
        case Shape::Capsule:
        {
            // The caps stay round: their share of the height depends on the size.
            const float radius = part.size.y != 0 ? std::min(0.5f * part.size.x / part.size.y, 0.5f) : 0.5f;
            // With four sides, as from far off, they are points.
            const int steps = segments > 4 ? std::max(segments / 4, 2) : 1;
            std::vector<Vector2> profile = Arc(0.5f, 0, steps, -90, 0);
            const std::vector<Vector2> top = Arc(0.5f, 0, steps, 0, 90);
            for (Vector2& point : profile)
                point.y = -0.5f + radius + point.y * 2 * radius;
            for (const Vector2 point : top)
                profile.push_back({point.x, 0.5f - radius + point.y * 2 * radius});
            AddRound(profile, segments, true);
            break;
        }
        case Shape::Roof:
            AddFace({{-0.5f, -0.5f, -0.5f}, {-0.5f, -0.5f, 0.5f}, {0, 0.5f, 0.5f}, {0, 0.5f, -0.5f}});
            AddFace({{0, 0.5f, -0.5f}, {0, 0.5f, 0.5f}, {0.5f, -0.5f, 0.5f}, {0.5f, -0.5f, -0.5f}});
            AddFace({{-0.5f, -0.5f, -0.5f}, {0, 0.5f, -0.5f}, {0.5f, -0.5f, -0.5f}});
            AddFace({{0.5f, -0.5f, 0.5f}, {0, 0.5f, 0.5f}, {-0.5f, -0.5f, 0.5f}});
            break;
        case Shape::HipRoof:
        {
            // All sides have the same slope, whatever the size.
            const float end = part.size.z != 0 ? std::max(0.5f - 0.5f * part.size.x / part.size.z, 0.0f) : 0.0f;
            AddFace({{-0.5f, -0.5f, -0.5f}, {-0.5f, -0.5f, 0.5f}, {0, 0.5f, end}, {0, 0.5f, -end}});
            AddFace({{0.5f, -0.5f, 0.5f}, {0.5f, -0.5f, -0.5f}, {0, 0.5f, -end}, {0, 0.5f, end}});
            AddFace({{0.5f, -0.5f, -0.5f}, {-0.5f, -0.5f, -0.5f}, {0, 0.5f, -end}});
            AddFace({{-0.5f, -0.5f, 0.5f}, {0.5f, -0.5f, 0.5f}, {0, 0.5f, end}});
            break;
        }
        case Shape::Letters:
            // Seen from the front, x runs to the left.
            for (const auto& [a, b, c, d] : Lettering::Cut(part.text))
            {
                const auto at = [&](Vector2 point) {
                    return Vector3{-point.x * part.size.y / part.size.x, point.y - 0.5f, 0};
                };
                AddFace({at(a), at(b), at(c), at(d)}, Vector3::Forward);
            }
            break;
        case Shape::Ramp:
            AddFace({{-0.5f, -0.5f, -0.5f}, {-0.5f, 0.5f, 0.5f}, {0.5f, 0.5f, 0.5f}, {0.5f, -0.5f, -0.5f}});
            AddFace({{0.5f, -0.5f, 0.5f}, {0.5f, 0.5f, 0.5f}, {-0.5f, 0.5f, 0.5f}, {-0.5f, -0.5f, 0.5f}});
            AddFace({{-0.5f, -0.5f, -0.5f}, {-0.5f, -0.5f, 0.5f}, {-0.5f, 0.5f, 0.5f}});
            AddFace({{0.5f, 0.5f, 0.5f}, {0.5f, -0.5f, 0.5f}, {0.5f, -0.5f, -0.5f}});
            AddFace({{0.5f, -0.5f, -0.5f}, {0.5f, -0.5f, 0.5f}, {-0.5f, -0.5f, 0.5f}, {-0.5f, -0.5f, -0.5f}});
            break;
        case Shape::Stairs:
            for (int step = 0; step < segments; ++step)
            {
                const float low = float(step) / float(segments) - 0.5f;
                const float high = float(step + 1) / float(segments) - 0.5f;
                AddBox({-0.5f, -0.5f, low}, {0.5f, high, high});
            }
            break;
        }
        for (std::size_t i = first; i < _vertices.size(); ++i)
            Place(_vertices[i], part);
        Repeat(part, _vertices, first, _indices, firstIndex);
    }
    Reshaped();
}

void Mesh::Merge(std::span<const MergedMesh> meshes)
{
    _vertices.clear();
    _indices.clear();
    for (const auto& [mesh, toWhole] : meshes)
    {
        const auto first = std::uint32_t(_vertices.size());
        const float* const m = toWhole.m;
        const Vector3 axes[] = {{m[0], m[1], m[2]}, {m[4], m[5], m[6]}, {m[8], m[9], m[10]}};
        for (Vertex vertex : mesh->vertices())
        {
            vertex.position = TransformPoint(toWhole, vertex.position);
            // Stretching turns a normal the other way than a surface.
            Vector3 normal;
            const float along[] = {vertex.normal.x, vertex.normal.y, vertex.normal.z};
            for (int axis = 0; axis < 3; ++axis)
                normal += axes[axis] * (along[axis] / std::max(Dot(axes[axis], axes[axis]), 1e-6f));
            vertex.normal = Normalized(normal);
            vertex.bone = 0;
            _vertices.push_back(vertex);
        }
        for (const std::uint32_t index : mesh->indices())
            _indices.push_back(first + index);
    }
    Reshaped();
}

void Mesh::CopyForm(const Mesh& other)
{
    _vertices = other._vertices;
    _indices = other._indices;
    Reshaped();
}

void Mesh::Reshaped()
{
    _formLife.End();
    _formLife = Life::Begin();
    _bounds = {};
    _boneBounds.assign(1, {});
    std::vector<bool> isMeasured(1, false);
    for (std::size_t i = 0; i < _vertices.size(); ++i)
    {
        const Vector3 position = _vertices[i].position;
        const auto bone = std::size_t(_vertices[i].bone);
        if (i == 0)
            _bounds.center = position;
        _bounds.Include(position);
        if (bone >= _boneBounds.size())
        {
            _boneBounds.resize(bone + 1);
            isMeasured.resize(bone + 1);
        }
        if (!isMeasured[bone])
            _boneBounds[bone].center = position;
        isMeasured[bone] = true;
        _boneBounds[bone].Include(position);
    }
}

void Mesh::AddFace(std::initializer_list<Vector3> corners)
{
    const Vector3* const corner = corners.begin();
    AddFace(corners, Normalized(Cross(corner[1] - corner[0], corner[2] - corner[0])));
}

void Mesh::AddFace(std::initializer_list<Vector3> corners, Vector3 normal)
{
    const auto first = std::uint32_t(_vertices.size());
    for (const Vector3& position : corners)
        _vertices.push_back({position, normal, {}});
    for (std::uint32_t i = 2; i < corners.size(); ++i)
    {
        for (const std::uint32_t index : {first, first + i - 1, first + i})
            _indices.push_back(index);
    }
}

void Mesh::AddBox(Vector3 l, Vector3 h)
{
    AddFace({{l.x, h.y, l.z}, {l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, l.z}});
    AddFace({{h.x, l.y, l.z}, {h.x, l.y, h.z}, {l.x, l.y, h.z}, {l.x, l.y, l.z}});
    AddFace({{l.x, l.y, l.z}, {l.x, h.y, l.z}, {h.x, h.y, l.z}, {h.x, l.y, l.z}});
    AddFace({{h.x, l.y, h.z}, {h.x, h.y, h.z}, {l.x, h.y, h.z}, {l.x, l.y, h.z}});
    AddFace({{l.x, l.y, h.z}, {l.x, h.y, h.z}, {l.x, h.y, l.z}, {l.x, l.y, l.z}});
    AddFace({{h.x, l.y, l.z}, {h.x, h.y, l.z}, {h.x, h.y, h.z}, {h.x, l.y, h.z}});
}

void Mesh::AddBevelledBox(Vector3 bevel)
{
    const auto first = std::uint32_t(_vertices.size());
    const float cut[] = {bevel.x, bevel.y, bevel.z};
    // Each corner has a vertex for each of its sides, which keeps that side's normal: light then runs softly
    // over the edge. Bits of a corner's number tell whether it lies at the high end of x, y and z.
    for (int corner = 0; corner < 8; ++corner)
    {
        for (int side = 0; side < 3; ++side)
        {
            float position[3];
            float normal[3] = {};
            for (int axis = 0; axis < 3; ++axis)
            {
                const float sign = corner >> axis & 1 ? 1.0f : -1.0f;
                position[axis] = sign * (axis == side ? 0.5f : 0.5f - cut[axis]);
                normal[axis] = axis == side ? sign : 0;
            }
            _vertices.push_back({{position[0], position[1], position[2]}, {normal[0], normal[1], normal[2]}, {}});
        }
    }
    const auto add = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        const Vector3 from = _vertices[first + a].position;
        const Vector3 across = Cross(_vertices[first + b].position - from, _vertices[first + c].position - from);
        const bool isOutwards = Dot(across, from + _vertices[first + b].position + _vertices[first + c].position) > 0;
        for (const std::uint32_t corner : {a, isOutwards ? b : c, isOutwards ? c : b})
            _indices.push_back(first + corner);
    };
    for (std::uint32_t axis = 0; axis < 3; ++axis)
    {
        const std::uint32_t next = (axis + 1) % 3;
        const std::uint32_t last = (axis + 2) % 3;
        for (std::uint32_t end = 0; end < 2; ++end)
        {
            // The side at this end of the axis.
            const auto corner = [&](std::uint32_t u, std::uint32_t v) {
                return (end << axis | u << next | v << last) * 3 + axis;
            };
            add(corner(0, 0), corner(1, 0), corner(1, 1));
            add(corner(0, 0), corner(1, 1), corner(0, 1));
            // The strip along the last axis between this side and its neighbour.
            for (std::uint32_t side = 0; side < 2; ++side)
            {
                const std::uint32_t low = end << axis | side << next;
                const std::uint32_t high = low | 1u << last;
                add(low * 3 + axis, low * 3 + next, high * 3 + next);
                add(low * 3 + axis, high * 3 + next, high * 3 + axis);
            }
        }
    }
    for (std::uint32_t corner = 0; corner < 8; ++corner)
        add(corner * 3, corner * 3 + 1, corner * 3 + 2);
}

void Mesh::AddRound(const std::vector<Vector2>& profile, int segments, bool smoothAlongProfile)
{
    const auto slope = [&](std::size_t from, std::size_t to) {
        // Outwards, across the line from one point of the profile to the next.
        const Vector2 along = profile[to] - profile[from];
        return Normalized(Vector2{along.y, -along.x});
    };
    const auto normalAt = [&](std::size_t point, std::size_t line) {
        if (!smoothAlongProfile)
            return slope(line, line + 1);
        const Vector2 after = point + 1 < profile.size() ? slope(point, point + 1) : Vector2{0, 1};
        const Vector2 before = point > 0 ? slope(point - 1, point) : profile[0].x > 0 ? after : Vector2{0, -1};
        return Normalized(before + after);
    };
    // The corners around one point of the profile. Triangles share them, since each is worked out anew for every
    // picture.
    const auto addRing = [&](std::size_t point, std::size_t line) {
        const auto first = std::uint32_t(_vertices.size());
        const Vector2 normal = normalAt(point, line);
        for (int side = 0; side < segments; ++side)
        {
            const float angle = float(side) / float(segments) * 2 * Pi;
            const Vector2 direction{std::cos(angle), std::sin(angle)};
            _vertices.push_back({{profile[point].x * direction.x, profile[point].y, profile[point].x * direction.y},
                                 {normal.x * direction.x, normal.y, normal.x * direction.y},
                                 {}});
        }
        return first;
    };
    std::uint32_t upper = addRing(0, 0);
    for (std::size_t line = 0; line + 1 < profile.size(); ++line)
    {
        const std::uint32_t lower = smoothAlongProfile || line == 0 ? upper : addRing(line, line);
        upper = addRing(line + 1, line);
        for (int segment = 0; segment < segments; ++segment)
        {
            const auto side = std::uint32_t(segment);
            const std::uint32_t next = (side + 1) % std::uint32_t(segments);
            if (profile[line + 1].x > 0)
                _indices.insert(_indices.end(), {lower + side, upper + side, upper + next});
            if (profile[line].x > 0)
                _indices.insert(_indices.end(), {lower + side, upper + next, lower + next});
        }
    }
}

REFLECT_FIELDS(MeshPart, shape, size, position, rotation, color, segments, bevel, text, count, step, taper, bone)

REFLECT(Mesh, Asset)
{
    type.HasDefaults();
    FIELDS(Mesh, parts)
}

} // namespace platform
