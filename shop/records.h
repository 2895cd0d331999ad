/*
 * Describes the shop's saved state as plain records: skins owned, offers seen, play time triggers,
 * unlock counts and free rent tries. Since reflection saves fields under their own names, renaming
 * one cuts it off from text saved earlier. Nothing here writes to storage, so whoever changes a
 * record has to save it.
 */
#pragma once

#include "core/names.h"
#include "platform/base/map.h"
#include "platform/data/reflection.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

/// Saved records: field names are the names in the saved text; operations change the record in memory only.

namespace game
{

struct ShowcaseRotationItem
{
    REFLECTED(ShowcaseRotationItem)
};
using ShowcasesRotationsDictionary = Map<std::string, ShowcaseRotationItem>;

struct OfferRotationData
{
    REFLECTED(OfferRotationData)
    ShowcasesRotationsDictionary showcases;
};

struct SkinStorage
{
    REFLECTED(SkinStorage)
    /// Unlocked elements, each once.
    std::vector<std::string> skins;

    const std::vector<std::string>& GetSkins() const { return skins; }
    bool HasSkin(const std::string& id) const { return std::ranges::find(skins, id) != skins.end(); }
    void AddSkin(const std::string& id);
    // Does nothing when the id is not there.
    void RemoveSkin(const std::string& id) { std::erase(skins, id); }
};

struct OfferPersistentItem
{
    REFLECTED(OfferPersistentItem)
    int impressions = 0;
    /// Of the last impression, unix seconds.
    std::int64_t timestamp = 0;
};
using OfferImpressionDictionary = Map<std::string, OfferPersistentItem>;

struct PlayTimeTriggerData
{
    REFLECTED(PlayTimeTriggerData)
    int index = 0;
    std::int64_t timestamp = 0;
};

struct OfferImpressionStorage
{
    REFLECTED(OfferImpressionStorage)
    /// By product name.
    OfferImpressionDictionary data;
    PlayTimeTriggerData playTimeData;

    void Impression(const std::string& product, std::int64_t timestamp);
    // Gives a reference into the map, so what the caller changes is changed in the record.
    OfferPersistentItem& GetImpressionsData(const std::string& product) { return data[product]; }
    const PlayTimeTriggerData& GetPlayTimeData() const { return playTimeData; }
    void SetPlayTimeData(int index, std::int64_t timestamp) { playTimeData = {index, timestamp}; }
};

/// By product id.
using UnlockCountersDictionary = Map<int, int>;

struct UnlockCountersStorage
{
    REFLECTED(UnlockCountersStorage)
    UnlockCountersDictionary counters;

    // Returns the count after the step: 4 becomes 5, and 5 comes back.
    int Increment(int id) { return ++counters[id]; }
    // The id keeps its entry, with a count of zero.
    void Clear(int id) { counters[id] = 0; }
    int GetCount(int id) const { return counters.Get(id); }
};

struct RentStorage
{
    // Tries already used, not tries left: RentProvider raises them and compares them with the
    // limits from the configuration.
    REFLECTED(RentStorage)
    int vehiclesPremiumTries = 0;
    int weaponsPremiumTries = 0;
};

} // namespace game
