/*
 * Tests the making of a pizza on two levels. The first fixture feeds an order monitor with
 * ingredients and recipes made by hand, to check readiness, the order of ingredients and the
 * adding up of baking time. The second plays the whole job in the city's kitchen: items are
 * grabbed, set on their places and left to the running frames, which move the kitchen state from
 * construction through cooking and packing to delivery.
 */
#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "flow/game_play_handler.h"
#include "flow/player_handler.h"
#include "jobs/jobs_module.h"
#include "jobs/kitchen/kitchen_entry_interaction.h"
#include "jobs/mini_game_machine.h"
#include "player/interaction/grabber.h"
#include "tests/in_city.h"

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
    // Built from the game and the settings, so it has to be declared after them.
    KitchenOrderMonitor monitor{game, settings};

    void Begin(std::vector<KitchenIngredientData*> ingredients)
    {
        // The order only points to this recipe, which the fixture owns. Calling Begin again
        // therefore changes the list for an earlier order too.
        recipe.ingredients = std::move(ingredients);
        const auto order = std::make_shared<KitchenOrder>("kitchen_order", 100);
        order->Recipe = &recipe;
        monitor.StartNewOrder(order);
    }
    KitchenIngredientView& Make(KitchenIngredientData& kind)
    {
        KitchenIngredientView& view = game.world().Create("Ingredient").Add<KitchenIngredientView>();
        // The kind is known by the address of its data, so two views made from the same data are
        // the same ingredient.
        view.data = &kind;
        return view;
    }
    void Bake(float seconds)
    {
        monitor.CookingStart();
        // Ten frames to the second: Bake(6) runs 60 frames of 0.1 seconds.
        game.Frames(int(seconds * 10), 0.1);
        monitor.CookingStop();
    }
};

/// In the city, in the kitchen of the pizzeria.
struct Bakers : testing::Test
{
    /// Seconds for each ingredient.
    static constexpr float BakingTime = 1.5f;
    Game game{{.assets = ASSETS_FOLDER, .seed = 3}};
    std::vector<OrderCompleteData> paid;
    Subscription finished;

    Bakers()
    {
        // Shortened before the city starts, so the kitchen runs with it from the beginning.
        game.assets().Get<KitchenSettings>("KitchenSettings").leaveTime = 5;
        StartInCity(game);
        finished = root().providerContainer().eventMachine().OnOrderComplete.Subscribe(
            [this](const OrderCompleteData& order) { paid.push_back(order); });
        // Both values of the pair are equal, which fixes the baking time: a recipe of four
        // ingredients would need 6 seconds.
        for (const Handle<KitchenIngredientSpawner>& stand : places().room->spawners)
            stand->data->cookingTime = {BakingTime, BakingTime};
        root().playerHandler().PlayerTeleport({400, 1.1f, 87}, {});
        Run(0.5);
        entry().Interact();
        Run(1.2);
    }
    GamePlayHandler& root() { return *GamePlayHandler::Instance; }
    const KitchenBindings& places() { return root().jobs().kitchenBindings; }
    KitchenEntryInteraction& entry() { return *places().entryInteraction; }
    KitchenState& state() { return root().jobs().miniGameMachine().kitchenState(); }
    Grabber& hand() { return *game.world().Find<Grabber>(); }
    // The number of frames is cut to a whole one: Run(0.12) passes two frames, that is 0.1
    // seconds.
    void Run(double seconds) { game.Frames(int(seconds / 0.05), 0.05); }

    /// As if the player held it there.
    void Bring(KitchenItemView& item, const Component& place)
    {
        // The item is truly grabbed before it is moved, so the check below proves that the place
        // took it out of the hand.
        hand().Grab(*item.body, item.object().position());
        item.object().SetPosition(place.object().position() + Vector3{0, 0.3f, 0});
        Run(0.1);
        EXPECT_FALSE(hand().IsGrabbed()) << "the place takes it";
    }
    KitchenIngredientView& Find(const KitchenIngredientData& kind)
    {
        // Returns the first view of that kind; which one it is does not matter to the callers
        // here.
        for (const auto& view : game.world().FindAll<KitchenIngredientView>())
        {
            if (view->data == &kind)
                return *view;
        }
        throw std::logic_error("The kitchen has no such ingredient");
    }
    void PutTogether()
    {
        // Follows the recipe's own sequence, because an ingredient out of turn is not accepted.
        for (const KitchenIngredientData* const kind : state().order()->Recipe->ingredients)
        {
            Bring(Find(*kind), *places().constructionPlace);
            // Gives the placing time to finish before the next ingredient is brought.
            Run(1);
        }
    }
    // Counts ingredients, the pizza and the package alike, since all of them are kitchen items.
    int itemCount() { return int(game.world().FindAll<KitchenItemView>().size()); }
};

} // namespace

TEST_F(Kitchen, TellsHowFarAPizzaIs)
{
    // The titles are compared as text, so the language is fixed before the info is fetched.
    game.localisation().SetLanguage(Language::English);
    KitchenCookingInfo info = monitor.GetCookingInfo();
    // The expected progress is the readiness divided by 1.2 and held at 1: 0.9 gives 0.75, 1.05
    // gives 0.875, and 7 stays at 1. The multiplier is highest around a readiness of 1 and falls
    // off on both sides.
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
    // Placing begins here and ends with SetNextIngredient. In between, the monitor must already
    // refuse another dough.
    monitor.StartPlacing();
    EXPECT_FALSE(monitor.IsValidIngredient(secondDough)) << "thrown on the table at once, it would count as cheese";
    monitor.SetNextIngredient();
    monitor.StartPlacing();
    EXPECT_TRUE(monitor.IsValidIngredient(anyCheese)) << "twice in the recipe";
    // All three ingredients are now begun although only the dough is finished, so nothing more may
    // be put down.
    monitor.StartPlacing();
    EXPECT_FALSE(monitor.IsValidIngredient(anyCheese));
    monitor.SetNextIngredient();
    EXPECT_FALSE(monitor.IsConstructionComplete());
    monitor.SetNextIngredient();
    EXPECT_TRUE(monitor.IsConstructionComplete());
    // The index stays on the last ingredient, 2, and does not run on to 3.
    EXPECT_EQ(monitor.GetCurrentIngredient(), 2);
}

TEST_F(Kitchen, AddsUpTheStaysInTheOven)
{
    dough.cookingTime = {11, 11};
    Begin({&dough});
    game.Frame(0.1);
    Bake(6);
    EXPECT_FALSE(monitor.IsCookingComplete());
    // Six and five seconds make the eleven that the dough needs; a count that began anew with each
    // stay would end at 5.
    Bake(5);
    EXPECT_NEAR(monitor.GetCookingReadiness(), 1, 0.001f);
    EXPECT_EQ(monitor.GetCookingBonusMultiplier(), 1.4f);
    monitor.CookingStart();
    // Another 2.2 seconds make 13.2 of 11, a readiness of 1.2, where the progress bar is full.
    game.Frames(22, 0.1);
    EXPECT_NEAR(monitor.GetCookingState().Progress, 1, 0.001f);

    // What needs no baking is never baked.
    dough.cookingTime = {};
    Begin({&dough});
    Bake(3);
    EXPECT_FALSE(monitor.IsCookingComplete());
}

TEST_F(Bakers, ArePaidForWhatTheyServe)
{
    ASSERT_TRUE(state().IsConstruction()) << "the first order comes at once";
    EXPECT_FALSE(entry().IsEnabled());
    PutTogether();
    // Nobody asks for this phase: the last ingredient put in place starts it.
    ASSERT_TRUE(state().IsCooking());
    KitchenMealView& pizza = *game.world().Find<KitchenMealView>();
    // The baking time of the whole pizza is the sum over its ingredients.
    const float needed = float(state().order()->Recipe->ingredients.size()) * BakingTime;

    Bring(pizza, *places().cookingPlace);
    Run(needed / 2);
    // Moving the pizza away takes it out of the oven. Half done, it must not go on to packing.
    pizza.object().SetPosition(places().constructionPlace->object().position());
    Run(0.1);
    EXPECT_TRUE(state().IsCooking()) << "half baked";
    Bring(pizza, *places().cookingPlace);
    Run(needed / 2);
    // The same move with the full time behind it does end the cooking.
    pizza.object().SetPosition(places().constructionPlace->object().position());
    Run(0.1);
    ASSERT_TRUE(state().IsPacking());

    Bring(pizza, *places().packingPlace);
    Run(1.5);
    ASSERT_TRUE(state().IsDelivery());
    Bring(*game.world().Find<KitchenPackageView>(), *places().deliveryPlace);
    // Kept before the wait, so that the checks below look at this order even if the state has gone
    // on to another.
    const KitchenOrderPtr order = state().order();
    Run(0.5);
    EXPECT_EQ(order->Status, OrderStatus::Completed);
    EXPECT_GT(order->Bonus, 0);
    Run(0.5);
    EXPECT_EQ(itemCount(), 0) << "all is cleared away";
    EXPECT_EQ(game.log().failures(), 0);
}

TEST_F(Bakers, LeaveNothingBehind)
{
    PutTogether();
    KitchenMealView& pizza = *game.world().Find<KitchenMealView>();
    Bring(pizza, *places().cookingPlace);
    Run(2);
    // He leaves with the pizza in his hand, so the clearing up has to free the hand as well as
    // remove the items.
    hand().Grab(*pizza.body, pizza.object().position());
    root().playerHandler().PlayerTeleport({400, 1.1f, 70}, {});
    Run(1);
    EXPECT_TRUE(state().IsOutOfRoom());
    // With the second before it this makes 6 seconds outside, more than the 5 he is allowed.
    Run(5);
    EXPECT_FALSE(state().isActive());
    EXPECT_FALSE(hand().IsGrabbed());
    EXPECT_EQ(itemCount(), 0);
    EXPECT_TRUE(entry().IsEnabled());

    // The next job begins clean.
    root().playerHandler().PlayerTeleport({400, 1.1f, 87}, {});
    Run(0.5);
    entry().Interact();
    Run(1.2);
    EXPECT_FALSE(state().IsOutOfRoom());
    EXPECT_TRUE(state().IsConstruction());
    EXPECT_EQ(itemCount(), 11) << "ten ingredients and a pizza";
    EXPECT_EQ(game.log().failures(), 0);
}
