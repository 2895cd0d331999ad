#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/life.h"

#include <string>

namespace game
{

class DiscountOfferProvider;
class PlayerAttention;
class UniteShopProvider;
struct DiscountOfferScreenData;

/// Opens the screens of the discount event by themselves: each once a run, the presents some time after the sale.
class DiscountOfferPopupProvider
{
public:
    static constexpr const char* GiftAutoShowPlacement = "gift_autoshow";
    static constexpr const char* MenuAutoShowPlacement = "menu_autoshow";
    static constexpr const char* AttractorPlacement = "attractor";

    DiscountOfferPopupProvider(UniteShopProvider& shopProvider, DiscountOfferProvider& offerProvider,
                               PlayerAttention& playerAttention)
        : _shopProvider(shopProvider), _offerProvider(offerProvider), _playerAttention(playerAttention)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    /// Returns whether one opened.
    bool PopupMainOffer(const std::string& placement);

private:
    bool CanPopupPurchaseOffer() const;
    bool PopupPurchaseOffer(const std::string& placement);
    /// Something was closed: the presents come when the player is free.
    void OnClosed(const std::string& placement);
    void OnContinue(const DiscountOfferScreenData& data);

    UniteShopProvider& _shopProvider;
    DiscountOfferProvider& _offerProvider;
    PlayerAttention& _playerAttention;
    /// Of this run's main offer.
    std::string _placement;
    bool _mainOfferPresented = false;
    bool _purchaseOfferPresented = false;
    bool _shopPresented = false;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
