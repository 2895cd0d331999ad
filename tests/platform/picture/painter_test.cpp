/*
 * Draws small scenes into a 200 by 100 picture and judges them by single pixels, and by the number
 * of draw calls where things should share one. The fixture sets up the camera, the sun and the
 * ground, a test places its things, and Draw runs the painter and reads the picture back. No test
 * here runs a frame of the game, so what differs between two pictures comes from what the test
 * changed in between. Rows of a picture count from the top, while the viewport and the interface
 * count from the bottom.
 */
#include "platform/game.h"
#include "platform/picture/camera.h"
#include "platform/picture/painter.h"
#include "platform/picture/window.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

/// A camera that looks along +z over grey ground, a sun above, and whatever a test adds.
struct Painted : testing::Test
{
    // Members are built in this order and destroyed in reverse, so the window is there before the
    // painter and outlives it.
    Game game;
    Window window{"test", 64, 64, true};
    Painter painter{std::string(ASSETS_FOLDER) + "/shaders"};
    Mesh box;
    Material red;
    Material grey;
    UiDrawing interface;
    UiAtlas atlas{1, 1, {255}, 1};

    Painted()
    {
        game.screen().SetSize(200, 100, false);
        box.parts = {{}};
        box.Build();
        red.color = {0.9f, 0.1f, 0.1f, 1};
        grey.color = {0.6f, 0.6f, 0.6f, 1};
        Object& eye = game.world().Create("Eye");
        eye.Add<Camera>();
        eye.SetPosition({0, 2, 0});
        Object& sun = game.world().Create("Sun");
        sun.Add<Sun>();
        sun.SetRotation(FromEuler({60, 30, 0}));
        // The box is 1 high and its middle lies at -0.5, so the ground's surface is at y = 0, 2
        // units below the eye.
        Place(grey, {0, -0.5f, 0}, {500, 1, 500});
    }

    MeshRenderer& Place(Material& material, Vector3 position, Vector3 scale = Vector3::One)
    {
        Object& object = game.world().Create("Thing");
        object.SetPosition(position);
        object.SetLocalScale(scale);
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        renderer.mesh = &box;
        renderer.material = &material;
        // The mesh and the material are set after the component was added, so the renderer is told
        // to take them over.
        renderer.Refresh();
        return renderer;
    }

    Picture Draw()
    {
        painter.Draw(game, interface, atlas);
        return painter.Capture();
    }
};

// Compares the channels with each other and not with fixed values, so light and shade on a red
// thing don't upset the answer.
bool IsRed(const std::uint8_t* pixel) { return pixel[0] > 2 * pixel[1] && pixel[0] > 2 * pixel[2]; }

} // namespace

TEST_F(Painted, ShowsThingsWhereTheyAre)
{
    MeshRenderer& thing = Place(red, {3, 2, 10}, {2, 2, 2});
    Picture picture = Draw();
    EXPECT_EQ(picture.width, 200);
    // Right of the middle, at the height of the eye.
    EXPECT_TRUE(IsRed(picture.At(125, 50)));
    EXPECT_FALSE(IsRed(picture.At(75, 50)));

    thing.object().SetPosition({-3, 2, 10});
    picture = Draw();
    EXPECT_TRUE(IsRed(picture.At(75, 50)));
    EXPECT_FALSE(IsRed(picture.At(125, 50)));

    thing.object().SetActive(false);
    EXPECT_FALSE(IsRed(Draw().At(75, 50)));
}

TEST_F(Painted, TheSunThrowsShadows)
{
    // Over the middle of the picture's lower half, out of sight.
    const Vector3 toSun = FromEuler({60, 30, 0}) * -Vector3::Forward;
    const Camera& camera = *game.screen().cameras()[0];
    const Camera::Line line = camera.ViewportRay({0.5f, 0.2f});
    // Follows the ray down to y = 0. The viewport's height of 0.2 from the bottom is row 80 from
    // the top, the pixel that is read below.
    const Vector3 ground = line.origin + line.direction * (-line.origin.y / line.direction.y);
    const int before = Draw().At(100, 80)[1];
    // Ten units towards the sun from that point, the roof blocks its light there and hangs too
    // high to be in the picture.
    MeshRenderer& roof = Place(grey, ground + toSun * 10, {4, 0.2f, 4});
    EXPECT_LT(Draw().At(100, 80)[1], before * 3 / 4);
    roof.shadows = ShadowMode::Off;
    roof.Refresh();
    EXPECT_NEAR(Draw().At(100, 80)[1], before, 3);
}

TEST_F(Painted, EqualThingsAreDrawnTogether)
{
    std::vector<std::unique_ptr<Material>> paints(40);
    for (auto& paint : paints)
        paint = std::make_unique<Material>();
    // Neighbours get different materials, 125 things to each of the 40, so calls stay few just
    // when things are grouped by material and not drawn in the order of their creation.
    for (int i = 0; i < 5000; ++i)
        Place(*paints[std::size_t(i) % paints.size()], {float(i % 70) * 3 - 100, 0, float(i / 70) * 3});
    Draw();
    // Shadows have no materials, so they add one call for each map.
    EXPECT_LE(painter.drawCalls(), 50);
}

TEST_F(Painted, EveryQualityShowsTheWholePicture)
{
    const std::vector<Constant>& surfaces = TypeOf<Surface>().constants;
    std::vector<std::unique_ptr<Material>> materials;
    for (std::size_t i = 0; i < surfaces.size(); ++i)
    {
        materials.push_back(std::make_unique<Material>());
        materials.back()->surface = Surface(surfaces[i].value);
        Place(*materials.back(), {float(i) * 2 - 10, 1, 20});
    }
    Place(red, {0, 2, 6});
    for (int i = 0; i < 12; ++i)
    {
        // The twelve rounds go through each quality from 0 to 2 with all four pairs of the two
        // switches: i / 4 picks the quality, i % 2 and i % 4 the switches.
        game.rendering().settings = {i / 4, i % 2 == 0, i % 4 < 2};
        const Picture picture = Draw();
        // Reading the error also clears it, so a failure is reported in the round that caused it.
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR)) << i;
        EXPECT_TRUE(IsRed(picture.At(100, 50))) << i;
        const std::uint8_t* const sky = picture.At(100, 2);
        EXPECT_GT(sky[2], sky[0] + 20) << i;
        const std::uint8_t* const ground = picture.At(10, 95);
        EXPECT_NEAR(ground[0], ground[2], 30) << i;
        EXPECT_GT(ground[0], 60) << i;
    }
}

TEST_F(Painted, AMeshMadeAnewIsShownInItsNewForm)
{
    Place(red, {0, 2, 10}, {2, 2, 2});
    EXPECT_TRUE(IsRed(Draw().At(100, 50)));
    box.parts = {{.position = {2, 0, 0}}};
    box.Build();
    // Nothing refreshes the renderer here: the painter itself has to notice that the same mesh has
    // new contents. The part's offset of 2 is doubled by the object's scale, so the box is now 4
    // units to the right.
    const Picture picture = Draw();
    EXPECT_FALSE(IsRed(picture.At(100, 50)));
    EXPECT_TRUE(IsRed(picture.At(134, 50)));
}

TEST_F(Painted, PartsOfAFigureFollowTheirBones)
{
    Mesh pair;
    // The bone of a part is an index into the renderer's list of bones. The boxes differ in size
    // so that the bounds below show which part went to which bone.
    pair.parts = {{.bone = 0}, {.size = {2, 2, 2}, .bone = 1}};
    pair.Build();
    const auto makeFigure = [&](Vector3 left, Vector3 right) -> SkinnedRenderer& {
        SkinnedRenderer& figure = game.world().Create("Figure").Add<SkinnedRenderer>();
        figure.mesh = &pair;
        figure.material = &red;
        for (const Vector3 place : {left, right})
        {
            Object& bone = figure.object().AddChild("Bone");
            bone.SetPosition(place);
            figure.bones.push_back(bone);
        }
        figure.Refresh();
        return figure;
    };
    SkinnedRenderer& figure = makeFigure({-3, 2, 10}, {3, 2, 10});
    const auto shows = [&](bool left, bool right) {
        const Picture picture = Draw();
        return IsRed(picture.At(75, 50)) == left && IsRed(picture.At(125, 50)) == right;
    };
    EXPECT_TRUE(shows(true, true));
    // The small box reaches from -3.5 to -2.5 and the big one from 2 to 4. The big one also sets
    // the height and depth of the whole, 1 to 3 and 9 to 11.
    EXPECT_EQ(figure.bounds().min(), Vector3(-3.5f, 1, 9));
    EXPECT_EQ(figure.bounds().max(), Vector3(4, 3, 11));
    figure.bones[0]->SetPosition({-3, 20, 10});
    EXPECT_TRUE(shows(false, true));

    // What has lost its bone follows the root, also when it is set while the figure is shown.
    figure.bones[1]->Destroy();
    Object& root = game.world().Create("Root");
    root.SetPosition({-3, 2, 10});
    figure.rootBone = root;
    // The first part is still up at y = 20, so the red on the left is the second part, now at the
    // root.
    EXPECT_TRUE(shows(true, false));

    const int calls = painter.drawCalls();
    std::vector<SkinnedRenderer*> crowd;
    for (int i = 0; i < 50; ++i)
        crowd.push_back(&makeFigure({0, 30, 10}, {float(i) * 0.05f - 3, 2, 10}));
    EXPECT_TRUE(shows(true, false));
    // Fifty more figures of the same mesh and material must fit into the calls that one figure
    // needed.
    EXPECT_EQ(painter.drawCalls(), calls);
    // Whoever leaves takes only his own place.
    crowd.back()->bones[1]->SetPosition({3, 2, 10});
    crowd.front()->object().Destroy();
    // The last figure is the one on the right. It would vanish if the leaving of the first took
    // away the wrong figure's data.
    EXPECT_TRUE(shows(true, true));
}

TEST_F(Painted, ASurfaceCanMoveWhileTheGameStands)
{
    Material water;
    water.surface = Surface::Water;
    water.detail = {0, 0, 0, 1};
    Place(water, {0, 0.1f, 10}, {10, 1, 10});
    const auto pixels = [&] { return Draw().pixels; };
    const std::vector<std::uint8_t> before = pixels();
    EXPECT_EQ(pixels(), before);
    // A value set on the material takes the place of the running time, so the waves move although
    // no frame has passed. Setting 0 must give the first picture back exactly.
    water.SetFloat("_UnscaledTime", 7);
    EXPECT_NE(pixels(), before);
    water.SetFloat("_UnscaledTime", 0);
    EXPECT_EQ(pixels(), before);
}

TEST_F(Painted, SpritesStandInTheWorld)
{
    // The left half of the field.
    Sprite half;
    // The outline fills x from 0 to 12 of a field 24 wide. At a scale of 4 that is 2 units left of
    // the middle, so the sprite shows which way round it is drawn.
    half.parts = {{.shape = SpriteShape::Polygon, .points = {{0, 0}, {12, 0}, {12, 24}, {0, 24}}}};
    const auto place = [&](Vector3 position) -> SpriteRenderer& {
        SpriteRenderer& sprite = game.world().Create("Sprite").Add<SpriteRenderer>();
        sprite.sprite = &half;
        sprite.color = red.color;
        sprite.object().SetPosition(position);
        sprite.object().SetLocalScale({4, 4, 4});
        return sprite;
    };
    // The comma makes the drawing happen first, as the number of calls belongs to the last picture
    // drawn.
    const int calls = (Draw(), painter.drawCalls());
    SpriteRenderer& sprite = place({0, 2, 10});
    place({0, 2, -10});
    for (const int quality : {0, 1})
    {
        game.rendering().settings.quality = quality;
        const Picture picture = Draw();
        EXPECT_TRUE(IsRed(picture.At(92, 50))) << quality;
        EXPECT_TRUE(IsRed(picture.At(92, 36))) << quality;
        EXPECT_FALSE(IsRed(picture.At(108, 50))) << quality;
        EXPECT_FALSE(IsRed(picture.At(92, 25))) << quality;
        EXPECT_EQ(painter.drawCalls(), calls + quality) << "one for both, and the shade in corners";
    }

    // It turns with the camera until it is told to stand.
    sprite.object().SetRotation(FromEuler({0, 180, 0}));
    EXPECT_TRUE(IsRed(Draw().At(92, 50)));
    sprite.facesCamera = false;
    // Standing by its own rotation, the sprite is seen from behind, so its left half now appears
    // on the right.
    EXPECT_TRUE(IsRed(Draw().At(108, 50)));
    Place(grey, {0, 2, 5}, {3, 3, 1});
    EXPECT_FALSE(IsRed(Draw().At(108, 50)));
}

TEST_F(Painted, TheInterfaceLiesOnTopAndIsClipped)
{
    // The lower left quarter asked for, its right half clipped away.
    for (const Vector2 corner : {Vector2{0, 0}, Vector2{100, 0}, Vector2{100, 50}, Vector2{0, 50}})
        interface.vertices.push_back({corner, {0.5f, 0.5f}, 0xff00ff00});
    interface.indices = {0, 1, 2, 0, 2, 3};
    // The command holds the clipping area, the first index and the number of indices. The area
    // ends at x = 50, while the square goes on to 100.
    interface.commands = {{{0, 0, 50, 100}, 0, 6}};
    const Picture picture = Draw();
    const auto isGreen = [&](int x, int y) {
        const std::uint8_t* const pixel = picture.At(x, y);
        return pixel[0] == 0 && pixel[1] == 255 && pixel[2] == 0;
    };
    EXPECT_TRUE(isGreen(10, 90));
    EXPECT_FALSE(isGreen(10, 40));
    EXPECT_FALSE(isGreen(60, 90));

    // What shines through the interface must not make holes in the picture.
    for (UiVertex& vertex : interface.vertices)
        vertex.color = 0x8000ff00;
    // The color is now half transparent, but the picture's own alpha has to stay full after
    // blending.
    EXPECT_EQ(Draw().At(10, 90)[3], 255);
}

TEST_F(Painted, ThingsCoverWhatTheInterfaceShowsBehindThem)
{
    Place(red, {0, 2, 10}, {4, 4, 1});
    for (const Vector2 corner : {Vector2{0, 0}, Vector2{200, 0}, Vector2{200, 100}, Vector2{0, 100}})
        interface.vertices.push_back({corner, {0.5f, 0.5f}, 0xff00ff00});
    interface.indices = {0, 1, 2, 0, 2, 3};
    interface.commands = {{{0, 0, 200, 100}, 0, 6}};
    for (const float distance : {20.0f, 5.0f})
    {
        // Nearness is the inverse of the distance. The red box is about 10 units away, so the
        // interface must be hidden behind it at 20 and cover it at 5.
        for (UiVertex& vertex : interface.vertices)
            vertex.nearness = 1 / distance;
        const Picture picture = Draw();
        EXPECT_EQ(IsRed(picture.At(100, 50)), distance > 10);
        EXPECT_EQ(picture.At(20, 30)[1], 255) << "beside it";
    }
}
