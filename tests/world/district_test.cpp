#include "app/tools/play_script/without_film.h"
#include "core/start/bootstrapper.h"
#include "flow/damage/destructible.h"
#include "flow/game_play_handler.h"
#include "jobs/orders/place_settings.h"
#include "jobs/taxi/taxi_settings.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "platform/scene/layers.h"
#include "player/controls/input_manager.h"
#include "world/city_module.h"
#include "world/paths/path_handler.h"
#include "world/streaming/world_module.h"
#include "world/units/unit_behaviours.h"
#include "world/units/unit_data.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <numeric>

using namespace game;

namespace
{

/// Metres of the district along each axis; the shore takes those south of `Shore`.
constexpr int Size = 600;
constexpr int Shore = 50;

class District : public testing::Test
{
public:
    static void SetUpTestSuite()
    {
        city = new Game({.assets = ASSETS_FOLDER, .seed = 1});
        LeaveOutFilm(*city);
        LeaveOutStory(*city);
        Bootstrapper::BeforeSceneLoadedExecute(*city);
        for (int i = 0; i < 2000 && city->scenes().active() != "City"; ++i)
            city->Frame(0.05);
        // What is far from home comes only when somebody goes there.
        city->Frames(10, 0.05);
        const Task<> preload = GamePlayHandler::Instance->city().worldModule().Preload({300, 0, 300});
        for (int i = 0; i < 2000 && !preload.ended(); ++i)
            city->Frame(0.05);
    }
    static void TearDownTestSuite()
    {
        delete city;
        city = nullptr;
    }

    /// The height of the ground below the roofs; far down where there is none.
    float GroundAt(float x, float z) const
    {
        const RayHit hit =
            city->physics().Ray({x, 40, z}, {0, -1, 0}, 60, city->layers().Mask({"Ground", "ImportantGround"}));
        return hit ? hit.point.y : -100;
    }

    static inline Game* city = nullptr;
};

TEST_F(District, LoadsWithoutAReport)
{
    EXPECT_EQ(city->log().failures(), 0);
    EXPECT_EQ(city->scenes().active(), "City");
}

TEST_F(District, EveryCellStandsWhereTheMapSays)
{
    std::size_t cells = 0;
    for (const SectionModel& section : city->assets().Get<WorldMap>("WorldMap").sections)
    {
        for (const CellModel& cell : section.cells)
        {
            const Object* const object = city->world().FindObject(cell.reference.address);
            ASSERT_TRUE(object) << cell.label;
            EXPECT_EQ(object->position(), cell.position.bounds.min) << cell.label;
            ++cells;
        }
    }
    const std::filesystem::directory_iterator files(std::string(ASSETS_FOLDER) + "/templates/city/cells");
    EXPECT_EQ(cells, std::size_t(std::distance(begin(files), end(files)))) << "bake_world_map writes the map anew";
}

TEST_F(District, HasGroundEverywhereAndStreetsAroundManyBlocks)
{
    constexpr int Step = 5;
    constexpr int Count = Size / Step;
    // Places on the same side of the kerbs belong together.
    std::vector<int> area(Count * Count);
    std::iota(area.begin(), area.end(), 0);
    const auto find = [&](int place) {
        while (area[std::size_t(place)] != place)
            place = area[std::size_t(place)];
        return place;
    };
    std::vector<bool> isRoad(Count * Count);
    for (int z = Shore / Step; z < Count; ++z)
    {
        for (int x = 0; x < Count; ++x)
        {
            const int place = z * Count + x;
            const float height = GroundAt((float(x) + 0.5f) * Step, (float(z) + 0.5f) * Step);
            EXPECT_GT(height, -1.5f) << x * Step << " " << z * Step;
            isRoad[std::size_t(place)] = std::abs(height) < 0.05f;
            for (const int other : {x > 0 ? place - 1 : place, place - Count})
            {
                if (!isRoad[std::size_t(place)] && !isRoad[std::size_t(other)])
                    area[std::size_t(find(place))] = find(other);
            }
        }
    }
    std::map<int, int> sizes;
    for (int place = Shore / Step * Count; place < Count * Count; ++place)
    {
        if (!isRoad[std::size_t(place)])
            ++sizes[find(place)];
    }
    const auto isBlock = [](const auto& size) { return size.second * Step * Step > 600; };
    EXPECT_GE(std::ranges::count_if(sizes, isBlock), 36);
}

TEST_F(District, StreetsHaveNoHoleWhereTheirPiecesMeet)
{
    int holes = 0;
    for (int line = 0; line <= Size; line += 50)
    {
        // Along the seams, and across them.
        for (float along = Shore; along < Size; along += 0.5f)
        {
            for (const float beside : {0.0f, 10.0f})
            {
                const float across = std::min(float(line) + beside, Size - 0.1f);
                holes += GroundAt(across, along) < -1.5f;
                holes += across >= Shore && GroundAt(along, across) < -1.5f;
            }
        }
    }
    EXPECT_EQ(holes, 0);
}

TEST_F(District, ThereIsRoomWherePeopleComeBack)
{
    const Object* const points = city->world().FindObject("RespawnPoints");
    ASSERT_TRUE(points);
    ASSERT_GE(points->childCount(), 4);
    const int solid = ~city->layers().Mask({"Player"});
    for (int i = 0; i < points->childCount(); ++i)
    {
        const Vector3 place = points->child(i).position();
        const RayHit ground = city->physics().Ray(place, {0, -1, 0}, 2, solid);
        EXPECT_NEAR(ground.distance, 1.05f, 0.06f) << points->child(i).name();
        EXPECT_FALSE(city->physics().DeepestOverlap(place, 0.4f, 1.8f, solid, nullptr, Overlap::With::Scenery))
            << points->child(i).name();
        // Nobody wants to come back in front of a wall.
        EXPECT_FALSE(city->physics().Ray(place, points->child(i).forward(), 4, solid)) << points->child(i).name();
    }
}

TEST_F(District, WhoeverHasAPlaceStandsFreeOnTheGround)
{
    const std::vector<Handle<UnitData>> places =
        city->world().FindObject("Population")->FindAllDown<UnitData>(Inactive::Included);
    const int solid = ~city->layers().Mask({"Player", "Characters", "BodyParts", "Vehicles"});
    for (const Handle<UnitData>& place : places)
    {
        if (place->settings->unitCategory == UnitCategory::Car)
            continue;
        const Vector3 feet = place->object().position();
        const auto isParkedOn = [&](const Handle<UnitData>& other) {
            const Vector3 local = other->object().ToLocalPoint(feet);
            return other->settings->unitCategory == UnitCategory::Car && std::abs(local.x) < 1.3f &&
                   std::abs(local.z) < 2.9f;
        };
        const RayHit ground = city->physics().Ray(feet + Vector3{0, 0.5f, 0}, {0, -1, 0}, 1, solid);
        const Overlap wall = city->physics().DeepestOverlap(feet + Vector3{0, 1.05f, 0}, 0.25f, 1.7f, solid, nullptr,
                                                            Overlap::With::Scenery);
        EXPECT_TRUE(std::abs(ground.distance - 0.5f) < 0.1f && !wall && std::ranges::none_of(places, isParkedOn))
            << place->object().parent()->name() << " " << feet.x << " " << feet.z;
    }
}

TEST_F(District, SeatsOfThoseWhoSitDoNotBreak)
{
    constexpr int Sits = 4;
    const int solid = ~city->layers().Mask({"Player", "Characters", "BodyParts", "Vehicles"});
    int seats = 0;
    for (const Handle<EmotionLoopBehaviour>& person :
         city->world().FindObject("Population")->FindAllDown<EmotionLoopBehaviour>(Inactive::Included))
    {
        if (person->emotionId != Sits)
            continue;
        ++seats;
        const Object& place = person->object();
        const RayHit seat = city->physics().Ray(place.position() + Vector3{0, 0.4f, 0}, -place.forward(), 0.6f, solid);
        EXPECT_TRUE(seat && !seat.collider->object().Has<Destructible>())
            << place.parent()->name() << ": the next one would sit in the air";
    }
    EXPECT_GT(seats, 20);
}

TEST_F(District, NothingStandsBetweenALadderAndItsRoof)
{
    const int climbable = city->layers().Mask({"Climbable"});
    const int solid = ~city->layers().Mask({"Player", "Characters", "BodyParts", "Vehicles"});
    int ladders = 0;
    for (const Handle<BoxCollider>& ladder : city->world().FindAll<BoxCollider>())
    {
        if ((climbable >> ladder->object().layer() & 1) == 0)
            continue;
        ++ladders;
        Vector3 feet = ladder->object().position();
        feet.y = ladder->bounds().max().y;
        for (const float inwards : {0.0f, 0.5f, 1.0f})
        {
            const Vector3 place = feet - ladder->object().forward() * inwards + Vector3{0, 1.05f, 0};
            EXPECT_FALSE(city->physics().DeepestOverlap(place, 0.3f, 1.8f, solid, nullptr, Overlap::With::Scenery))
                << place.x << " " << place.y << " " << place.z;
        }
    }
    EXPECT_GT(ladders, 5);
}

TEST_F(District, ThePlayerWalksFromHomeUpTheStairsToTheRoof)
{
    World& world = city->world();
    // Start the game; then take its controls.
    city->Frames(60, 1.0 / 60);
    world.FindObject("GamePlay/Hud")->SetActive(false);
    world.FindObject("GamePlay/Input/Swipes")->SetActive(false);
    InputManager& input = *world.Find<InputManager>();
    Object& player = *world.FindObject("GamePlay/Player");
    EXPECT_LT(Distance(player.position(), world.FindObject("RespawnPoints/Respawn_Home")->position()), 0.2f);

    const Object* const stairs = world.FindObject("Cell_6_1/PalmCourt/StairTower");
    ASSERT_TRUE(stairs);
    // Two flights to a turn, one beside the other, and from the last landing onto the roof.
    constexpr Vector2 Way[] = {{0.9f, -3}, {0.9f, 8}, {2.7f, 8},    {2.7f, 0.9f}, {0.9f, 0.9f},
                               {0.9f, 8},  {2.7f, 8}, {2.7f, 0.9f}, {8, 0.9f}};
    std::size_t passed = 0;
    for (int frame = 0; frame < 60 * 30 && passed < std::size(Way); ++frame)
    {
        Vector3 ahead = stairs->position() + Vector3{Way[passed].x, 0, Way[passed].y} - player.position();
        ahead.y = 0;
        passed += Length(ahead) < 0.25f;
        player.SetRotation(LookRotation(Normalized(ahead)));
        input.SetMoveInput({0, 0.6f});
        city->Frame(1.0 / 60);
    }
    EXPECT_EQ(passed, std::size(Way));
    EXPECT_NEAR(player.position().y, 0.15f + 4 * 3.2f + 0.93f, 0.1f);
}

TEST_F(District, TaxisReachTheirDestinationsFromTheirOwnLane)
{
    // Metres: from where they come, and how far beside their lane the kerb of an avenue lets them stop.
    constexpr float Away = 60;
    constexpr float Beside = 4;
    const float reach = city->assets().Get<TaxiPassengersSettings>("TaxiPassengersSettings").followRadius;
    PathHandler& paths = GamePlayHandler::Instance->pathHandler();
    const Object& places = *city->world().FindObject("GamePlay/JobsModule/TaxiDestinations");
    for (const Handle<DestinationPlace>& place : places.FindAllDown<DestinationPlace>())
    {
        const Vector3 target = place->object().position();
        for (float yaw = 0; yaw < 360; yaw += 90)
        {
            const Vector3 heading = AngleAxis(yaw, Vector3::Up) * Vector3::Forward;
            const Vector3 from = *paths.GetNearestRoadNode(target - heading * Away);
            if (Distance(from, target) < Away / 2)
                continue;
            std::vector<Vector3> way;
            paths.CreateDriverPath(from, heading, target, way, 10);
            ASSERT_GT(way.size(), 2u) << place->object().name();
            const Vector3 end = way.back();
            const Vector3 right = AngleAxis(90, Vector3::Up) * Normalized(Flat(end - way[way.size() - 2]));
            EXPECT_LT(Distance(end + right * Beside, target), reach) << place->object().name() << " towards " << yaw;
        }
    }
}

} // namespace
