#include "jobs/kitchen/kitchen_items.h"
#include "jobs/kitchen/kitchen_order_monitor.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

struct Kitchen : testing::Test
{
    Game game{{.assets = ASSETS_FOLDER}};
    KitchenSettings settings;
    KitchenIngredientData dough;
    KitchenIngredientData cheese;
    KitchenOrderRecipe recipe;
    KitchenOrderMonitor monitor{game, settings};

    void Begin(std::vector<KitchenIngredientData*> ingredients)
    {
        recipe.ingredients = std::move(ingredients);
        const auto order = std::make_shared<KitchenOrder>("kitchen_order", 100);
        order->Recipe = &recipe;
        monitor.StartNewOrder(order);
    }
    KitchenIngredientView& Make(KitchenIngredientData& kind)
    {
        KitchenIngredientView& view = game.world().Create("Ingredient").Add<KitchenIngredientView>();
        view.data = &kind;
        return view;
    }
    void Bake(float seconds)
    {
        monitor.CookingStart();
        game.Frames(int(seconds * 10), 0.1);
        monitor.CookingStop();
    }
};

} // namespace

TEST_F(Kitchen, TellsHowFarAPizzaIs)
{
    game.localisation().SetLanguage(Language::English);
    KitchenCookingInfo info = monitor.GetCookingInfo();
    const struct
    {
        float readiness;
        const char* title;
        float multiplier;
        float progress;
    } cases[] = {{0, "Raw", 0.5f, 0},
                 {0.9f, "Well done", 1.1f, 0.75f},
                 {0.95f, "Perfect", 1.4f, 0.79167f},
                 {1.05f, "Perfect", 1.4f, 0.875f},
                 {1.1f, "Overcooked", 1.1f, 0.91667f},
                 {7, "Burnt", 0.5f, 1}};
    for (const auto& [readiness, title, multiplier, progress] : cases)
    {
        const KitchenCookingState& state = info.GetState(readiness);
        EXPECT_EQ(state.Title, title) << readiness;
        EXPECT_EQ(state.Multiplier, multiplier) << readiness;
        EXPECT_NEAR(state.Progress, progress, 0.001f) << readiness;
    }
}

TEST_F(Kitchen, TakesIngredientsInTheirOrder)
{
    KitchenIngredientView& firstDough = Make(dough);
    KitchenIngredientView& secondDough = Make(dough);
    KitchenIngredientView& anyCheese = Make(cheese);
    Begin({&dough, &cheese, &cheese});
    EXPECT_FALSE(monitor.IsValidIngredient(anyCheese));
    EXPECT_TRUE(monitor.IsValidIngredient(firstDough));
    monitor.StartPlacing();
    EXPECT_FALSE(monitor.IsValidIngredient(secondDough)) << "thrown on the table at once, it would count as cheese";
    monitor.SetNextIngredient();
    monitor.StartPlacing();
    EXPECT_TRUE(monitor.IsValidIngredient(anyCheese)) << "twice in the recipe";
    monitor.StartPlacing();
    EXPECT_FALSE(monitor.IsValidIngredient(anyCheese));
    monitor.SetNextIngredient();
    EXPECT_FALSE(monitor.IsConstructionComplete());
    monitor.SetNextIngredient();
    EXPECT_TRUE(monitor.IsConstructionComplete());
    EXPECT_EQ(monitor.GetCurrentIngredient(), 2);
}

TEST_F(Kitchen, AddsUpTheStaysInTheOven)
{
    dough.cookingTime = {11, 11};
    Begin({&dough});
    game.Frame(0.1);
    Bake(6);
    EXPECT_FALSE(monitor.IsCookingComplete());
    Bake(5);
    EXPECT_NEAR(monitor.GetCookingReadiness(), 1, 0.001f);
    EXPECT_EQ(monitor.GetCookingBonusMultiplier(), 1.4f);
    monitor.CookingStart();
    game.Frames(22, 0.1);
    EXPECT_NEAR(monitor.GetCookingState().Progress, 1, 0.001f);

    // What needs no baking is never baked.
    dough.cookingTime = {};
    Begin({&dough});
    Bake(3);
    EXPECT_FALSE(monitor.IsCookingComplete());
}
