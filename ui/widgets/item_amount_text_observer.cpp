/*
 * Keeps a label in step with the amount of one item. Refresh reads the amount from the inventory,
 * and the item's events bring later changes: loaded amounts show at once, others may be counted up
 * or down. Both ways write through the virtual SetAmountText, so a subclass can change the look
 * alone. With an item set, Init has to come before AddListeners.
 */
#include "ui/widgets/item_amount_text_observer.h"

#include "core/helpers/palette.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/base/text.h"
#include "platform/game.h"

namespace game
{

void ItemAmountTextObserver::Init(InventoryMachine& inventoryMachine)
{
    _inventoryMachine = &inventoryMachine;
    Refresh();
}

void ItemAmountTextObserver::Refresh()
{
    // Enabling may come before Init, so the default amount stands in while the inventory or the
    // item is missing.
    SetForce(_inventoryMachine && _item ? _inventoryMachine->GetItemAmount(*_item) : _defaultAmount);
}

void ItemAmountTextObserver::AddListeners()
{
    // Comes before the inventory is touched, so a label without an item needs no Init.
    if (!_item)
        return;
    InventoryState& state = _inventoryMachine->state();
    _listeners.Add(state.OnLoaded(*_item), this, &ItemAmountTextObserver::OnLoaded);
    _listeners.Add(state.OnCreated(*_item), this, &ItemAmountTextObserver::OnCreated);
    _listeners.Add(state.OnChanged(*_item), this, &ItemAmountTextObserver::OnChanged);
    _listeners.Add(state.OnRemoved(*_item), this, &ItemAmountTextObserver::OnRemoved);
}

void ItemAmountTextObserver::SetForce(int amount)
{
    // A count that is still running would write its next step over the new amount.
    _animation.Stop();
    _amount = amount;
    SetAmountText(amount);
}

void ItemAmountTextObserver::ChangeTo(int amount)
{
    if (!_animated || !object().active())
        return SetForce(amount);
    // The start is the goal of the last change, not the number on the label. If a count from 10 to
    // 20 is cut off at 15 by a change to 30, the new one begins at 20.
    const int from = std::exchange(_amount, amount);
    _animation.Stop();
    // Unscaled, so the count keeps its pace when game time is slowed.
    _animation = game().tweens().Value(from, amount,
                                       {.duration = _duration, .ease = Ease::Linear, .unscaled = true, .owner = life()},
                                       [this](int step) { SetAmountText(step); });
}

void ItemAmountTextObserver::SetAmountText(int amount) { _label->SetText(Format(_format, amount)); }

void ResourceAmountTextObserver::SetAmountText(int amount)
{
    // Writes the bare number, so the format field has no effect in this class. Zero takes the
    // positive colour.
    _label->SetText(std::to_string(amount));
    _label->SetColor(amount < 0 ? Palette::ResourceNegativeColor : Palette::ResourcePositiveColor);
}

REFLECT(ItemAmountTextObserver, Component)
{
    type.Field("defaultAmount", &ItemAmountTextObserver::_defaultAmount);
    type.Field("item", &ItemAmountTextObserver::_item).Optional();
    type.Field("format", &ItemAmountTextObserver::_format);
    type.Field("label", &ItemAmountTextObserver::_label);
    type.Field("animated", &ItemAmountTextObserver::_animated);
    type.Field("duration", &ItemAmountTextObserver::_duration);
}

REFLECT(ResourceAmountTextObserver, ItemAmountTextObserver) {}

} // namespace game
