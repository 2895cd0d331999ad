#include "flow/ui_propagate_over_touch.h"
#include "platform/game.h"
#include "platform/picture/camera.h"
#include "player/controls/action_buttons.h"
#include "player/controls/joysticks.h"
#include "player/view/camera_inputs.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

/// A screen of 1000 by 500 pixels with the player's input and an empty canvas.
struct Controls : testing::Test
{
    Game game;
    Object& rig = game.world().Create("Input");
    InputManager& input = rig.Add<InputManager>();
    Object& canvas = game.world().Create("Canvas");
    Input& fingers = game.input();

    Controls()
    {
        game.screen().SetSize(1000, 500, false);
        canvas.Add<Canvas>();
    }
    Object& AddControl(Vector2 pixel)
    {
        Image& image = canvas.AddChild("Control").Add<Image>();
        image.SetScreenPosition(pixel);
        return image.object();
    }
};

} // namespace

TEST_F(Controls, SwipesOnTheRightTurnTheViewSmoothly)
{
    rig.AddChild("Swipe").Add<TouchSwipeInput>();
    const float frame = 1.0f / 60;
    game.Frame(frame);
    fingers.FingerDown(1, {600, 100});
    game.Frame(frame);
    EXPECT_EQ(input.CameraInput, Vector2::Zero);
    fingers.FingerMoved(1, {612, 106});
    game.Frame(frame);
    EXPECT_LT(Distance(input.CameraInput, {2.5f, 5}), 1e-4f);
    // A second finger on the right half changes nothing while it moves.
    fingers.FingerDown(2, {700, 100});
    fingers.FingerMoved(1, {624, 112});
    game.Frame(frame);
    EXPECT_LT(Distance(input.CameraInput, {3.9583f, 7.9167f}), 1e-3f);
    fingers.FingerUp(1);
    game.Frame(0.04);
    EXPECT_EQ(input.CameraInput, Vector2::Zero);
}

TEST_F(Controls, TheViewTurnsAsFarAsTheHandWhenFramesVary)
{
    rig.AddChild("Swipe").Add<TouchSwipeInput>();
    fingers.FingerDown(1, {600, 100});
    game.Frame(0.02);
    constexpr float Speed = 300;
    float x = 600;
    float turned = 0;
    for (int i = 0; i < 60; ++i)
    {
        // One of them is a hitch.
        const float seconds = i == 40 ? 0.2f : i % 3 == 0 ? 0.031f : 0.01f;
        fingers.FingerMoved(1, {x += Speed * seconds, 100});
        game.Frame(seconds);
        turned += input.CameraInput.y;
        if (i > 20)
            EXPECT_NEAR(input.CameraInput.y, Speed * seconds, 0.1f) << i;
    }
    EXPECT_NEAR(turned, x - 600, 10);
}

TEST_F(Controls, SwipesBeginOnlyWhereTheGameIsTouched)
{
    rig.AddChild("Swipe").Add<TouchSwipeInput>();
    AddControl({800, 100});
    AddControl({800, 400}).Add<UIPropagateOverTouch>();
    game.Frame(0.04);
    const struct
    {
        const char* name;
        Vector2 from;
        bool turns;
    } cases[] = {{"left half", {300, 250}, false},
                 {"over a control", {800, 100}, false},
                 {"over a control that lets touches through", {800, 400}, true},
                 {"free", {800, 250}, true}};
    for (const auto& one : cases)
    {
        fingers.FingerDown(1, one.from);
        game.Frame(0.04);
        fingers.FingerMoved(1, one.from + Vector2{10, 0});
        game.Frame(0.04);
        EXPECT_EQ(input.CameraInput.y, one.turns ? 10 : 0) << one.name;
        input.ResetInput();
        fingers.FingerUp(1);
        game.Frames(2, 0.04);
        EXPECT_EQ(input.CameraInput, Vector2::Zero) << one.name;
    }
}

TEST_F(Controls, ButtonsPassTheirPressesOnWhileSubscribed)
{
    Object& object = AddControl({500, 250});
    object.Add<UIButton>();
    JumpButton& jump = object.Add<JumpButton>();
    jump.Init(input);
    jump.Subscribe();
    bool wasSet = true;
    const Subscription down = input.onJumpInputDown.Subscribe([&] { wasSet = input.Jump; });
    game.interface().PointerDown(1, {500, 250});
    EXPECT_FALSE(wasSet);
    EXPECT_TRUE(input.Jump);
    // A control that vanishes under the finger lets go.
    object.SetActive(false);
    EXPECT_FALSE(input.Jump);
    object.SetActive(true);
    jump.Unsubscribe();
    game.interface().PointerDown(1, {500, 250});
    EXPECT_FALSE(input.Jump);
}

TEST_F(Controls, TheStickMovesThePlayerUntilTheInputIsReset)
{
    Object& object = AddControl({200, 100});
    FixedJoystick& stick = object.Add<FixedJoystick>();
    DovrenJoystickProxy& proxy = object.Add<DovrenJoystickProxy>();
    proxy.Init(input);
    proxy.AddListeners();
    game.interface().PointerDown(1, {200, 100});
    game.interface().PointerMoved(1, {200, 500});
    game.Frame(0.01);
    EXPECT_EQ(input.moveInput(), (Vector2{0, 1}));
    input.SetMovementInversion(true);
    EXPECT_EQ(input.moveInput(), (Vector2{0, -1}));
    input.ResetInput();
    EXPECT_EQ(stick.direction(), Vector2::Zero);
    EXPECT_EQ(input.moveInput(), Vector2::Zero);
}

TEST_F(Controls, TheDraggedStickAnswersWithinItsRange)
{
    Object& object = AddControl({200, 100});
    object.AddChild("Handle").Add<Image>();
    Joystick& stick = object.Add<Joystick>();
    stick.SetHandleRange(-0.5f);
    stick.Init(input);
    game.Frame(0.01);
    const float radius = 50 * 500.0f / 1080;
    game.interface().PointerDown(1, {200 + radius * 0.6f, 100});
    game.Frame(0.01);
    EXPECT_LT(Distance(input.moveInput(), {0.6f, 0}), 1e-4f);
    EXPECT_LT(Distance(object.child(0).Find<Element>()->anchoredPosition(), {15, 0}), 1e-3f);
    game.interface().PointerMoved(1, {200, 400});
    EXPECT_LT(Distance(stick.input(), {0, 1}), 1e-4f);
}
