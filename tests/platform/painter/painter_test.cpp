/*
 * Draws small scenes with the real shaders and checks the pixels that come back, mostly by whether
 * one of them is red. The fixture sets up a camera 2 m above grey ground, a sun and a picture of
 * 200 by 100. Tests add things through Place, change the world, and call Draw, which paints a new
 * picture and reads it back. Pixel rows count from the top, while the interface's units count from
 * the bottom.
 */
#include "platform/game.h"
#include "platform/painter/painter.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"
#include "platform/picture/highlight.h"
#include "platform/picture/window.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <span>

using namespace platform;

namespace
{

/// A camera that looks along +z over grey ground, a sun above, and whatever a test adds.
struct Painted : testing::Test
{
    // The order of these members matters: they are made from top to bottom and destroyed in
    // reverse, so the painter begins after the window it draws with and ends before it.
    Game game;
    Window window{"test", 64, 64, true};
    Painter painter{std::string(ASSETS_FOLDER) + "/shaders"};
    Mesh box;
    Material red;
    Material grey;
    UiDrawing interface;
    // A single full texel, so interface quads that point at its middle show their plain vertex
    // colour.
    UiAtlas atlas{1, 1, {255}, 1};
    Light& sun = game.world().Create("Sun").Add<Light>();

    Painted()
    {
        game.screen().SetSize(200, 100, false);
        // One part with default values, a cube of 1 m around the origin. Things in these tests
        // share it, the ground included, and differ by scale.
        box.parts = {{}};
        box.Build();
        red.color = {0.9f, 0.1f, 0.1f, 1};
        grey.color = {0.6f, 0.6f, 0.6f, 1};
        Object& eye = game.world().Create("Eye");
        eye.Add<Camera>();
        eye.SetPosition({0, 2, 0});
        sun.kind = LightKind::Directional;
        sun.color = {1, 0.95f, 0.84f, 1};
        sun.shadows = LightShadows::Hard;
        sun.object().SetRotation(FromEuler({60, 30, 0}));
        // The ground is 1 m thick and sunk by half of that, which puts its top at 0.
        Place(grey, {0, -0.5f, 0}, {500, 1, 500});
    }

    MeshRenderer& Place(Material& material, Vector3 position, Vector3 scale = Vector3::One)
    {
        Object& object = game.world().Create("Thing");
        object.SetPosition(position);
        object.SetLocalScale(scale);
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        // Mesh and material are kept as pointers, so a material made in a test has to live as long
        // as pictures are drawn. Refresh comes after the fields, which are set directly.
        renderer.mesh = &box;
        renderer.material = &material;
        renderer.Refresh();
        return renderer;
    }

    // At gives a pointer into the picture. Where a test writes Draw().At(...), the pixel must be
    // used within the same statement, because the picture ends with it.
    Picture Draw()
    {
        painter.Draw(game, interface, atlas);
        return painter.Capture();
    }
};

// Compares the channels with each other and not with a fixed value, so red in shade or weak light
// still counts.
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

    // A moved object needs no Refresh, unlike changed fields of the renderer.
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
    // Follows the ray to height 0: from 2 m up with a slope of -0.5 it takes 4 steps. The ray goes
    // through 0.2 from the bottom, which is row 80 of 100 from the top, the pixel read below.
    const Vector3 ground = line.origin + line.direction * (-line.origin.y / line.direction.y);
    const int before = Draw().At(100, 80)[1];
    // Ten metres from that point towards the sun, so the roof's shadow falls right on it.
    MeshRenderer& roof = Place(grey, ground + toSun * 10, {4, 0.2f, 4});
    EXPECT_LT(Draw().At(100, 80)[1], before * 3 / 4);
    roof.shadows = ShadowMode::Off;
    roof.Refresh();
    EXPECT_NEAR(Draw().At(100, 80)[1], before, 3);
}

TEST_F(Painted, AWorldOfFewerPixelsFillsTheWholePicture)
{
    Place(red, {3, 2, 10}, {2, 2, 2});
    // The world is drawn at half size and enlarged. The red thing must be found at the same pixels
    // as in the full picture.
    painter.worldShare = 0.5f;
    const Picture picture = Draw();
    EXPECT_EQ(picture.width, 200);
    EXPECT_TRUE(IsRed(picture.At(125, 50)));
    EXPECT_FALSE(IsRed(picture.At(75, 50)));
}

TEST_F(Painted, AfterSunsetProgramsForShadowsThrowNone)
{
    Place(red, {0, 3, 10}, {4, 1, 4});
    // A picture with sunlight comes first, so that the painter has shadows it could wrongly keep.
    Draw();
    sun.intensity = 0;
    const Picture sunset = Draw();
    // A second painter that has not seen the sun gives the picture to compare with. Equal pixels
    // mean that nothing is left over from before.
    Painter other{std::string(ASSETS_FOLDER) + "/shaders"};
    other.Draw(game, interface, atlas);
    EXPECT_EQ(sunset.pixels, other.Capture().pixels);
}

TEST_F(Painted, WithoutShadowsASpotLiesBelowWhatCanMove)
{
    // Larger than usual, so that the spot covers enough pixels to be counted.
    game.screen().SetSize(800, 400, false);
    game.rendering().settings.shadows = false;
    MeshRenderer& thing = Place(red, {0, 0.5f, 6}, {2, 1, 2});
    // Both places are drawn before the thing has a Body. Each is later compared with its own
    // picture, so the only difference is that the thing can now move.
    const Picture still = Draw();
    thing.object().SetPosition({0, 3.5f, 6});
    const Picture stillAbove = Draw();
    // Of the ground: the foot of the thing itself is a little darker too.
    const auto darkerGround = [](const Picture& picture, const Picture& before) {
        int count = 0;
        // Four bytes to a pixel. Red ones belong to the thing and are skipped; a drop of more than
        // 8 counts as darker.
        for (std::size_t i = 0; i < before.pixels.size(); i += 4)
            count += int(!IsRed(&before.pixels[i]) && picture.pixels[i] + 8 < before.pixels[i]);
        return count;
    };
    thing.object().Add<Body>();
    EXPECT_EQ(darkerGround(Draw(), stillAbove), 0) << "in the air";
    thing.object().SetPosition({0, 0.5f, 6});
    EXPECT_GT(darkerGround(Draw(), still), 20);
}

TEST_F(Painted, EqualThingsAreDrawnTogether)
{
    std::vector<std::unique_ptr<Material>> paints(40);
    for (auto& paint : paints)
        paint = std::make_unique<Material>();
    // Spreads the things over a grid 70 wide, with the 40 materials in turn. Things with the same
    // material have to share a call, since one call each would make 5000.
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
        // Held by pointer because the renderers keep the material's address, which would change if
        // the vector moved its elements as it grows.
        materials.push_back(std::make_unique<Material>());
        materials.back()->surface = Surface(surfaces[i].value);
        Place(*materials.back(), {float(i) * 2 - 10, 1, 20});
    }
    Place(red, {0, 2, 6});
    for (int i = 0; i < 12; ++i)
    {
        // Runs through three qualities with both values of two switches. For example, i = 5 gives
        // quality 1, the first switch off as 5 is odd, and the second on as 5 % 4 = 1.
        game.rendering().settings = {i / 4, i % 2 == 0, i % 4 < 2};
        const Picture picture = Draw();
        // Read after each picture, so an error is reported with the settings that caused it.
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR)) << i;
        EXPECT_TRUE(IsRed(picture.At(100, 50))) << i;
        const std::uint8_t* const sky = picture.At(100, 2);
        // Blue has to be well above red in the sky, while the ground must stay close to grey and
        // lit.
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
    // The thing's scale of 2 turns the shift of 2 into 4 m to the right. No Refresh follows, so
    // Build alone has to make the painter take up the new form. The ground uses the same mesh and
    // moves away as well.
    box.parts = {{.position = {2, 0, 0}}};
    box.Build();
    const Picture picture = Draw();
    EXPECT_FALSE(IsRed(picture.At(100, 50)));
    EXPECT_TRUE(IsRed(picture.At(134, 50)));
}

TEST_F(Painted, PartsOfAFigureFollowTheirBones)
{
    Mesh pair;
    // A small cube on the first bone and a larger one on the second, which lets the bounds tell
    // them apart.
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
    // The small cube around (-3, 2, 10) gives the left end, -3.5. The large one around (3, 2, 10)
    // gives the other sides: 1 to 3 up, 9 to 11 ahead and 4 to the right.
    EXPECT_EQ(figure.bounds().min(), Vector3(-3.5f, 1, 9));
    EXPECT_EQ(figure.bounds().max(), Vector3(4, 3, 11));
    figure.bones[0]->SetPosition({-3, 20, 10});
    EXPECT_TRUE(shows(false, true));

    // What has lost its bone follows the root, also when it is set while the figure is shown.
    figure.bones[1]->Destroy();
    Object& root = game.world().Create("Root");
    root.SetPosition({-3, 2, 10});
    figure.rootBone = root;
    EXPECT_TRUE(shows(true, false));

    const int calls = painter.drawCalls();
    std::vector<SkinnedRenderer*> crowd;
    // Their first parts are out of sight at height 30, and the second ones stand left of the right
    // pixel. Fifty more figures must not cost a single further call.
    for (int i = 0; i < 50; ++i)
        crowd.push_back(&makeFigure({0, 30, 10}, {float(i) * 0.05f - 3, 2, 10}));
    EXPECT_TRUE(shows(true, false));
    EXPECT_EQ(painter.drawCalls(), calls);
    // Whoever leaves takes only his own place.
    crowd.back()->bones[1]->SetPosition({3, 2, 10});
    crowd.front()->object().Destroy();
    EXPECT_TRUE(shows(true, true));
}

TEST_F(Painted, ASurfaceCanMoveWhileTheGameStands)
{
    Material water;
    water.surface = Surface::Water;
    water.detail = {0, 0, 0, 1};
    Place(water, {0, 0.1f, 10}, {10, 1, 10});
    const auto pixels = [&] { return Draw().pixels; };
    // Two pictures without a change between them must be equal, otherwise the differences below
    // would prove nothing.
    const std::vector<std::uint8_t> before = pixels();
    EXPECT_EQ(pixels(), before);
    water.SetFloat("_UnscaledTime", 7);
    EXPECT_NE(pixels(), before);
    // Back at 0 the picture is the first one again, so the surface depends on this value and keeps
    // no state of its own.
    water.SetFloat("_UnscaledTime", 0);
    EXPECT_EQ(pixels(), before);
}

TEST_F(Painted, SpritesStandInTheWorld)
{
    // The left half of the field.
    Sprite half;
    // Covers 12 of the 24 units across and the full height, so left and right can be told apart in
    // the picture.
    half.parts = {{.shape = SpriteShape::Polygon, .points = {{0, 0}, {12, 0}, {12, 24}, {0, 24}}}};
    const auto place = [&](Vector3 position) -> SpriteRenderer& {
        SpriteRenderer& sprite = game.world().Create("Sprite").Add<SpriteRenderer>();
        sprite.sprite = &half;
        sprite.color = red.color;
        sprite.object().SetPosition(position);
        sprite.object().SetLocalScale({4, 4, 4});
        return sprite;
    };
    // The comma draws first, because the count belongs to the picture drawn last.
    const int calls = (Draw(), painter.drawCalls());
    SpriteRenderer& sprite = place({0, 2, 10});
    // Behind the camera, but still part of the same call as the one in front.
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
    EXPECT_TRUE(IsRed(Draw().At(108, 50)));
    // A box nearer than the sprite has to cover it, so sprites take part in the depth test.
    Place(grey, {0, 2, 5}, {3, 3, 1});
    EXPECT_FALSE(IsRed(Draw().At(108, 50)));
}

TEST_F(Painted, TheInterfaceLiesOnTopAndIsClipped)
{
    // The lower left quarter asked for, its right half clipped away.
    for (const Vector2 corner : {Vector2{0, 0}, Vector2{100, 0}, Vector2{100, 50}, Vector2{0, 50}})
        interface.vertices.push_back({corner, {0.5f, 0.5f}, 0xff00ff00});
    interface.indices = {0, 1, 2, 0, 2, 3};
    // The clip area, then the first index and the number of indices. The area is 50 wide and lets
    // just the left half through.
    interface.commands = {{{0, 0, 50, 100}, 0, 6}};
    const Picture picture = Draw();
    const auto isGreen = [&](int x, int y) {
        const std::uint8_t* const pixel = picture.At(x, y);
        return pixel[0] == 0 && pixel[1] == 255 && pixel[2] == 0;
    };
    // Row 90 from the top is 10 up and inside. Row 40 is 60 up, above the quad, and column 60 lies
    // inside the quad but is clipped.
    EXPECT_TRUE(isGreen(10, 90));
    EXPECT_FALSE(isGreen(10, 40));
    EXPECT_FALSE(isGreen(60, 90));

    // What shines through the interface must not make holes in the picture.
    for (UiVertex& vertex : interface.vertices)
        vertex.color = 0x8000ff00;
    EXPECT_EQ(Draw().At(10, 90)[3], 255);
}

TEST_F(Painted, LampsShineBySideAndDistance)
{
    // Sun and ambient light are off, so a change in the ground's brightness comes from the lamps.
    sun.intensity = 0;
    game.rendering().ambient.intensity = 0;
    // The ground some 4.5 m ahead.
    const auto ground = [&] { return int(Draw().At(100, 95)[0]); };
    const int dark = ground();
    EXPECT_LT(dark, 40);
    Light& lamp = game.world().Create("Lamp").Add<Light>();
    lamp.object().SetPosition({0, 4, 4.5f});
    EXPECT_GT(ground(), dark + 60);
    // The lamp hangs 4 m above the ground, so a range of 3 ends before it. The ground must be
    // exactly as dark as without the lamp.
    lamp.range = 3;
    EXPECT_EQ(ground(), dark);
    lamp.range = 10;
    lamp.SetEnabled(false);
    EXPECT_EQ(ground(), dark);
    lamp.SetEnabled(true);

    // A spot shines along its object's forward direction, which is level at first and misses the
    // ground below. Turned by 90 degrees it points straight down.
    lamp.kind = LightKind::Spot;
    lamp.angle = 40;
    EXPECT_EQ(ground(), dark) << "looks ahead";
    lamp.object().SetRotation(FromEuler({90, 0, 0}));
    EXPECT_GT(ground(), dark + 60);

    // Only the nearest are drawn.
    for (int i = 0; i < 40; ++i)
        game.world().Create("Far").Add<Light>().object().SetPosition({0, 1, 100 + float(i)});
    EXPECT_GT(ground(), dark + 60);
}

TEST_F(Painted, TwoDirectionalLightsShineUntilTheySinkBelowTheGround)
{
    game.rendering().ambient.intensity = 0;
    const auto ground = [&] { return int(Draw().At(100, 95)[0]); };
    const int day = ground();
    Light& second = game.world().Create("Moon").Add<Light>();
    second.kind = LightKind::Directional;
    second.intensity = 0.3f;
    second.object().SetRotation(FromEuler({60, 0, 0}));
    EXPECT_GT(ground(), day);
    // Turned by 180 degrees from 60, so the sun now shines upwards from below. What still lights
    // the ground is the second light, as switching it off shows.
    sun.object().SetRotation(FromEuler({-120, 30, 0}));
    const int night = ground();
    EXPECT_LT(night, day / 2 + 40);
    second.SetEnabled(false);
    EXPECT_LT(ground(), night - 40);
}

TEST_F(Painted, ExposureAndContrastChangeThePictureWithPostProcessingOnly)
{
    Volume& volume = game.world().Create("Volume").Add<Volume>();
    const auto ground = [&] { return int(Draw().At(10, 95)[0]); };
    const int before = ground();
    volume.colorAdjustments.postExposure = -1;
    EXPECT_LT(ground(), before * 4 / 5);
    // Exposure 0 and the lowest contrast: sky and ground must come out at nearly the same
    // brightness.
    volume.colorAdjustments = {0, -100};
    const Picture grey = Draw();
    EXPECT_NEAR(grey.At(100, 2)[0], grey.At(100, 95)[0], 12);
    Camera& camera = *game.world().Find<Camera>();
    camera.postProcessing = false;
    // Taken while the contrast is still set. If the camera really ignores the volume, clearing the
    // adjustments changes nothing.
    const int plain = ground();
    volume.colorAdjustments = {};
    EXPECT_EQ(ground(), plain);
}

TEST_F(Painted, ThingsOfALayerAreLeftOutBeyondItsDistance)
{
    MeshRenderer& thing = Place(red, {0, 2, 30}, {4, 4, 4});
    thing.object().SetLayer(5);
    Camera& camera = *game.world().Find<Camera>();
    camera.cullDistances[5] = 40;
    EXPECT_TRUE(IsRed(Draw().At(100, 50)));
    camera.cullDistances[5] = 20;
    EXPECT_FALSE(IsRed(Draw().At(100, 50)));
    // A distance of 0 means no limit; it must not hide the whole layer.
    camera.cullDistances[5] = 0;
    EXPECT_TRUE(IsRed(Draw().At(100, 50)));
}

TEST_F(Painted, HandsReachIntoNothing)
{
    // The palm is behind the grey wall placed next, at 0.7 against 0.45, so at first the wall
    // covers it.
    const MeshRenderer& palm = Place(red, {0, 2, 0.7f}, {0.3f, 0.3f, 0.1f});
    Place(grey, {0, 2, 0.45f}, {4, 4, 0.1f});
    EXPECT_FALSE(IsRed(Draw().At(100, 50)));
    MeshRenderer::SetInFront(palm.object(), true);
    EXPECT_TRUE(IsRed(Draw().At(100, 50)));
    // What they hold still covers them.
    const MeshRenderer& weapon = Place(grey, {0, 2, 0.6f}, {0.3f, 0.3f, 0.05f});
    MeshRenderer::SetInFront(weapon.object(), true);
    EXPECT_FALSE(IsRed(Draw().At(100, 50)));
}

TEST_F(Painted, OutlinesRunBehindThePlayersHands)
{
    HighlightProfile profile;
    profile.color = {0, 1, 0, 1};
    // Wide enough that the line can be met at a single column of so small a picture.
    profile.width = 40;
    HighlightEffect& effect = Place(red, {0, 2, 10}, {4, 4, 4}).object().Add<HighlightEffect>();
    effect.Load(&profile);
    effect.SetHighlighted(true);
    const auto isLine = [this](int x) {
        const Picture picture = Draw();
        const std::uint8_t* const pixel = picture.At(x, 50);
        return pixel[1] > 2 * pixel[0] && pixel[1] > 2 * pixel[2];
    };
    // A column just outside the left side of the red thing, where its outline runs.
    constexpr int Edge = 77;
    EXPECT_TRUE(isLine(Edge));
    Object& hand = Place(grey, {0, 2, 0.7f}, {0.1f, 0.1f, 0.1f}).object();
    EXPECT_FALSE(isLine(95)) << "around the hand";
    // The hand's middle is now 0.18 / 0.7 = 0.26 to the left for each metre ahead, and the thing's
    // front edge 2 / 8 = 0.25. So the hand covers the column where the line was.
    hand.SetPosition({-0.18f, 2, 0.7f});
    EXPECT_FALSE(isLine(Edge)) << "over the hand";
}

TEST_F(Painted, LeavesAndClothDoNotHideWhomTheCameraFollows)
{
    Object& followed = Place(red, {0, 2, 10}, {2, 2, 2}).object();
    Object& before = game.world().Create("Before");
    before.SetPosition({0, 2, 3});
    Material thin;
    // A curtain between the camera and the red thing, wide enough to reach the picture's left
    // edge.
    Place(thin, {0, 2, 7}, {20, 6, 1});
    // Also leaves the surface as it was last set, which the calls below make use of.
    const auto shows = [&](Surface surface) {
        thin.surface = surface;
        return IsRed(Draw().At(100, 50));
    };
    Camera& camera = *game.world().Find<Camera>();
    for (const int quality : {0, 1})
    {
        game.rendering().settings.quality = quality;
        camera.subject = nullptr;
        EXPECT_FALSE(shows(Surface::Leaves));
        // The leaves with nobody followed, to compare with.
        const Picture whole = Draw();
        camera.subject = followed;
        EXPECT_TRUE(shows(Surface::Leaves));
        EXPECT_TRUE(shows(Surface::Cloth));
        EXPECT_FALSE(shows(Surface::Plain)) << "a wall";
        // Far from him they are as ever, and so is what stands behind him.
        shows(Surface::Leaves);
        EXPECT_TRUE(std::ranges::equal(std::span(Draw().At(5, 50), 4), std::span(whole.At(5, 50), 4)));
        // This object is nearer than the leaves, so they hide nothing of it and the whole picture
        // must be the same as without a subject.
        camera.subject = before;
        EXPECT_EQ(Draw().pixels, whole.pixels);
    }
}

TEST_F(Painted, AMapIsDrawnWhileTheInterfaceShowsIt)
{
    CameraTexture map;
    map.width = map.height = 64;
    Camera& above = game.world().Create("Above").Add<Camera>();
    above.texture = &map;
    above.priority = 100;
    // The camera looks straight down and sees 20 m to each side of (0, 50). The roof covers 0 to
    // 20 across and 50 to 70 ahead, which is the upper right quarter. In a parallel view its
    // height doesn't move it.
    above.parallelHeight = 20;
    above.object().SetPose({0, 100, 50}, FromEuler({90, 0, 0}));
    // The red roof fills the upper right quarter of the map, whatever its height.
    Place(red, {10, 20, 60}, {20, 1, 20});
    // Counted while no interface command refers to the map.
    const int calls = (Draw(), painter.drawCalls());
    // Despite its higher priority, a camera that draws into a texture must not become the one for
    // the screen.
    EXPECT_EQ(game.screen().mainCamera()->texture, nullptr);

    for (const Vector2 corner : {Vector2{0, 0}, Vector2{1, 0}, Vector2{1, 1}, Vector2{0, 1}})
        interface.vertices.push_back({corner * 100, {corner.x, corner.y}, 0xffffffff});
    interface.indices = {0, 1, 2, 0, 2, 3};
    interface.commands = {{{0, 0, 100, 100}, 0, 6, nullptr, &map}};
    game.screen().SetSize(300, 100, false);
    const Picture picture = Draw();
    // One more call would be the interface's quad alone. More than that means that the map's view
    // was drawn as well.
    EXPECT_GT(painter.drawCalls(), calls + 1);
    // The map fills the first 100 columns, so its upper right quarter is columns 50 to 100 and
    // rows 0 to 50. The three points are its middle and places near two opposite corners.
    EXPECT_TRUE(IsRed(picture.At(75, 25)));
    EXPECT_TRUE(IsRed(picture.At(53, 47)));
    EXPECT_TRUE(IsRed(picture.At(97, 3)));
    for (const auto [x, y] : {std::pair{25, 25}, {25, 75}, {75, 75}})
        EXPECT_FALSE(IsRed(picture.At(x, y))) << x << " " << y;
}

TEST_F(Painted, ADentMarksOneThingOfManyWithTheSameMesh)
{
    MeshRenderer& dented = Place(red, {-3, 2, 10});
    MeshRenderer& whole = Place(red, {3, 2, 10});
    EXPECT_FALSE(IsRed(Draw().At(75, 30)));
    // OwnMesh gives this renderer a mesh apart from the shared one. Raising the upper vertices by
    // 3 stretches the cube upwards while its foot stays.
    for (Vertex& vertex : dented.OwnMesh().writableVertices())
        vertex.position.y += vertex.position.y > 0 ? 3.0f : 0.0f;
    // Tells the mesh that its vertices were changed from outside; Refresh then brings the renderer
    // up to date, bounds included.
    dented.OwnMesh().Reshaped();
    dented.Refresh();
    const Picture picture = Draw();
    EXPECT_TRUE(IsRed(picture.At(75, 30)));
    EXPECT_FALSE(IsRed(picture.At(125, 30)));
    // The top was 0.5 above the middle and is now 3.5, which gives 2 + 3.5. The other thing still
    // ends at 2 + 0.5.
    EXPECT_EQ(dented.bounds().max().y, 5.5f);
    EXPECT_EQ(whole.bounds().max().y, 2.5f);
    // A copy of the thing is as good as new.
    EXPECT_EQ(game.world().Instantiate(dented.object()).Find<MeshRenderer>()->bounds().max().y, 2.5f);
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
        for (UiVertex& vertex : interface.vertices)
            vertex.nearness = 1 / distance;
        const Picture picture = Draw();
        EXPECT_EQ(IsRed(picture.At(100, 50)), distance > 10);
        EXPECT_EQ(picture.At(20, 30)[1], 255) << "beside it";
    }
}
