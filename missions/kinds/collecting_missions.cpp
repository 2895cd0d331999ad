/*
 * Runs the missions in which the player has to own items or find photo cards. Both kinds first
 * take back what they ask for, if their data says so, then listen for changes, report their start
 * and check once for what the player already has. Each change leads to a fresh count from the
 * inventory or the card provider, so nothing is added up that could drift.
 */
#include "missions/kinds/collecting_missions.h"

#include "progression/memes/memes_provider.h"

#include <algorithm>

namespace game
{

REFLECT_FIELDS(MapMarkerItemObject, marker, item)

REFLECT(MissionInventoryData, AbstractMission)
{
    FIELDS(MissionInventoryData, items, markersMapping, comparisonType, removeItemsOnFail)
}

REFLECT(MissionMemeCardData, AbstractMission) { FIELDS(MissionMemeCardData, cards, markersMapping, removeCardsOnFail) }

} // namespace game

namespace game::Missions
{

// ---- Items

Phrase MissionInventory::GetTitle() const
{
    // With Any a single item is enough, so there is no count to show.
    return Data.comparisonType == InventoryComparisonType::All
               ? GetCountedTitle(_collectedCount, int(Data.items.size()))
               : MissionRun::GetTitle();
}

void MissionInventory::StartMission()
{
    // Before listening, so that taking the items away is not heard as a change.
    ResetMissionState();
    InventoryObject& inventory = context().inventory;
    const auto onSlot = [this](const InventorySlotPtr& slot, auto...) { OnSlot(*slot); };
    listeners().Add(inventory.OnCreated.Subscribe(onSlot));
    listeners().Add(inventory.OnRemoved.Subscribe(onSlot));
    listeners().Add(inventory.OnChanged.Subscribe(onSlot));
    OnStartedEvent.Raise();
    // After the start has been told, because the player may hold the items already and the mission
    // may then complete at once.
    CheckInventory();
}

void MissionInventory::OnSlot(const InventorySlot& slot)
{
    // A temporary slot holds something lent, which neither hides a marker nor counts.
    if (slot.IsTemporary())
        return;
    for (const MapMarkerItemObject& mapped : Data.markersMapping)
    {
        if (mapped.item == &slot.item())
            HideMapMarker(*mapped.marker);
    }
    CheckInventory();
}

void MissionInventory::CheckInventory()
{
    const int held = int(std::ranges::count_if(
        Data.items, [this](const ItemObject* item) { return context().inventory.HasPersistentItem(*item); }));
    if (Data.comparisonType == InventoryComparisonType::Any)
    {
        if (held > 0)
            CompleteMission();
        return;
    }
    // Stores the new count and stops if it equals the old one, so changes to other items stay
    // silent. With three items, going from 1 to 2 reports a stage and the title shows 2 of 3; the
    // third also completes the mission.
    if (std::exchange(_collectedCount, held) == held)
        return;
    if (Data.items.size() > 1)
        OnUpdatedEvent.Raise("check_inventory");
    if (held == int(Data.items.size()))
        CompleteMission();
}

void MissionInventory::ResetMissionState()
{
    if (!Data.removeItemsOnFail)
        return;
    for (const ItemObject* const item : Data.items)
        context().inventory.RemoveAnyItem(*item);
}

// ---- Cards

void MissionMemeCard::StartMission()
{
    ResetMissionState();
    listeners().Add(context().memesProvider.OnMemeCardPickedEvent.Subscribe([this](const auto&) { CheckCards(); }));
    OnStartedEvent.Raise();
    CheckCards();
}

void MissionMemeCard::CheckCards()
{
    const int collected = int(std::ranges::count_if(
        Data.cards, [this](const NonConsumableObject* card) { return context().memesProvider.IsCollected(*card); }));
    // Markers below are looked at only when the count has changed.
    if (std::exchange(_collectedCount, collected) == collected)
        return;
    for (const NonConsumableObject* const card : Data.cards)
    {
        const auto place = std::ranges::find(Data.markersMapping, card, &MapMarkerItemObject::item);
        // A card may have no marker of its own.
        if (place != Data.markersMapping.end() && context().memesProvider.IsCollected(*card))
            HideMapMarker(*place->marker);
    }
    if (Data.cards.size() > 1)
        OnUpdatedEvent.Raise("check_card");
    if (collected == int(Data.cards.size()))
        CompleteMission();
}

void MissionMemeCard::ResetMissionState()
{
    if (Data.removeCardsOnFail)
        context().memesProvider.RemoveCards(Data.cards);
}

} // namespace game::Missions
