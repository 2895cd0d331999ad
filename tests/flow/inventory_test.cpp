/*
 * Checks how InventoryMachine changes, saves and loads items, and how ItemCollectionEvent reacts
 * to amounts. The fixture fills the settings with items known by number, then subscribes to the
 * slot and show events and writes them into one string. The tests act on the machine or its
 * storage and compare that string, so the order of events counts too.
 */
#include "flow/inventory/inventory_machine.h"
#include "flow/inventory/item_collection_event.h"
#include "flow/records.h"
#include "platform/data/json.h"
#include "platform/game.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

class Inventories : public testing::Test
{
public:
    // The settings are filled before the machine is made from them. The ammunition, the knife and
    // the coat are already listed by then, because member initialisers run before this body.
    Inventories()
    {
        settings.inventory = &inventory;
        settings.moneyItem = &Item(1, true);
        settings.moneyItem->allowEmpty = true;
        settings.goldItem = &Item(2, true);
        settings.noAdsItem = &Item(4, false);
        settings.xpItem = &Item(6, true);
        knife.isFirstPersonItem = true;
        machine = std::make_unique<InventoryMachine>(storage, settings);
        _heard.Add(machine->state().OnCreatedEvent.Subscribe([this](InventorySlotPtr slot) { Write("+", slot); }));
        _heard.Add(machine->state().OnRemovedEvent.Subscribe([this](InventorySlotPtr slot) { Write("-", slot); }));
        _heard.Add(
            inventory.OnShow.Subscribe([this](ItemObject* item) { trace += "show" + std::to_string(item->id) + " "; }));
    }
    ItemObject& Item(int id, bool stackable)
    {
        ItemObject& item = game.assets().Add<ItemObject>("Item" + std::to_string(id));
        item.id = id;
        item.stackable = stackable;
        settings.allItems.push_back(&item);
        return item;
    }
    std::string Taken() { return std::exchange(trace, {}); }

    Game game;
    InventorySettings& settings = game.assets().Add<InventorySettings>("InventorySettings");
    InventoryObject& inventory = game.assets().Add<InventoryObject>("Inventory");
    ItemObject& ammunition = Item(5, true);
    ItemObject& knife = Item(9, false);
    ItemObject& coat = Item(3, true);
    Storage<InventoryData> storage{game, "inventory.storage"};
    std::unique_ptr<InventoryMachine> machine;
    std::string trace;

private:
    void Write(const char* mark, const InventorySlotPtr& slot)
    {
        trace += mark + std::to_string(slot->item().id) + "x" + std::to_string(slot->amount()) + " ";
    }
    // Declared last and so destroyed first: the handlers write to trace, which must outlive them.
    Subscriptions _heard;
};

TEST_F(Inventories, AddSpendAndRent)
{
    // A knife does not stack: 3 become 1, and the second call changes nothing.
    machine->AddItem(knife, 3);
    machine->AddItem(knife, 3);
    EXPECT_EQ(Taken(), "+9x1 ");
    machine->ChangeMoneyAmount(10);
    // Money may be empty and keeps its slot at 0, while gold loses its slot there, hence the -2x0.
    machine->ChangeMoneyAmount(-10);
    EXPECT_TRUE(machine->HasAnyItem(machine->GetMoneyItem()));
    machine->ChangeGoldAmount(5);
    machine->ChangeGoldAmount(-5);
    EXPECT_EQ(Taken(), "+1x10 +2x5 -2x0 ");
    EXPECT_EQ(machine->GetGoldAmount(), 0);

    machine->AddItemTemporary(ammunition, 5);
    // Spending takes from the temporary amount, 5 - 2 = 3. The 1 added next makes the whole slot
    // persistent with 4, told as a new slot and without a removal.
    machine->AddItem(ammunition, -2);
    EXPECT_TRUE(machine->HasTemporaryItem(ammunition));
    machine->AddItem(ammunition, 1);
    EXPECT_TRUE(machine->HasPersistentItem(ammunition));
    EXPECT_EQ(Taken(), "+5x5 +5x4 ");
    machine->AddItemTemporary(*settings.noAdsItem, 1);
    EXPECT_TRUE(settings.HasNoAds());
    machine->RemoveItemTemporary(*settings.noAdsItem);
    EXPECT_FALSE(settings.HasNoAds());
    machine->ChangeMoneyAmount(std::numeric_limits<int>::max());
    // The sum stops at the largest int instead of overflowing.
    machine->ChangeMoneyAmount(5);
    EXPECT_EQ(machine->GetMoneyAmount(), std::numeric_limits<int>::max());
}

TEST_F(Inventories, ComeBackInTheirOrderWithDefaultItems)
{
    settings.defaultItems = {&ammunition, &ammunition, &knife};
    coat.isFirstPersonItem = true;
    // Id 77 belongs to no item and is dropped. The default items add what is lacking: ammunition,
    // listed twice, comes with 2, and the knife is already there.
    storage.GetData()->inventory = {{9, 1}, {3, 4}, {77, 1}};
    storage.Update();
    ASSERT_EQ(inventory.itemsCount(), 3);
    EXPECT_EQ(inventory.GetSlot(0)->item().id, 9);
    EXPECT_EQ(inventory.GetSlot(1)->amount(), 4);
    EXPECT_EQ(inventory.GetSlot(2)->amount(), 2);
    // A load reports no created slots, just one item to show, though the coat is a first person
    // item too.
    EXPECT_EQ(Taken(), "show9 ");
    machine->AddItemTemporary(*settings.goldItem, 3);
    storage.Save();
    EXPECT_EQ(ToJson(*storage.GetData()), R"({"defaultItemId":9,"inventory":{"m_Keys":[9,3,5],"m_Values":[1,4,2]}})");
}

TEST_F(Inventories, TellWhenAnAmountIsReached)
{
    Object& object = game.world().Create("event");
    // Kept inactive until its fields are set, so that it wakes with an inventory and an item.
    object.SetActive(false);
    ItemCollectionEvent& event = object.Add<ItemCollectionEvent>();
    event.inventory = &inventory;
    event.item = &coat;
    event.eventTriggerType = EventTriggerType::Repeat;
    int collected = 0;
    const Subscription heard = event.collected.Subscribe([&] { ++collected; });
    object.SetActive(true);
    machine->AddItem(coat, 2);
    // Saving first puts the 2 coats into the data, so the load brings them back and they can be
    // spent below.
    storage.Save();
    storage.Update();
    EXPECT_EQ(collected, 0) << "clearing before a load takes nothing away";
    machine->AddItem(coat, -2);
    EXPECT_EQ(collected, 2) << "the amount reaches 0, then the slot goes";
}

} // namespace
