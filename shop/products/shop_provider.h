#pragma once

#include "shop/products/offer_pictures.h"
#include "shop/products/shop_data.h"
#include "shop/screen/presentable_product.h"

#include <functional>
#include <memory>
#include <unordered_map>

namespace platform
{
class Image;
class Label;
} // namespace platform

namespace game
{

class AdvertsProvider;
class DiscountBannerView;
class DiscountInfoView;
class DiscountOfferDataProvider;
class DiscountOfferProvider;
class EventMachine;
class IAPProvider;
class InventoryMachine;
class SingleOfferPresenter;
template <class T>
class Storage;
class TimeScaleProvider;
class TimerProvider;
struct UnlockCountersStorage;

enum class PurchaseResponse
{
    UnavailableByTimer,
    BalanceIsLow,
    /// Of an advert: it begins, and the goods come when he has watched it.
    Success,
};

/// Sells products for money, gold and adverts, and says how screens show their prices.
///
/// Who asks for an advert hands over his own life first, as to AdvertsProvider: what he buys is his in any case, but
/// who is gone gets no answer.
class ShopProvider
{
public:
    ShopProvider(Game& game, IAPProvider& iapProvider, AdvertsProvider& advertsProvider,
                 Storage<UnlockCountersStorage>& unlockStorage, const ShopData& data,
                 TimeScaleProvider& timeScaleProvider, EventMachine& eventMachine, InventoryMachine& inventoryMachine,
                 TimerProvider& timerProvider, DiscountOfferProvider& discountOfferProvider);
    ~ShopProvider();
    const Life& life() const { return _life; }

    const ShopData& GetData() const { return _data; }
    IAPProvider& GetIapProvider() const { return _iapProvider; }

    // ---- Buying

    PurchaseResponse PurchaseProductByCurrency(const ProductItemData& product);
    /// Neither waits for its next time nor is used up for today.
    bool IsAvailableByTimer(const ProductItemData& product) const;
    bool IsAvailableByPrice(const ProductItemData& product) const;
    /// Counts a purchase of the day, and lets the next one wait.
    void TryRunTimer(const ProductItemData& product);
    /// For one advert.
    void PurchaseRewarded(const Life& caller, const ProductItemData& data, std::function<void()> onSuccess = {});

    // ---- Unlocking, by so many adverts as the product needs. Products whose first item is the same count together.

    /// One advert more. The last one grants the product.
    void PurchaseProductByUnlock(const Life& caller, const ProductItemData& data,
                                 std::function<void()> onIncrementSuccess = {},
                                 std::function<void()> onUnlockSuccess = {});
    /// After that advert.
    void IncrementUnlockCount(const ProductItemData& product, const std::function<void()>& onIncrementSuccess,
                              const std::function<void()>& onUnlockSuccess);
    int GetProductUnlockId(const ProductItemData& product) const;
    int GetUnlockedCount(const ProductItemData& product) const;
    bool IsProductUnlocked(const ProductItemData& product) const;
    /// An advert has changed what there is to show of a product, without granting it for good.
    Event<const ProductItemData&> OnProductChangedEvent;

    // ---- Owning. What is used up is never owned.

    bool IsProductPurchased(const ProductItemData& product) const;
    bool IsLotPurchased(const ProductLotData& lot) const;

    // ---- Prices. Labels for old prices may be missing.

    const CurrencyData* GetCurrencyData(CurrencyType currency) const { return _data.GetCurrencyData(currency); }
    Color GetRarityColor(ItemRarity rarity) const { return _data.GetRarityColor(rarity); }
    void SetPricing(const ProductItemData& product, const Handle<Label>& priceText,
                    const Handle<Label>& oldPriceText) const;
    void SetPricing(const ProductItemData& product, const Handle<Image>& currencyImage) const;
    void SetPricing(const ProductItemData& product, const Handle<Image>& currencyImage, const Handle<Label>& priceText,
                    const Handle<Label>& oldPriceText) const;
    /// Before the discount.
    std::string GetOldPrice(const ProductItemData& product) const;

    // ---- Discounts. Views, and each part of them, may be missing.

    /// 0 without a discount.
    int GetDiscountPercent() const;
    Phrase GetDiscountTimer() const;
    void SetDiscount(const ProductItemData& product, const Handle<DiscountInfoView>& discount) const;
    void SetDiscountBanner(const Handle<DiscountBannerView>& discountBanner) const;
    void SetDiscountTimer(const Handle<DiscountInfoView>& discount) const;
    void SetDiscountTimer(const Handle<DiscountBannerView>& discountBanner) const;
    void SetDiscountTimer(const Handle<DiscountInfoView>& discount, const Phrase& timerValue) const;
    void SetDiscountTimer(const Handle<DiscountBannerView>& discountBanner, const Phrase& timerValue) const;

    // ---- What is inside

    PresentableProducts CreateContentItems(const std::vector<ProductLotData>& items) const;
    /// With the gifts of the discount event, as long as they are due.
    PresentableProducts CreateContentItemsWithGifts(const std::vector<ProductLotData>& items) const;
    PresentableProducts CreateContentGiftsItems() const;

    // ---- Pictures of the offers

    /// Begins to load them; products without one are left out. The tasks end without an error: a picture that can't be
    /// had is reported.
    std::vector<Task<>> LoadOffersSprites(const std::vector<ProductItemData*>& offers);
    /// Null for one that has not come.
    const Sprite* GetHeroSprite(const OfferItemData& offer) const { return _offerSprites.Get(offer.sprite); }
    void ReleaseOfferSprites() { _offerSprites.Clear(); }

    // ---- A single offer

    /// Pauses the game and opens a screen for it, which goes with the caller.
    void ShowSingleOffer(const Life& caller, ProductItemData& product);
    void CloseSingleOffers();

    // ---- Adverts after a screen of the shop has closed

    void ShowShopCloseInterstitial(const Life& caller, std::function<void()> onComplete);
    void SingleOfferCloseInterstitial(const Life& caller, std::function<void()> onComplete);
    void MainMenuOfferCloseInterstitial(const Life& caller, std::function<void()> onComplete);

private:
    Game& _game;
    IAPProvider& _iapProvider;
    AdvertsProvider& _advertsProvider;
    Storage<UnlockCountersStorage>& _unlockStorage;
    const ShopData& _data;
    TimeScaleProvider& _timeScaleProvider;
    EventMachine& _eventMachine;
    InventoryMachine& _inventoryMachine;
    TimerProvider& _timerProvider;
    const DiscountOfferDataProvider& _discount;
    PresentableProductFactory _presentableFactory;
    OfferPictures _offerSprites;
    std::vector<std::unique_ptr<SingleOfferPresenter>> _singleOffers;
    OwnLife _life;
};

} // namespace game
