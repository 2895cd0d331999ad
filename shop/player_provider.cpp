/*
 * Keeps the player's counts of kills and stunts and the outfit he wears, in step with the unlocked
 * clothes and the inventory items behind them. These live in three storages, and putting on a new
 * piece can change all of them. Counting saves at once, while the clothes methods leave the
 * writing to a later Save. Initialize writes what it adds or repairs.
 */
#include "shop/player_provider.h"

#include "flow/inventory/inventory_machine.h"
#include "shop/products/inventory_mapper_provider.h"
#include "shop/skins/skin_provider.h"

#include <algorithm>

namespace game
{

// ---- Start and end of a run

void PlayerProvider::Initialize()
{
    // Only missing defaults are added, so a returning player also gets those he lacks, and the
    // storage is written only if something changed.
    bool unlocks = false;
    for (const ISkinData* const element : _skinProvider.GetDefaultUnlockedSkins().GetAll())
    {
        if (_skinProvider.IsUnlocked(element->ID()))
            continue;
        _skinProvider.AddSkin(element->ID());
        unlocks = true;
    }
    if (unlocks)
        _skinStorage.Save();
    if (GetSkin().empty())
    {
        for (const ISkinData* const element : _skinProvider.GetDefaultSelectedSkins().GetAll())
            AddSkinItem(element->ID());
        // The city begins by loading what is saved.
        Save();
    }
    // Saves from when trousers left a suit in the list hold pieces that hide each other.
    std::vector<std::string> skin = GetSkin();
    // Puts the worn pieces on again one by one, so that PutOn settles which go together. The loop
    // runs over a copy, which stays as it is while the new list changes.
    for (const std::string& id : GetSkin())
        skin = _skinProvider.PutOn(std::move(skin), id);
    if (skin != GetSkin())
    {
        SetSkin(std::move(skin));
        _playerStorage.Save();
    }
    bool items = false;
    // Covers all unlocked clothes, not just the worn ones. Those that no inventory item stands for
    // are passed over.
    for (const std::string& id : _skinProvider.GetSkins())
    {
        SkinObject* const item = GetItem(id);
        if (!item || _inventoryMachine.HasAnyItem(*item))
            continue;
        _inventoryMachine.AddItem(*item, 1);
        items = true;
    }
    if (items)
        _inventoryStorage.Save();
}

void PlayerProvider::Save()
{
    _skinStorage.Save();
    _inventoryStorage.Save();
    _playerStorage.Save();
}

// ---- Counts

void PlayerProvider::AddKills(int count)
{
    Count(count, _killsSessionCount, &PlayerData::killsCount, &PlayerData::killsSessionRecord, OnKillsCountChangedEvent,
          OnKillsSessionRecordChangedEvent);
}

void PlayerProvider::AddStunts(int count)
{
    Count(count, _stuntsSessionCount, &PlayerData::stuntsCount, &PlayerData::stuntsSessionRecord,
          OnStuntsCountChangedEvent, OnStuntsSessionRecordChangedEvent);
}

void PlayerProvider::Count(int count, int& sessionCount, int PlayerData::* total, int PlayerData::* record,
                           CounterEvent& onTotal, CounterEvent& onRecord)
{
    ++sessionCount;
    const std::shared_ptr<PlayerData> data = _playerStorage.GetData();
    const int previousTotal = (*data).*total;
    const int previousRecord = (*data).*record;
    const int currentTotal = (*data).*total += count;
    const int currentRecord = (*data).*record = std::max(previousRecord, sessionCount);
    // Saved before the events, so listeners find the new numbers in place. A total of 40 with a
    // count of 3 gives them {40, 43}; a record that is only equalled raises nothing.
    _playerStorage.Save();
    onTotal.Raise({previousTotal, currentTotal});
    if (currentRecord > previousRecord)
        onRecord.Raise({previousRecord, currentRecord});
}

// ---- Clothes

bool PlayerProvider::IsEquipped(const std::string& id) const
{
    const std::vector<std::string> skin = GetSkin();
    return std::ranges::find(skin, id) != skin.end();
}

SkinObject* PlayerProvider::GetItem(const std::string& id) const
{
    const ISkinData* const element = _skinProvider.GetSkinsProvider().GetOne(id);
    return element ? _mapperProvider.GetSkinObjectBySkinContent(element->Data()) : nullptr;
}

void PlayerProvider::UnlockSkinItem(const std::string& id)
{
    // An unknown id would be dropped from every outfit.
    if (!_skinProvider.IsValid(id))
        return;
    // An element that no item stands for is still unlocked below.
    if (SkinObject* const item = GetItem(id); item && !_inventoryMachine.HasPersistentItem(*item))
        _inventoryMachine.AddItem(*item, 1);
    _skinProvider.AddSkin(id);
}

void PlayerProvider::AddSkinItem(const std::string& id)
{
    // UnlockSkinItem returns silently for an unknown id, so it is asked here too, before the
    // outfit changes and the event goes out.
    if (!_skinProvider.IsValid(id))
        return;
    UnlockSkinItem(id);
    SetSkin(_skinProvider.PutOn(GetSkin(), id));
    OnSkinUpdatedEvent.Raise();
}

void PlayerProvider::SyncToConfiguration(SkinConfiguration& configuration) const
{
    _skinProvider.Dress(configuration, GetSkin());
}

void PlayerProvider::SyncFromConfiguration(const SkinConfiguration& configuration)
{
    // Replaces the whole outfit instead of adding to it, and unlocks nothing.
    SetSkin(_skinProvider.FilterSkin(_skinProvider.SerializeConfiguration(configuration)));
    OnSkinUpdatedEvent.Raise();
}

} // namespace game
