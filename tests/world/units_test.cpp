#include "platform/interface/minimap.h"
#include "platform/ways/navmesh.h"
#include "player/figures/outfit.h"
#include "world/units/characters_catalog.h"
#include "world/units/releaser.h"
#include "world/units/spawn_manager.h"
#include "world/units/spawn_utils.h"
#include "world/units/static_roles.h"
#include "world/units/unit_behaviours.h"
#include "world/units/when_ready.h"

#include <gtest/gtest.h>

#include <set>

using namespace game;

namespace
{

/// A unit of nothing but a place.
class Stone : public IUnit
{
public:
    int id() const override { return _id; }
    bool isSpawned() const override { return _spawned; }
    Vector3 position() const override { return _object->position(); }
    Quaternion rotation() const override { return _object->rotation(); }
    UnitSettings* Template() const override { return _template; }
    // Ties the unit to its object once; later lives go through Respawn. The id is the object's, so
    // it stays the same when the unit is reused.
    void Init(Object& object) override
    {
        _object = object;
        _id = object.id();
        _spawned = true;
    }
    void SetTemplate(UnitSettings& settings) override { _template = &settings; }
    bool IsReleaseLocked() const override { return locked; }
    void Respawn(Vector3 position, Quaternion rotation) override
    {
        _object->SetPose(position, rotation);
        _spawned = true;
    }
    // Only the flag changes: object, id and template stay for the next life.
    void Release() override { _spawned = false; }
    // False as soon as the object is destroyed, which tells the pool that this unit can't be used
    // again.
    bool Exists() const override { return bool(_object); }

    bool locked = false;

private:
    Handle<Object> _object;
    UnitSettings* _template = nullptr;
    bool _spawned = false;
    int _id = 0;
};

/// A role that stands and lives as the test says.
struct Keeper : IReleasable, IRoleDirty, IRolePositioned, IUnitProvider
{
    bool CanRelease() const override { return canRelease; }
    // The clock has to be set first. With born left at 0, the lifetime is simply the game's time.
    float GetLifeTime() const override { return clock->time() - born; }
    ITimeMark& GetDirtyMark() override { return mark; }
    Vector3 GetPosition() const override { return position; }
    bool CanMove() const override { return true; }
    int GetUnitID() const override { return unit->id(); }
    IUnit* GetUnit() const override { return unit; }

    Clock* clock = nullptr;
    float born = 0;
    bool canRelease = true;
    Vector3 position;
    TimeMark mark;
    Stone* unit = nullptr;
};

struct Units : testing::Test
{
    // Declared first because the members below are initialised through it: Kind adds assets to it,
    // and the pool takes it.
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    UnitSettings& pebble = Kind("Pebble", 7);
    UnitSettings& boulder = Kind("Boulder", 8);
    UnitManager<Stone> stones{game};

    UnitSettings& Kind(const char* name, int id)
    {
        UnitSettings& kind = game.assets().Add<UnitSettings>(name);
        kind.id = id;
        kind.SetTemplate(game.world().CreateTemplate("Stone"));
        return kind;
    }
};

TEST_F(Units, AreReusedByKindAndNeverGivenBackWhileLocked)
{
    int spawned = 0;
    int released = 0;
    const Subscription spawns = stones.OnSpawned.Subscribe([&](Stone&) { ++spawned; });
    const Subscription releases = stones.OnReleased.Subscribe([&](Stone&) { ++released; });
    Stone& first = stones.Pool(pebble, {1, 0, 0}, {});
    const int id = first.id();
    first.locked = true;
    // Refused while locked: the unit can still be found by its id, and no event is raised.
    stones.Release(first);
    EXPECT_EQ(stones.GetInstanceById(id), &first);
    EXPECT_EQ(released, 0);
    first.locked = false;
    stones.Release(first);
    EXPECT_EQ(stones.GetInstanceById(id), nullptr);
    // The free stone is a pebble, so a boulder gets a unit of its own; the next pebble gets the
    // free one back.
    EXPECT_NE(&stones.Pool(boulder, {}, {}), &first);
    EXPECT_EQ(&stones.Pool(pebble, {2, 0, 0}, {}), &first);
    EXPECT_EQ(stones.GetInstanceById(id), &first);
    EXPECT_EQ(first.position(), Vector3(2, 0, 0));
    EXPECT_EQ(stones.All().size(), 2u);
    // Pebble, boulder and the pebble's second life. The refused release is missing from the count
    // below.
    EXPECT_EQ(spawned, 3);
    EXPECT_EQ(released, 1);
}

TEST_F(Units, WhoseObjectWasDestroyedMakeRoomForNewOnes)
{
    Stone& lost = stones.Pool(pebble, {}, {});
    stones.Release(lost);
    // The unit is waiting in the pool when its object goes, so Pool has to make another instead of
    // handing it out.
    game.world().FindObject("Stone")->Destroy();
    Stone& next = stones.Pool(pebble, {3, 0, 0}, {});
    EXPECT_NE(&next, &lost);
    EXPECT_TRUE(next.Exists());
}

struct Releases : Units
{
    UnitReleaseSettings settings;
    Object& viewer = game.world().Create("Viewer");
    std::vector<std::unique_ptr<Keeper>> keepers;
    std::vector<float> gone;

    Releases()
    {
        // A role must live longer than 10 s, then stay out of view for more than 3 s. Out of view
        // means beyond 60 m in front of the viewer, but beyond 20 m behind.
        settings.minLifeTime = 10;
        settings.frontOutOfViewDistance = 60;
        settings.backOutOfViewDistance = 20;
        settings.minOutOfViewTime = 3;
        auto keeper = std::make_unique<Keeper>();
        keeper->clock = &game.clock();
        // 30 m behind a viewer who looks along +z: out of view now, but in view if he turns round,
        // since 30 is less than 60.
        keeper->position = {0, 0, -30};
        keeper->unit = &stones.Pool(pebble, keeper->position, {});
        keepers.push_back(std::move(keeper));
    }
    /// One look each second; `each` may change things before it.
    template <class Change>
    void Watch(int seconds, Change each)
    {
        Releaser<Keeper> releaser(settings);
        for (int second = 1; second <= seconds; ++second)
        {
            // Frames of a whole second keep the clock equal to the number of looks.
            game.Frame(1);
            each(second);
            // The callback takes over the keeper, which is destroyed when the callback ends; the
            // unit itself must be given back to the pool here.
            releaser.TryRelease(keepers, viewer, [&](std::unique_ptr<Keeper> keeper) {
                gone.push_back(game.clock().time());
                stones.Release(*keeper->unit);
            });
        }
    }
};

TEST_F(Releases, ComeAfterAWhileOutOfView)
{
    Watch(20, [](int) {});
    ASSERT_EQ(gone.size(), 1u);
    // At 11 s the life first exceeds 10 and the mark is set; at 14 exactly 3 s have passed, which
    // isn't more than 3, so it goes at 15.
    EXPECT_NEAR(gone[0], 15, 0.01f);
    EXPECT_TRUE(keepers.empty());
}

TEST_F(Releases, BeginAnewWithEveryLook)
{
    // The single look back at 13 undoes the mark. The next is set at 14, and 18 is the first
    // second more than 3 s later.
    Watch(20, [&](int second) { viewer.SetEulerAngles({0, second == 13 ? 180.0f : 0, 0}); });
    ASSERT_EQ(gone.size(), 1u);
    EXPECT_NEAR(gone[0], 18, 0.01f);
}

TEST_F(Releases, WaitForRolesThatHoldTheirUnit)
{
    // The mark is set only once the role lets go, at 18. By second 20 just 2 s have passed, so
    // nothing is released.
    Watch(20, [&](int second) { keepers.front()->canRelease = second >= 18; });
    EXPECT_TRUE(gone.empty());
    EXPECT_NEAR(keepers.front()->mark.Time(), 18, 0.01f);
}

TEST_F(Releases, ByOthersLeaveTheListOnce)
{
    int told = 0;
    ReleaseObserver<Stone, Keeper> observer(stones, keepers, [&](std::unique_ptr<Keeper>) { ++told; });
    // Taken beforehand, because the first release removes the keeper from the list and destroys
    // it.
    Stone& unit = *keepers.front()->unit;
    stones.Release(unit);
    // The unit is already back, so the observer must not be told again.
    stones.Release(unit);
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(keepers.empty());
}

TEST_F(Units, AreFoundInTheirCatalogue)
{
    CharactersCatalog catalog;
    // The first is the NPC, the second its actor. Lookups by id and name cover NPCs only, so 8 and
    // "Boulder" find nothing.
    catalog.AddCharacter(pebble, boulder);
    EXPECT_EQ(catalog.GetActorByNpc(pebble), &boulder);
    EXPECT_EQ(catalog.GetNpcByActor(boulder), &pebble);
    EXPECT_EQ(catalog.GetActorByNpc(boulder), nullptr);
    EXPECT_EQ(catalog.GetById(7), &pebble);
    EXPECT_EQ(catalog.GetById(8), nullptr);
    EXPECT_EQ(catalog.GetByName("Pebble"), &pebble);
    EXPECT_EQ(catalog.GetByName("Boulder"), nullptr);
}

TEST_F(Units, SpawnOnTheGroundAheadOrBehind)
{
    Object& ground = game.world().Create("Ground");
    // The top of the ground is at -1.5, and the expected points lie 0.1 above it.
    ground.SetPosition({0, -2, 0});
    ground.Add<BoxCollider>().size = {200, 1, 200};
    Object& mover = game.world().Create("Mover");
    // Yaw 90 looks along +x. The pitch of 20 must not count, or the points would fall short of the
    // full distance.
    mover.SetEulerAngles({20, 90, 0});
    // Queued numbers are drawn in order, so they must be there before the call. A 0 gives the
    // point straight ahead, 40 m along +x; the 180 queued later turns it round, at 10 m.
    game.random().Queue(0);
    const SpawnPoint ahead = SpawnUtils::GetSpawnPosition(mover, 0, 30, 10, 40, false);
    EXPECT_TRUE(ahead.InFront);
    EXPECT_LT(Distance(ahead.Position, {40, -1.4f, 0}), 0.01f);
    game.random().Queue(0);
    game.random().Queue(180);
    const SpawnPoint behind = SpawnUtils::GetSpawnPosition(mover, 0, 30, 10, 40, true);
    EXPECT_FALSE(behind.InFront);
    EXPECT_LT(Distance(behind.Position, {-10, -1.4f, 0}), 0.01f);
}

struct People : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER, .seed = 1}};
    SpawnManager pools{game};
    CharactersCatalog& catalog = game.assets().Get<CharactersCatalog>("CharactersCatalog");
    HumanBotUnit* human = nullptr;

    People()
    {
        // The ground comes before the navmesh, and the human after both. Its top is at 0, where
        // people are placed.
        Object& ground = game.world().Create("Ground");
        ground.SetPosition({0, -0.5f, 0});
        ground.Add<BoxCollider>().size = {80, 1, 80};
        game.world().Create("Ways").Add<NavMeshes>();
        human = &pools.Npc.Pool(*catalog.All().front().npc, {2, 0, 0}, {});
    }
    ~People() override { EXPECT_EQ(game.log().failures(), 0); }
    // Rounded to whole frames: 0.1 s makes 6.
    void Run(float seconds) { game.Frames(RoundToInt(seconds * 60), 1.0 / 60); }
};

// Both parameters are references, so unit and answer must outlive the routine. The answer stays
// empty until the wait is over.
Routine Ask(const IUnit& unit, std::optional<bool>& answer) { answer = co_await WhenReady(unit); }

TEST_F(People, AreWaitedForByWhoeverSpawnedThemOnly)
{
    // Any component can run routines; this one outlasts the human's release.
    Component& host = *game.world().FindObject("Ways")->Find<NavMeshes>();
    std::optional<bool> first;
    std::optional<bool> second;
    host.StartRoutine(Ask(*human, first));
    EXPECT_FALSE(first.has_value());
    pools.Npc.Release(*human);
    // The pool hands out the same unit again. The first waiter must hear false although that very
    // unit gets ready, because the life he waited for is over.
    ASSERT_EQ(&pools.Npc.Pool(*human->Template(), {}, {}), human);
    host.StartRoutine(Ask(*human, second));
    Run(0.1f);
    EXPECT_EQ(first, false);
    EXPECT_EQ(second, true);
    std::optional<bool> atOnce;
    host.StartRoutine(Ask(*human, atOnce));
    // The unit is ready by now, so the routine ends within StartRoutine, without a frame.
    EXPECT_EQ(atOnce, true);
}

TEST_F(People, WhoDiedLyingComeBackOnTheirFeet)
{
    Run(0.5f);
    EXPECT_TRUE(human->CanMove());
    // Leaves the body lying in its dead state, which the next life must not inherit.
    human->brain()->ragdoll()->SetState(RagdollState::Dead);
    human->Kill();
    Run(2);
    EXPECT_FALSE(human->IsActive());
    pools.Npc.Release(*human);
    Run(0.2f);
    EXPECT_FALSE(human->IsVisible());
    ASSERT_EQ(&pools.Npc.Pool(*human->Template(), {-5, 0, -5}, {}), human);
    human->Follow({5, 0, -5});
    Run(1);
    EXPECT_TRUE(human->CanMove());
    EXPECT_TRUE(human->brain()->ragdoll()->balanced());
    // A head at about 1.4 m means that he stands; a lying one would be near the ground.
    EXPECT_NEAR(human->brain()->animator()->Bone(HumanBone::Head)->position().y, 1.4f, 0.1f);
    EXPECT_GT(human->position().x, -4.8f);
    // Counted from the second spawn, 1 s ago, and not from the first, more than 3 s ago.
    EXPECT_LT(human->lifetime(), 1.1f);
}

TEST_F(People, WearWhatNobodyNearThemWears)
{
    Wardrobe& wardrobe = game.assets().Add<Wardrobe>("Few");
    for (const char* const shirt : {"RedTee", "BlueTee", "GreenTee"})
        wardrobe.outfits.push_back({{&game.assets().Get<Garment>(shirt), &game.assets().Get<Garment>("DarkGlasses")}});
    // A kind of its own with the human's body, so that only these three outfits can be chosen.
    UnitSettings& kind = game.assets().Add<UnitSettings>("Somebody");
    kind.SetTemplate(human->Template()->Template());
    kind.wardrobe = &wardrobe;
    const auto spawn = [&](Vector3 place, std::span<const Vector3> way = {}) -> HumanBotUnit& {
        return pools.Npc.Pool(kind, place, {}, way);
    };
    HumanBotUnit& first = spawn({0, 0, 0});
    const HumanBotUnit& second = spawn({10, 0, 0});
    const HumanBotUnit& third = spawn({30, 0, 0});
    EXPECT_EQ(std::set({first.outfit(), second.outfit(), third.outfit()}).size(), 3);
    // The first is 5 m away, the second 15 and the third 35; all outfits are taken, so the
    // farthest one is worn again.
    EXPECT_EQ(spawn({-5, 0, 0}).outfit(), third.outfit());
    // He comes by the third, and the fourth, who looks the same.
    const std::vector<Vector3> way{{0, 0, -30}, {28, 0, 0}};
    EXPECT_EQ(spawn({0, 0, -30}, way).outfit(), first.outfit());

    // Also finds parts that are switched off. The name must exist, since the result is
    // dereferenced without a check.
    const auto find = [&](const char* part) {
        const auto renderers = first.brain()->object().FindAllDown<MeshRenderer>(Inactive::Included);
        return *std::ranges::find_if(renderers, [&](const auto& other) { return other->object().name() == part; });
    };
    EXPECT_EQ(find("Shirt")->material, first.outfit()->garments.front()->material);
    EXPECT_TRUE(find("Glasses")->enabled());
    EXPECT_FALSE(find("Hair")->enabled());
}

TEST_F(People, LevelsSwitchBodyAndMind)
{
    Run(0.1f);
    // The same ragdoll through all levels; only its mode changes.
    const Ragdoll& ragdoll = *human->brain()->ragdoll();
    human->ActivateFullOptimization();
    EXPECT_EQ(ragdoll.mode(), RagdollMode::Disabled);
    EXPECT_FALSE(human->brain()->activated());
    EXPECT_FALSE(human->brain()->headLook());
    human->ActivateMediumOptimization();
    EXPECT_EQ(ragdoll.mode(), RagdollMode::Kinematic);
    EXPECT_TRUE(human->brain()->activated());
    EXPECT_TRUE(human->brain()->headLook());
    human->Reset();
    EXPECT_EQ(human->optimization(), NpcOptimizationState::Undefined);
    EXPECT_EQ(ragdoll.mode(), RagdollMode::Active);
}

TEST_F(People, OfAPlaceStandBusyThereOrWalkAsItSays)
{
    StaticPedestrian role;
    role.Init(*human);
    // Comes before the human is ready, so the idle animation stays at 0. The second call, after
    // some frames, takes effect.
    role.Prepare();
    EXPECT_EQ(human->brain()->idleAnimation(), 0);
    Run(0.1f);
    // Prepare draws the idle animation, here number 3.
    game.random().Queue(3);
    // Shown first, so that the check below proves that Prepare takes him off the map.
    human->ShowOnMap();
    role.Prepare();
    EXPECT_FALSE(human->brain()->object().Find<MapEntity>()->isShown());
    EXPECT_EQ(human->brain()->idleAnimation(), 3);
    EXPECT_TRUE(human->brain()->items.front().object->activeSelf());
    EXPECT_FALSE(human->brain()->headLook());
    Run(8);
    EXPECT_LT(Distance(human->position(), {2, 0, 0}), 0.1f);

    WanderTypeBehaviour& walk = game.world().Create("Place").Add<WanderTypeBehaviour>();
    walk.wanderType = WanderType::Waypoints;
    walk.stoppingDistance = 0.5f;
    // He starts at x = 2 and must head for the first place, at 10; the second lies the other way.
    for (const Vector3 place : {Vector3{10, 0, 0}, Vector3{-10, 0, 0}})
    {
        Object& waypoint = game.world().Create("Waypoint");
        waypoint.SetPosition(place);
        walk.waypoints.push_back(waypoint);
    }
    walk.ApplyBehaviour(*human);
    Run(5);
    EXPECT_GT(human->position().x, 6);
}

} // namespace
