/*
 * Tries the small helpers that the rest of the game builds on: weighted choice, shuffling,
 * smoothing, easing, geometry, screen markers, scene objects and lists. Most tests hand a helper
 * values worked out by hand and compare the result, with the borders and the empty cases among
 * them. Where chance plays a part, the draws are queued or the generator has a fixed seed, so a
 * run can be repeated. Helpers that work on objects get a simulated game, in which some objects
 * are destroyed or inactive on purpose.
 */
#include "core/helpers/audio.h"
#include "core/helpers/easing.h"
#include "core/helpers/elements_state.h"
#include "core/helpers/extractor.h"
#include "core/helpers/filtering.h"
#include "core/helpers/geometry_utils.h"
#include "core/helpers/lerp.h"
#include "core/helpers/list_extensions.h"
#include "core/helpers/min_max_value.h"
#include "core/helpers/reassign_bones.h"
#include "core/helpers/screen_utils.h"
#include "core/helpers/scroll_view_extensions.h"
#include "core/helpers/selecting.h"
#include "core/helpers/shader_unscaled_time_support.h"
#include "core/helpers/sorting.h"
#include "core/helpers/virtual_values.h"
#include "flow/world_id_binder.h"
#include "flow/world_markers.h"
#include "platform/base/files.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/picture/camera.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <map>

using namespace game;

namespace
{

struct Weighted : IWeight
{
    // Not explicit, so that the cases can write their items as plain numbers.
    Weighted(float weight) : weight(weight) {}
    float GetWeight() const override { return weight; }
    float weight;
};

TEST(Choosing, DrawsByWeight)
{
    struct Case
    {
        std::vector<Weighted> items;
        /// Of the draws to come: a point on the sum of weights, then an index where that finds nobody.
        std::vector<double> draws;
        int chosen;
    };
    // Weights 1, 0 and 3 add up to 4. Points from 0 up to 1 belong to the first item and from 1 up
    // to 4 to the third, while the weight of zero takes up no room. Point 4 lies past them all, so
    // a second draw names an index, and that may even be the item of weight zero. Two zero weights
    // have the sum 0 and always need the second draw.
    const Case cases[] = {
        {{1, 0, 3}, {0}, 0},   {{1, 0, 3}, {0.99}, 0}, {{1, 0, 3}, {1}, 2},
        {{1, 0, 3}, {3.9}, 2}, {{1, 0, 3}, {4, 1}, 1}, {{0, 0}, {0, 1}, 1},
    };
    Random random;
    for (const Case& test : cases)
    {
        for (const double draw : test.draws)
            random.Queue(draw);
        // Compares addresses: the choice is a pointer into the list and not a copy, so it is valid
        // only as long as the list is.
        EXPECT_EQ(Selecting::SelectOneByWeights(random, test.items), &test.items[std::size_t(test.chosen)])
            << test.draws[0];
    }
    EXPECT_EQ(Selecting::SelectOneByWeights(random, std::vector<Weighted>()), nullptr);
}

// Three letters have six orders, so 6000 shuffles should give about 1000 of each. The leeway of
// 150 is some five standard deviations.
TEST(Choosing, ShufflesEvenly)
{
    Random random(7);
    std::map<std::string, int> orders;
    for (int i = 0; i < 6000; ++i)
    {
        std::vector<char> letters{'a', 'b', 'c'};
        Sorting::Shuffle(random, letters);
        ++orders[std::string(letters.begin(), letters.end())];
    }
    EXPECT_EQ(orders.size(), 6u);
    for (const auto& [order, count] : orders)
        EXPECT_NEAR(count, 1000, 150) << order;
}

TEST(Choosing, DrawsWholeNumbersFromARangeWithBothEnds)
{
    // The ends lose their fractions, 1.9 becoming 1 and 3.7 becoming 3, and both can be drawn: 1,
    // 2 and 3 make three different numbers.
    Random random(7);
    std::map<int, int> drawn;
    for (int i = 0; i < 300; ++i)
        ++drawn[MinMaxValue{1.9f, 3.7f}.RandomInt(random)];
    EXPECT_EQ(drawn.size(), 3u);
    EXPECT_EQ(drawn.begin()->first, 1);
    EXPECT_EQ(drawn.rbegin()->first, 3);
}

TEST(Smoothing, IsTheSameAtEveryFrameRate)
{
    constexpr float Frame = 1.0f / 60;
    // The share of 0.5 holds for a sixtieth of a second. Over two of them 0.5 * 0.5 = 0.25 of the
    // way is left, so 0 gets to 7.5, just as two single steps do by way of 5.
    EXPECT_FLOAT_EQ(Lerp::Value(0, 10, 0.5f, 2 * Frame), 7.5f);
    EXPECT_FLOAT_EQ(Lerp::Value(Lerp::Value(0, 10, 0.5f, Frame), 10, 0.5f, Frame), 7.5f);
    EXPECT_EQ(Lerp::Value(Vector3(1, 2, 3), Vector3(9, 9, 9), 0, Frame), Vector3(1, 2, 3));
    EXPECT_EQ(Lerp::Value(Vector2(1, 2), Vector2(9, 9), 1, Frame), Vector2(9, 9));
    // In no time nothing moves, even with a share of 1. The comparison is exact, so a rounding
    // error from going to 10 and back would show.
    EXPECT_EQ(Lerp::Value(0.1f, 10, 1, 0), 0.1f);
    // Angles take the short way, here 20 degrees, and the result is counted from the target: 10 -
    // 10 = 0, and 350 + 10 = 360. It is not brought back into a range from 0 to 360.
    EXPECT_NEAR(Lerp::Angle(350, 10, 0.5f, Frame), 0, 1e-4);
    EXPECT_NEAR(Lerp::Angle(-350, 350, 0.5f, Frame), 360, 1e-3);
}

TEST(Easing, CurvesGoByTheNamesInData)
{
    const Type& names = TypeOf<EasingName>();
    // A new name has to be added to this count, and the loop below then demands that its curve
    // bears the same name after "Ease".
    ASSERT_EQ(names.constants.size(), 13u);
    for (const Constant& name : names.constants)
        EXPECT_EQ("Ease" + NameOf(EasingMap::GetEasing(EasingName(name.value))), name.name);
    // Numbers outside the names, as damaged data may hold, give a usable curve instead of an
    // error.
    EXPECT_EQ(EasingMap::GetEasing(EasingName(13)), Ease::InOut);
    EXPECT_EQ(EasingMap::GetEasing(EasingName(-1)), Ease::InOut);
}

TEST(Geometry, FindsTheClosestEdgeOfAClosedPolygon)
{
    const std::vector<Vector3> triangle{{0, 0, 0}, {4, 0, 0}, {0, 0, 4}};
    Vector3 a;
    Vector3 b;
    // The nearest side is the one that leads from the last point back to the first, which is not
    // spelled out in the list.
    EXPECT_TRUE(GeometryUtils::FindClosestEdge(triangle, {-1, 0, 2}, a, b));
    EXPECT_EQ(a, triangle[2]);
    EXPECT_EQ(b, triangle[0]);
    // The corner belongs to two edges: the first holds.
    EXPECT_TRUE(GeometryUtils::FindClosestEdge(triangle, {6, 0, -1}, a, b));
    EXPECT_EQ(a, triangle[0]);
    EXPECT_EQ(b, triangle[1]);
    // Without points there is no edge, and the results of the former call are cleared to zero.
    EXPECT_FALSE(GeometryUtils::FindClosestEdge({}, {1, 1, 1}, a, b));
    EXPECT_EQ(a, Vector3::Zero);
    // Both ends are the same point, so the length is zero and must not be divided by.
    EXPECT_EQ(GeometryUtils::ClosestPointOnLineSegment({5, 5, 5}, {1, 1, 1}, {1, 1, 1}), Vector3::One);
}

TEST(Geometry, MarkersStopAtTheEdgeOfTheView)
{
    Game game;
    Camera& camera = game.world().Create("Camera").Add<Camera>();
    // With 90 degrees and an aspect of 1, the view at a depth of 2 reaches 2 to each side, which
    // is where the markers at the edge come from.
    camera.fieldOfView = 90;
    camera.SetAspect(1);
    struct Case
    {
        Vector3 target;
        float offset;
        bool outside;
        Vector3 marker;
        float markerDistance;
        float targetDistance;
        Vector2 pivot;
        float rotation;
    };
    // Markers lie on a plane 2 ahead of the camera, and distances are measured from its middle.
    // The offset is taken off the distance of the target: 100 - 99 leaves 1, which is inside the
    // view, so the marker stands at 1 with its pivot in the middle. Without an offset it stops at
    // 2, and pivot and rotation tell which side it touches.
    const Case cases[] = {
        {{100, 0, 2}, 0, true, {2, 0, 2}, 2, 100, {1, 0.5f}, -90},
        {{100, 0, 2}, 99, false, {1, 0, 2}, 1, 1, {0.5f, 0.5f}, 0},
        {{-100, 0, 2}, 0, true, {-2, 0, 2}, 2, 100, {0, 0.5f}, 90},
        {{0, -100, 2}, 0, true, {0, -2, 2}, 2, 100, {0.5f, 0}, 180},
        {{0, 100, 2}, 0, true, {0, 2, 2}, 2, 100, {0.5f, 1}, 0},
        {{0, 0, 7}, 10, false, {0, 0, 2}, 0, 0, {0.5f, 0.5f}, 0},
    };
    std::unordered_map<Handle<Object>, FrustumIntersection> markers;
    Object& target = game.world().Create("Target");
    Object& gone = game.world().Create("Gone");
    markers[gone];
    // Its entry stays in the map until the first update, which has to drop it; hence the size of 1
    // below.
    gone.Destroy();
    for (const Case& test : cases)
    {
        SCOPED_TRACE(testing::PrintToString(&test - cases));
        target.SetPosition(test.target);
        markers[target].OffsetRadius = test.offset;
        ScreenUtils::UpdateIntersections(markers, camera);
        ASSERT_EQ(markers.size(), 1u);
        const FrustumIntersection& marker = markers[target];
        EXPECT_EQ(marker.IsIntersect, test.outside);
        EXPECT_EQ(marker.WorldPosition, test.marker);
        EXPECT_NEAR(marker.IntersectionDistance, test.markerDistance, 1e-4);
        EXPECT_NEAR(marker.TargetDistance, test.targetDistance, 1e-4);
        EXPECT_EQ(marker.Pivot, test.pivot);
        EXPECT_EQ(marker.Rotation, test.rotation);
    }
    // Neither number names a side, so the middle and no rotation are given.
    EXPECT_EQ(ScreenUtils::GetPivot(-1), Vector2(0.5f, 0.5f));
    EXPECT_EQ(ScreenUtils::GetRotation(7), 0);
}

TEST(SceneHelpers, AStateSwitchesItsObjectsOnAndTheOthersOff)
{
    Game game;
    Object& map = game.world().Create("Map");
    Object& health = game.world().Create("Health");
    Object& stranger = game.world().Create("Stranger");
    Object& gone = game.world().Create("Gone");
    map.SetActive(false);
    stranger.SetActive(false);
    const ElementsState all{{map, health, gone}};
    const ElementsState state{{map, stranger, gone}};
    gone.Destroy();
    // The first argument sets which objects may be touched, the second which of them are on.
    // `stranger` is missing from the first and so stays off although the state names it, and the
    // destroyed object is passed over.
    ElementsState::EnterState(all, state);
    EXPECT_TRUE(map.activeSelf());
    EXPECT_FALSE(health.activeSelf());
    EXPECT_FALSE(stranger.activeSelf());
}

TEST(SceneHelpers, PlacesAreFoundByTheirWorldId)
{
    Game game;
    WorldId& home = game.assets().Add<WorldId>("Home");
    Object& container = game.world().Create("Points");
    Object& place = container.AddChild("Place");
    place.SetActive(false);
    place.Add<WorldIdBinder>().worldId = &home;
    container.AddChild("Nowhere").Add<WorldIdBinder>();
    // Inactive places count as well, and a binder without an id is left out, so one entry remains.
    const auto places = Extractor::GetWorldIdBindersTransforms(container);
    EXPECT_EQ(places.count(), 1);
    EXPECT_EQ(places.Get(&home), Handle<Object>(place));
    // The container itself is searched too, so the id now occurs twice, and a place must be
    // unambiguous.
    container.Add<WorldIdBinder>().worldId = &home;
    EXPECT_THROW(Extractor::GetWorldIdBindersTransforms(container), std::exception);
}

TEST(SceneHelpers, WhoStandsForNobodyElseStandsForHimself)
{
    Game game;
    Object& car = game.world().Create("Car");
    Object& shell = game.world().Create("Shell");
    EXPECT_EQ(VirtualValues::GetTransform(shell), Handle<Object>(shell));
    // A marker whose `parent` is still empty changes nothing; the object goes on standing for
    // itself.
    VirtualParent& marker = shell.Add<VirtualParent>();
    EXPECT_EQ(VirtualValues::GetTransform(shell), Handle<Object>(shell));
    marker.parent = car;
    EXPECT_EQ(VirtualValues::GetTransform(shell), Handle<Object>(car));
}

TEST(SceneHelpers, SoundSourcesOfAVehicleChangeTogether)
{
    Game game;
    Object& car = game.world().Create("Car");
    const AudioSource& engine = car.AddChild("Engine").Add<AudioSource>();
    const AudioSource& siren = car.AddChild("Siren").Add<AudioSource>();
    // Sources on inactive objects are not reached, so the siren keeps the mode it had.
    siren.object().SetActive(false);
    game::Audio::SetVelocityUpdateMode(car, VelocityUpdate::EachStep);
    EXPECT_EQ(engine.velocityUpdate, VelocityUpdate::EachStep);
    EXPECT_EQ(siren.velocityUpdate, VelocityUpdate::EachFrame);
}

TEST(SceneHelpers, ClothesTakeOverTheBonesOfAFigure)
{
    Game game({.assets = ASSETS_FOLDER});
    Object& figure = game.world().Instantiate(*game.assets().FindTemplate("Figure"));
    ReassignBones& wardrobe = figure.Add<ReassignBones>();
    wardrobe.attachedSkinnedMeshRenderer = figure.FindChild("Shirt")->Find<SkinnedRenderer>();
    SkinnedRenderer& coat = game.world().Create("Coat").Add<SkinnedRenderer>();
    wardrobe.skinnedMeshRendererToAttach = coat;
    // Caching comes before attaching: the shirt already worn supplies the bones, which the new
    // coat then receives in the same order, root included.
    wardrobe.CacheBones();
    wardrobe.Attach();
    EXPECT_EQ(coat.rootBone.get(), figure.FindChild("Hips"));
    ASSERT_EQ(coat.bones.size(), 15u);
    EXPECT_EQ(coat.bones[2].get(), figure.FindChild("Hips/Chest/Head"));
}

TEST(SceneHelpers, SurfacesMoveOnDuringAPause)
{
    Game game;
    Material water;
    // The return type is spelled out, as a plain `auto` would return a copy of the component.
    const auto add = [&]() -> ShaderUnscaledTimeSupport& {
        ShaderUnscaledTimeSupport& support = game.world().Create("Water").Add<ShaderUnscaledTimeSupport>();
        support.materials = {&water};
        return support;
    };
    ShaderUnscaledTimeSupport& first = add();
    ShaderUnscaledTimeSupport& second = add();
    // Scaled time stands still from here on, so what moves the surface can only be the unscaled
    // time.
    game.clock().SetTimeScale(0);
    game.Frame(0.5);
    game.Frame(0.5);
    EXPECT_EQ(water.GetFloat("_UnscaledTime"), game.clock().unscaledTime());
    EXPECT_GT(game.clock().unscaledTime(), 0);
    // Both components share one material. The value has to live on while one of them remains, and
    // goes back to 0 with the last.
    first.object().Destroy();
    EXPECT_NE(water.GetFloat("_UnscaledTime"), 0);
    second.object().Destroy();
    EXPECT_EQ(water.GetFloat("_UnscaledTime"), 0);
}

TEST(SceneHelpers, ListsMoveToOneOfTheirItems)
{
    // Declared before the game, so the folder is removed only after the game that reads from it is
    // gone.
    const TemporaryFolder folder;
    WriteFileSafely(folder.path() / "scenes/List.json",
                    R"({"objects": [{"name": "Screen", "components": [{"type": "Canvas"}],
        "children": [{"name": "View", "components": [
            {"type": "Image", "size": [300, 100]}, {"type": "ScrollView", "horizontal": true, "content": "./Content"}],
          "children": [{"name": "Content", "components": [{"type": "Element", "size": [900, 100]}],
            "children": [{"name": "Item", "components": [{"type": "Image", "position": [200, 30]}]}]}]}]}]})");
    Game game({.assets = folder.path()});
    game.scenes().LoadNow("List");
    const ScrollView& view = *game.world().Find<ScrollView>();
    const Element& item = *view.content().object().FindChild("Item")->Find<Element>();
    // The content moves against the position of the item: an item at (200, 30) needs (-200, -30).
    // The horizontal variant leaves the height at 0.
    EXPECT_LT(Distance(ScrollViewExtensions::GetSnapPosition(view, item), {-200, -30}), 1e-3f);
    EXPECT_LT(Distance(ScrollViewExtensions::GetSnapHorizontalPosition(view, item), {-200, 0}), 1e-3f);
    EXPECT_EQ(game.log().failures(), 0);
}

class ColliderLists : public testing::Test
{
public:
    // Puts the collider on a child, so that several of them can belong to the one body of their
    // parent.
    Collider* AddBox(Object& object, float x)
    {
        Object& part = object.AddChild("Part");
        part.SetLocalPosition({x, 0, 0});
        return &part.Add<BoxCollider>();
    }
    Game game;
};

TEST_F(ColliderLists, KeepOneColliderOfEachBody)
{
    Object& car = game.world().Create("Car");
    car.Add<Body>();
    Collider* const bonnet = AddBox(car, 0);
    Collider* const door = AddBox(car, 1);
    Collider* const roof = AddBox(car, 2);
    Collider* const wall = AddBox(game.world().Create("Wall"), 5);
    // The first collider met of each body stays, in the order of the list: the door stands for the
    // car, and bonnet and roof are dropped. The wall has no body and is listed once although it
    // was touched twice.
    const std::vector<Collider*> touched{wall, door, bonnet, wall, roof};
    EXPECT_EQ(Filtering::UniqueRigidbodies(touched), (std::vector<Collider*>{wall, door}));
}

TEST_F(ColliderLists, SortByTheClosestPoint)
{
    Object& street = game.world().Create("Street");
    Collider* const far = AddBox(street, 6);
    Collider* const near = AddBox(street, 3);
    // Its middle is farther away than the others, its side is not.
    Object& house = game.world().Create("House");
    BoxCollider& wide = house.Add<BoxCollider>();
    house.SetPosition({20, 0, 0});
    // Stretched to 39, the box reaches 19.5 to each side of 20, so its near side is at 0.5, before
    // the boxes around 3 and 6.
    house.SetLocalScale({39, 1, 1});
    std::vector<Collider*> colliders{far, near, &wide};
    Sorting::SortCollidersByDistance({0, 0, 0}, colliders);
    EXPECT_EQ(colliders, (std::vector<Collider*>{&wide, near, far}));

    // Objects go by their position instead: the street at 0 comes before the house at 20, however
    // wide that is.
    std::vector<Object*> objects{&house, &street};
    Sorting::SortObjectsByDistance({0, 0, 0}, objects);
    EXPECT_EQ(objects.front(), &street);
}

TEST(Lists, BecomeMapsByTheirKeys)
{
    using Entry = std::pair<std::string, int>;
    const std::vector<Entry> entries{{"b", 1}, {"a", 2}, {"b", 3}};
    // The first two entries have different keys. The map keeps the order of the list, so "b" comes
    // first, and a repeated key is an error and not a replacement.
    const auto known = ListExtensions::AsDictionary(ListExtensions::GetFirstElements(entries, 2), &Entry::first);
    EXPECT_EQ(known.begin()->first, "b");
    EXPECT_EQ(known.Get("a"), Entry("a", 2));
    EXPECT_THROW(ListExtensions::AsDictionary(entries, &Entry::first), std::exception);
    // A count beyond the end gives the whole list, a negative one nothing.
    EXPECT_EQ(ListExtensions::GetFirstElements(entries, 9), entries);
    EXPECT_TRUE(ListExtensions::GetFirstElements(entries, -1).empty());
}

} // namespace
