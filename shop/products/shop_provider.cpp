/*
 * Carries out purchases and fills the labels and images that show them. A purchase passes the
 * timer and then the price, and ends in IAPProvider::Purchase; one paid by advert gets there from
 * the advert's callback, and an unlock only when enough adverts are counted. Rewarded adverts run
 * on the provider's own life, while the caller's life decides only whether he gets an answer. All
 * discount texts, old prices and gifts come from one discount data provider, whose offer is read
 * only after asking whether there is one.
 */
#include "shop/products/shop_provider.h"

#include "core/adverts/adverts_placements.h"
#include "core/adverts/adverts_provider.h"
#include "core/start/crash_logger.h"
#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "core/time/timer_provider.h"
#include "flow/inventory/inventory_machine.h"
#include "platform/game.h"
#include "progression/discount/discount_offer_provider.h"
#include "progression/discount/discount_views.h"
#include "shop/offers/single_offer_presenter.h"
#include "shop/products/iap_provider.h"
#include "shop/records.h"

#include <algorithm>

namespace game
{

namespace
{

// An empty handle is passed over, so callers can hand on the parts of a view untested.
void SetText(const Handle<Label>& label, const Phrase& text)
{
    if (label)
        label->SetText(text);
}

// Only the image is tested: a null sprite is still handed on to it.
void SetSprite(const Handle<Image>& image, const Sprite* sprite)
{
    if (image)
        image->SetSprite(sprite);
}

/// The callback, for as long as the caller is there.
std::function<void()> For(const Life& caller, std::function<void()> callback)
{
    // The life is copied into the lambda and asked at the moment of the call, so it may end at any
    // time between. The callback is tested too, since calling an empty std::function throws.
    return [caller, callback = std::move(callback)] {
        if (callback && caller.alive())
            callback();
    };
}

} // namespace

// The services are kept by reference and must outlive this object. Of the discount provider only
// its data provider is kept.
ShopProvider::ShopProvider(Game& game, IAPProvider& iapProvider, AdvertsProvider& advertsProvider,
                           Storage<UnlockCountersStorage>& unlockStorage, const ShopData& data,
                           TimeScaleProvider& timeScaleProvider, EventMachine& eventMachine,
                           InventoryMachine& inventoryMachine, TimerProvider& timerProvider,
                           DiscountOfferProvider& discountOfferProvider)
    : _game(game), _iapProvider(iapProvider), _advertsProvider(advertsProvider), _unlockStorage(unlockStorage),
      _data(data), _timeScaleProvider(timeScaleProvider), _eventMachine(eventMachine),
      _inventoryMachine(inventoryMachine), _timerProvider(timerProvider),
      _discount(discountOfferProvider.GetDataProvider()), _offerSprites(game)
{
}

// Defined here, where SingleOfferPresenter is a complete type, as deleting through the unique_ptrs
// requires. _life is the last member and therefore the first to end, before the presenters and
// pictures go.
ShopProvider::~ShopProvider() = default;

// ---- Buying

PurchaseResponse ShopProvider::PurchaseProductByCurrency(const ProductItemData& product)
{
    // Asked before the price, so a product that still waits says so even to a player who could not
    // pay for it.
    if (!IsAvailableByTimer(product))
        return PurchaseResponse::UnavailableByTimer;
    if (product.currency == CurrencyType::Advert)
    {
        // The timer starts only in the callback, so an advert that brings no reward uses up no
        // turn. The product is held by reference and must still be there when the advert ends.
        PurchaseRewarded(_life, product, [this, &product] { TryRunTimer(product); });
        return PurchaseResponse::Success;
    }
    if (!IsAvailableByPrice(product))
        return PurchaseResponse::BalanceIsLow;
    // The price is taken before the goods are given. The currency's data needs no test here, as
    // IsAvailableByPrice has already refused a currency without any.
    if (product.currency != CurrencyType::Dashboard)
        _inventoryMachine.ChangeAmount(*GetCurrencyData(product.currency)->currency, -product.price);
    _iapProvider.Purchase(product, false);
    return PurchaseResponse::Success;
}

bool ShopProvider::IsAvailableByTimer(const ProductItemData& product) const
{
    const ProductTimerData* const timer = product.productTimer;
    if (!timer)
        return true;
    // Either check can refuse alone: with nothing left for today it doesn't matter that the
    // cooldown is over.
    if (timer->HasLimitPerDay() && _timerProvider.GetRemainingCounter(timer->id, timer->limitPerDay) <= 0)
        return false;
    return _timerProvider.GetRemainingTime(timer->id) <= 0;
}

bool ShopProvider::IsAvailableByPrice(const ProductItemData& product) const
{
    if (product.currency == CurrencyType::Dashboard || product.currency == CurrencyType::Advert)
        return true;
    const CurrencyData* const currency = GetCurrencyData(product.currency);
    // The exact amount is enough: 500 buys what costs 500, 499 does not. A currency without data
    // counts as too little, not as free.
    return currency && _inventoryMachine.GetItemAmount(*currency->currency) >= product.price;
}

void ShopProvider::TryRunTimer(const ProductItemData& product)
{
    const ProductTimerData* const timer = product.productTimer;
    if (!timer)
        return;
    if (timer->HasLimitPerDay())
    {
        // Counted before the rest is asked for, so this purchase is included. With a limit of 3,
        // the first two start the cooldown and the third returns without it.
        _timerProvider.IncrementCounter(timer->id, timer->limitPerDay);
        // After the last one of the day only tomorrow helps.
        if (_timerProvider.GetRemainingCounter(timer->id, timer->limitPerDay) <= 0)
            return;
    }
    _timerProvider.StartTimer(timer->id, timer->cooldown);
}

void ShopProvider::PurchaseRewarded(const Life& caller, const ProductItemData& data, std::function<void()> onSuccess)
{
    // The provider's life goes to the advert, not the caller's, so closing the screen that asked
    // doesn't lose the goods. The data is held by reference and must last as long as the advert.
    _advertsProvider.ShowRewarded(_life, AdvertsPlacements::PurchaseProductPlacement(data),
                                  [this, &data, answer = For(caller, std::move(onSuccess))] {
                                      // The goods come first, so the caller's answer can already
                                      // count on them.
                                      _iapProvider.Purchase(data, true);
                                      answer();
                                  });
}

// ---- Unlocking

void ShopProvider::PurchaseProductByUnlock(const Life& caller, const ProductItemData& data,
                                           std::function<void()> onIncrementSuccess,
                                           std::function<void()> onUnlockSuccess)
{
    // Lives are split as in PurchaseRewarded. Each advert calls at most one of the two answers:
    // the unlocking one when the count is full, otherwise the other.
    _advertsProvider.ShowRewarded(
        _life, AdvertsPlacements::UnlockProductPlacement(data),
        [this, &data, incremented = For(caller, std::move(onIncrementSuccess)),
         unlocked = For(caller, std::move(onUnlockSuccess))] { IncrementUnlockCount(data, incremented, unlocked); });
}

void ShopProvider::IncrementUnlockCount(const ProductItemData& product, const std::function<void()>& onIncrementSuccess,
                                        const std::function<void()>& onUnlockSuccess)
{
    const int id = GetProductUnlockId(product);
    const int count = _unlockStorage.GetData()->Increment(id);
    // Stored before anything is granted, so the advert that was watched is already on record when
    // the purchase runs.
    _unlockStorage.Save();
    // With 3 adverts needed, counts 1 and 2 only report progress and 3 grants the product. A count
    // beyond the need grants it too, for example 5 where the data now asks for 3.
    if (count >= product.RewardsUnlockCount())
    {
        _iapProvider.Purchase(product, true);
        // Comes before the count is cleared, so GetUnlockedCount still gives the full count inside
        // this callback.
        if (onUnlockSuccess)
            onUnlockSuccess();
        // What is owned for good keeps its full count, stays unlocked and raises no event.
        if (IsProductPurchased(product))
            return;
        // It is used up: the next one costs as many adverts again.
        _unlockStorage.GetData()->Clear(id);
        _unlockStorage.Save();
    }
    else if (onIncrementSuccess)
        onIncrementSuccess();
    // Reached after mere progress and after a product that can be had again. For the latter the
    // cleared count is already saved when listeners ask.
    OnProductChangedEvent.Raise(product);
}

int ShopProvider::GetProductUnlockId(const ProductItemData& product) const
{
    // The product must have at least one lot, and the first lot a main item.
    return product.lots.front().mainItem->item->id;
}

int ShopProvider::GetUnlockedCount(const ProductItemData& product) const
{
    return _unlockStorage.GetData()->GetCount(GetProductUnlockId(product));
}

bool ShopProvider::IsProductUnlocked(const ProductItemData& product) const
{
    // HasUnlock is needed: a product without such adverts needs 0, and any count would reach that.
    return product.HasUnlock() && GetUnlockedCount(product) >= product.RewardsUnlockCount();
}

// ---- Owning

bool ShopProvider::IsProductPurchased(const ProductItemData& product) const
{
    // One lot still missing, or one that is consumable, makes the whole product not owned. A
    // product without lots counts as owned, since all_of is true for an empty list.
    return std::ranges::all_of(product.lots, [this](const ProductLotData& lot) { return IsLotPurchased(lot); });
}

bool ShopProvider::IsLotPurchased(const ProductLotData& lot) const
{
    // Only the main item decides; the extra one is not asked about.
    const ItemObject& item = *lot.mainItem->item;
    return !item.IsConsumable() && _inventoryMachine.HasPersistentItem(item);
}

// ---- Prices

void ShopProvider::SetPricing(const ProductItemData& product, const Handle<Label>& priceText,
                              const Handle<Label>& oldPriceText) const
{
    const bool isDashboard = product.currency == CurrencyType::Dashboard;
    const bool isDiscounted = isDashboard && _discount.HasDiscount();
    // Set in both cases, so a label used before for a discounted product is hidden again.
    SetActive(oldPriceText, isDiscounted);
    if (isDiscounted)
        SetText(oldPriceText, GetOldPrice(product));
    // Unlike the old price's label, this one is used untested and must be there. Prices in money
    // or gold are grouped by threes: 12500 becomes 12 500.
    if (isDashboard)
        priceText->SetText(product.priceText);
    else if (product.currency == CurrencyType::Advert)
        priceText->SetText(GetCurrencyData(CurrencyType::Advert)->currency->GetNameTranslation(_game));
    else
        priceText->SetText(IntExtensions::ToSeparatedDigits(product.price, 3, " "));
}

void ShopProvider::SetPricing(const ProductItemData& product, const Handle<Image>& currencyImage) const
{
    const CurrencyData* const currency = GetCurrencyData(product.currency);
    // A currency without data hides the image, so no icon of an earlier product stays behind.
    SetActive(currencyImage, currency != nullptr);
    if (currency)
        SetSprite(currencyImage, currency->currency->itemIcon);
}

void ShopProvider::SetPricing(const ProductItemData& product, const Handle<Image>& currencyImage,
                              const Handle<Label>& priceText, const Handle<Label>& oldPriceText) const
{
    SetPricing(product, priceText, oldPriceText);
    SetPricing(product, currencyImage);
}

std::string ShopProvider::GetOldPrice(const ProductItemData& product) const
{
    // At 100 percent the division below would be by zero, and above that the price would turn
    // negative.
    const int percent = GetDiscountPercent();
    // Nothing costs more than all of it.
    if (percent <= 0 || percent >= 100)
        return product.priceText;
    // priceValue is what remains after the discount: at 30 percent, 7 gives 7 / 70 * 100 = 10.
    return Strings::GetPriceBeforeDiscount(product.priceText, Decimal(product.priceValue) / (100 - percent) * 100);
}

// ---- Discounts

int ShopProvider::GetDiscountPercent() const
{
    // The config is read only when there is a discount.
    return _discount.HasDiscount() ? _discount.GetOfferConfig()->discountPercent : 0;
}

Phrase ShopProvider::GetDiscountTimer() const { return _discount.GetTimer(); }

void ShopProvider::SetDiscount(const ProductItemData& product, const Handle<DiscountInfoView>& discount) const
{
    if (!discount)
        return;
    const bool isDiscounted = product.currency == CurrencyType::Dashboard && _discount.HasDiscount();
    // Switched off as well as on, so a view that is used again for another product doesn't keep
    // its old discount.
    discount->SetActive(isDiscounted);
    if (!isDiscounted)
        return;
    const DiscountOfferGroupData& offer = *_discount.GetOffer();
    SetText(discount->discount, Strings::GetNegativePercents(GetDiscountPercent()));
    SetText(discount->title, Ln::Get(_game, offer.title));
    SetSprite(discount->icon, offer.icon);
    SetDiscountTimer(discount);
}

void ShopProvider::SetDiscountBanner(const Handle<DiscountBannerView>& discountBanner) const
{
    if (!discountBanner)
        return;
    // Belongs to no product, so unlike SetDiscount it asks nothing about a currency.
    discountBanner->object().SetActive(_discount.HasDiscount());
    if (!_discount.HasDiscount())
        return;
    const DiscountOfferGroupData& offer = *_discount.GetOffer();
    SetSprite(discountBanner->image, offer.icon);
    SetText(discountBanner->title, Ln::Get(_game, offer.bannerTitle, GetDiscountPercent()));
    SetText(discountBanner->description, Ln::Get(_game, offer.bannerDescription, GetDiscountPercent()));
    SetDiscountTimer(discountBanner);
}

void ShopProvider::SetDiscountTimer(const Handle<DiscountInfoView>& discount) const
{
    SetDiscountTimer(discount, GetDiscountTimer());
}

void ShopProvider::SetDiscountTimer(const Handle<DiscountBannerView>& discountBanner) const
{
    SetDiscountTimer(discountBanner, GetDiscountTimer());
}

// Takes a finished text, so that one reading of the timer can serve many views.
void ShopProvider::SetDiscountTimer(const Handle<DiscountInfoView>& discount, const Phrase& timerValue) const
{
    if (discount)
        SetText(discount->timer, timerValue);
}

void ShopProvider::SetDiscountTimer(const Handle<DiscountBannerView>& discountBanner, const Phrase& timerValue) const
{
    if (discountBanner)
        SetText(discountBanner->timer, timerValue);
}

// ---- What is inside

PresentableProducts ShopProvider::CreateContentItems(const std::vector<ProductLotData>& items) const
{
    return _presentableFactory.Create(items);
}

PresentableProducts ShopProvider::CreateContentItemsWithGifts(const std::vector<ProductLotData>& items) const
{
    PresentableProducts all = CreateContentItems(items);
    // Remembered before gifts are appended, so gifts are compared with the lots only. Two equal
    // gifts that match no lot stay two entries.
    const std::size_t lots = all.size();
    for (const std::shared_ptr<IPresentableProduct>& gift : CreateContentGiftsItems())
    {
        // Searched from begin() anew for each gift, because push_back may move the elements. Both
        // items must match: the same weapon with other rounds is a different entry.
        const auto same = std::find_if(all.begin(), all.begin() + std::ptrdiff_t(lots), [&](const auto& item) {
            return item->GetMainItem() == gift->GetMainItem() && item->GetExtraItem() == gift->GetExtraItem();
        });
        if (same == all.begin() + std::ptrdiff_t(lots))
        {
            all.push_back(gift);
            continue;
        }
        IPresentableProduct& item = **same;
        // Merged into the lot's entry: 1 in the lot and 2 as a gift show as 3.
        item.SetMainItemCount(item.GetMainItemCount() + gift->GetMainItemCount());
        item.SetExtraItemCount(item.GetExtraItemCount() + gift->GetExtraItemCount());
    }
    return all;
}

PresentableProducts ShopProvider::CreateContentGiftsItems() const
{
    // Asks for an offer and not for a discount: gifts depend on the offer alone, and end once they
    // are received.
    if (!_discount.HasOffer() || _discount.IsGiftReceived())
        return {};
    return _presentableFactory.Create(_discount.GetOffer()->giftsGroup->giftItems);
}

// ---- Pictures

std::vector<Task<>> ShopProvider::LoadOffersSprites(const std::vector<ProductItemData*>& offers)
{
    std::vector<Task<>> loads;
    for (const ProductItemData* const product : offers)
    {
        // Adds its tasks to the list, while the pictures themselves stay with _offerSprites until
        // ReleaseOfferSprites.
        if (product->offer)
            _offerSprites.Load(product->offer->sprite, loads);
    }
    return loads;
}

// ---- A single offer

void ShopProvider::ShowSingleOffer(const Life& caller, ProductItemData& product)
{
    // Each ends inside an event of its own screen, so it is freed only now.
    std::erase_if(_singleOffers, [](const auto& offer) { return !offer->isVisible(); });
    _singleOffers.push_back(
        std::make_unique<SingleOfferPresenter>(caller, _game, *this, product, _data.singleOfferScreen, _eventMachine));
    // Shown only once it is in the vector, so it already has its owner when the screen opens.
    _singleOffers.back()->Show(TimePause(_timeScaleProvider));
}

// Frees the presenters at once, visible or not, so it must not be called from inside an event of
// their screens.
void ShopProvider::CloseSingleOffers() { _singleOffers.clear(); }

// ---- Adverts after a screen

void ShopProvider::ShowShopCloseInterstitial(const Life& caller, std::function<void()> onComplete)
{
    // Here the caller's own life is passed on: nothing is granted, so nothing has to outlast him.
    // The two below differ only in the name of the placement.
    _advertsProvider.ShowInterstitial(caller, "shop_close", std::move(onComplete), InterStyle::Gift);
}

void ShopProvider::SingleOfferCloseInterstitial(const Life& caller, std::function<void()> onComplete)
{
    _advertsProvider.ShowInterstitial(caller, "shop_offer_close", std::move(onComplete), InterStyle::Gift);
}

void ShopProvider::MainMenuOfferCloseInterstitial(const Life& caller, std::function<void()> onComplete)
{
    _advertsProvider.ShowInterstitial(caller, "main_menu_offer_close", std::move(onComplete), InterStyle::Gift);
}

} // namespace game
