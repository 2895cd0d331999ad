/*
 * Checks interface layout, drawing and input by building small screens from JSON and comparing
 * positions, sizes, vertices and events with numbers worked out by hand. Build makes a new Game
 * with a 1920 by 1080 display, so an element in the middle of the canvas is centred on (960, 540).
 * Tests reach elements by path through At, press through Tap or the Interface itself, and run
 * frames where something has to move or settle. References into a built screen last only until the
 * next Build, which replaces the Game.
 */
#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/interface/desktop_controls.h"
#include "platform/interface/drop_down.h"
#include "platform/interface/scroll_view.h"
#include "platform/interface/stack.h"
#include "platform/interface/text_input.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/ui_tweens.h"
#include "platform/interface/widgets.h"
#include "platform/picture/camera.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

/// Screens from data, on a display whose pixels are the canvas's units.
struct Screens : testing::Test
{
    // Declared before the game so that it outlives it: members are destroyed in reverse order, and
    // the game works on this folder.
    TemporaryFolder folder;
    std::unique_ptr<Game> game;

    /// The canvas with these children.
    Object& Build(const std::string& children)
    {
        // The children go into a JSON array as they stand, so the string may be empty or hold
        // several objects with commas between them. The file has the same path in each call and is
        // written before the Game is made over its folder.
        WriteFileSafely(folder.path() / "templates/Screen.json",
                        R"({"name": "Screen", "components": [{"type": "Canvas"}], "children": [)" + children + "]}");
        // The new Game is complete before the assignment destroys the old one, so for a moment
        // both exist. Objects and elements taken from the old one must not be used afterwards.
        game = std::make_unique<Game>(GameOptions{.assets = folder.path()});
        game->screen().SetSize(1920, 1080, false);
        Object& screen = game->world().Instantiate(*game->assets().FindTemplate("Screen"));
        // ASSERT_EQ can't stand here, because it returns without a value and this method returns a
        // reference. A logged failure therefore marks the test as failed but does not stop it.
        EXPECT_EQ(game->log().failures(), 0);
        return screen;
    }
    // Images and labels are found as elements too. The path has to lead to a child that has one,
    // since neither pointer is checked.
    static Element& At(const Object& screen, const char* path) { return *screen.FindChild(path)->Find<Element>(); }
    void Tap(Vector2 position)
    {
        // Press and release follow each other without a frame between them. Tests that count
        // clicks right after a tap rely on these two calls being enough.
        game->interface().PointerDown(0, position);
        game->interface().PointerUp(0);
    }
};

// The tail of an object, not a whole one: its last brace closes the object that the text before it
// has opened. Whatever is joined in front must end with a comma, and nothing more may be added to
// that object behind it.
constexpr const char* Boxes = R"("children": [
    {"name": "A", "components": [{"type": "Image", "size": [100, 20]}]},
    {"name": "B", "components": [{"type": "Image", "size": [60, 40]}]}]})";

} // namespace

TEST_F(Screens, StacksLineUpTheirElements)
{
    struct Case
    {
        // Fields of the Stack component, pasted into its JSON. They also name the case when a
        // check fails.
        const char* fields;
        Rect a;
        Rect b;
        Vector2 size;
    };
    // The stack's own lower left corner lies at (760, 440).
    for (const Case& c : {
             // The stack spans 760 to 1160 across and 440 to 640 up, and by default fills from its
             // upper left corner. So A begins at 640 - 20 = 620, B at 640 - 40 = 600, and B's left
             // edge is 760 + 100 + 10 = 870. In the centred case the two take 160 of the 380 units
             // that the padding leaves, half of the other 220 goes in front, and A begins at 760 +
             // 20 + 110 = 890.
             Case{R"("direction": "Right", "spacing": 10)", {760, 620, 100, 20}, {870, 600, 60, 40}, {400, 200}},
             Case{R"("direction": "Right", "alignment": [0.5, 0.5], "padding": {"left": 20})",
                  {890, 530, 100, 20},
                  {990, 520, 60, 40},
                  {400, 200}},
             Case{R"("spacing": 10, "padding": {"left": 5, "top": 7})",
                  {765, 613, 100, 20},
                  {765, 563, 60, 40},
                  {400, 200}},
             Case{R"("stretches": true, "padding": {"left": 5, "right": 15})",
                  {765, 620, 380, 20},
                  {765, 580, 380, 40},
                  {400, 200}},
             // Its middle stays where it is.
             Case{R"("fitsWidth": true, "fitsHeight": true, "spacing": 10, "padding": {"bottom": 30})",
                  {910, 570, 100, 20},
                  {910, 520, 60, 40},
                  {100, 100}},
         })
    {
        SCOPED_TRACE(c.fields);
        // Cases without a direction run downwards. With 7 of padding above, A begins at 640 - 7 -
        // 20 = 613 and B, after a gap of 10, at 613 - 10 - 40 = 563. Stretching gives both the
        // width that the padding leaves, 400 - 5 - 15 = 380, and keeps their heights.
        const Object& screen =
            Build(R"({"name": "Stack", "components": [{"type": "Element", "size": [400, 200]}, {"type": "Stack", )" +
                  std::string(c.fields) + "}], " + Boxes);
        // Adds up how far the two opposite corners are apart, which covers position and size at
        // once and allows for rounding.
        const auto near = [](Rect a, Rect b) {
            return Distance(a.min(), b.min()) + Distance(a.max(), b.max()) < 0.01f;
        };
        EXPECT_TRUE(near(At(screen, "Stack/A").placement().ScreenBox(), c.a));
        EXPECT_TRUE(near(At(screen, "Stack/B").placement().ScreenBox(), c.b));
        // The size changes just in the fitting case: the wider box gives 100, and 20 + 10 + 40 +
        // 30 of padding gives 100 as the height. Around the unmoved middle this spans 490 to 590,
        // so A begins at 590 - 20 = 570.
        EXPECT_EQ(At(screen, "Stack").size(), c.size);
    }
}

TEST_F(Screens, StacksFollowWhatTheyHold)
{
    const Object& screen = Build(R"(
        {"name": "Outer", "components": [{"type": "Element"}, {"type": "Stack", "fitsHeight": true}], "children": [
            {"name": "Inner", "components": [{"type": "Element"}, {"type": "Stack", "fitsHeight": true}], )" +
                                 std::string(Boxes) + R"(,
            {"name": "Last", "components": [{"type": "Image", "size": [10, 10]}]}]})");
    Element& outer = At(screen, "Outer");
    Element& a = At(screen, "Outer/Inner/A");
    Element& b = At(screen, "Outer/Inner/B");
    // Inner is 20 + 40 = 60 high and Last adds 10. No frame runs in this test, so a size read
    // after a change must already contain it, through both stacks.
    EXPECT_EQ(outer.size().y, 70);
    a.SetSizeDelta({100, 50});
    // A is now 50 high: 50 + 40 in the inner stack, and 10 for Last.
    EXPECT_EQ(outer.size().y, 100);
    b.object().SetActive(false);
    // A hidden child takes no room, which leaves 50 + 10.
    EXPECT_EQ(outer.size().y, 60);
    b.object().SetActive(true);
    // Shown again, B is back at its old place in the order, below A. Moving it to the front of the
    // children then puts it above, since y grows upwards.
    EXPECT_LT(b.screenPosition().y, a.screenPosition().y);
    b.object().MakeFirst();
    EXPECT_GT(b.screenPosition().y, a.screenPosition().y);
    a.object().SetParent(&outer.object(), Object::Pose::KeepLocal);
    // A change of parent has to reach both stacks: the inner one keeps B's 40, and the outer one
    // now holds 40 + 10 + 50 = 100.
    EXPECT_EQ(At(screen, "Outer/Inner").size().y, 40);
    EXPECT_EQ(outer.size().y, 100);
    a.object().Destroy();
    // Destroying a child must take effect at once too, leaving 40 + 10.
    EXPECT_EQ(outer.size().y, 50);
}

TEST_F(Screens, TextsGiveTheirSize)
{
    const Object& screen = Build(R"(
        {"name": "Wide", "components": [{"type": "Label", "text": "Buy", "fitsWidth": true}]},
        {"name": "Column", "components": [{"type": "Element", "size": [150, 10]}, {"type": "Stack", "stretches": true}],
         "children": [{"name": "High", "components": [{"type": "Label", "text": "Buy", "fitsHeight": true}]}]})");
    const Element& wide = At(screen, "Wide");
    const Element& high = At(screen, "Column/High");
    // Copied as numbers, because the two references follow the elements and will show the new
    // sizes after the text has changed.
    const Vector2 before{wide.size().x, high.size().y};
    for (const char* const path : {"Wide", "Column/High"})
        screen.FindChild(path)->Find<Label>()->SetText("Buy it while you can");
    // The label that fits its width grows sideways with the text, from 3 characters to 20. The one
    // in the column is held to 150 units, so it has to wrap and becomes at least two lines high.
    EXPECT_GT(wide.size().x, before.x * 3);
    EXPECT_GE(high.size().y, before.y * 2);
    // Wider elements above leave more room for each line.
    At(screen, "Column").SetSizeDelta({1000, 10});
    // At 1000 units the text fits on one line again, so the height must be exactly that of the
    // short text.
    EXPECT_EQ(high.size().y, before.y);
}

TEST_F(Screens, LongTextsShrink)
{
    // One word without spaces offers no place to wrap, so it has to get smaller to stay within 300
    // units.
    Build(R"({"components": [{"type": "Label", "text": "Strassenbahnhaltestelle", "size": [300, 40]}]})");
    for (const UiVertex& vertex : game->interface().Draw().vertices)
    {
        // The box reaches 150 to either side of the middle at 960; one more unit is allowed for
        // the edges of the letters.
        EXPECT_GE(vertex.position.x, 960 - 151);
        EXPECT_LE(vertex.position.x, 960 + 151);
    }
}

namespace
{

// A view 300 wide that clips a row of items. The content hangs on the view's left edge by its own
// left edge, so it grows to the right as items come in, and scrolling gives it a negative x.
constexpr const char* List = R"(
    {"name": "View", "components": [{"type": "Image", "size": [300, 100], "clips": true},
        {"type": "ScrollView", "horizontal": true, "vertical": false, "content": "./Content"}],
     "children": [{"name": "Content", "components": [
        {"type": "Element", "anchorMin": [0, 0.5], "anchorMax": [0, 0.5], "pivot": [0, 0.5], "size": [0, 100]},
        {"type": "Stack", "direction": "Right", "spacing": 10, "fitsWidth": true}]}]})";

} // namespace

TEST_F(Screens, OneCallFillsMeasuresAndScrolls)
{
    const Object& screen = Build(List);
    ScrollView& view = *screen.FindChild("View")->Find<ScrollView>();
    std::vector<Vector2> heard;
    const Subscription notes = view.onValueChanged.Subscribe([&](Vector2 position) { heard.push_back(position); });
    Element* items[10];
    for (Element*& item : items)
    {
        // Items come in one after another without a frame between them, so the stack has to
        // measure them when the width is asked for below or before.
        item = &view.content().object().AddChild("Item").Add<Image>();
        item->SetPivot({0, 0.5f});
    }
    // Ten items of 100 and nine gaps of 10.
    EXPECT_EQ(view.content().size().x, 1090);
    // Item 5 begins 5 * 110 = 550 units into the content. Showing it moves the content so that its
    // left edge meets that of the view.
    view.content().SetAnchoredPosition({view.PositionShowing(*items[5]).x, 0});
    EXPECT_EQ(items[5]->placement().ScreenBox().x, view.viewport().placement().ScreenBox().x);

    game->Frame(0.02);
    // The move is reported by the next frame, and once. The content can travel 1090 - 300 = 790
    // units, so the reported share is 550 / 790. A second frame without a move reports nothing.
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_NEAR(heard[0].x, 550.0f / 790, 1e-4f);
    game->Frame(0.02);
    EXPECT_EQ(heard.size(), 1u);
    // Beyond the end it comes back.
    view.content().SetAnchoredPosition({-5000, 0});
    game->Frame(0.02);
    // Clamped by a frame to the end of the travel. Half of it, set through the normalized
    // position, is -395 at once.
    EXPECT_EQ(view.content().anchoredPosition().x, -790);
    view.SetNormalizedPosition({0.5f, 0});
    EXPECT_EQ(view.content().anchoredPosition().x, -395);
    // Shrunk to nothing it stays where it is.
    view.object().SetLocalScale({});
    game->Frame(0.02);
    EXPECT_EQ(view.content().anchoredPosition().x, -395);
}

TEST_F(Screens, DraggingAListClicksNothingInIt)
{
    const Object& screen = Build(List);
    ScrollView& view = *screen.FindChild("View")->Find<ScrollView>();
    int clicks = 0;
    std::vector<Subscription> counts;
    for (int i = 0; i < 10; ++i)
    {
        Object& item = view.content().object().AddChild("Item");
        item.Add<Image>();
        // The subscriptions are kept in a list that lives as long as the test counts.
        counts.push_back(item.Add<Button>().onClick.Subscribe([&] { ++clicks; }));
    }
    Interface& interface = game->interface();
    game->Frame(0.02);
    // The middle of the view lies 960 - 810 = 150 units into the content, on the second item,
    // which covers 110 to 210.
    Tap({960, 540});
    EXPECT_EQ(clicks, 1);
    interface.PointerDown(0, {960, 540});
    // Five units are still taken as a trembling finger, so the release counts as a click.
    interface.PointerMoved(0, {955, 540});
    interface.PointerUp(0);
    EXPECT_EQ(clicks, 2);

    interface.PointerDown(0, {960, 540});
    // The first move of 30 turns the press into a drag, and from there the content follows the
    // pointer. So just the second move pulls it, by -30, although the pointer went 60 in all. The
    // release then clicks nothing.
    interface.PointerMoved(0, {930, 540});
    interface.PointerMoved(0, {900, 540});
    interface.PointerUp(0);
    EXPECT_EQ(clicks, 2);
    const float pulled = view.content().anchoredPosition().x;
    EXPECT_NEAR(pulled, -30, 0.01f);
    // It glides on, also while the game's time stands still.
    game->clock().SetTimeScale(0);
    game->Frames(2, 0.02);
    EXPECT_LT(view.content().anchoredPosition().x, pulled);

    // What sticks out of the view is not there.
    Tap({700, 540});
    // The view ends at 960 + 150 = 1110, but the row goes on beyond it. Pointers are therefore
    // held to the clipped area as well as the picture is.
    Tap({1200, 540});
    EXPECT_EQ(clicks, 2);
    const UiDrawing& drawing = interface.Draw();
    EXPECT_EQ(drawing.commands.back().clip, (Rect{810, 490, 300, 100}));
    // Four vertices make a quad. The view's image and ten items would be 11 quads, so a count
    // below 7 means that items out of sight are left out.
    EXPECT_LT(drawing.vertices.size(), 7 * 4u);
}

TEST_F(Screens, TheWheelTurnsTheListUnderIt)
{
    // Below the row lies a column that holds a row of its own.
    const Object& screen = Build(std::string(List) + R"(,
        {"name": "Column", "components": [{"type": "Element", "position": [0, -300], "size": [300, 300], "clips": true},
            {"type": "ScrollView", "content": "./Lines"}],
         "children": [{"name": "Lines", "components": [
            {"type": "Element", "anchorMin": [0.5, 1], "anchorMax": [0.5, 1], "pivot": [0.5, 1], "size": [300, 0]},
            {"type": "Stack", "direction": "Down", "spacing": 10, "fitsHeight": true}], "children": [)" +
                                 List + R"(]}]})");
    ScrollView& row = *screen.FindChild("View")->Find<ScrollView>();
    ScrollView& column = *screen.FindChild("Column")->Find<ScrollView>();
    ScrollView& inner = *screen.FindChild("Column/Lines/View")->Find<ScrollView>();
    // Each of the three gets ten items. The column already holds the inner row as its first line,
    // so its content is 11 * 100 + 10 * 10 = 1200 high.
    for (const ScrollView* const view : {&row, &column, &inner})
    {
        for (int i = 0; i < 10; ++i)
            view->content().object().AddChild("Item").Add<Image>();
    }
    // Turns the wheel and lets 60 frames pass, 1.2 seconds, so that the movement has died down
    // before the positions are read. They come back in the order row, column, inner row.
    const auto turn = [&](Vector2 position, float notches) {
        game->Frame(0.02);
        game->interface().TurnWheel(position, {0, notches});
        game->Frames(60, 0.02);
        return std::array{row.normalizedPosition().x, column.normalizedPosition().y, inner.normalizedPosition().x};
    };
    // No view lies at the corner of the screen, so nothing may move. It also gives the start: 0 is
    // the left end of a row, and 1 the top of the column.
    const auto begin = turn({0, 0}, -1);
    EXPECT_EQ(begin, (std::array{0.0f, 1.0f, 0.0f}));
    // What can't go up or down goes sideways, and what holds it goes first.
    EXPECT_NEAR(turn({960, 540}, -1)[0], 130.0f / 790, 1e-3f);
    // The column spans 90 to 390 up the screen and its first line, the inner row, 290 to 390. The
    // pointer is over both, and the outer one takes the turn.
    const auto turned = turn({960, 340}, -1);
    EXPECT_LT(turned[1], 1);
    EXPECT_EQ(turned[2], 0);
    // Also between two lines. It ends where the content does.
    EXPECT_NEAR(turn({960, 240}, -50)[1], 0, 1e-3f);
    EXPECT_NEAR(turn({960, 240}, 50)[1], 1, 1e-3f);
}

TEST_F(Screens, GroupsFadeAndLetPointersThrough)
{
    const Object& screen = Build(R"(
        {"name": "Group", "components": [{"type": "Element", "opacity": 0.5}],
         "children": [{"name": "Panel", "components": [{"type": "Image", "opacity": 0.5}, {"type": "Toggle", "mark": "./Mark"}],
                       "children": [{"name": "Mark", "components": [{"type": "Image", "catchesPointer": false}]}]}]})");
    Element& group = At(screen, "Group");
    Toggle& toggle = *screen.FindChild("Group/Panel")->Find<Toggle>();
    int changes = 0;
    const Subscription counts = toggle.onValueChanged.Subscribe([&](bool) { ++changes; });
    // Gives one alpha for each quad, from its first corner. The highest byte of a colour is its
    // alpha.
    const auto alphas = [&] {
        std::vector<std::uint32_t> alphas;
        const UiDrawing& drawing = game->interface().Draw();
        for (std::size_t i = 0; i < drawing.vertices.size(); i += 4)
            alphas.push_back(drawing.vertices[i].color >> 24);
        return alphas;
    };
    // Opacities multiply down the tree: 0.5 * 0.5 * 255 = 63.75, drawn as 64. The mark isn't drawn
    // while the toggle is off.
    EXPECT_EQ(alphas(), (std::vector<std::uint32_t>{64}));
    // The mark covers the panel's middle once it is shown, but doesn't catch the pointer, so taps
    // there reach the toggle.
    Tap({960, 540});
    EXPECT_TRUE(toggle.isOn());
    // Setting the value it already has must tell nobody, so the count stays at the one change made
    // by the tap.
    toggle.SetOn(true);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(alphas(), (std::vector<std::uint32_t>{64, 64}));
    // Untouchable on the group holds for what lies in it too: the next tap leaves the toggle on.
    group.SetTouchable(false);
    Tap({960, 540});
    EXPECT_TRUE(toggle.isOn());

    TweenOpacity(group, 0, {.duration = 1, .unscaled = true});
    TweenAnchoredPosition(group, {100, 0}, {.duration = 1}, Vector2{50, 0});
    // One and a half seconds outlast both tweens of one second. The position must then be exactly
    // the target, not a step short of it or past it.
    game->Frames(3, 0.5);
    EXPECT_EQ(group.anchoredPosition(), (Vector2{100, 0}));
    // At opacity 0 nothing is handed over for drawing, instead of quads that can't be seen.
    EXPECT_TRUE(alphas().empty());
}

TEST_F(Screens, EffectsChangeWhatIsDrawn)
{
    Build(
        R"({"components": [{"type": "Image", "color": "#FF0000"}, {"type": "DropShadow", "distance": [5, -5]},
                             {"type": "Gradient", "from": "#FFFFFF", "to": "#000000", "angle": 0}]})");
    // The shadow's quad comes first, so that the image is drawn over it. The image is 100 by 100,
    // which puts its lower left corner at (910, 490) and that of the shadow 5 right and 5 down, at
    // (915, 485).
    const std::vector<UiVertex>& vertices = game->interface().Draw().vertices;
    ASSERT_EQ(vertices.size(), 8u);
    EXPECT_EQ(vertices[0].position, (Vector2{915, 485}));
    EXPECT_EQ(vertices[0].color, 0x80000000);
    EXPECT_EQ(vertices[4].position, (Vector2{910, 490}));
    // Red is the lowest byte of a colour. The gradient multiplies the image's red by white at this
    // corner and by black at the next.
    EXPECT_EQ(vertices[4].color, 0xff0000ff);
    EXPECT_EQ(vertices[5].color, 0xff000000);

    // Replaces the game, so the vertices above must not be read from here on. Red turns into a
    // grey of 0.3 * 255 = 76.5, which is 0x4d after rounding.
    Build(R"({"components": [{"type": "Image", "color": "#FF0000"}, {"type": "Greying"}]})");
    EXPECT_EQ(game->interface().Draw().vertices[0].color, 0xff4d4d4d);
}

TEST_F(Screens, CanvasesInTheWorldStandWhereTheyAre)
{
    // The canvas is 200 by 100 units at a scale of 0.01, so it measures 2 by 1 metres.
    WriteFileSafely(folder.path() / "templates/Sign.json", R"({
        "components": [{"type": "Canvas", "space": "World", "size": [200, 100]}], "scale": [0.01, 0.01, 0.01],
        "children": [{"name": "Panel", "components": [{"type": "Image", "size": [200, 100]}]}]})");
    Build("");
    Object& eye = game->world().Create("Eye");
    eye.Add<Camera>();
    Object& sign = game->world().Create("Sign");
    Object& board = game->world().Instantiate(*game->assets().FindTemplate("Sign"), &sign);
    const Element& panel = At(board, "Panel");
    Interface& interface = game->interface();
    const Camera& camera = *eye.Find<Camera>();

    // Two metres wide, ten away, and turned.
    sign.SetPose({1, 0.5f, 10}, FromEuler({0, 40, 0}));
    // Where a point on the sign, in metres from its middle, must appear on the screen. The camera
    // does the projection, so it checks the interface independently of the interface's own sums.
    const auto corner = [&](Vector3 local) {
        const Vector3 screen = camera.WorldToScreen(sign.ToWorldPoint(local));
        return Vector2{screen.x, screen.y};
    };
    ASSERT_EQ(interface.Draw().vertices.size(), 4u);
    EXPECT_LT(Distance(interface.Draw().vertices[0].position, corner({-1, -0.5f, 0})), 0.01f);
    EXPECT_LT(Distance(interface.Draw().vertices[2].position, corner({1, 0.5f, 0})), 0.01f);
    // Goes the other way, from the screen to the panel's own units: 0.5 and 0.25 metres are 50 and
    // 25 units from its middle.
    const std::optional<Vector2> point = panel.placement().Find(corner({0.5f, 0.25f, 0}));
    ASSERT_TRUE(point);
    EXPECT_LT(Distance(*point, Vector2{50, 25}), 0.01f);
    // The panel's right edge lies 1 metre from its middle, so 0.9 hits it and 1.1 misses.
    EXPECT_EQ(interface.HitTest(corner({0.9f, 0.4f, 0})), &panel);
    EXPECT_EQ(interface.HitTest(corner({1.1f, 0.4f, 0})), nullptr);

    // The camera's move is seen at once; behind it there is nothing, nor without it.
    eye.SetPosition({0, 0, 3});
    EXPECT_LT(Distance(interface.Draw().vertices[0].position, corner({-1, -0.5f, 0})), 0.01f);
    eye.SetEulerAngles({0, 180, 0});
    EXPECT_TRUE(interface.Draw().vertices.empty());
    eye.SetEulerAngles({0, 0, 0});
    EXPECT_EQ(interface.Draw().vertices.size(), 4u);
    eye.SetActive(false);
    EXPECT_TRUE(interface.Draw().vertices.empty());
}

TEST(InterfaceSample, IsWhole)
{
    // Runs on the real assets instead of a temporary folder, so it also fails when the sample
    // scene or the table of controls no longer loads.
    Game game({.assets = ASSETS_FOLDER});
    game.scenes().LoadNow("InterfaceSample");
    game.Frame(0.02);
    EXPECT_FALSE(game.interface().Draw().vertices.empty());
    EXPECT_FALSE(game.assets().Get<DesktopTable>("DesktopTable").controls.empty());
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Screens, KeysWriteIntoAFieldAndDoNothingElse)
{
    Object& screen =
        Build(R"({"name": "Field", "components": [{"type": "Image"}, {"type": "TextInput", "label": "./Text"}],
                               "children": [{"name": "Text", "components": [{"type": "Label"}]}]})");
    const TextInput& field = *screen.FindDown<TextInput>();
    Input& input = game->input();
    input.TextTyped("a");
    game->Frame(0.1);
    EXPECT_EQ(field.text(), "") << "nobody has clicked it";

    // The tap gives the field the focus. From here it takes what is typed, where before the letter
    // was lost.
    Tap(At(screen, "Field").screenPosition());
    game->Frame(0.1);
    input.KeyDown(Key::Digit5);
    // The backspace has to take away the whole é, which is two bytes in UTF-8. Removing one byte
    // would leave a broken character before the 7.
    input.TextTyped("5é\b7");
    game->Frame(0.1);
    EXPECT_EQ(field.text(), "57");
    // While the field has the focus, a key pressed for typing must not also act in the game.
    EXPECT_FALSE(input.Held(Key::Digit5));
    // The line break ends the writing, so the 8 behind it in the same text is dropped and the next
    // key reaches the game again.
    input.TextTyped("\n8");
    game->Frame(0.1);
    input.KeyDown(Key::Digit8);
    game->Frame(0.1);
    EXPECT_EQ(field.text(), "57");
    EXPECT_TRUE(input.Held(Key::Digit8));
}

TEST_F(Screens, ADropDownShowsWhatWasChosen)
{
    Object& screen = Build(R"({"name": "Choice", "components": [{"type": "Image"},
        {"type": "DropDown", "options": ["Low"], "label": "./Text", "list": "./List", "item": "./Item"}], "children": [
        {"name": "Text", "components": [{"type": "Label"}]},
        {"name": "List", "active": false, "components": [
            {"type": "Image", "position": [0, -200]}, {"type": "Stack", "fitsHeight": true}]},
        {"name": "Item", "active": false, "components": [{"type": "Image", "size": [100, 40]}, {"type": "Button"}],
         "children": [{"name": "Text", "components": [{"type": "Label"}]}]}]})");
    DropDown& choice = *screen.FindDown<DropDown>();
    // Joins the one option from the template, which makes three.
    choice.AddOptions(std::vector<std::string>{"Medium", "High"});
    std::vector<int> chosen;
    const Subscription notes = choice.onValueChanged.Subscribe([&](int value) { chosen.push_back(value); });
    const Object& list = *screen.FindChild("Choice/List");
    const auto choose = [&](int option) {
        Tap(At(screen, "Choice").screenPosition());
        // Inside a lambda a failed ASSERT leaves just the lambda, and the test goes on. The count
        // is three at each opening, so lines from an earlier opening must not pile up.
        ASSERT_EQ(list.childCount(), 3);
        Tap(list.child(option).Find<Element>()->placement().center());
        EXPECT_FALSE(list.active());
    };
    choose(2);
    choose(2);
    choose(0);
    // Choosing the same option a second time closes the list but reports nothing, so three choices
    // give two reports.
    EXPECT_EQ(chosen, (std::vector<int>{2, 0}));
    EXPECT_EQ(screen.FindChild("Choice/Text")->Find<Label>()->text(), "Low");
}
