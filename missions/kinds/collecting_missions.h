#pragma once

#include "flow/inventory/inventory_object.h"
#include "missions/chain/mission_run.h"

namespace game
{

ENUMERATION(InventoryComparisonType, Any, All)

/// On the map until the player has the item that lies there.
struct MapMarkerItemObject
{
    REFLECTED(MapMarkerItemObject)
    WorldId* marker = nullptr;
    ItemObject* item = nullptr;
};

class MissionInventoryData : public AbstractMission
{
    REFLECTED(MissionInventoryData)
public:
    std::vector<ItemObject*> items;
    std::vector<MapMarkerItemObject> markersMapping;
    InventoryComparisonType comparisonType = InventoryComparisonType::Any;
    /// Taken away at the start too, so that the player has to find them.
    bool removeItemsOnFail = false;
};

class MissionMemeCardData : public AbstractMission
{
    REFLECTED(MissionMemeCardData)
public:
    std::vector<NonConsumableObject*> cards;
    /// Where each of them is looked for.
    std::vector<MapMarkerItemObject> markersMapping;
    /// As of items.
    bool removeCardsOnFail = false;
};

} // namespace game

namespace game::Missions
{

/// Own one of some items, or all of them; what is only lent does not count.
class MissionInventory : public AbstractMission<MissionInventoryData>
{
public:
    using AbstractMission::AbstractMission;
    Phrase GetTitle() const override;
    void ResetMissionState() override;

private:
    void StartMission() override;
    void OnSlot(const InventorySlot& slot);
    void CheckInventory();

    int _collectedCount = 0;
};

/// Find photo cards.
class MissionMemeCard : public AbstractMission<MissionMemeCardData>
{
public:
    using AbstractMission::AbstractMission;
    Phrase GetTitle() const override { return GetCountedTitle(_collectedCount, int(Data.cards.size())); }
    void ResetMissionState() override;

private:
    void StartMission() override;
    void CheckCards();

    int _collectedCount = 0;
};

} // namespace game::Missions
