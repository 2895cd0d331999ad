/*
 * Builds the triangles of a mesh from its list of parts. Build lets AddBox, AddFace and AddRound
 * append each part's shape within a cube from -0.5 to 0.5, then sizes, turns, moves and colours
 * just the vertices which that part added. The helpers share the growing vertex and index lists
 * and number new vertices by the list's length. The bounds come last, since they need the final
 * positions.
 */
#include "platform/mesh.h"

#include <algorithm>

namespace platform
{
namespace
{

/// Points of a half circle from bottom to top.
std::vector<Vector2> Arc(float radius, float center, int steps, float from, float to)
{
    // Gives steps + 1 points, both ends included. Steps must be above zero, as it divides.
    std::vector<Vector2> points;
    for (int i = 0; i <= steps; ++i)
    {
        const float angle = (from + (to - from) * float(i) / float(steps)) * DegreesToRadians;
        // Rounding can make the cosine of 90 degrees slightly negative. Clamped to 0, the pole
        // lies on the axis, where AddRound leaves out triangles without area.
        points.push_back({std::max(radius * std::cos(angle), 0.0f), center + radius * std::sin(angle)});
    }
    return points;
}

} // namespace

// Of the mesh's own fields only the parts are reflected, so the triangles are made anew from them.
void Mesh::WhenLoaded(Game&)
{
    Build();
}

void Mesh::Build()
{
    _vertices.clear();
    _indices.clear();
    for (const MeshPart& part : parts)
    {
        const std::size_t first = _vertices.size();
        // Fewer than three sides enclose nothing, and zero would be divided by. Stairs thus have
        // at least three steps.
        const int segments = std::max(part.segments, 3);
        // Unit shapes; the part's size stretches them, and their normals by its inverse.
        switch (part.shape)
        {
        case Shape::Box:
            AddBox({-0.5f, -0.5f, -0.5f}, {0.5f, 0.5f, 0.5f});
            break;
        case Shape::Plane:
            AddFace({{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}});
            break;
        case Shape::Cylinder:
            // Three lines: bottom, side and top. With 16 segments that is 16 * (1 + 2 + 1) = 64
            // triangles, as the caps need one for each segment.
            AddRound({{0, -0.5f}, {0.5f, -0.5f}, {0.5f, 0.5f}, {0, 0.5f}}, segments, false);
            break;
        case Shape::Cone:
            AddRound({{0, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}}, segments, false);
            break;
        case Shape::Sphere:
            // Half as many steps from pole to pole as around: 16 segments give steps of 22.5
            // degrees both ways.
            AddRound(Arc(0.5f, 0, std::max(segments / 2, 2), -90, 90), segments, true);
            break;
        case Shape::Capsule:
        {
            // The caps stay round: their share of the height depends on the size.
            const float radius = part.size.y != 0 ? std::min(0.5f * part.size.x / part.size.y, 0.5f) : 0.5f;
            // For a size of (1, 2, 1) the radius is 0.25: the lower cap reaches from -0.5 to
            // -0.25, the upper from 0.25 to 0.5. The line between the two arcs becomes the
            // straight side.
            std::vector<Vector2> profile = Arc(0.5f, 0, std::max(segments / 4, 2), -90, 0);
            const std::vector<Vector2> top = Arc(0.5f, 0, std::max(segments / 4, 2), 0, 90);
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
        case Shape::Ramp:
            AddFace({{-0.5f, -0.5f, -0.5f}, {-0.5f, 0.5f, 0.5f}, {0.5f, 0.5f, 0.5f}, {0.5f, -0.5f, -0.5f}});
            AddFace({{0.5f, -0.5f, 0.5f}, {0.5f, 0.5f, 0.5f}, {-0.5f, 0.5f, 0.5f}, {-0.5f, -0.5f, 0.5f}});
            AddFace({{-0.5f, -0.5f, -0.5f}, {-0.5f, -0.5f, 0.5f}, {-0.5f, 0.5f, 0.5f}});
            AddFace({{0.5f, 0.5f, 0.5f}, {0.5f, -0.5f, 0.5f}, {0.5f, -0.5f, -0.5f}});
            AddFace({{0.5f, -0.5f, -0.5f}, {0.5f, -0.5f, 0.5f}, {-0.5f, -0.5f, 0.5f}, {-0.5f, -0.5f, -0.5f}});
            break;
        // Each step is a box that stands on the bottom, and `high` is both its top and its far
        // end. Of four steps the first ends at -0.25, the last at 0.5.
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
        {
            Vertex& vertex = _vertices[i];
            const Vector3 size = part.size;
            // A flat part may have a size of 0, which must not divide. With a size of (2, 1, 1) a
            // normal along (1, 1, 0) becomes (0.5, 1, 0), upright on the stretched slope.
            const auto shrink = [](float value, float by) { return by != 0 ? value / by : value; };
            vertex.position = part.position + part.rotation * Scale(vertex.position, size);
            vertex.normal = Normalized(part.rotation * Normalized(Vector3{shrink(vertex.normal.x, size.x),
                                                                         shrink(vertex.normal.y, size.y),
                                                                         shrink(vertex.normal.z, size.z)}));
            vertex.color = part.color;
        }
    }
    // Starts at a real vertex, so that the origin is not included for a mesh that lies elsewhere.
    if (!_vertices.empty())
        _bounds = {_vertices.front().position, {}};
    for (const Vertex& vertex : _vertices)
        _bounds.Include(vertex.position);
}

// Shares no vertices with its neighbours, so each corner keeps the normal it came with.
void Mesh::AddTriangle(Vertex a, Vertex b, Vertex c)
{
    for (const Vertex& vertex : {a, b, c})
    {
        _indices.push_back(std::uint32_t(_vertices.size()));
        _vertices.push_back(vertex);
    }
}

// The corners must be at least three, in one plane and around a convex outline. The first three
// give the normal, so their order decides which way the face looks. Build sets the colour later.
void Mesh::AddFace(std::initializer_list<Vector3> corners)
{
    const Vector3* const corner = corners.begin();
    const Vector3 normal = Normalized(Cross(corner[1] - corner[0], corner[2] - corner[0]));
    const auto first = std::uint32_t(_vertices.size());
    for (const Vector3& position : corners)
        _vertices.push_back({position, normal, {}});
    for (std::uint32_t i = 2; i < corners.size(); ++i)
    {
        // A fan around the first corner: four corners from vertex 8 on give 8, 9, 10 and 8, 10,
        // 11.
        for (const std::uint32_t index : {first, first + i - 1, first + i})
            _indices.push_back(index);
    }
}

// From the lowest corner to the highest; swapped along one axis, the faces would look inwards.
// Each face has its own four vertices, which keeps the edges hard.
void Mesh::AddBox(Vector3 l, Vector3 h)
{
    AddFace({{l.x, h.y, l.z}, {l.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, l.z}});
    AddFace({{h.x, l.y, l.z}, {h.x, l.y, h.z}, {l.x, l.y, h.z}, {l.x, l.y, l.z}});
    AddFace({{l.x, l.y, l.z}, {l.x, h.y, l.z}, {h.x, h.y, l.z}, {h.x, l.y, l.z}});
    AddFace({{h.x, l.y, h.z}, {h.x, h.y, h.z}, {l.x, h.y, h.z}, {l.x, l.y, h.z}});
    AddFace({{l.x, l.y, h.z}, {l.x, h.y, h.z}, {l.x, h.y, l.z}, {l.x, l.y, l.z}});
    AddFace({{h.x, l.y, l.z}, {h.x, h.y, l.z}, {h.x, h.y, h.z}, {h.x, l.y, h.z}});
}

// Turns the profile around the y axis; its points are distance from the axis and height. It has to
// run from the bottom outwards and up, or normals and triangles would face inwards.
void Mesh::AddRound(const std::vector<Vector2>& profile, int segments, bool smoothAlongProfile)
{
    const auto slope = [&](std::size_t from, std::size_t to) {
        // Outwards, across the line from one point of the profile to the next.
        const Vector2 along = profile[to] - profile[from];
        return Normalized(Vector2{along.y, -along.x});
    };
    // Without smoothing both ends of a line get that line's own normal, so rims stay sharp.
    // Otherwise the two lines that meet at the point are averaged.
    const auto normalAt = [&](std::size_t point, std::size_t line) {
        if (!smoothAlongProfile)
            return slope(line, line + 1);
        // The first and last point lack a neighbour; straight down and straight up stand in for
        // it.
        const Vector2 before = point > 0 ? slope(point - 1, point) : Vector2{0, -1};
        const Vector2 after = point + 1 < profile.size() ? slope(point, point + 1) : Vector2{0, 1};
        return Normalized(before + after);
    };
    for (std::size_t line = 0; line + 1 < profile.size(); ++line)
    {
        for (int segment = 0; segment < segments; ++segment)
        {
            const auto vertex = [&](std::size_t point, int side) {
                // Side 1 of segment 2 and side 0 of segment 3 both give 3 / segments, so
                // neighbours meet without a gap.
                const float angle = float(segment + side) / float(segments) * 2 * Pi;
                const Vector2 direction{std::cos(angle), std::sin(angle)};
                const Vector2 normal = normalAt(point, line);
                return Vertex{{profile[point].x * direction.x, profile[point].y, profile[point].x * direction.y},
                              {normal.x * direction.x, normal.y, normal.x * direction.y},
                              {}};
            };
            const Vertex a = vertex(line, 0);
            const Vertex b = vertex(line + 1, 0);
            const Vertex c = vertex(line + 1, 1);
            const Vertex d = vertex(line, 1);
            // On the axis both sides of a segment fall together: b and c at the line's end, a and
            // d at its start. That triangle would have no area.
            if (profile[line + 1].x > 0)
                AddTriangle(a, b, c);
            if (profile[line].x > 0)
                AddTriangle(a, c, d);
        }
    }
}

REFLECT_FIELDS(MeshPart, shape, size, position, rotation, color, segments)

REFLECT(Mesh, Asset)
{
    FIELDS(Mesh, parts)
}

} // namespace platform
