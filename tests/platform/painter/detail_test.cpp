/*
 * Checks the simplified shapes that stand in for a mesh at a given pixel size. CoarseParts turns
 * parts into fewer or plainer ones, while CoarseTriangles gives triangles directly. The tests hold
 * outline, counts and position against the fine form.
 */
#include "platform/painter/detail.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(Detail, CoarseFormsHaveFewTrianglesAndTheSameOutline)
{
    for (const Constant& shape : TypeOf<Shape>().constants)
    {
        Mesh fine;
        fine.parts = {{.shape = Shape(shape.value), .size = {1, 1.8f, 1}, .segments = 32, .bevel = 0.01f, .text = "A"}};
        fine.Build();
        for (const float pixel : {0.02f, 0.1f, 0.4f})
        {
            Mesh coarse;
            coarse.parts = CoarseParts(fine.parts, pixel);
            coarse.Build();
            // Both ends of the bounds may move, but by less than one pixel of the size asked for.
            for (const Vector3 off :
                 {coarse.bounds().min() - fine.bounds().min(), coarse.bounds().max() - fine.bounds().max()})
                EXPECT_LT(Length(off), pixel) << shape.name << ' ' << pixel;
        }
        Mesh far;
        far.parts = CoarseParts(fine.parts, 0.4f);
        far.Build();
        // A shape counts as round if its segments were reduced. Such a shape must shed four fifths
        // of its triangles; for the others it is enough not to grow.
        const bool isRound = fine.parts[0].segments != far.parts[0].segments;
        EXPECT_LE(far.indices().size(), isRound ? fine.indices().size() / 5 : fine.indices().size()) << shape.name;
    }
}

TEST(Detail, ThinThingsAreLeftOutAndRailingsGetFewerAndThickerBars)
{
    const MeshPart wall{.size = {4, 3, 0.01f}};
    const MeshPart rail{.size = {0.05f, 0.05f, 20}};
    const MeshPart bars{.size = {0.05f, 1, 0.05f}, .count = 12, .step = {0.3f, 0, 0}};
    const MeshPart parts[] = {wall, rail, bars};
    EXPECT_EQ(CoarseParts(parts, 0.08f).size(), 3u);
    const std::vector<MeshPart> coarse = CoarseParts(parts, 0.4f);
    ASSERT_EQ(coarse.size(), 2u);
    // Each bar now stands for four: 12 / 4 = 3 bars, 4 * 0.05 = 0.2 wide. The old row ran from 0
    // to 11 * 0.3 = 3.3, so the second of the three must stand at its middle, 1.65.
    EXPECT_EQ(coarse[1].count, 3);
    EXPECT_FLOAT_EQ(coarse[1].size.x, 0.2f);
    // The row has not moved.
    EXPECT_FLOAT_EQ(coarse[1].position.x + coarse[1].step.x, 0.3f * 5.5f);
}

TEST(Detail, BarsAndPlatesLoseTheSidesThatNobodySees)
{
    struct Case
    {
        const char* what;
        MeshPart part;
        std::size_t triangles;
        std::size_t vertices;
    };
    // A closed box has six sides of two triangles and four vertices. A bar loses both ends, a
    // plate its four narrow sides. The small cube shows that proportions matter, not size alone.
    // The ball is four vertices around and two poles, with four triangles above and four below.
    const Case cases[] = {
        {"a cube keeps all", {.size = {1, 1, 1}}, 12, 24},
        {"a small one too", {.size = {0.1f, 0.1f, 0.1f}}, 12, 24},
        {"a bar is open", {.size = {0.1f, 3, 0.1f}}, 8, 16},
        {"a turned one too", {.size = {0.1f, 3, 0.1f}, .rotation = AngleAxis(90, Vector3::Forward)}, 8, 16},
        {"a plate has two sides", {.size = {4, 3, 0.02f}}, 4, 8},
        {"a ball has one vertex at each pole", {.shape = Shape::Sphere, .segments = 4}, 8, 6}};
    for (const Case& one : cases)
    {
        const Triangles triangles = CoarseTriangles({&one.part, 1}, 0.08f);
        EXPECT_EQ(triangles.indices.size() / 3, one.triangles) << one.what;
        EXPECT_EQ(triangles.vertices.size(), one.vertices) << one.what;
    }
}
