#pragma once

#include "platform/base/life.h"
#include "platform/base/math.h"
#include "platform/data/assets.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace platform
{

struct Vertex
{
    Vector3 position;
    Vector3 normal;
    /// Without alpha it shines by night; nothing of a mesh is transparent.
    Color color;
    std::int32_t bone = 0;
};

/// Shapes that meshes are made of. Sizes are in metres; each stands on its own centre but for those that say
/// otherwise.
ENUMERATION(Shape,
            /// `size` along the axes.
            Box,
            /// The upper side only.
            Plane,
            /// Diameter `size.x` and `size.z`, height `size.y`. A dome is the upper half of a sphere, without a floor.
            Cylinder, Cone, Sphere, Dome,
            /// Height `size.y` with its caps.
            Capsule,
            /// A ridge along z over `size`; the second slopes at its ends too.
            Roof, HipRoof,
            /// Rises towards +z.
            Ramp, Stairs,
            /// `text` for signs: flat, seen from +z, capitals as high as `size.y`.
            Letters)

struct MeshPart
{
    REFLECTED(MeshPart)
    Shape shape = Shape::Box;
    Vector3 size{1, 1, 1};
    Vector3 position;
    Quaternion rotation;
    Color color;
    /// Around a round shape, or the steps of stairs.
    int segments = 16;
    /// Metres that are taken off the edges of a box, which then look round.
    float bevel = 0;
    std::string text;
    /// So many of them in a row, each a step further.
    int count = 1;
    Vector3 step;
    /// Width of the upper end as a share of the lower one's.
    float taper = 1;
    /// Number of the object that carries the part, in whose space it lies. Only a SkinnedRenderer has more than one.
    int bone = 0;
};

class Mesh;

struct MergedMesh
{
    const Mesh* mesh;
    /// Into the space of the whole.
    Matrix4 toWhole;
};

/// The form of things, generated from parts. A front face is clockwise: the cross product of a triangle's
/// first two edges points outwards.
class Mesh : public Asset
{
    REFLECTED(Mesh)
public:
    std::vector<MeshPart> parts;

    const std::vector<Vertex>& vertices() const { return _vertices; }
    /// Three for each triangle.
    const std::vector<std::uint32_t>& indices() const { return _indices; }
    const Bounds& bounds() const { return _bounds; }
    /// Around the parts of each bone; at least one.
    const std::vector<Bounds>& boneBounds() const { return _boneBounds; }
    /// Of the present form: ends when it is made anew, and with the mesh.
    const Life& formLife() const { return _formLife; }

    ~Mesh() override { _formLife.End(); }
    void WhenLoaded(Game& game) override;
    /// Makes the vertices of the parts anew.
    void Build();
    /// Becomes one form of many. Patterns that fit a mesh's size, such as windows, then fit that of the whole.
    void Merge(std::span<const MergedMesh> meshes);
    void CopyForm(const Mesh& other);
    /// To be followed by Reshaped.
    std::vector<Vertex>& writableVertices() { return _vertices; }
    void Reshaped();

private:
    /// Flat, in the order of its corners.
    void AddFace(std::initializer_list<Vector3> corners);
    void AddFace(std::initializer_list<Vector3> corners, Vector3 normal);
    void AddBox(Vector3 low, Vector3 high);
    /// A unit box whose edges are cut by so much along each axis.
    void AddBevelledBox(Vector3 bevel);
    /// Turns a profile of (radius, height) points about y.
    void AddRound(const std::vector<Vector2>& profile, int segments, bool smoothAlongProfile);

    std::vector<Vertex> _vertices;
    std::vector<std::uint32_t> _indices;
    Bounds _bounds;
    std::vector<Bounds> _boneBounds{1};
    Life _formLife;
};

} // namespace platform
