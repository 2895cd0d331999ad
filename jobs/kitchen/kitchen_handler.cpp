/*
 * Drives an order from its creation to its bonus. A waiting routine creates the order, and then
 * events of the places report each finished step: ingredients on the table, the pizza in and out
 * of the oven, the pizza in its box, the box on the counter. Each step updates the monitor or the
 * units first and then asks the machine to move on; the events of the kitchen state in turn start
 * and end the stages. Beside this run the countdown of the order and the one for a player who has
 * left the room.
 */
#include "jobs/kitchen/kitchen_handler.h"

#include "core/configuration/adaptive_difficulty_provider.h"
#include "flow/player_handler.h"
#include "jobs/kitchen/kitchen_entry_interaction.h"
#include "jobs/levels/mini_game_handler.h"
#include "jobs/mini_game_machine.h"
#include "jobs/orders/order_rules.h"
#include "player/interaction/grabber.h"

namespace game
{

// The settings pointer and the four worker settings are dereferenced here, so they must be set
// beforehand.
KitchenHandler::KitchenHandler(const JobServices& services, const KitchenBindings& bindings,
                               const KitchenManagerData& data, Grabber& grabber)
    : _services(services), _bindings(bindings), _settings(*data.settings), _game(services.machine),
      _state(services.machine.kitchenState()), _monitor(services.host.game(), _settings),
      _units(_settings, bindings, services.playerHandler, grabber), _targetHandler(services),
      _waitingWorker(services.host, *_settings.waitingWorker), _orderWorker(services.host, *_settings.orderWorker),
      _cookingWorker(services.host, *_settings.cookingWorker), _leaveWorker(services.host, *_settings.leaveWorker)
{
    bindings.room->Init(services.playerHandler);
    bindings.constructionPlace->Init(_settings);
    bindings.cookingPlace->Init(_settings);
    bindings.packingPlace->Init(_settings);
    bindings.deliveryPlace->Init(_settings);
    // The callbacks capture this, so the handler must stay at its address while the workers can
    // run. Nothing is started here; that waits for the events of AddListeners.
    _waitingWorker.SetProcessCallback([this] { return WorkWaiting(); });
    _orderWorker.SetProcessCallback([this] { WorkOrder(); });
    _cookingWorker.SetProcessCallback([this] { _game.KitchenUpdateCookingState(_monitor.GetCookingState()); });
    _leaveWorker.SetProcessCallback([this] { WorkLeave(); });
}

void KitchenHandler::AddListeners()
{
    // Ties an event to a method of this object and keeps the subscription in _listeners, so that
    // one Clear() ends them all.
    const auto follow = [this](auto& event, auto operation) { _listeners.Add(event, this, operation); };
    follow(_bindings.constructionPlace->OnIngredientDetected, &KitchenHandler::OnConstructionIngredientDetected);
    follow(_bindings.constructionPlace->OnIngredientPlaced, &KitchenHandler::OnConstructionIngredientPlaced);
    follow(_bindings.cookingPlace->OnMealEnterTrigger, &KitchenHandler::OnCookingMealEnterTrigger);
    follow(_bindings.cookingPlace->OnMealExitTrigger, &KitchenHandler::OnCookingMealExitTrigger);
    follow(_bindings.cookingPlace->OnMealPlaced, &KitchenHandler::OnCookingMealPlaced);
    follow(_bindings.cookingPlace->OnMealExtracted, &KitchenHandler::OnCookingMealExtracted);
    follow(_bindings.packingPlace->OnMealEnterTrigger, &KitchenHandler::OnPackagingMealEnterTrigger);
    follow(_bindings.packingPlace->OnMealPlaced, &KitchenHandler::OnPackagingMealPlaced);
    follow(_bindings.deliveryPlace->OnPackageEnterTrigger, &KitchenHandler::OnDeliveryPackageEnterTrigger);
    follow(_bindings.deliveryPlace->OnPackagePlaced, &KitchenHandler::OnDeliveryPackagePlaced);
    follow(_bindings.room->OnPlayerEnterTrigger, &KitchenHandler::OnRoomPlayerEnterTrigger);
    follow(_bindings.room->OnPlayerExitTrigger, &KitchenHandler::OnRoomPlayerExitTrigger);

    // From here on the events come from the state, not from the scene. They start and end stages
    // and workers, while the ones above report what the player did.
    follow(_state.OnEnterStateEvent, &KitchenHandler::OnEnterKitchen);
    follow(_state.OnExitStateEvent, &KitchenHandler::OnExitKitchen);
    _listeners.Add(_state.OnEnterWaitingEvent.Subscribe([this] { _waitingWorker.Start(); }));
    _listeners.Add(_state.OnExitWaitingEvent.Subscribe([this] { _waitingWorker.Stop(); }));
    follow(_state.OnEnterOrderEvent, &KitchenHandler::OnEnterKitchenOrder);
    follow(_state.OnCancelOrderEvent, &KitchenHandler::OnFinishKitchenOrder);
    follow(_state.OnCompleteOrderEvent, &KitchenHandler::OnFinishKitchenOrder);
    follow(_state.OnEnterConstructionEvent, &KitchenHandler::OnEnterMealConstruction);
    follow(_state.OnExitConstructionEvent, &KitchenHandler::OnExitMealConstruction);
    follow(_state.OnEnterCookingEvent, &KitchenHandler::OnEnterMealCooking);
    follow(_state.OnExitCookingEvent, &KitchenHandler::OnExitMealCooking);
    follow(_state.OnEnterPackingEvent, &KitchenHandler::OnEnterMealPackaging);
    follow(_state.OnExitPackingEvent, &KitchenHandler::OnExitMealPackaging);
    follow(_state.OnEnterDeliveryEvent, &KitchenHandler::OnEnterPackageDelivery);
    follow(_state.OnExitDeliveryEvent, &KitchenHandler::OnExitPackageDelivery);
    _listeners.Add(_state.OnLeaveRoomEvent.Subscribe([this] { _leaveWorker.Start(); }));
    _listeners.Add(_state.OnEnterRoomEvent.Subscribe([this] { _leaveWorker.Stop(); }));

    _bindings.entryInteraction->AddListeners(_game);
    _targetHandler.AddListeners();
    _units.AddListeners();
}

void KitchenHandler::RemoveListeners()
{
    // Ends the handler's own subscriptions; the entry, the targets and the units hold theirs
    // themselves and are told separately.
    _listeners.Clear();
    if (_bindings.entryInteraction)
        _bindings.entryInteraction->RemoveListeners();
    _targetHandler.RemoveListeners();
    _units.RemoveListeners();
}

void KitchenHandler::OnEnterKitchen()
{
    // Counts per job, so that the first order of the next job can again come without a delay.
    _isFirstOrderCreated = false;
    _bindings.room->StartStage();
}

void KitchenHandler::OnExitKitchen()
{
    _bindings.room->FinishStage();
    // The player can quit at any stage, so every worker is stopped, whichever was running, and the
    // spawned units are given back.
    _waitingWorker.Stop();
    _orderWorker.Stop();
    _cookingWorker.Stop();
    _leaveWorker.Stop();
    _units.ReleaseAllGroups();
}

// ---- Orders

Routine KitchenHandler::WorkWaiting()
{
    // While the rewards screen is open this run ends without an order.
    if (_services.miniGameHandler.IsRewardsScreenOpened())
        co_return;
    // Only the first order of a job can skip the delay, and only if the level's configuration has
    // autoOrder. Later orders wait for a random time from the settings.
    if (_isFirstOrderCreated || !MasteringHandler::GetConfig(LevelType::Kitchen)->autoOrder)
        co_await Seconds(_settings.orderWaitingDelay.Random(_services.host.game().random()));
    _game.KitchenEnterOrder(CreateOrder());
}

KitchenOrderPtr KitchenHandler::CreateOrder()
{
    Random& random = _services.host.game().random();
    const KitchenOrderDifficulty& difficulty = *Selecting::SelectOneByWeights(random, _settings.orderDifficulties);
    const KitchenOrderRecipe& recipe = difficulty.GetRecipe(random);
    const float secondsPerIngredient = _settings.secondsPerIngredient.Random(random);
    const float secondsPerStage = _settings.secondsPerStage.Random(random);
    const float pace = difficulty.timeMultiplier.Random(random);
    const float ease = _services.adaptiveDifficulty.GetOrderTimeMultiplier(AchievementCounterType::MissionKitchen);
    const float level = _services.masteringHandler.GetLevel(LevelType::Kitchen).Multiplier;

    // Set as soon as an order is made, so the next run of WorkWaiting takes the delay.
    _isFirstOrderCreated = true;
    auto order =
        std::make_shared<KitchenOrder>("kitchen_order", OrderRules::RoundDown(double(level) * recipe.GetPrice(random)));
    // The order keeps the addresses of the recipe and the difficulty, not copies, so both must
    // outlive it.
    order->Recipe = &recipe;
    order->Difficulty = &difficulty;
    order->Gold = _settings.orderGoldReward;
    // Ingredients and stages each add their share, and the sum is then scaled. With 5 ingredients
    // at 4 s and 4 stages at 10 s it is 20 + 40 = 60 s; a pace of 0.9 and an ease of 1.1 make it
    // 59.4 s.
    order->Time =
        (secondsPerIngredient * float(recipe.ingredients.size()) + secondsPerStage * float(_settings.stagesCount)) *
        pace * ease;
    return order;
}

void KitchenHandler::OnEnterKitchenOrder(const KitchenOrderPtr& order)
{
    // The monitor reads the recipe through its order, so it needs the new one before any question
    // about ingredients or baking.
    _monitor.StartNewOrder(order);
    _orderWorker.Start();
}

void KitchenHandler::WorkOrder()
{
    // An order of 60 s that began at 100 has 30 s left at 130. The value is passed on unclamped
    // and falls below zero once the time is over.
    _game.KitchenUpdateRemainingTime(_state.order()->Time - (now() - _state.orderStartTime()));
}

// Serves both a cancelled and a completed order: the countdown ends and the units of the order are
// given back.
void KitchenHandler::OnFinishKitchenOrder(const KitchenOrderPtr&)
{
    _orderWorker.Stop();
    _units.ReleaseAllGroups();
}

// Time decides whether there is a bonus at all, and baking then scales it: a tier of 1.5 with a
// cooking multiplier of 0.8 gives 1.2. Without a tier even a perfect pizza earns none.
std::optional<OrderBonus> KitchenHandler::CreateBonus()
{
    const OrderBonus* const tier =
        OrderRules::FindBonus(_settings.orderBonuses, _state.remainingTime(), _state.order()->Time);
    if (!tier)
        return std::nullopt;
    // A copy, because the tier belongs to the settings and must keep its multiplier for later
    // orders.
    OrderBonus bonus = *tier;
    bonus.multiplier *= _monitor.GetCookingBonusMultiplier();
    return bonus;
}

// ---- Table

void KitchenHandler::OnEnterMealConstruction()
{
    // The stage is started before the first icon is set, since StartStage resets the icon
    // animation that ChangeIcon then runs.
    _units.SpawnIngredients();
    _bindings.constructionPlace->StartStage(_units.SpawnMeal());
    UpdateConstructionIngredient();
}

void KitchenHandler::UpdateConstructionIngredient()
{
    const KitchenIngredientData& next =
        *_state.order()->Recipe->ingredients[std::size_t(_monitor.GetCurrentIngredient())];
    _units.MakeActive(next);
    _bindings.constructionPlace->ChangeIcon(next.icon);
}

void KitchenHandler::OnConstructionIngredientDetected(KitchenIngredientView& ingredient)
{
    // A wrong ingredient, or one already used, stays in the player's hands.
    if (!_monitor.IsValidIngredient(ingredient) || _units.IsUsedIngredient(ingredient))
        return;
    // Counted before it arrives, so that another ingredient entering during the animation is
    // checked against the place after it.
    _monitor.StartPlacing();
    // The player lets go before the place begins to animate the ingredient.
    _units.TryUnGrab(ingredient.object());
    KitchenConstructionPlace& table = *_bindings.constructionPlace;
    table.Place(ingredient, _units.SpawnExtras(*table.GetMeal(), ingredient));
}

void KitchenHandler::OnConstructionIngredientPlaced(KitchenIngredientView& ingredient)
{
    _units.UseIngredient(ingredient);
    // Reports the ingredient just placed, so it must come before SetNextIngredient moves the index
    // on.
    _game.KitchenCompleteConstructionIngredient(_monitor.GetCurrentIngredient());
    _monitor.SetNextIngredient();
    // Asked of the monitor and not of GetCurrentIngredient, which stays at the last ingredient
    // when the recipe is finished.
    if (_monitor.IsConstructionComplete())
        _game.KitchenCooking();
    else
        UpdateConstructionIngredient();
}

// ---- Oven

void KitchenHandler::OnCookingMealEnterTrigger(KitchenMealView& meal)
{
    _units.TryUnGrab(meal.object());
    _bindings.cookingPlace->Place(meal);
}

void KitchenHandler::OnCookingMealPlaced(KitchenMealView&)
{
    // Baking time starts only now, when the pizza has reached its spot, so the way into the oven
    // does not count.
    _monitor.CookingStart();
    _cookingWorker.Start();
}

void KitchenHandler::OnCookingMealExtracted(KitchenMealView&)
{
    // The stay has to be added up before the check below, which leaves out a stay that still
    // lasts. A pizza that is not ready can go back in, and its earlier time is kept.
    _monitor.CookingStop();
    _cookingWorker.Stop();
    if (_monitor.IsCookingComplete())
        _game.KitchenPacking();
}

void KitchenHandler::OnExitMealCooking()
{
    // The stage can end with the pizza still in the oven, in which case no extraction has stopped
    // the worker.
    _cookingWorker.Stop();
    _bindings.cookingPlace->FinishStage();
}

// ---- Box

void KitchenHandler::OnPackagingMealEnterTrigger(KitchenMealView& meal)
{
    // Checked before a box is spawned for the pizza.
    if (_units.IsUsedMeal(meal))
        return;
    _units.TryUnGrab(meal.object());
    _bindings.packingPlace->Place(meal, _units.SpawnPackage());
}

void KitchenHandler::OnPackagingMealPlaced(KitchenMealView& meal)
{
    _units.UseMeal(meal);
    _game.KitchenDelivery();
}

void KitchenHandler::OnDeliveryPackageEnterTrigger(KitchenPackageView& package)
{
    if (_units.IsUsedPackage(package))
        return;
    _units.TryUnGrab(package.object());
    _bindings.deliveryPlace->Place(package);
}

void KitchenHandler::OnDeliveryPackagePlaced(KitchenPackageView& package)
{
    // The bonus is worked out before the order is completed, since it reads the current order and
    // its remaining time.
    _units.UsePackage(package);
    const std::optional<OrderBonus> bonus = CreateBonus();
    // The pointer leads to a local and holds only during this call; null means no bonus.
    _game.KitchenCompleteOrder(bonus ? &*bonus : nullptr);
}

// ---- Who leaves the kitchen

void KitchenHandler::OnRoomPlayerExitTrigger() { _game.KitchenLeaveRoom(); }
// The state's OnEnterRoomEvent stops the countdown that its OnLeaveRoomEvent started.
void KitchenHandler::OnRoomPlayerEnterTrigger() { _game.KitchenEnterRoom(); }

void KitchenHandler::WorkLeave()
{
    // With a leave time of 10 s, a player who left at 100 has 6 s left at 104, and the share sent
    // on is 0.4. It runs from 0 to 1, not to 100.
    const float left = _settings.leaveTime - (now() - _state.leaveStartTime());
    _game.KitchenUpdateLeavePercent(1 - Clamp01(left / _settings.leaveTime));
    // Comes after the update, so the full share is sent before the job quits.
    if (left <= 0)
        _game.KitchenQuit();
}

} // namespace game
