#pragma once

#include "core/names.h"
#include "platform/base/map.h"
#include "platform/data/reflection.h"

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

/// Amounts by item id.
using InventoryDictionary = Map<int, int>;

struct InventoryData
{
    REFLECTED(InventoryData)
    /// The item held first.
    int defaultItemId = -1;
    InventoryDictionary inventory;

    void SetDefaultItem(int id) { defaultItemId = id; }
    void Clear() { inventory.Clear(); }
    void IncrementAmount(int id, int amount) { inventory[id] += amount; }
};

/// The vehicle stored in each garage, by their ids.
using GarageDictionary = Map<int, int>;

struct GarageData
{
    REFLECTED(GarageData)
    GarageDictionary garage;

    const GarageDictionary& GetGarages() const { return garage; }
    void SetGarageVehicle(int garageId, int vehicleId) { garage[garageId] = vehicleId; }
};

struct CinematicData
{
    REFLECTED(CinematicData)
    bool sawIntro = false;
    /// Of the story as it ends now.
    bool sawOutro = false;

    bool GetSawIntro() const { return sawIntro; }
    void SetSawIntro(bool saw) { sawIntro = saw; }
};

} // namespace game
