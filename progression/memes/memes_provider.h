#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"
#include "flow/event_machine.h"
#include "flow/inventory/items.h"

#include <span>

namespace game
{

/// The photo cards that the player has found in the city.
class MemesProvider
{
public:
    MemesProvider(Storage<MemesData>& storage, EventMachine& eventMachine)
        : _storage(storage), _picked(eventMachine.OnMemeCardPicked.Subscribe([this](const NonConsumableObject* card) {
              _storage.GetData()->AddItem(card->id);
              _storage.Save();
              OnMemeCardPickedEvent.Raise(*card);
          }))
    {
    }
    bool IsCollected(const NonConsumableObject& card) const { return _storage.GetData()->HasItem(card.id); }

    /// They wait in the city again.
    void RemoveCards(std::span<NonConsumableObject* const> cards)
    {
        for (const NonConsumableObject* const card : cards)
        {
            if (!IsCollected(*card))
                continue;
            _storage.GetData()->RemoveItem(card->id);
            OnMemeCardRemovedEvent.Raise(*card);
        }
    }

    /// Cards that still wait in the city: none has been hidden there yet.
    int GetActiveCardsCount() const { return 0; }

    /// He has it now.
    Event<const NonConsumableObject&> OnMemeCardPickedEvent;
    /// A card was taken out of the collection again.
    Event<const NonConsumableObject&> OnMemeCardRemovedEvent;

private:
    Storage<MemesData>& _storage;
    Subscription _picked;
};

} // namespace game
