#include "platform/data/json.h"
#include "platform/game.h"
#include "platform/interface/backdrop.h"
#include "platform/interface/desktop_controls.h"
#include "platform/interface/flat_shape.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/widgets.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"

#include <gtest/gtest.h>

using namespace platform;

namespace
{

struct Listener : Component, PointerListener
{
    void OnPointerDown(const Pointer& pointer) override { Note("down", pointer); }
    void OnPointerDrag(const Pointer& pointer) override { Note("drag", pointer); }
    void OnPointerUp(const Pointer& pointer) override { Note("up", pointer); }
    void OnPointerClick(const Pointer& pointer) override { Note("click", pointer); }
    void Note(const char* what, const Pointer& pointer)
    {
        heard += std::string(what) + std::to_string(pointer.id) + " ";
    }
    std::string heard;
    REFLECTED(Listener)
};
REFLECT(Listener, Component) {}

/// Takes pointers within its shape only.
struct ShapeFilter : Component, PointerFilter
{
    bool Accepts(Vector2 screen) const override
    {
        return object().Find<FlatShape>()->OverlapsPoint(object().Find<Element>()->placement().ToLocal(screen));
    }
    REFLECTED(ShapeFilter)
};
REFLECT(ShapeFilter, Component) {}

/// Of everything that the drawing covers, in pixels.
float Area(const UiDrawing& drawing)
{
    float area = 0;
    for (std::size_t i = 0; i + 2 < drawing.indices.size(); i += 3)
    {
        const Vector2 a = drawing.vertices[drawing.indices[i]].position;
        const Vector2 b = drawing.vertices[drawing.indices[i + 1]].position - a;
        const Vector2 c = drawing.vertices[drawing.indices[i + 2]].position - a;
        area += std::abs(b.x * c.y - b.y * c.x) / 2;
    }
    return area;
}

/// A screen of 1000 by 500 pixels whose canvas counts 1000 units up: 2 units make a pixel.
struct Interfaces : testing::Test
{
    Game game;
    Object& root = game.world().Create("Canvas");
    Interfaces()
    {
        game.screen().SetSize(1000, 500, false);
        game.assets();
        root.Add<Canvas>();
    }
    template <class T = Image>
    T& Make(Object& parent, Vector2 position, Vector2 size)
    {
        T& element = parent.AddChild("Element").Add<T>();
        element.SetAnchoredPosition(position);
        element.SetSizeDelta(size);
        return element;
    }
    void Tap(Vector2 position)
    {
        game.interface().PointerDown(0, position);
        game.interface().PointerUp(0);
    }
};

} // namespace

TEST_F(Interfaces, PlacesAreUpToDateRightAfterAnyChangeAbove)
{
    const float unit = 500.0f / 1080;
    Image& panel = Make(root, {100, 0}, {400, 200});
    Image& child = Make(panel.object(), {}, {0, -20});
    child.SetAnchors({0, 0}, {0.5f, 1});
    child.SetPivot({0, 0.5f});
    EXPECT_EQ(child.size(), (Vector2{200, 180}));
    EXPECT_LT(Distance(child.screenPosition(), Vector2{500 - 100 * unit, 250}), 1e-3f);

    panel.SetSizeDelta({800, 100});
    EXPECT_EQ(child.size(), (Vector2{400, 80}));
    panel.object().SetLocalScale({0.5f, 0.5f, 1});
    EXPECT_LT(Distance(child.screenPosition(), Vector2{500 - 100 * unit, 250}), 1e-3f);
    panel.object().SetLocalEulerAngles({0, 0, 90});
    EXPECT_LT(Distance(child.screenPosition(), Vector2{500 + 100 * unit, 250 - 200 * unit}), 1e-3f);

    child.SetScreenPosition({12, 34});
    EXPECT_LT(Distance(child.screenPosition(), Vector2{12, 34}), 1e-3f);
    child.SetOffsets({10, 20}, {-30, -40});
    EXPECT_EQ(child.offsetMin(), (Vector2{10, 20}));
    EXPECT_EQ(child.offsetMax(), (Vector2{-30, -40}));
}

TEST_F(Interfaces, PointersReachTheUppermostElement)
{
    Listener& lower = Make(root, {}, {400, 400}).object().Add<Listener>();
    Image& cover = Make(root, {100, 0}, {200, 400});
    Tap({480, 250});
    EXPECT_EQ(lower.heard, "down0 up0 click0 ");
    EXPECT_EQ(game.interface().selected(), &lower.object());
    Tap({540, 250});
    EXPECT_EQ(lower.heard, "down0 up0 click0 ");
    EXPECT_EQ(game.interface().selected(), nullptr);
    cover.object().SetActive(false);
    Tap({540, 250});
    EXPECT_EQ(lower.heard, "down0 up0 click0 down0 up0 click0 ");

    // A later canvas of the same order lies above, one of a lower order below.
    Object& other = game.world().Create("Other");
    Canvas& canvas = other.Add<Canvas>();
    Listener& upper = Make(other, {}, {100, 100}).object().Add<Listener>();
    Tap({500, 250});
    EXPECT_EQ(upper.heard, "down0 up0 click0 ");
    canvas.SetOrder(-1);
    Tap({500, 250});
    EXPECT_EQ(upper.heard, "down0 up0 click0 ");
}

TEST_F(Interfaces, TheUpGoesWhereTheDownWent)
{
    Image& image = Make(root, {}, {200, 200});
    Listener& listener = image.object().Add<Listener>();
    Interface& interface = game.interface();
    interface.PointerDown(3, {500, 250});
    EXPECT_TRUE(interface.IsOverUI(3));
    interface.PointerMoved(3, {900, 250});
    interface.PointerUp(3);
    EXPECT_EQ(listener.heard, "down3 drag3 up3 ");
    EXPECT_FALSE(interface.IsOverUI(3));

    listener.heard.clear();
    interface.PointerDown(3, {500, 250});
    image.object().SetActive(false);
    EXPECT_EQ(listener.heard, "down3 up3 ");
    interface.PointerUp(3);
    EXPECT_EQ(listener.heard, "down3 up3 ");
}

TEST_F(Interfaces, ButtonsClickOnlyWhileTheyMay)
{
    Image& image = Make(root, {}, {200, 200});
    Button& button = image.object().Add<Button>();
    Listener& listener = image.object().Add<Listener>();
    int clicks = 0;
    const Subscription counts = button.onClick.Subscribe([&] { ++clicks; });
    Tap({500, 250});
    button.SetInteractable(false);
    Tap({500, 250});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(listener.heard, "down0 up0 click0 ");
}

TEST_F(Interfaces, ANarrowWindowShowsAsMuchFromSideToSideAsOneOf4To3)
{
    const Image& right = Make(root, {670, 0}, {100, 100});
    game.screen().SetSize(600, 1000, false);
    EXPECT_EQ(game.interface().HitTest({599, 500}), &right);
    EXPECT_EQ(root.Find<Canvas>()->size(), (Vector2{1440, 2400}));
    game.screen().SetSize(1000, 500, false);
    EXPECT_EQ(root.Find<Canvas>()->size(), (Vector2{2160, 1080}));
}

TEST_F(Interfaces, WhatAFilterRefusesGoesToTheElementBelow)
{
    Listener& lower = Make(root, {}, {400, 400}).object().Add<Listener>();
    Object& upper = Make(root, {}, {400, 400}).object();
    upper.Add<ShapeFilter>();
    upper.Add<Listener>();
    // A corner cut off an L.
    upper.Add<FlatShape>().points = {{-200, -200}, {200, -200}, {200, 0}, {0, 0}, {0, 200}, {-200, 200}};
    const float unit = 500.0f / 1080;
    Tap(Vector2{500, 250} + Vector2{100, 100} * unit);
    EXPECT_EQ(lower.heard, "down0 up0 click0 ");
    for (const Vector2 inside : {Vector2{-100, 100}, Vector2{100, -100}})
        Tap(Vector2{500, 250} + inside * unit);
    EXPECT_EQ(lower.heard, "down0 up0 click0 ");
    EXPECT_EQ(upper.Find<Listener>()->heard, "down0 up0 click0 down0 up0 click0 ");

    FlatShape& circle = root.AddChild("Circle").Add<FlatShape>();
    circle.center = {10, 0};
    circle.radius = 5;
    EXPECT_TRUE(circle.OverlapsPoint({14, 3}));
    EXPECT_FALSE(circle.OverlapsPoint({4, 0}));
}

TEST_F(Interfaces, ThingsInFrontOfACanvasKeepPointersFromItIfItSaysSo)
{
    game.world().Create("Eye").Add<Camera>();
    for (const bool isBlocked : {false, true})
    {
        Object& sign = game.world().Create("Sign");
        sign.SetPosition({0, 0, 4});
        sign.SetLocalScale({0.01f, 0.01f, 0.01f});
        sign.SetActive(false);
        FromJson(isBlocked ? R"({"space": "World", "blockedByWorld": true})" : R"({"space": "World"})",
                 TypeOf<Canvas>(), &sign.Add<Canvas>());
        sign.SetActive(true);
        Listener& listener = Make(sign, {}, {100, 100}).object().Add<Listener>();
        Object& wall = game.world().Create("Wall");
        wall.SetPosition({0, 0, 2});
        wall.Add<BoxCollider>();
        game.Frame(0.02);
        Tap({500, 250});
        EXPECT_EQ(listener.heard, isBlocked ? "" : "down0 up0 click0 ");
        wall.Destroy();
        game.Frame(0.02);
        Tap({500, 250});
        EXPECT_EQ(listener.heard, isBlocked ? "down0 up0 click0 " : "down0 up0 click0 down0 up0 click0 ");
        sign.Destroy();
        game.Frame(0.02);
    }
}

TEST_F(Interfaces, ImagesFillAroundTheirCentre)
{
    Image& image = Make(root, {}, {216, 216});
    FromJson(R"({"fill": "Around"})", TypeOf<Image>(), &image);
    for (const float share : {0.0f, 0.125f, 0.5f, 0.75f, 1.0f})
    {
        image.SetFillAmount(share);
        EXPECT_NEAR(Area(game.interface().Draw()), 10000 * share, 1) << share;
    }
    image.SetFillAmount(0.25f);
    for (const UiVertex& vertex : game.interface().Draw().vertices)
        EXPECT_TRUE(vertex.position.x > 499.9f && vertex.position.y > 249.9f) << "the upper right quarter comes first";
}

TEST_F(Interfaces, KeysLieAboveTheirControlAndBelowAnnouncements)
{
    Image& control = Make(root, {}, {100, 100});
    game.interface().SetHints({{.element = control, .text = "J"}});
    const std::size_t withKey = game.interface().Draw().vertices.size();
    Canvas& above = game.world().Create("Above").Add<Canvas>();
    above.SetOrder(1);
    Image& banner = Make(above.object(), {0, -50}, {200, 40});
    EXPECT_LT(game.interface().Draw().vertices.size(), withKey);
    banner.SetOpacity(0.5f);
    EXPECT_GT(game.interface().Draw().vertices.size(), withKey);
}

TEST_F(Interfaces, ABackdropCoversWhateverShape)
{
    Sprite sprite;
    sprite.picture = std::make_shared<const Picture>(16, 9, std::vector<std::uint8_t>(16 * 9 * 4, 255));
    Backdrop& backdrop = Make<Backdrop>(root, {}, {});
    backdrop.SetSprite(&sprite);
    for (const Vector2 size : {Vector2{400, 300}, Vector2{400, 100}})
    {
        backdrop.SetSizeDelta(size);
        const std::vector<UiVertex>& corners = game.interface().Draw().vertices;
        const auto [left, right] = std::ranges::minmax(corners, {}, [](const UiVertex& one) { return one.position.x; });
        const auto [low, high] = std::ranges::minmax(corners, {}, [](const UiVertex& one) { return one.position.y; });
        const Vector2 drawn{right.position.x - left.position.x, high.position.y - low.position.y};
        const Vector2 pixels = backdrop.placement().ScreenBox().size();
        EXPECT_GT(drawn.x, pixels.x - 0.01f);
        EXPECT_GT(drawn.y, pixels.y - 0.01f);
        EXPECT_NEAR(drawn.x / drawn.y, 16.0f / 9, 0.01f);
    }
}

TEST_F(Interfaces, ATransitionCoversAndCatchesFromNothingToAll)
{
    Listener& lower = Make(root, {}, {400, 400}).object().Add<Listener>();
    ScreenTransition& cover = Make<ScreenTransition>(root, {}, {2160, 1080});
    const float below = Area(game.interface().Draw());
    Tap({500, 250});
    EXPECT_EQ(lower.heard, "down0 up0 click0 ");
    cover.SetEffectFactor(0.01f);
    Tap({500, 250});
    EXPECT_EQ(lower.heard, "down0 up0 click0 ");
    EXPECT_GT(Area(game.interface().Draw()), below);
    cover.SetEffectFactor(1);
    EXPECT_NEAR(Area(game.interface().Draw()) - below, 500000, 10);
}

TEST_F(Interfaces, LettersForDebuggingLastAFrame)
{
    struct Speedometer : Component
    {
        void EachFrame() override { game().interface().ShowOnce({10, 10, 400, 80}, "Speed: 12"); }
    };
    Object& shows = game.world().Create("Shows");
    shows.Add<Speedometer>();
    game.Frames(2, 0.02);
    const std::size_t count = game.interface().Draw().vertices.size();
    ASSERT_GT(count, 0u);
    EXPECT_LT(game.interface().Draw().vertices[0].position.x, 20);
    game.Frame(0.02);
    EXPECT_EQ(game.interface().Draw().vertices.size(), count);
    shows.Destroy();
    game.Frame(0.02);
    EXPECT_EQ(game.interface().Draw().vertices.size(), 0u);
}

TEST_F(Interfaces, WhatAListenerThrowsKeepsItFromNoOther)
{
    Image& image = Make(root, {}, {200, 200});
    Button& button = image.object().Add<Button>();
    Listener& listener = image.object().Add<Listener>();
    const Subscription throws = button.onClick.Subscribe([] { throw std::runtime_error("sold out"); });
    game.input().FingerDown(0, {500, 250});
    game.Frame(0.01);
    game.input().FingerUp(0);
    game.Frame(0.01);
    EXPECT_EQ(listener.heard, "down0 up0 click0 ");
    EXPECT_EQ(game.log().failures(), 1);
}

TEST_F(Interfaces, SlidersTellOfRealChangesOnly)
{
    Image& image = Make(root, {}, {200, 40});
    Slider& slider = image.object().Add<Slider>();
    std::vector<float> values;
    const Subscription notes = slider.onValueChanged.Subscribe([&](float value) { values.push_back(value); });
    slider.SetRange(0, 10);
    slider.SetWholeNumbers(true);
    slider.SetValue(3.4f);
    slider.SetValue(2.9f);
    slider.SetRange(5, 8);
    game.interface().PointerDown(0, image.screenPosition() + Vector2{99 * 500.0f / 1080, 0});
    EXPECT_EQ(values, (std::vector<float>{3, 5, 8}));
}

TEST_F(Interfaces, TheStickStaysWithinItsCircle)
{
    Image& image = Make(root, {}, {216, 216});
    FixedJoystick& stick = image.object().Add<FixedJoystick>();
    Interface& interface = game.interface();
    // The radius is 50 pixels.
    interface.PointerDown(0, {502, 250});
    EXPECT_EQ(stick.direction(), Vector2::Zero);
    interface.PointerMoved(0, {500, 275});
    EXPECT_EQ(stick.direction(), (Vector2{0, 0.5f}));
    interface.PointerMoved(0, {800, 250});
    EXPECT_EQ(stick.direction(), (Vector2{1, 0}));
    interface.PointerUp(0);
    EXPECT_EQ(stick.direction(), Vector2::Zero);
}

TEST_F(Interfaces, TextsAreBrokenAndColoured)
{
    UiPen& pen = game.interface().pen();
    const TextStyle style{40};
    const float word = pen.Measure("street", style, 1000, 1).x;
    EXPECT_GT(word, 100);
    EXPECT_EQ(pen.Measure("<color=#ff0000>str</color>eet", style, 1000, 1).x, word);
    EXPECT_GT(pen.Measure("<b>street", style, 1000, 1).x, word);
    EXPECT_GT(pen.Measure("<color=#ff0000>str</color>eet", {.size = 40, .literal = true}, 2000, 1).x, word);
    EXPECT_EQ(pen.Measure("street street", style, word * 1.5f, 1), (Vector2{word, 96}));
    // Each of the ten languages has letters of its own.
    EXPECT_GT(pen.Measure("ğşı Жук €ß", style, 1000, 1).x, word);

    Label& label = Make<Label>(root, {}, {400, 100});
    label.SetText("a<color=red>b</color>");
    const UiDrawing& drawing = game.interface().Draw();
    ASSERT_EQ(drawing.vertices.size(), 8u);
    EXPECT_EQ(drawing.vertices[0].color, 0xffffffffu);
    EXPECT_EQ(drawing.vertices[4].color, 0xff0000ffu);
}

TEST(Input, TurnsReportsIntoTheTouchesOfAFrame)
{
    Input input;
    const auto phases = [&] {
        input.BeginFrame();
        std::vector<TouchPhase> phases;
        for (const Touch& touch : input.touches())
            phases.push_back(touch.phase);
        return phases;
    };
    using enum TouchPhase;
    input.FingerDown(1, {10, 10});
    input.FingerDown(2, {20, 10});
    input.FingerUp(2);
    EXPECT_EQ(phases(), (std::vector{Began, Began}));
    input.FingerMoved(1, {10, 15});
    EXPECT_EQ(phases(), (std::vector{Moved, Ended}));
    EXPECT_EQ(input.touches()[0].movement, (Vector2{0, 5}));
    EXPECT_EQ(phases(), (std::vector{Stationary}));
    input.KeyDown(Key::W);
    input.BeginFrame();
    EXPECT_TRUE(input.Pressed(Key::W));
    input.LoseFocus();
    EXPECT_EQ(phases(), (std::vector{Canceled}));
    EXPECT_TRUE(input.Released(Key::W));
    EXPECT_EQ(phases(), (std::vector<TouchPhase>{}));

    // One finger at a time: the next may follow at once.
    input.SetMultiTouch(false);
    input.FingerDown(1, {10, 10});
    input.FingerDown(2, {20, 10});
    EXPECT_EQ(phases(), (std::vector{Began}));
    input.FingerUp(1);
    input.FingerDown(2, {20, 10});
    EXPECT_EQ(phases(), (std::vector{Ended, Began}));

    // Tapped between two frames: down in one, up in the next.
    input.KeyDown(Key::Space);
    input.KeyUp(Key::Space);
    input.BeginFrame();
    EXPECT_TRUE(input.Pressed(Key::Space) && input.Held(Key::Space));
    input.BeginFrame();
    EXPECT_TRUE(input.Released(Key::Space) && !input.Held(Key::Space));
}

TEST(Input, KeysEndAsTheyAreWhateverHappensBetweenTwoFrames)
{
    struct Case
    {
        // Down, up, focus lost, end of the frame; and whether the key is held in each frame.
        std::string_view reports, held;
    };
    for (const Case& known : {Case{"d.u.", "10"},
                              {"d.ud..", "101"},
                              {"d.udu..", "100"},
                              {"dud..", "11"},
                              {"du..", "10"},
                              {"d.udf..", "100"}})
    {
        Input input;
        std::string held;
        for (const char report : known.reports)
        {
            switch (report)
            {
            case 'd': input.KeyDown(Key::W); break;
            case 'u': input.KeyUp(Key::W); break;
            case 'f': input.LoseFocus(); break;
            default: input.BeginFrame(); held += input.Held(Key::W) ? '1' : '0';
            }
        }
        EXPECT_EQ(held, known.held) << known.reports;
    }
}

TEST(Input, EachWholeNotchOfTheWheelTapsAKey)
{
    struct Case
    {
        std::vector<float> notches;
        std::string_view tapped;
    };
    const auto expect = [](Input& input, const Case& known) {
        std::string tapped;
        for (const float notches : known.notches)
        {
            if (notches != 0)
                input.WheelTurned({0, notches});
            input.BeginFrame();
            EXPECT_EQ(input.wheel(), (Vector2{0, notches}));
            tapped += input.Pressed(Key::WheelDown) ? 'v' : input.Pressed(Key::WheelUp) ? '^' : '.';
        }
        EXPECT_EQ(tapped, known.tapped);
    };
    for (const Case& known : {Case{{-1, 0, 0.4f, 0.4f, 0.4f, 0, 0}, "v...^.."},
                              {{-1, -1, -1, 0, 0, 0, 0}, "v.v.v.."},
                              {{30, 0, 0, 0, 0, 0, 0, 0, 0, 0}, "^.^.^.^..."}})
    {
        Input input;
        input.LockCursor(true);
        expect(input, known);
    }
    // What turned a list is for nobody when it has gone.
    Input input;
    expect(input, {{-3, 0.7f}, ".."});
    input.LockCursor(true);
    expect(input, {{0, 0.5f, 0}, "..."});
}

TEST_F(Interfaces, KeysAndMouseWorkTheControlsOfFingers)
{
    const auto make = [&](const char* name, Vector2 position) -> Object& {
        Object& object = Make(root, position, {108, 108}).object();
        object.SetName(name);
        return object;
    };
    FixedJoystick& stick = make("Stick", {-800, -400}).Add<FixedJoystick>();
    Listener& fire = make("Fire", {800, 0}).Add<Listener>();
    DesktopTable& table = game.assets().Add<DesktopTable>("Table");
    const Listener& other = make("Other", {800, 300}).Add<Listener>();
    table.controls = {{Key::MouseLeft, "Fire"}, {Key::F, "Fire"}, {Key::MouseLeft, "Other"}};
    table.sticks = {{"Stick"}};
    game.world().Create("Controls").Add<DesktopControls>().SetTable(table);
    Input& input = game.input();

    // A view that turns while fire is held.
    input.KeyDown(Key::W);
    input.KeyDown(Key::MouseLeft);
    game.Frame(0.01);
    EXPECT_EQ(stick.direction(), (Vector2{0, 1}));
    EXPECT_TRUE(input.cursorLocked());
    EXPECT_EQ(fire.heard, "down" + std::to_string(500 + int(Key::MouseLeft)) + " ");
    EXPECT_EQ(other.heard, "") << "the first control of the key that can be touched has it";
    EXPECT_TRUE(input.touches().empty());
    std::vector<int> ids;
    for (int i = 0; i < 2; ++i)
    {
        input.MouseMoved({}, {5, 3});
        game.Frame(0.01);
        ASSERT_EQ(input.touches().back().phase, TouchPhase::Began);
        EXPECT_EQ(input.touches().back().movement, (Vector2{5, 3}));
        EXPECT_GE(input.touches().back().position.x, 500);
        ids.push_back(input.touches().back().fingerId);
    }
    EXPECT_NE(ids[0], ids[1]);
    EXPECT_EQ(input.touches().front().fingerId, ids[0]);
    // Through a scope it turns as much slower as that brings things nearer.
    Camera& camera = game.world().Create("Camera").Add<Camera>();
    camera.fieldOfView = 15;
    input.MouseMoved({}, {8, 4});
    game.Frame(0.01);
    EXPECT_EQ(input.touches().back().movement, (Vector2{2, 1}));
    camera.object().Destroy();
    game.Frame(0.01);
    ASSERT_EQ(input.touches().size(), 1u);
    EXPECT_EQ(input.touches()[0].phase, TouchPhase::Ended);
    input.KeyUp(Key::W);
    input.KeyUp(Key::MouseLeft);
    game.Frame(0.01);
    EXPECT_EQ(stick.direction(), Vector2::Zero);
    EXPECT_NE(fire.heard.find("click"), std::string::npos);

    // The arrow keys push the second stick while there is one.
    FixedJoystick& second = make("Second", {800, -400}).Add<FixedJoystick>();
    table.secondSticks = {{"Second"}};
    input.KeyDown(Key::W);
    input.KeyDown(Key::Down);
    game.Frame(0.01);
    EXPECT_EQ(stick.direction(), (Vector2{0, 1}));
    EXPECT_EQ(second.direction(), (Vector2{0, -1}));
    input.KeyUp(Key::W);
    second.object().Destroy();
    game.Frame(0.01);
    EXPECT_EQ(stick.direction(), (Vector2{0, -1}));
    input.KeyUp(Key::Down);
    game.Frame(0.01);

    // Who looks away lets go and clicks nothing.
    fire.heard.clear();
    const std::string pointer = std::to_string(500 + int(Key::F)) + " ";
    input.KeyDown(Key::F);
    game.Frame(0.01);
    input.LoseFocus();
    game.world().TellFocus(false);
    game.Frame(0.01);
    EXPECT_EQ(fire.heard, "down" + pointer + "up" + pointer);

    // Under a screen that covers everything, the mouse is a finger and the keys do nothing.
    fire.heard.clear();
    Make(root, {}, {4000, 4000});
    input.KeyDown(Key::F);
    input.MouseMoved({50, 60}, {1, 1});
    game.Frame(0.01);
    EXPECT_FALSE(input.cursorLocked());
    EXPECT_EQ(fire.heard, "");
    input.KeyDown(Key::MouseLeft);
    game.Frames(2, 0.01);
    ASSERT_EQ(input.touches().size(), 1u);
    EXPECT_EQ(input.touches()[0].position, (Vector2{50, 60}));
    EXPECT_TRUE(game.interface().IsOverUI(0));
}

TEST_F(Interfaces, HeldKeysPushWhicheverStickComes)
{
    const auto make = [&](const char* name) -> FixedJoystick& {
        Object& object = Make(root, {-800, -400}, {108, 108}).object();
        object.SetName(name);
        return object.Add<FixedJoystick>();
    };
    FixedJoystick& wheel = make("Wheel");
    FixedJoystick& legs = make("Legs");
    DesktopTable& table = game.assets().Add<DesktopTable>("Table");
    table.sticks = {{"Legs"}, {"Wheel"}};
    game.world().Create("Controls").Add<DesktopControls>().SetTable(table);
    game.input().KeyDown(Key::W);
    for (const bool drives : {true, false, true})
    {
        wheel.object().SetActive(drives);
        legs.object().SetActive(!drives);
        game.Frame(0.01);
        EXPECT_EQ((drives ? wheel : legs).direction(), (Vector2{0, 1}));
        EXPECT_EQ((drives ? legs : wheel).direction(), Vector2::Zero);
    }
}

TEST_F(Interfaces, ATapFreesTheCursorUntilTheNextKey)
{
    Object& stick = Make(root, {-800, -400}, {108, 108}).object();
    stick.SetName("Stick");
    stick.Add<FixedJoystick>();
    DesktopTable& table = game.assets().Add<DesktopTable>("Table");
    table.sticks = {{"Stick"}};
    game.world().Create("Controls").Add<DesktopControls>().SetTable(table);
    Input& input = game.input();
    const struct
    {
        Key key;
        int frames;
        bool freesWhileHeld, frees;
    } presses[] = {
        {Key::Alt, 60, true, false}, {Key::Alt, 10, true, true}, {Key::MouseLeft, 10, true, true},
        {Key::W, 10, false, false},  {Key::Alt, 10, true, true}, {Key::Alt, 10, true, false},
    };
    for (const auto& [key, frames, freesWhileHeld, frees] : presses)
    {
        SCOPED_TRACE(NameOf(key));
        input.KeyDown(key);
        game.Frames(frames, 0.01);
        EXPECT_EQ(input.cursorLocked(), !freesWhileHeld);
        input.KeyUp(key);
        game.Frames(2, 0.01);
        EXPECT_EQ(input.cursorLocked(), !frees);
    }
    // He changes to another window by Alt and Tab, which is no tap.
    input.KeyDown(Key::Alt);
    game.Frame(0.01);
    input.LoseFocus();
    game.world().TellFocus(false);
    game.Frames(2, 0.01);
    EXPECT_TRUE(input.cursorLocked());
}

TEST_F(Interfaces, WhoClicksThroughATalkStrikesNobodyRightAfterwards)
{
    const auto make = [&](const char* name, Vector2 position, Vector2 size) -> Object& {
        Object& object = Make(root, position, size).object();
        object.SetName(name);
        return object;
    };
    make("Stick", {-800, -400}, {108, 108}).Add<FixedJoystick>();
    const Listener& strike = make("Strike", {800, 0}, {108, 108}).Add<Listener>();
    Object& next = make("Next", {}, {4000, 4000});
    const Listener& talk = next.Add<Listener>();
    DesktopTable& table = game.assets().Add<DesktopTable>("Table");
    table.controls = {{Key::MouseLeft, "Strike"}};
    table.sticks = {{"Stick"}};
    table.talkControls = {"Next"};
    game.world().Create("Controls").Add<DesktopControls>().SetTable(table);
    const auto click = [&] {
        game.input().KeyDown(Key::MouseLeft);
        game.Frames(5, 0.01);
        game.input().KeyUp(Key::MouseLeft);
        game.Frames(20, 0.01);
    };
    click();
    EXPECT_TRUE(talk.heard.contains("click"));
    next.SetActive(false);
    click();
    click();
    EXPECT_EQ(strike.heard, "");
    click();
    EXPECT_TRUE(strike.heard.contains("click"));
}

TEST_F(Interfaces, ControlsOfFingersAreOnlySeenWhileFingersSteer)
{
    Object& stick = Make(root, {-800, -400}, {108, 108}).object();
    stick.SetName("Stick");
    stick.Add<FixedJoystick>();
    DesktopTable& table = game.assets().Add<DesktopTable>("Table");
    table.sticks = {{"Stick"}};
    const auto draw = [&] {
        game.Frames(2, 0.01);
        return game.interface().Draw().vertices.size();
    };
    const std::size_t all = draw();
    table.thumbControls = {"Stick"};
    game.world().Create("Controls").Add<DesktopControls>().SetTable(table);
    Input& input = game.input();
    const std::size_t byKeys = draw();
    EXPECT_NE(byKeys, all);
    EXPECT_TRUE(game.interface().FindTouchable("Stick"));
    input.FingerDown(1, {900, 100});
    const std::size_t byFinger = draw();
    EXPECT_GT(byFinger, byKeys);
    input.FingerUp(1);
    EXPECT_EQ(draw(), byFinger);
    input.KeyDown(Key::F);
    EXPECT_EQ(draw(), byKeys);
    input.KeyDown(Key::Alt);
    EXPECT_EQ(draw(), byFinger) << "a click would press it";
}

TEST_F(Interfaces, NumberKeysPressTheButtonsWithoutAKey)
{
    DesktopTable& table = game.assets().Add<DesktopTable>("Table");
    table.controls = {{Key::F, "Fire"}, {Key::MouseLeft, "Strike"}};
    table.sticks = {{"Stick"}};
    table.cursorControls = {"Hand"};
    table.listControls = {"List"};
    table.numberless = {"Settings"};
    std::string clicked;
    Subscriptions clicks;
    const auto make = [&](const char* name, Vector2 position) {
        Object& object = Make(root, position, {108, 54}).object();
        object.SetName(name);
        clicks.Add(object.Add<Button>().onClick.Subscribe([&clicked, name] { clicked += name; }));
    };
    Object& stick = Make(root, {-800, -400}, {108, 108}).object();
    stick.SetName("Stick");
    stick.Add<FixedJoystick>();
    make("Fire", {-300, 400});
    make("Strike", {-600, 400});
    make("C", {0, 0});
    // A little higher, but in one row.
    make("B", {300, 210});
    make("A", {0, 200});
    // Neither takes a number from the others.
    make("Settings", {-100, 300});
    make("Dead", {-200, 300});
    root.FindChild("Dead")->Find<Button>()->SetInteractable(false);
    game.world().Create("Controls").Add<DesktopControls>().SetTable(table);
    const auto press = [&](Key key) {
        clicked.clear();
        game.input().KeyDown(key);
        game.Frame(0.01);
        game.input().KeyUp(key);
        game.Frame(0.01);
        return clicked;
    };
    EXPECT_EQ(press(Key::Digit1) + press(Key::Digit2) + press(Key::Digit3) + press(Key::Digit4), "ABC");
    EXPECT_EQ(press(Key::F), "Fire");
    EXPECT_EQ(press(Key::MouseLeft), "Strike");

    // A list frees the pointer and keeps the numbers.
    make("List", {-800, 400});
    game.Frame(0.01);
    EXPECT_FALSE(game.input().cursorLocked());
    EXPECT_EQ(press(Key::MouseLeft) + press(Key::Digit1) + press(Key::Digit2), "ListStrike") << "in their order";
    root.FindChild("List")->Destroy();
    game.Frame(0.01);

    // What is worked by hand frees the pointer, which then strikes nobody.
    make("Hand", {600, 0});
    game.Frame(0.01);
    EXPECT_FALSE(game.input().cursorLocked());
    EXPECT_EQ(press(Key::MouseLeft) + press(Key::Digit1), "");
}

TEST_F(Interfaces, LettersOutliveTheirFullTexture)
{
    Label& label = Make<Label>(root, {}, {400, 100});
    label.SetText("R");
    const auto look = [&] {
        const UiDrawing& drawing = game.interface().Draw();
        const UiAtlas& atlas = game.interface().atlas();
        const Vector2 low = drawing.vertices.at(3).uv;
        const Vector2 high = drawing.vertices.at(1).uv;
        std::vector<int> seen;
        for (int y = RoundToInt(low.y * float(atlas.height)); y < RoundToInt(high.y * float(atlas.height)); ++y)
        {
            for (int x = RoundToInt(low.x * float(atlas.width)); x < RoundToInt(high.x * float(atlas.width)); ++x)
                seen.push_back(atlas.coverage[std::size_t(y * atlas.width + x)]);
        }
        return seen;
    };
    const std::vector<int> before = look();
    // Far larger than the texture: they are drawn as large as it allows, and the second text finds no room.
    Label& large = Make<Label>(root, {}, {4000, 100});
    large.object().SetLocalScale({400, 400, 1});
    for (const char* const letters : {"ABCDEFGHIJKLMNO", "PQRSTUVWXYZabcdef"})
    {
        large.SetText(letters);
        EXPECT_EQ(look(), before);
    }
    EXPECT_EQ(game.log().Count(LogKind::Warning), 1);
    game.interface().pen().Measure("ABCDEFGHIJKLMNOPQRS", {.size = 500}, INFINITY, 1);
    EXPECT_EQ(game.log().Count(LogKind::Warning), 2);
    EXPECT_EQ(look(), before) << "filled by a text that is only measured";
}
