/*
 * Keeps the count of placed ingredients and the baking time of one order, and turns that time into
 * a readiness where 1 is the order's perfect time. StartNewOrder must come first, as the other
 * steps read its recipe.
 */
#include "jobs/kitchen/kitchen_order_monitor.h"

#include "core/words.h"
#include "jobs/kitchen/kitchen_items.h"
#include "platform/game.h"

#include <algorithm>

namespace game
{
namespace
{

// Deviations of 0.1 and 0.25 with a minimum of 0.6 give 0.9 to 1.1, 0.75 to 1.25 and 0 to 1.4. A
// readiness of 0.8 is then well done, 1.2 overcooked and 1.3 burnt.
std::vector<KitchenReadinessRange> MakeRanges(const KitchenSettings& settings)
{
    const float perfect = settings.perfectCookingDeviationPercent;
    const float good = settings.goodCookingDeviationPercent;
    std::vector<KitchenReadinessRange> ranges;
    ranges.emplace_back(WordIDs::kitchen_ready_perfect, WordIDs::kitchen_ready_perfect, 1 - perfect, 1 + perfect,
                        settings.bonusMultiplierPerfect);
    ranges.emplace_back(WordIDs::kitchen_ready_well, WordIDs::kitchen_ready_overcooked, 1 - good, 1 + good,
                        settings.bonusMultiplierGood, &ranges[0]);
    ranges.emplace_back(WordIDs::kitchen_ready_raw, WordIDs::kitchen_ready_burnt, 0.0f,
                        1 - settings.minCookingCompletionPercent + 1, settings.bonusMultiplierWorse, &ranges[1]);
    return ranges;
}

} // namespace

KitchenOrderMonitor::KitchenOrderMonitor(Game& game, const KitchenSettings& settings)
    : _clock(game.clock()), _random(game.random()), _settings(settings), _cookingInfo(game, MakeRanges(settings))
{
}

void KitchenOrderMonitor::StartNewOrder(const KitchenOrderPtr& order)
{
    _order = order;
    _currentIngredient = 0;
    _placingCount = 0;
    _cookingStartTime = 0;
    _playerCookingTime = 0;
    _perfectCookingTime = order->Recipe->GetCookingTime(_random);
}

int KitchenOrderMonitor::GetCurrentIngredient() const
{
    // With 3 ingredients a finished recipe gives 2, not 3. The recipe needs at least one
    // ingredient.
    return std::clamp(_currentIngredient, 0, ingredientCount() - 1);
}

bool KitchenOrderMonitor::IsNext(const KitchenIngredientView& view, int index) const
{
    return index < ingredientCount() && _order->Recipe->ingredients[std::size_t(index)] == view.data;
}

bool KitchenOrderMonitor::IsValidIngredient(const KitchenIngredientView& view) const
{
    // Take tomato, cheese, cheese, ham with the first cheese on its way: a second cheese fits both
    // places, a third fails against ham, and ham must wait for the cheeses.
    return IsNext(view, _currentIngredient) && IsNext(view, _currentIngredient + _placingCount);
}

void KitchenOrderMonitor::SetNextIngredient()
{
    --_placingCount;
    ++_currentIngredient;
}

void KitchenOrderMonitor::CookingStop()
{
    // Added before the start is cleared, as stayTime() is 0 without one.
    _playerCookingTime += stayTime();
    _cookingStartTime = 0;
}

const KitchenCookingState& KitchenOrderMonitor::GetCookingState()
{
    // With a perfect time of 20 s, 8 s from earlier stays and 6 s now give 0.7.
    return _cookingInfo.GetState(ToReadiness(_playerCookingTime + stayTime()));
}

} // namespace game
