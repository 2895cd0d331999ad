#pragma once

#include "progression/memes/memes_data.h"

#include <functional>
#include <span>

namespace game
{

class AdvertsProvider;
class EventMachine;
class InventoryMachine;
struct MemesData;
class SaveMachine;
template <class T>
class Storage;

/// A card as the collection shows it.
struct MemeItemData
{
    NonConsumableObject* Item = nullptr;
    bool Unlocked = false;
    /// From 1 on.
    int Order = 0;
};

/// The photo cards that the player has found in the city.
class MemesProvider
{
public:
    MemesProvider(Game& game, Storage<MemesData>& storage, const Scriptables::MemesData& data)
        : _game(game), _storage(storage), _data(data)
    {
    }
    /// Nobody else loads its record.
    void Initialize(SaveMachine& saveMachine, AdvertsProvider& advertsProvider, EventMachine& eventMachine,
                    InventoryMachine& inventoryMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    const Scriptables::MemesData& GetData() const { return _data; }
    int TotalCardsCount() const { return int(_data.cards.size()); }
    int CollectedCardsCount() const;
    bool IsCollected(const NonConsumableObject& card) const;
    bool IsExcludedFromHinting(const NonConsumableObject& card) const;
    /// Those that a hint may lead to.
    std::vector<NonConsumableObject*> GetLockedCards() const;
    int GetActiveCardsCount() const { return int(GetLockedCards().size()); }
    bool IsHintAvailable() const;
    /// The latest find first, what is not found yet last.
    std::vector<MemeItemData> GetMemes() const;

    /// They lie in the city again.
    void RemoveCards(std::span<NonConsumableObject* const> cards);
    /// Leads to one of the missing cards, for an advert.
    void RequestLocationHint(const Life& owner, std::function<void()> onSuccess);
    void ShowMemeCardCloseInterstitial(const Life& owner, std::function<void()> onComplete);
    void ShowMemeScreenCloseInterstitial(const Life& owner, std::function<void()> onComplete);

    /// He has it now, and it is saved.
    Event<const NonConsumableObject&> OnMemeCardPickedEvent;
    /// A card was taken out of the collection again.
    Event<const NonConsumableObject&> OnMemeCardRemovedEvent;
    /// A find, and one that he looks at again.
    Event<const NonConsumableObject&> OnMemeShowPickedCardEvent;
    Event<const NonConsumableObject&> OnMemeShowCardEvent;
    Event<const NonConsumableObject&> OnMemeShowHintEvent;
    Event<> OnShowCollectionEvent;
    /// Behind a card that is shown.
    Event<> OnShowCollectionSilentEvent;

private:
    void OnMemeCardPicked(NonConsumableObject* card);
    void PayEarning(int id);
    void OnLocationHintRewarded();

    Game& _game;
    Storage<MemesData>& _storage;
    const Scriptables::MemesData& _data;
    SaveMachine* _saveMachine = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
    EventMachine* _eventMachine = nullptr;
    InventoryMachine* _inventoryMachine = nullptr;
    Subscriptions _listeners;
};

} // namespace game
