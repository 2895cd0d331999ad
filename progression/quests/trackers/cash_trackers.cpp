/*
 * Counts money earned or spent. For earnings, Track picks one source by the rule and subscribes to
 * that alone, and the amounts pass through Earn on their way to Increment. Spending is read from
 * the changes of the money in the inventory.
 */
#include "progression/quests/trackers/cash_trackers.h"

#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "flow/paycheck_handler.h"
#include "progression/quests/quest_context.h"
#include "vehicles/stunts/player_vehicle_stunts_observer.h"

namespace game
{

void QuestCashTracker::Track()
{
    const ItemObject& money = context().inventoryMachine.GetMoneyItem();
    if (rule().onStunt)
    {
        _listeners.Add(context().playerVehicleStuntsObserver.OnCompleteEvent.Subscribe(
            [this](const StuntData& stunt) { Earn(context().paycheckHandler.GetStuntPayment(stunt)); }));
    }
    else if (rule().onDrop)
    {
        _listeners.Add(
            context().eventMachine.OnItemPicked.Subscribe([this, &money](const ItemObject* item, int amount) {
                // The event tells of other items too; the money is known by its address.
                if (item == &money)
                    Earn(amount);
            }));
    }
    else if (rule().HasMiniGameCondition())
    {
        // An order with a price of 100 and a bonus of 20 adds 120; orders of other jobs add
        // nothing.
        _listeners.Add(context().eventMachine.OnOrderComplete.Subscribe([this](const OrderCompleteData& order) {
            if (order.MiniGameType == rule().miniGame)
                Earn(order.Price + order.Bonus);
        }));
    }
    else
    {
        InventoryState& inventory = context().inventoryMachine.state();
        _listeners.Add(
            inventory.OnChanged(money).Subscribe([this](const InventorySlotPtr&, int delta) { Earn(delta); }));
        // The first money of a new player.
        _listeners.Add(
            inventory.OnCreated(money).Subscribe([this](const InventorySlotPtr& slot) { Earn(slot->amount()); }));
    }
}

void QuestCashTracker::Earn(int amount)
{
    // Changes in the inventory carry a sign. Dropping the negative ones keeps spending from
    // counting against what was earned.
    if (amount > 0)
        Increment(amount);
}

void QuestCashTracker::Guide()
{
    // Money that is picked up or comes from anywhere has no place to lead to, which agrees with
    // HasTarget.
    if (rule().HasMiniGameCondition())
        GuideToJob(rule().miniGame);
    else if (rule().onStunt)
        GuideToVehicle();
}

void QuestSpendCashTracker::Track()
{
    const ItemObject& money = context().inventoryMachine.GetMoneyItem();
    _listeners.Add(
        context().inventoryMachine.state().OnChanged(money).Subscribe([this](const InventorySlotPtr&, int delta) {
            // A delta of -50 counts as 50, and money that comes in takes nothing back.
            if (delta < 0)
                Increment(-delta);
        }));
}

REFLECT(QuestCashRule, BaseQuestRule) { FIELDS(QuestCashRule, miniGame, onStunt, onDrop) }
REFLECT(QuestSpendCashRule, BaseQuestRule) {}

} // namespace game
