#include "navigation/navigator/navigator_module.h"

#include "platform/game.h"
#include "platform/picture/camera.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class NavigatorTest : public testing::Test
{
public:
    NavigatorTest()
    {
        compass->positionTemplate = Template<CompassPosition>();
        navigator.SetPlayerTransform(player);
        _listener = navigator.OnTargetMet.Subscribe(
            [this](const std::string& id, const std::string& target) { met += id + ":" + target + " "; });
    }
    Handle<Object> Place(std::string_view name, float x)
    {
        Object& object = game.world().Create(name);
        object.SetPosition({x, 0, 0});
        return object;
    }
    template <class T>
    Handle<T> Template()
    {
        return game.world().CreateTemplate("Template").Add<T>();
    }
    void MoveTo(float x)
    {
        player->SetPosition({x, 0, 0});
        navigator.UpdateTarget();
    }
    /// Whom the arrow shows.
    std::string shown() const { return arrow->ActiveTarget() ? arrow->ActiveTarget()->name() : ""; }

    Game game;
    Handle<Object> player = Place("Player", 0);
    Handle<NavigationCompass> compass = game.world().Create("Compass").Add<NavigationCompass>();
    Handle<NavigationArrow> arrow = game.world().Create("Arrow").Add<NavigationArrow>();
    MapTargets targets{game, compass, Template<SpriteRenderer>(), Template<MapEntity>(), Template<MapEntity>()};
    NavigatorModule navigator{nullptr, arrow, {}, targets};
    TargetListPointer list = std::make_shared<TargetList>("quest");
    Handle<Object> near = Place("Near", 20);
    Handle<Object> far = Place("Far", 60);
    std::string met;

private:
    Subscription _listener;
};

TEST_F(NavigatorTest, GuidesToTheNearestVisibleTargetAndTellsOfArrivals)
{
    list->AddTarget(far);
    list->AddTarget(near);
    navigator.Navigate(list);
    EXPECT_EQ(shown(), "Near");
    MoveTo(16);
    EXPECT_EQ(shown(), "");
    MoveTo(10);
    EXPECT_EQ(shown(), "Near");
    MoveTo(16);
    EXPECT_EQ(met, "quest:Near ");
    navigator.NavigateNext(far, false);
    MoveTo(60);
    navigator.NavigateNext(near, false);
    MoveTo(20);
    EXPECT_EQ(met, "quest:Near quest:Far quest:Near ");

    navigator.Navigate(TargetList::Empty());
    MoveTo(0);
    EXPECT_EQ(shown(), "");
    EXPECT_FALSE(navigator.IsEnabled());
}

TEST_F(NavigatorTest, GuidanceEndsWithItsTarget)
{
    TargetOptions quiet;
    quiet.Arrow = false;
    list->AddTarget(near);
    list->AddTarget(far, quiet);
    navigator.Navigate(list);

    list->Hide(near);
    MoveTo(1);
    EXPECT_EQ(shown(), "");
    list->Show(near);
    MoveTo(0);
    EXPECT_EQ(shown(), "Near");

    // The next one wants no arrow: it may not stay with the old one.
    navigator.NavigateNext({}, true);
    EXPECT_TRUE(navigator.IsCurrentTarget(far));
    EXPECT_EQ(shown(), "");

    list->Show(near);
    navigator.NavigateNext(near, false);
    near->SetActive(false);
    far->SetActive(false);
    navigator.Enable();
    EXPECT_EQ(shown(), "");
    EXPECT_FALSE(navigator.IsEnabled());
}

TEST_F(NavigatorTest, DestroyedTargetsAreDroppedForGood)
{
    list->AddTarget(near);
    list->AddTarget(far);
    navigator.Navigate(list);
    near->Destroy();
    MoveTo(1);
    EXPECT_EQ(shown(), "");
    navigator.Enable();
    EXPECT_EQ(shown(), "Far");
    EXPECT_EQ(list->GetTransforms().size(), 1u);
}

TEST_F(NavigatorTest, DisabledKeepsTheListAndItsChoice)
{
    list->AddTarget(near);
    navigator.Navigate(list);
    navigator.Disable();
    MoveTo(1);
    EXPECT_EQ(shown(), "");
    EXPECT_TRUE(navigator.IsCurrentTarget(near));
    navigator.Enable();
    EXPECT_EQ(shown(), "Near");
    navigator.SetVisible(false);
    EXPECT_EQ(shown(), "");
    EXPECT_TRUE(navigator.IsEnabled());
}

TEST_F(NavigatorTest, AListCountsItsVisibleTargets)
{
    std::string heard;
    const Subscription listener = list->OnTargetRemoved.Subscribe(
        [&](const Handle<Object>& target, const TargetOptions&) { heard += target->name() + " "; });
    TargetOptions tagged;
    tagged.Tag = "shop";
    list->AddTarget(near, tagged);
    list->AddTarget(far);
    EXPECT_EQ(heard, "");
    list->AddTarget(near, tagged);
    EXPECT_EQ(heard, "Near ");
    list->ShowOnlyWithTag("shop");
    ASSERT_EQ(list->GetVisibleTargets().size(), 1u);
    EXPECT_FALSE(list->Activate(far));
    // Removing does not count anew; the next search does.
    EXPECT_TRUE(list->Remove(near));
    EXPECT_TRUE(list->IsEnabled());
    EXPECT_FALSE(list->GetNearest({}));
    EXPECT_FALSE(list->IsEnabled());
    EXPECT_FALSE(list->Remove(near));
    far->SetActive(false);
    list->AddTarget(far);
    EXPECT_EQ(list->GetTransforms().size(), 1u);
}

TEST(CompassPosition, StaysClearOfPanelsAndOnTheScreen)
{
    Game game{{.assets = ASSETS_FOLDER}};
    const Camera& camera = game.world().Create("Eye").Add<Camera>();
    Object& canvas = game.world().Create("Canvas");
    canvas.Add<Canvas>();
    const Vector2 screen{float(game.screen().width()), float(game.screen().height())};
    const Rect column{screen.x - 100, 0, 100, screen.y};
    struct Case
    {
        const char* name;
        /// Shares of the screen.
        Vector2 target;
        std::vector<Rect> panels;
    };
    for (const Case& known : {Case{"before him", {0.5f, 0.5f}, {column}}, Case{"below a column", {1, 0.5f}, {column}},
                              Case{"in a corner", {0, 1}, {{0, screen.y - 200, 300, 200}}},
                              Case{"from one to the next", {1, 0.5f}, {column, {screen.x - 400, 200, 300, 300}}}})
    {
        CompassPosition& marker =
            *game.world().Instantiate(*game.assets().FindTemplate("CompassPosition"), &canvas).Find<CompassPosition>();
        marker.SetSizeParams(1, 500, 300);
        const Vector2 spread = camera.SpreadAt(10);
        const FrustumIntersection place{
            .WorldPosition = {(known.target.x * 2 - 1) * spread.x, (known.target.y * 2 - 1) * spread.y, 10},
            .Pivot = known.target};
        for (int i = 0; i < 200; ++i)
        {
            marker.SetData(camera, place, known.panels);
            game.Frame(0.05);
        }
        const Rect seen = marker.icon->placement().ScreenBox();
        EXPECT_TRUE(seen.x > -1 && seen.y > -1 && seen.max().x < screen.x + 1 && seen.max().y < screen.y + 1)
            << known.name;
        for (const Rect& panel : known.panels)
            EXPECT_TRUE(seen.x > panel.max().x - 1 || seen.max().x < panel.x + 1 || seen.y > panel.max().y - 1 ||
                        seen.max().y < panel.y + 1)
                << known.name;
    }
}

} // namespace
