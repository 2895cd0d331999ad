/*
 * Checks an object pool and the bulk helpers for scene objects on a bare game with no scene
 * loaded. The pool test keeps handles from one step to the next, so each check rests on which
 * items are idle, shown or destroyed by then. The helper test does the same with lists that still
 * hold a destroyed entry.
 */
#include "flow/damage/pool_handler.h"
#include "flow/scene_events.h"
#include "flow/scene_objects.h"

#include <gtest/gtest.h>

using namespace game;

TEST(Pools, HandOutTheLastIdleItemAndForgetTheDead)
{
    Game game;
    EnableEvent& original = game.world().Create("Template").Add<EnableEvent>();
    PoolHandler<EnableEvent> pool;
    pool.SetDefaultParent(game.world().Create("Parent"));
    const auto a = pool.Pool(original);
    const auto b = pool.Pool(original);
    EXPECT_EQ(b->GetTransform()->parent()->name(), "Parent");

    pool.ReleaseAll();
    EXPECT_FALSE(a->IsActive() || b->IsActive());
    // These two seconds pass while both are idle; b's life time below is 3, not 5.
    game.Frame(2);
    // Whoever hears of the showing may ask the same pool.
    std::shared_ptr<PooledItem<EnableEvent>> inner;
    // The nested call comes while b is being shown, so b must already count as taken; otherwise
    // both callers would get it.
    const Subscription shown = b->GetItem()->onEnable.Subscribe([&] { inner = pool.Pool(original); });
    EXPECT_EQ(pool.Pool(original), b);
    EXPECT_EQ(inner, a);
    game.Frame(3);
    EXPECT_EQ(b->GetLifeTime(), 3);

    const auto c = pool.Pool(original);
    b->GetTransform()->Destroy();
    // Since a and c are in use and b is destroyed, d has to be new. The count is 3 for a, c and d,
    // without b.
    const auto d = pool.Pool(original);
    EXPECT_EQ(pool.count(), 3);
    EXPECT_TRUE(d != a && d != c && d->IsActive());
    // Both calls must bear an item whose object is gone.
    pool.Release(b);
    b->Respawn();
    EXPECT_FALSE(b->IsActive());
    EXPECT_EQ(b->GetLifeTime(), 0);
}

TEST(SceneObjects, SwitchAndDeleteInNumbers)
{
    Game game;
    Object& parent = game.world().Create("Parent");
    std::vector<Handle<EnableEvent>> parts;
    std::vector<Handle<Object>> objects;
    for (int i = 0; i < 3; ++i)
    {
        objects.push_back(parent.AddChild("Child"));
        parts.push_back(objects.back()->Add<EnableEvent>());
    }
    objects[1]->Destroy();
    // The list still holds the destroyed second child, which has to be passed over.
    SceneObjects::SetStateGo(parts, false);
    EXPECT_FALSE(objects[0]->active() || objects[2]->active());
    EXPECT_EQ(SceneObjects::GetSceneObjects<EnableEvent>(game).size(), 2u);
    SceneObjects::SetState(objects, true);
    EXPECT_TRUE(objects[0]->active() && objects[2]->active());
    // For components the same call switches enabled, not the object's active flag.
    SceneObjects::SetState(parts, false);
    EXPECT_FALSE(parts[2]->enabled());

    parent.Add<EnableEvent>();
    SceneObjects::DeleteChildren(parent);
    EXPECT_EQ(parent.childCount(), 0);
    // The children are gone already, so this has to take the component on the parent itself.
    SceneObjects::DeleteChildren<EnableEvent>(parent);
    EXPECT_FALSE(SceneObjects::GetSceneObject<EnableEvent>(game));
}
