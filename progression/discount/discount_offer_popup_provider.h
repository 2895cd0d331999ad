#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <string>

namespace game
{

class DiscountOfferProvider;
class UniteShopProvider;
struct DiscountOfferScreenData;

/// Decides when the screens of the discount event open by themselves: each once a run, the presents after the sale.
class DiscountOfferPopupProvider
{
public:
    static constexpr const char* GiftAutoShowPlacement = "gift_autoshow";
    static constexpr const char* MenuAutoShowPlacement = "menu_autoshow";
    static constexpr const char* AttractorPlacement = "attractor";

    DiscountOfferPopupProvider(UniteShopProvider& shopProvider, DiscountOfferProvider& offerProvider)
        : _shopProvider(shopProvider), _offerProvider(offerProvider)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    void PopupMainOffer(const std::string& placement);
    void PopupPurchaseOffer(const std::string& placement);

private:
    void OnContinue(const DiscountOfferScreenData& data);

    UniteShopProvider& _shopProvider;
    DiscountOfferProvider& _offerProvider;
    /// Of this run's main offer.
    std::string _placement;
    bool _mainOfferPresented = false;
    bool _purchaseOfferPresented = false;
    bool _shopPresented = false;
    Subscriptions _listeners;
};

} // namespace game
