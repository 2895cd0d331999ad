#pragma once

#include "core/records.h"
#include "core/storage.h"

#include <string>

namespace game
{

/// An advert that was seen to its end.
struct AdCompleteEvent
{
    std::string Placement;
    /// All adverts of this kind that the player has ever completed, and what they earned in dollars.
    int Count = 0;
    double Revenue = 0;
};

/// A rewarded advert that earned something.
struct AdPaidEvent
{
    std::string Placement;
    /// All that ever did.
    int Count = 0;
};

class AdvertsProvider
{
public:
    explicit AdvertsProvider(Storage<AdvertsStorage>& storage) : _storage(storage) {}

    /// Ask each time.
    std::shared_ptr<AdvertsStorage> GetStorageData() const { return _storage.GetData(); }

    Event<AdCompleteEvent> OnRewardedCompleteEvent;
    Event<AdPaidEvent> OnRewardedPaidEvent;

private:
    Storage<AdvertsStorage>& _storage;
};

} // namespace game
