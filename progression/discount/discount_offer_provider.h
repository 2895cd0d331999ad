#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "progression/discount/discount_offer_data_provider.h"

#include <string>

namespace game
{

struct DiscountOfferScreenData
{
    std::string ScreenId;
    /// Where the screen was opened from.
    std::string PlacementId;
};

/// The discount event. It has no screens yet, so none ever opens.
class DiscountOfferProvider
{
public:
    DiscountOfferProvider(Game& game, const DiscountOfferServiceData& data, Storage<DiscountOfferStorage>& storage,
                          const InventoryMachine& inventoryMachine, SessionTimerProvider& sessionTimerProvider)
        : _dataProvider(game, data, storage, inventoryMachine, sessionTimerProvider)
    {
    }
    /// After each remote configuration.
    void Initialize() { _dataProvider.Initialize(); }

    DiscountOfferDataProvider& GetDataProvider() { return _dataProvider; }

    Event<DiscountOfferScreenData> OnScreenOpenedEvent;
    /// With whether the player closed it, and whether it goes without a sound.
    Event<DiscountOfferScreenData, bool, bool> OnScreenClosedEvent;

private:
    DiscountOfferDataProvider _dataProvider;
};

} // namespace game
