/*
 * Fires pooled projectiles in a running game and checks how they fly, what they hurt and how they
 * come back. Take draws a copy from the pool of its name, places it and hands it the weapon, the
 * damage handler and the attacker; Fire lets it go, and Fly runs frames until the pool has it
 * again. Explosions reach the tests through a subscription that gathers their positions, so
 * whoever counts them needs a list that starts empty.
 */
#include "player/weapons/projectiles.h"

#include "flow/damage/unit_damage_receiver.h"
#include "flow/inventory/items.h"
#include "player/weapons/player_attacker_provider.h"
#include "tests/flow/game_play.h"

#include <map>
#include <string>

using namespace game;

namespace
{

struct Projectiles : GamePlay
{
    WeaponObject& weapon = game.assets().Add<WeaponObject>("Launcher");
    PlayerAttackerProvider attacker{root->playerHandler()};
    /// Each holds copies of one template.
    std::map<std::string, PoolHandler<ThrowableBullet>> pools;
    std::vector<Vector3> explosions;

    Projectiles()
    {
        // One hit takes the wall from 100 to the 70 that its test expects.
        weapon.weaponDamage = 30;
        root->damageHandler().OnExplosionEvent.AddFor(
            root->life(), [this](const ExplosionEvent& explosion) { explosions.push_back(explosion.Position); });
    }
    ~Projectiles() override { EXPECT_EQ(game.log().failures(), 0); }

    PoolHandler<ThrowableBullet>::Item Take(const char* name, Vector3 place)
    {
        // The first call for a name makes its empty pool, later calls find the same one, which is
        // what lets a used item be handed out again.
        const auto item = pools[name].Pool(game.assets().FindTemplate(name)->Find<ThrowableBullet>());
        item->GetTransform()->SetPose(place, {});
        item->GetItem()->Init(weapon, root->damageHandler(), item, attacker);
        return item;
    }
    /// Seconds until it is back in the pool.
    float Fly(const PoolHandler<ThrowableBullet>::Item& item)
    {
        const float begin = game.clock().time();
        // Ten seconds are the limit, so a projectile that fails to return ends in a wrong time
        // instead of an endless loop.
        while (item->IsSpawned() && game.clock().time() - begin < 10)
            game.Frame(Frame);
        return game.clock().time() - begin;
    }
};

} // namespace

TEST_F(Projectiles, ComeBackWhenTheyMeetNothing)
{
    struct Case
    {
        const char* name;
        float speed;
        float time;
        int explosions;
    };
    // The rocket alone counts an explosion here, because it bursts at the end of its time even
    // when it has met nothing.
    for (const Case& flight :
         {Case{"BulletProjectile", 200, 3, 0}, {"ShurikenProjectile", 50, 3.5f, 0}, {"RocketProjectile", 40, 3.5f, 1}})
    {
        SCOPED_TRACE(flight.name);
        explosions.clear();
        const auto item = Take(flight.name, {0, 60, 0});
        // Before Fire neither gravity nor speed may move it, however long it waits.
        game.Frames(30, Frame);
        EXPECT_EQ(item->GetTransform()->position(), (Vector3{0, 60, 0})) << "held";
        item->GetItem()->Fire({0, 60, 10});
        game.Frame(Frame);
        EXPECT_NEAR(item->GetItem()->rb->velocity().z, flight.speed, 0.01f);
        EXPECT_NEAR(Fly(item), flight.time, 0.2f) << "tried every half second";
        EXPECT_NEAR(item->GetTransform()->position().y, 60, 0.01f);
        EXPECT_EQ(int(explosions.size()), flight.explosions);
        EXPECT_EQ(Take(flight.name, {}), item) << "and is used again";
        // The item was taken a second time just above, so it is out of its pool again and must go
        // before the next case.
        item->GetTransform()->Destroy();
        game.Frame(Frame);
    }
}

TEST_F(Projectiles, HitWhatTheyMeetButNotWhoFiredThem)
{
    Object& wall = game.world().Create("Wall");
    wall.SetPosition({0, 1.5f, 20});
    wall.Add<BoxCollider>().size = {4, 3, 0.1f};
    UnitDamageReceiver& health = wall.Add<UnitDamageReceiver>();
    for (const char* const name : {"BulletProjectile", "ShurikenProjectile"})
    {
        SCOPED_TRACE(name);
        // Both share one wall, and without this the second would start from 70.
        health.ResetHealth();
        const auto item = Take(name, {0, 1.5f, 2});
        item->GetItem()->Fire({0, 1.5f, 20});
        game.Frames(30, Frame);
        EXPECT_EQ(health.GetHealth(), 70);
        EXPECT_EQ(health.GetLastAttacker(), root->playerHandler().GetAttacker());
        // What has already gone back to the pool has no place in the wall to check.
        if (item->IsSpawned())
        {
            EXPECT_EQ(item->GetTransform()->parent(), &wall) << "sticks";
            // The wall is 0.1 thick around z = 20, so its near face is at 19.95.
            EXPECT_NEAR(item->GetTransform()->position().z, 19.95f, 0.05f);
            EXPECT_NEAR(Fly(item), 5, 0.3f);
        }
    }
    const auto rocket = Take("RocketProjectile", {0, 1.5f, 2});
    rocket->GetItem()->Fire({0, 1.5f, 20});
    Fly(rocket);
    ASSERT_EQ(explosions.size(), 1u);
    EXPECT_NEAR(explosions[0].z, 19.9f, 1);
}

TEST_F(Projectiles, HurtCars)
{
    Object& car = game.world().Instantiate(*game.assets().FindTemplate("SedanRed"), {0, 0.6f, 20}, {});
    // The car gets time to settle on its wheels before it is shot at.
    game.Frames(30, Frame);
    IDamage& health = *car.Find<IDamage>();
    for (const char* const name : {"BulletProjectile", "ShurikenProjectile"})
    {
        health.ResetHealth();
        Take(name, {0, 0.8f, 5})->GetItem()->Fire({0, 0.8f, 20});
        game.Frames(30, Frame);
        EXPECT_LT(health.GetHealth(), health.GetMaxHealth()) << name;
    }
}

TEST_F(Projectiles, AGrenadeFliesFromTheHandAndExplodesWhereItLies)
{
    const auto item = Take("GrenadeProjectile", {0, 1.5f, 2});
    // The target lies behind and high above, yet the velocity expected below points forward: 100 /
    // 7 is about 14.3 ahead and 40 / 7 about 5.7 up.
    item->GetItem()->Fire({0, 100, -50});
    game.Frames(2, Frame);
    const Vector3 velocity = item->GetItem()->rb->velocity();
    EXPECT_NEAR(velocity.z, 100 / 7.0f, 0.5f);
    EXPECT_NEAR(velocity.y, 40 / 7.0f, 0.6f);
    // It does not burst where it first touches the ground but when its 3 seconds are over, by then
    // lying low and more than 12 ahead.
    EXPECT_NEAR(Fly(item), 3, 0.1f);
    ASSERT_EQ(explosions.size(), 1u);
    EXPECT_LT(explosions[0].y, 0.5f);
    EXPECT_GT(explosions[0].z, 12);
}

TEST_F(Projectiles, GoBackWithTheHandThatIsSwitchedOff)
{
    Object& hand = game.world().Create("Hand");
    // Switching off the parent sends a rocket back to its pool, while a grenade stays spawned.
    for (const auto& [name, returns] : {std::pair("RocketProjectile", true), {"GrenadeProjectile", false}})
    {
        const auto item = Take(name, {});
        item->GetTransform()->SetParent(&hand);
        hand.SetActive(false);
        EXPECT_EQ(item->IsSpawned(), !returns) << name;
        hand.SetActive(true);
    }
}
