#pragma once

#include "jobs/orders/orders.h"

namespace platform
{
class MeshRenderer;
class Sprite;
} // namespace platform

namespace game
{

class KitchenIngredientView;
class KitchenMealView;
class KitchenPackageView;
class WorkerSettings;

/// Which spots of a pizza the pieces of an ingredient take.
ENUMERATION(KitchenIngredientType, None, PizzaBase, PizzaTopping, PizzaSauce)

/// A kind of ingredient.
class KitchenIngredientData : public Asset
{
    REFLECTED(KitchenIngredientData)
public:
    Sprite* icon = nullptr;
    /// What the player carries.
    Handle<KitchenIngredientView> mainTemplate;
    /// What ends up on the pizza, each piece drawn anew.
    std::vector<Handle<MeshRenderer>> extraTemplates;
    MinMaxValue extrasCount;
    KitchenIngredientType type = KitchenIngredientType::None;
    /// Seconds that it adds to the perfect time in the oven.
    MinMaxValue cookingTime;
    /// Money that it adds to the price of a pizza.
    MinMaxValue price;

    // Another one at each call.

    int GetExtrasCount(Random& random) const { return extrasCount.RandomInt(random); }
    const Handle<MeshRenderer>& GetExtraTemplate(Random& random) const;
};

struct KitchenOrderRecipe
{
    REFLECTED(KitchenOrderRecipe)
    WordIDs title = NoText;
    /// In the order in which they go on the pizza.
    std::vector<KitchenIngredientData*> ingredients;

    // Drawn anew at each call.

    int GetPrice(Random& random) const;
    float GetCookingTime(Random& random) const;
};

/// A tier of pizzas.
struct KitchenOrderDifficulty : OrderTier
{
    REFLECTED(KitchenOrderDifficulty)
    std::vector<KitchenOrderRecipe> recipes;
    /// On the time of an order.
    MinMaxValue timeMultiplier;

    /// Another one at each call.
    const KitchenOrderRecipe& GetRecipe(Random& random) const;
};

/// How the job in the pizzeria runs. Times are in seconds; readiness is 1 for a pizza that is exactly baked.
class KitchenSettings : public Asset
{
    REFLECTED(KitchenSettings)
public:
    Handle<KitchenMealView> mealTemplate;
    Handle<KitchenPackageView> packageTemplate;

    WorkerSettings* waitingWorker = nullptr;
    WorkerSettings* orderWorker = nullptr;
    WorkerSettings* cookingWorker = nullptr;
    WorkerSettings* leaveWorker = nullptr;

    MinMaxValue orderWaitingDelay;
    /// For which the player may stay out of the kitchen.
    float leaveTime = 0;
    MinMaxValue secondsPerIngredient;
    MinMaxValue secondsPerStage;
    int stagesCount = 4;

    /// Readiness from which on a pizza may leave the oven for good.
    float minCookingCompletionPercent = 0.8f;
    // Half the width of the bands around readiness 1, and what they do to the bonus.
    float perfectCookingDeviationPercent = 0.05f;
    float goodCookingDeviationPercent = 0.15f;
    float bonusMultiplierPerfect = 1.4f;
    float bonusMultiplierGood = 1.1f;
    float bonusMultiplierWorse = 0.5f;

    int orderGoldReward = 1;
    std::vector<KitchenOrderDifficulty> orderDifficulties;
    /// The best first.
    std::vector<OrderBonus> orderBonuses;

    // How things move.
    float ingredientScaleDownDuration = 0.3f;
    float extrasScaleUpDuration = 0.1f;
    float extrasMovingDuration = 0.4f;
    float mealMovingCookingDuration = 0.3f;
    float mealMovingPackagingDuration = 0.3f;
    float mealScaleDownPackagingDuration = 0.5f;
    float packageScaleUpDuration = 0.3f;
    float packageToDeliveringStartDuration = 0.3f;
    float releaseScaleDuration = 0.3f;
};

class KitchenManagerData : public Asset
{
    REFLECTED(KitchenManagerData)
public:
    KitchenSettings* settings = nullptr;
};

} // namespace game
