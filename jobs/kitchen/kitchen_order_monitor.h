#pragma once

#include "jobs/kitchen/kitchen_cooking_info.h"
#include "jobs/kitchen/kitchen_settings.h"

namespace game
{

/// How far the player is with his pizza: what comes next on it, and how long it has been in the oven.
class KitchenOrderMonitor
{
public:
    KitchenOrderMonitor(Game& game, const KitchenSettings& settings);

    void StartNewOrder(const KitchenOrderPtr& order);

    // ---- On the table

    /// Place in the recipe; the last one when nothing is missing.
    int GetCurrentIngredient() const;
    /// Not while one of the kind that is on its way to the pizza is enough.
    bool IsValidIngredient(const KitchenIngredientView& view) const;
    /// An ingredient is on its way to the pizza.
    void StartPlacing() { ++_placingCount; }
    /// It has arrived.
    void SetNextIngredient();
    bool IsConstructionComplete() const { return _currentIngredient >= ingredientCount(); }

    // ---- In the oven. Every stay counts.

    void CookingStart() { _cookingStartTime = _clock.time(); }
    void CookingStop();
    bool IsCookingComplete() const { return GetCookingReadiness() >= _settings.minCookingCompletionPercent; }
    /// Without a stay that still lasts.
    float GetCookingReadiness() const { return ToReadiness(_playerCookingTime); }
    /// With it. Valid until the next call of this one or the next.
    const KitchenCookingState& GetCookingState();
    float GetCookingBonusMultiplier() { return _cookingInfo.GetState(GetCookingReadiness()).Multiplier; }
    const KitchenCookingInfo& GetCookingInfo() const { return _cookingInfo; }

private:
    int ingredientCount() const { return int(_order->Recipe->ingredients.size()); }
    bool IsNext(const KitchenIngredientView& view, int index) const;
    float ToReadiness(float seconds) const { return _perfectCookingTime > 0 ? seconds / _perfectCookingTime : 0; }
    /// Of the stay that lasts; 0 without one.
    float stayTime() const { return _cookingStartTime > 0 ? _clock.time() - _cookingStartTime : 0; }

    const Clock& _clock;
    Random& _random;
    const KitchenSettings& _settings;
    KitchenCookingInfo _cookingInfo;
    KitchenOrderPtr _order;
    int _currentIngredient = 0;
    int _placingCount = 0;
    // Seconds.
    float _cookingStartTime = 0;
    float _playerCookingTime = 0;
    float _perfectCookingTime = 0;
};

} // namespace game
