#include "core/configuration/segmentation_provider.h"
#include "core/saving/save_machine.h"
#include "flow/player_handler.h"
#include "tests/flow/game_play.h"
#include "tests/world/groups/spawner_services.h"
#include "world/records.h"
#include "world/units/spawn_manager.h"

#include <algorithm>

using namespace game;

namespace
{

struct Groups : GamePlay
{
    UnitManager<HumanBotUnit>& pool = root->spawnManager().Npc;
    CharactersCatalog& catalog = game.assets().Get<CharactersCatalog>("CharactersCatalog");
    Storage<SpawnData>& storage = services.saveMachine().spawnStorage();
    SpawnerServices shared = ServicesForSpawners(*root);
    StaticSpawnerSettings settings;
    DynamicGroupSettings own{.maxCount = 2};

    Groups() { settings.cooldown = 30; }
    ~Groups() override { EXPECT_EQ(game.log().failures(), 0); }

    /// Five places, all 140 m from the origin.
    template <class Role = StaticPedestrian>
    std::unique_ptr<Observer<HumanBotUnit, Role>> Observe()
    {
        Object& object = game.world().Create("Corner");
        object.SetPosition({0, 0, 140});
        for (int i = 0; i < 5; ++i)
        {
            Object& place = object.AddChild("Place");
            place.SetLocalPosition({float(i), 0, 0});
            place.Add<UnitData>().settings = catalog.All().front().npc;
        }
        GarageSpawnGroup& group = object.Add<GarageSpawnGroup>();
        group.SetDynamicGroupSettings(own);
        return std::make_unique<Observer<HumanBotUnit, Role>>(group, pool, settings, catalog, shared);
    }
    int count() const { return int(std::ranges::count_if(pool.All(), &HumanBotUnit::isSpawned)); }
    void Queue(std::initializer_list<double> draws)
    {
        for (const double draw : draws)
            game.random().Queue(draw);
    }

    /// What a start shows of A, B and C, and what it leaves for the next.
    GroupChoice Start()
    {
        GroupChoice choice("Rotating", catalog, storage, services.segmentationProvider(), shared.playerOwns);
        choice.Refresh(rotating, {});
        return choice;
    }
    std::string stored() const { return storage.GetData()->GetGroupUsageByKey("Rotating"); }
    DynamicGroupSettings rotating{.maxCount = 1,
                                  .spawnNextUnused = true,
                                  .variants = std::make_shared<std::vector<UnitSettings*>>(
                                      std::vector{catalog.All()[0].npc, catalog.All()[1].npc, catalog.All()[2].npc})};
};

} // namespace

TEST_F(Groups, FillWhileThePlayerComesFromAfarAndAtOnceAfterATeleport)
{
    const auto corner = Observe();
    corner->Update({0, 0, 40}, {0, 0, 50});
    corner->Update({0, 0, -40}, {0, 0, -30});
    corner->Update({0, 0, 0}, {0, 0, -10});
    EXPECT_EQ(count(), 0) << "too near, too far, on his way out";
    corner->Update({0, 0, 0}, {0, 0, 10});
    EXPECT_EQ(count(), 2);
    game.Frames(660, Frame);
    // Nobody takes the place of whoever stands at the far end of a group that is near.
    HumanBotUnit& last = **std::ranges::find_if(pool.All(), &HumanBotUnit::isSpawned);
    last.Teleport({0, 0, 170}, {});
    corner->Update({0, 0, 0}, {0, 0, -10});
    EXPECT_EQ(count(), 2);
    EXPECT_TRUE(last.isSpawned());
    corner->Update({0, 0, -40}, {0, 0, -50});
    EXPECT_EQ(count(), 0);
    corner->OnPlayerTeleported({0, 0, 100});
    EXPECT_EQ(count(), 2);
    // Whom he has taken far away and left there does not keep the place empty when he comes out of prison beside it.
    settings.leftBehindDistance = 100;
    HumanBotUnit& taken = **std::ranges::find_if(pool.All(), &HumanBotUnit::isSpawned);
    taken.Teleport({0, 0, 300}, {});
    corner->OnPlayerTeleported({0, 0, 250});
    EXPECT_GT(taken.position().z, 290) << "he stands beside it";
    corner->OnPlayerTeleported({0, 0, 130});
    EXPECT_EQ(count(), 2);
    for (const auto& unit : pool.All())
        EXPECT_TRUE(!unit->isSpawned() || unit->position().z < 150);
    // Nor does who has died in it.
    (*std::ranges::find_if(pool.All(), &HumanBotUnit::isSpawned))->Kill();
    corner->OnPlayerTeleported({0, 0, 30});
    EXPECT_EQ(count(), 2);
    for (const auto& unit : pool.All())
        EXPECT_TRUE(!unit->isSpawned() || !unit->IsDead());
}

TEST_F(Groups, OfGangsFightWhoComesOnFootAndLetCarsPass)
{
    const auto gang = Observe<StaticGangster>();
    gang->Update({}, {});
    game.Frames(30, Frame);
    const HumanBotUnit& ruffian = **std::ranges::find_if(pool.All(), &HumanBotUnit::isSpawned);
    CarUnit& car = root->spawnManager().Car.Pool(game.assets().Get<UnitSettings>("SedanUnit"), {0, 0.7f, 20}, {});
    for (const bool drives : {false, true, false})
    {
        if (drives)
            root->playerMachine().TryEnterVehicle(car.enterableVehicle());
        else
            root->playerMachine().Walk();
        game.Frames(30, Frame);
        gang->Update({0, 0, 130}, {0, 0, 130});
        EXPECT_EQ(ruffian.brain()->behaviour(), drives ? NpcBehaviour::Passive : NpcBehaviour::Aggressive);
    }
}

TEST_F(Groups, CountPlacesThatCoolAsTaken)
{
    own.spawnChance = 0.25f;
    const auto corner = Observe();
    // The order of five places, then the chance of two.
    Queue({0, 0, 0, 0, 0.26, 0.25});
    corner->Update({}, {});
    EXPECT_EQ(count(), 1);
    corner->Update({}, {});
    EXPECT_EQ(count(), 1);
    pool.Release(**std::ranges::find_if(pool.All(), &HumanBotUnit::isSpawned));
    Queue({0, 0, 0, 0.1});
    corner->Update({}, {});
    EXPECT_EQ(count(), 1);
}

TEST_F(Groups, ComeAndGoWithTheirTimeOfDay)
{
    own.useDayPeriod = true;
    own.dayPeriod = DayPeriod::Night;
    const auto corner = Observe();
    const auto& times = game.assets().Get<DayNightCycleManagerData>("DayNightCycleManagerData");
    const auto turnTo = [&](const EnvironmentParameters& time) {
        root->dayNightCycleHandler().InstantTransition(time);
        corner->OnDayPeriodChanged({0, 0, 130}, {0, 0, 130});
    };
    turnTo(times.eveningParameters);
    EXPECT_EQ(count(), 0);
    game.Frames(310, 0.1);
    turnTo(times.nightParameters);
    EXPECT_EQ(count(), 2);
    turnTo(times.dayParameters);
    EXPECT_EQ(count(), 0);
}

TEST_F(Groups, PutReplacementsWhereTheOthersStood)
{
    own.maxCount = 1;
    const auto corner = Observe();
    corner->Update({}, {});
    HumanBotUnit& first = **std::ranges::find_if(pool.All(), &HumanBotUnit::isSpawned);
    first.Teleport({5, 0, 130}, FromEuler({0, 90, 0}));
    corner->ReplaceTemplateWithRespawn(*catalog.All()[0].npc, *catalog.All()[1].npc);
    ASSERT_EQ(count(), 1);
    const HumanBotUnit& second = **std::ranges::find_if(pool.All(), &HumanBotUnit::isSpawned);
    EXPECT_EQ(second.Template(), catalog.All()[1].npc);
    EXPECT_LT(Distance(second.position(), {5, 0, 130}), 0.01f);
    EXPECT_GT(second.rotation().y, 0.7f);
}

TEST_F(Groups, ShowOneVariantAfterTheOther)
{
    const std::vector<CharacterInfo>& all = catalog.All();
    for (const int shown : {0, 1, 2, 0})
    {
        EXPECT_EQ(Start().variants().front(), all[std::size_t(shown)].npc);
        EXPECT_EQ(stored(), all[std::size_t((shown + 1) % 3)].npc->assetName());
    }
    // The player drives what the second start shows; a configuration that arrives later changes nothing.
    GroupChoice choice = Start();
    EXPECT_EQ(choice.variants().front(), all[1].npc);
    choice.SaveCarUsage();
    choice.Refresh(rotating, {});
    EXPECT_EQ(stored(), all[1].npc->assetName());
    EXPECT_EQ(Start().variants().front(), all[1].npc);
}
