#pragma once

#include "flow/damage/pool_handler.h"
#include "jobs/kitchen/kitchen_places.h"

#include <map>
#include <vector>

namespace game
{

class Grabber;
struct TemporaryOwningInfo;

/// An item of the running order.
template <class T>
struct KitchenUnit
{
    typename PoolHandler<T>::Item Item;
    /// It has done its job and must not be taken again.
    bool IsUsed = false;
};

/// All that lies about in the kitchen for an order. Most of it comes from pools and goes back there.
class KitchenUnits
{
public:
    KitchenUnits(const KitchenSettings& settings, const KitchenBindings& bindings, PlayerHandler& playerHandler,
                 Grabber& grabber);

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// One on every stand.
    void SpawnIngredients();
    KitchenMealView& SpawnMeal();
    /// The pieces of an ingredient, with their spots on the pizza. Those that find none stay out of sight.
    std::vector<KitchenExtraPlace> SpawnExtras(KitchenMealView& meal, const KitchenIngredientView& ingredient);
    KitchenPackageView& SpawnPackage();

    void UseIngredient(const KitchenIngredientView& ingredient);
    bool IsUsedIngredient(const KitchenIngredientView& ingredient) const;
    void UseMeal(const KitchenMealView& meal);
    bool IsUsedMeal(const KitchenMealView& meal) const;
    void UsePackage(const KitchenPackageView& package);
    bool IsUsedPackage(const KitchenPackageView& package) const;

    /// Shows the arrow over one of this kind.
    void MakeActive(const KitchenIngredientData& kind);
    /// Takes it out of the player's hands.
    void TryUnGrab(const Object& item);
    /// Everything shrinks away.
    void ReleaseAllGroups();

private:
    template <class T>
    T& Spawn(std::vector<KitchenUnit<T>>& units, PoolHandler<T>& pool, const Handle<T>& original, const Object& place,
             float scale);
    template <class T>
    void ReleaseUnits(std::vector<KitchenUnit<T>>& units);
    void SetHintArrow(const KitchenIngredientView& ingredient);
    void OnGrabItem(const TemporaryOwningInfo& info);

    const KitchenSettings& _settings;
    const KitchenBindings& _bindings;
    PlayerHandler& _playerHandler;
    const Handle<Grabber> _grabber;

    // By stand and by template.
    std::map<const KitchenIngredientSpawner*, PoolHandler<KitchenIngredientView>> _ingredientsPools;
    std::map<const MeshRenderer*, PoolHandler<MeshRenderer>> _extrasPools;
    PoolHandler<KitchenMealView> _mealPool;
    PoolHandler<KitchenPackageView> _packagePool;

    std::vector<KitchenUnit<KitchenIngredientView>> _ingredients;
    std::vector<KitchenUnit<MeshRenderer>> _extras;
    std::vector<KitchenUnit<KitchenMealView>> _meals;
    std::vector<KitchenUnit<KitchenPackageView>> _packages;

    Handle<Hint> _ingredientHint;
    /// To which it points.
    Handle<Object> _activeTransform;
    Subscriptions _listeners;
};

} // namespace game
