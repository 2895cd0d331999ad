/*
 * Keeps the record of found cards, pays for finds, and turns game events and adverts into events
 * for the screens and the hint controller. A find is paid and saved before its events are raised,
 * so listeners meet a state that is already stored. What is missing and whether a hint is on offer
 * are worked out from record and data at each call. Initialize comes first, as it loads the record
 * and stores the services that the rest uses.
 */
#include "progression/memes/memes_provider.h"

#include "core/adverts/adverts_provider.h"
#include "core/saving/save_machine.h"
#include "flow/event_machine.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/base/random.h"
#include "progression/memes/meme_screens.h"
#include "progression/records.h"

#include <algorithm>

namespace game
{

void MemesProvider::Initialize(SaveMachine& saveMachine, AdvertsProvider& advertsProvider, EventMachine& eventMachine,
                               InventoryMachine& inventoryMachine)
{
    _storage.Load();
    _saveMachine = &saveMachine;
    _advertsProvider = &advertsProvider;
    _eventMachine = &eventMachine;
    _inventoryMachine = &inventoryMachine;
}

void MemesProvider::AddListeners()
{
    _listeners.Add(_eventMachine->OnMemeCardPicked, this, &MemesProvider::OnMemeCardPicked);
    _listeners.Add(_eventMachine->OnMemeShowCollection.Subscribe([this] { OnShowCollectionEvent.Raise(); }));
    _listeners.Add(_eventMachine->OnMemeShowCard.Subscribe(
        [this](const NonConsumableObject* card) { OnMemeShowCardEvent.Raise(*card); }));
}

int MemesProvider::CollectedCardsCount() const { return int(_storage.GetData()->list.size()); }

bool MemesProvider::IsCollected(const NonConsumableObject& card) const { return _storage.GetData()->HasItem(card.id); }

bool MemesProvider::IsExcludedFromHinting(const NonConsumableObject& card) const
{
    // Compared by address, so both lists must point to the same assets.
    return std::ranges::find(_data.cardsExcludedFromHinting, &card) != _data.cardsExcludedFromHinting.end();
}

std::vector<NonConsumableObject*> MemesProvider::GetLockedCards() const
{
    std::vector<NonConsumableObject*> locked;
    std::ranges::copy_if(_data.cards, std::back_inserter(locked), [this](const NonConsumableObject* card) {
        return !IsCollected(*card) && !IsExcludedFromHinting(*card);
    });
    return locked;
}

bool MemesProvider::IsHintAvailable() const
{
    // Both are needed: with no card left to hint at, an advert would be watched for nothing.
    return GetActiveCardsCount() > 0 && _advertsProvider->IsRewardedAvailable();
}

std::vector<MemeItemData> MemesProvider::GetMemes() const
{
    std::vector<MemeItemData> memes;
    const auto add = [&memes](NonConsumableObject* card, bool unlocked) {
        // The number is the size before the push plus one, so it starts at 1 and runs on from the
        // found cards to the missing ones.
        memes.push_back({card, unlocked, int(memes.size()) + 1});
    };
    const std::vector<int>& collected = _storage.GetData()->GetItems();
    // Read from the back, as the latest find is last in the record. With cards 1, 2, 3 and a
    // record of 3, 1 the result is 1, 3, 2, numbered 1 to 3.
    for (auto id = collected.rbegin(); id != collected.rend(); ++id)
    {
        // A card may have left the game since it was found.
        const auto card = std::ranges::find(_data.cards, *id, &NonConsumableObject::id);
        if (card != _data.cards.end())
            add(*card, true);
    }
    for (NonConsumableObject* const card : _data.cards)
    {
        if (!IsCollected(*card))
            add(card, false);
    }
    return memes;
}

void MemesProvider::RemoveCards(std::span<NonConsumableObject* const> cards)
{
    // One save serves the whole batch, and none is made if no card in it was collected.
    bool hasRemoved = false;
    for (const NonConsumableObject* const card : cards)
    {
        if (!IsCollected(*card))
            continue;
        _storage.GetData()->RemoveItem(card->id);
        hasRemoved = true;
        OnMemeCardRemovedEvent.Raise(*card);
    }
    if (hasRemoved)
        _storage.Save();
}

// ---- Finding

void MemesProvider::OnMemeCardPicked(NonConsumableObject* card)
{
    // The earning and the find go into the same record, so the one Save below stores both.
    PayEarning(card->id);
    _storage.GetData()->AddItem(card->id);
    _storage.Save();
    // The money lies in another record: both are kept, or the card would count as paid for nothing.
    _saveMachine->SilentSave();
    if (!IsExcludedFromHinting(*card))
    {
        // The list opens first and the card after it. A card excluded from hinting skips both.
        OnShowCollectionSilentEvent.Raise();
        OnMemeShowPickedCardEvent.Raise(*card);
    }
    // Raised for excluded cards as well; the hint controller ends its hint here if it led to this
    // card.
    OnMemeCardPickedEvent.Raise(*card);
}

void MemesProvider::PayEarning(int id)
{
    // Paid ids are asked for apart from collected ones, so a card that RemoveCards took out is not
    // paid again when it is found again.
    if (_storage.GetData()->IsEarned(id))
        return;
    _storage.GetData()->AddEarning(id);
    _inventoryMachine->ChangeMoneyAmount(_data.earnPerMeme);
}

// ---- Adverts

void MemesProvider::RequestLocationHint(const Life& owner, std::function<void()> onSuccess)
{
    // The caller's callback runs first, so the list has begun to leave before the hint is placed.
    _advertsProvider->ShowRewarded(owner, "meme_hint", [this, onSuccess = std::move(onSuccess)] {
        if (onSuccess)
            onSuccess();
        OnLocationHintRewarded();
    });
}

void MemesProvider::OnLocationHintRewarded()
{
    // Asked again after the advert instead of relying on the check for the button, since the
    // collection may have changed; with nothing missing no hint is raised.
    const std::vector<NonConsumableObject*> locked = GetLockedCards();
    if (!locked.empty())
        OnMemeShowHintEvent.Raise(*locked[std::size_t(_game.random().Index(int(locked.size())))]);
}

// The caller hides its screen in onComplete, so the screen stays until the adverts provider calls
// it.
void MemesProvider::ShowMemeCardCloseInterstitial(const Life& owner, std::function<void()> onComplete)
{
    _advertsProvider->ShowInterstitial(owner, "meme_card_close", std::move(onComplete), InterStyle::Gift);
}

void MemesProvider::ShowMemeScreenCloseInterstitial(const Life& owner, std::function<void()> onComplete)
{
    _advertsProvider->ShowInterstitial(owner, "meme_screen_close", std::move(onComplete), InterStyle::Gift);
}

namespace Scriptables
{

REFLECT(MemesData, Asset)
{
    FIELDS(MemesData, hintWorker, cards, cardsExcludedFromHinting, listItem, hintRadius, hintDuration, hintMaxOffset,
           earnPerMeme)
}

} // namespace Scriptables
} // namespace game
