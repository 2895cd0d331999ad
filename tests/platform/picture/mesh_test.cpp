/*
 * Builds meshes from parts and checks the triangles that come out: their winding, their normals,
 * their bounds and how many there are. The tests walk the indices in steps of three, since each
 * triple is one triangle, and take the cross product of two edges as the way the face looks. The
 * last test merges built meshes under different matrices and checks the same things on the sum.
 */
#include "platform/picture/mesh.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

TEST(Mesh, EveryFaceLooksOutwardsAndFillsItsSize)
{
    // The list comes from the reflected constants, so a new shape is tested without a change here.
    // The two extra names reuse a shape's value, and the name alone decides below on bevel and
    // taper.
    std::vector<Constant> shapes = TypeOf<Shape>().constants;
    shapes.push_back({"Bevelled", int(Shape::Box)});
    shapes.push_back({"Tapered", int(Shape::Cylinder)});
    for (const Constant& shape : shapes)
    {
        Mesh mesh;
        MeshPart part;
        part.shape = Shape(shape.value);
        part.bevel = shape.name == "Bevelled" ? 0.2f : 0;
        if (part.shape == Shape::Letters)
            continue;
        part.taper = shape.name == "Tapered" ? 0.5f : 1;
        part.size = {2, 4, 3};
        part.rotation = FromEuler({0, 90, 0});
        mesh.parts = {part};
        mesh.Build();
        ASSERT_FALSE(mesh.indices().empty()) << shape.name;
        const float height = part.shape == Shape::Plane ? 0 : 4;
        // The quarter turn about y swaps width and depth, so a size of 2, 4, 3 has bounds of 3, 4,
        // 2.
        EXPECT_LT(Distance(mesh.bounds().size(), {3, height, 2}), 0.1f) << shape.name;
        for (std::size_t i = 0; i < mesh.indices().size(); i += 3)
        {
            const Vertex& a = mesh.vertices()[mesh.indices()[i]];
            const Vertex& b = mesh.vertices()[mesh.indices()[i + 1]];
            const Vertex& c = mesh.vertices()[mesh.indices()[i + 2]];
            const Vector3 cross = Cross(b.position - a.position, c.position - a.position);
            EXPECT_GT(Dot(cross, a.normal + b.normal + c.normal), 0) << shape.name << " " << i;
            // Convex shapes have no face that looks towards their middle.
            if (part.shape != Shape::Stairs && part.shape != Shape::Plane)
                EXPECT_GT(Dot(cross, a.position + b.position + c.position), -0.001f) << shape.name << " " << i;
        }
    }
}

TEST(Mesh, PartsRepeatInRows)
{
    Mesh mesh;
    MeshPart part;
    part.position = {1, 0, 0};
    part.count = 3;
    part.step = {2, 0, 1};
    mesh.parts = {part};
    mesh.Build();
    // The copies stand at x = 1, 3 and 5 and at z = 0, 1 and 2, each reaching half a unit further.
    EXPECT_EQ(mesh.bounds().min(), Vector3(0.5f, -0.5f, -0.5f));
    EXPECT_EQ(mesh.bounds().max(), Vector3(5.5f, 0.5f, 2.5f));
    EXPECT_EQ(mesh.vertices().size(), 3 * 24u);
    const Vertex& last = mesh.vertices()[mesh.indices().back()];
    // Indices of the third box must be moved on by 48 vertices. Without that they would point into
    // the first box, which ends at x = 1.5.
    EXPECT_GT(last.position.x, 4);
}

TEST(Mesh, LettersAreReadFromTheFront)
{
    Mesh mesh;
    MeshPart part;
    part.shape = Shape::Letters;
    part.size = {1, 2, 1};
    part.text = "LO";
    mesh.parts = {part};
    mesh.Build();
    float area = 0;
    float left = 0;
    for (std::size_t i = 0; i < mesh.indices().size(); i += 3)
    {
        const Vector3 a = mesh.vertices()[mesh.indices()[i]].position;
        const Vector3 cross = Cross(mesh.vertices()[mesh.indices()[i + 1]].position - a,
                                    mesh.vertices()[mesh.indices()[i + 2]].position - a);
        EXPECT_GE(cross.z, 0);
        area += cross.z / 2;
        // Seen from the front, against +z, the reader's left is at +x, so the largest x is the
        // left edge.
        left = std::max(left, a.x);
    }
    // The round letter is a little higher than the straight one, and hollow.
    EXPECT_NEAR(mesh.bounds().size().y, 2, 0.1f);
    EXPECT_GT(area, 3);
    EXPECT_LT(area, 4.5f);
    // The straight side of the L, at the reader's left, ends the word.
    const auto isAtLeft = [&](const Vertex& vertex) { return vertex.position.x > left - 0.01f; };
    EXPECT_EQ(std::ranges::count_if(mesh.vertices(), isAtLeft), 4);
}

TEST(Mesh, ManyMergeIntoOne)
{
    Mesh box;
    box.parts = {{}};
    box.Build();
    Mesh whole;
    // The stretched box is 4 long and turned onto the x axis, so it reaches from 8 to 12.
    whole.Merge(std::array{MergedMesh{&box, Matrix4::Trs({10, 0, 0}, FromEuler({0, 90, 0}), {1, 1, 4})},
                           MergedMesh{&box, Matrix4::Trs({0, 3, 0}, {}, Vector3::One)}});
    EXPECT_EQ(whole.indices().size(), 2 * box.indices().size());
    EXPECT_LT(Distance(whole.bounds().min(), {-0.5f, -0.5f, -0.5f}), 0.001f);
    EXPECT_LT(Distance(whole.bounds().max(), {12, 3.5f, 0.5f}), 0.001f);
    for (std::size_t i = 0; i < whole.indices().size(); i += 3)
    {
        const Vertex& a = whole.vertices()[whole.indices()[i]];
        const Vertex& b = whole.vertices()[whole.indices()[i + 1]];
        const Vertex& c = whole.vertices()[whole.indices()[i + 2]];
        const Vector3 across = Normalized(Cross(b.position - a.position, c.position - a.position));
        // The normals must have length 1 again after the scale of 4, or this distance would be
        // large.
        EXPECT_LT(Distance(across, a.normal), 0.001f) << i;
    }
}

} // namespace
