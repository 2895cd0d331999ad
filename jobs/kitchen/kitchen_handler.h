/*
 * Stands between the kitchen's scene and the machine of the jobs. Events of the places lead to
 * calls on the machine, and events of the kitchen state come back here to start and end the
 * stages, so a place's handler never opens the next stage itself. The monitor keeps the progress
 * of the order and the units keep its objects. None of it reacts until AddListeners has been
 * called.
 */
#pragma once

#include "core/time/worker.h"
#include "jobs/job_services.h"
#include "jobs/kitchen/kitchen_order_monitor.h"
#include "jobs/kitchen/kitchen_target_handler.h"
#include "jobs/kitchen/kitchen_units.h"

namespace game
{

/// Runs the job in the pizzeria: orders come in, and the player puts each pizza together, bakes, packs and serves it
/// against the clock.
class KitchenHandler
{
public:
    KitchenHandler(const JobServices& services, const KitchenBindings& bindings, const KitchenManagerData& data,
                   Grabber& grabber);

    // Pair it with RemoveListeners: the subscriptions hold this object's address.
    void AddListeners();
    void RemoveListeners();

    /// The scale of the oven.
    const KitchenCookingInfo& GetCookingInfo() const { return _monitor.GetCookingInfo(); }

private:
    void OnEnterKitchen();
    void OnExitKitchen();

    // ---- Orders

    Routine WorkWaiting();
    void WorkOrder();
    KitchenOrderPtr CreateOrder();
    std::optional<OrderBonus> CreateBonus();
    void OnEnterKitchenOrder(const KitchenOrderPtr& order);
    void OnFinishKitchenOrder(const KitchenOrderPtr& order);

    // ---- Table

    void OnEnterMealConstruction();
    // Also lets the pizza fall and be carried again, which the player needs for the way to the
    // oven.
    void OnExitMealConstruction() { _bindings.constructionPlace->FinishStage(); }
    void UpdateConstructionIngredient();
    void OnConstructionIngredientDetected(KitchenIngredientView& ingredient);
    void OnConstructionIngredientPlaced(KitchenIngredientView& ingredient);

    // ---- Oven

    void OnEnterMealCooking() { _bindings.cookingPlace->StartStage(); }
    void OnExitMealCooking();
    void OnCookingMealEnterTrigger(KitchenMealView& meal);
    // The place ignores a pizza other than the one it holds, so no check is needed here.
    void OnCookingMealExitTrigger(KitchenMealView& meal) { _bindings.cookingPlace->Extract(meal); }
    void OnCookingMealPlaced(KitchenMealView& meal);
    void OnCookingMealExtracted(KitchenMealView& meal);

    // ---- Box

    void OnEnterMealPackaging() { _bindings.packingPlace->StartStage(); }
    void OnExitMealPackaging() { _bindings.packingPlace->FinishStage(); }
    void OnPackagingMealEnterTrigger(KitchenMealView& meal);
    void OnPackagingMealPlaced(KitchenMealView& meal);
    void OnEnterPackageDelivery() { _bindings.deliveryPlace->StartStage(); }
    void OnExitPackageDelivery() { _bindings.deliveryPlace->FinishStage(); }
    void OnDeliveryPackageEnterTrigger(KitchenPackageView& package);
    void OnDeliveryPackagePlaced(KitchenPackageView& package);

    // ---- Who leaves the kitchen

    void OnRoomPlayerExitTrigger();
    void OnRoomPlayerEnterTrigger();
    void WorkLeave();

    float now() const { return _services.host.game().clock().time(); }

    // The services, bindings and settings are references and must outlive the handler.
    const JobServices& _services;
    const KitchenBindings& _bindings;
    const KitchenSettings& _settings;
    MiniGameMachine& _game;
    KitchenState& _state;
    // Built from _settings, as are the units and the workers, so these members must stay declared
    // below it.
    KitchenOrderMonitor _monitor;
    KitchenUnits _units;
    KitchenTargetHandler _targetHandler;
    // The waiting, order and leave workers start on events of the state, while the cooking worker
    // follows the pizza in and out of the oven.
    Worker _waitingWorker;
    Worker _orderWorker;
    Worker _cookingWorker;
    Worker _leaveWorker;
    /// Since the job began.
    bool _isFirstOrderCreated = false;
    // Declared last and so destroyed first, before the members its callbacks use.
    Subscriptions _listeners;
};

} // namespace game
