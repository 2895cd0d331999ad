/*
 * Draws the random parts of an order from the kitchen's assets and registers their fields for
 * loading. A tier yields a recipe, and the recipe sums up price and oven time over its
 * ingredients. Nothing drawn is stored here, so a caller that needs a stable value has to keep it.
 */
#include "jobs/kitchen/kitchen_settings.h"

#include "core/helpers/color_value.h"
#include "core/time/worker.h"
#include "jobs/kitchen/kitchen_items.h"
#include "platform/picture/render.h"
#include "platform/picture/sprite.h"

namespace game
{

// Needs at least one template, since an empty list has no element to refer to.
const Handle<MeshRenderer>& KitchenIngredientData::GetExtraTemplate(Random& random) const
{
    return extraTemplates[std::size_t(random.Index(int(extraTemplates.size())))];
}

// An ingredient listed twice is drawn and counted twice. Draws of 12 and 5 make 17; an empty
// recipe costs 0.
int KitchenOrderRecipe::GetPrice(Random& random) const
{
    int sum = 0;
    for (const KitchenIngredientData* const ingredient : ingredients)
        sum += ingredient->price.RandomInt(random);
    return sum;
}

float KitchenOrderRecipe::GetCookingTime(Random& random) const
{
    float sum = 0;
    for (const KitchenIngredientData* const ingredient : ingredients)
        sum += ingredient->cookingTime.Random(random);
    return sum;
}

// The reference points into the tier's own list, which must not be empty.
const KitchenOrderRecipe& KitchenOrderDifficulty::GetRecipe(Random& random) const
{
    return recipes[std::size_t(random.Index(int(recipes.size())))];
}

REFLECT(KitchenIngredientData, Asset)
{
    FIELDS(KitchenIngredientData, icon, mainTemplate, extraTemplates, extrasCount, cookingTime, price)
    // In data, "type" names the asset's class.
    type.Field("ingredientType", &KitchenIngredientData::type);
}
// The tier also lists fields that it inherits from OrderTier.
REFLECT_FIELDS(KitchenOrderRecipe, title, ingredients)
REFLECT_FIELDS(KitchenOrderDifficulty, titles, recipes, timeMultiplier, weight, color)
REFLECT(KitchenSettings, Asset)
{
    FIELDS(KitchenSettings, mealTemplate, packageTemplate, waitingWorker, orderWorker, cookingWorker, leaveWorker,
           orderWaitingDelay, leaveTime, secondsPerIngredient, secondsPerStage, stagesCount,
           minCookingCompletionPercent, perfectCookingDeviationPercent, goodCookingDeviationPercent,
           bonusMultiplierPerfect, bonusMultiplierGood, bonusMultiplierWorse, orderGoldReward, orderDifficulties,
           orderBonuses, ingredientScaleDownDuration, extrasScaleUpDuration, extrasMovingDuration,
           mealMovingCookingDuration, mealMovingPackagingDuration, mealScaleDownPackagingDuration,
           packageScaleUpDuration, packageToDeliveringStartDuration, releaseScaleDuration)
}
REFLECT(KitchenManagerData, Asset) { FIELDS(KitchenManagerData, settings) }

} // namespace game
