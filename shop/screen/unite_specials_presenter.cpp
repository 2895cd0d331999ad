/*
 * Shows packs of soft and hard currency as two lists on one view, each run by its own
 * UniteCurrencyPagePresenter. Populate makes the items once, and from then on they are only
 * updated in place: timers and counters on timer events and on the view's second event, discount
 * timers when the session minute changes. Clicks travel from an item through its page's
 * OnClickEvent to OnBuyItem. Select only switches the view's page objects on and off and leaves
 * the items alone.
 */
#include "shop/screen/unite_specials_presenter.h"

#include "core/texts/strings.h"
#include "core/time/session_timer_provider.h"
#include "core/time/timer_provider.h"
#include "flow/event_machine.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_shop_screen.h"

namespace game
{

// ---- Packs

UniteCurrencyPagePresenter::UniteCurrencyPagePresenter(const ShopServices& services, const Handle<Object>& container,
                                                       const UniteShopCategoryData& category,
                                                       const Handle<UniteSpecialItem>& original)
    : _services(services), _container(container), _category(category), _template(original)
{
    // Takes any arguments and ignores them, so one lambda fits all four timer events whatever they
    // carry.
    const auto refresh = [this](const auto&...) { Refresh(); };
    EventMachine& events = services.eventMachine;
    _listeners.Add(events.OnTimerStarted.Subscribe(refresh));
    _listeners.Add(events.OnTimerStopped.Subscribe(refresh));
    _listeners.Add(events.OnTimerCounterUpdated.Subscribe(refresh));
    _listeners.Add(events.OnTimerCounterRemoved.Subscribe(refresh));
    _listeners.Add(services.sessionTimerProvider.OnSessionMinuteChangedEvent, this,
                   &UniteCurrencyPagePresenter::OnMinuteChanged);
}

void UniteCurrencyPagePresenter::Populate()
{
    // Items are added without clearing earlier ones, so a second call would list the packs twice.
    for (ProductItemData* const product : _category.products)
    {
        // Fill reads the product's offer, so a product that is none can't be shown here.
        if (!product->IsOffer())
            continue;
        UniteSpecialItem& item = _container->world().Instantiate(_template, _container.get());
        Fill(item, *product);
        // The subscription is tied to the item's life, so it doesn't outlast the item.
        item.OnClickEvent.AddFor(item.life(), [this](UniteSpecialItem& clicked) { OnClickEvent.Raise(clicked); });
        _items.push_back(item);
    }
    // Fill leaves the timer, counter and button states unset; this sets them before the first
    // tick.
    Refresh();
}

void UniteCurrencyPagePresenter::Fill(UniteSpecialItem& item, ProductItemData& product)
{
    const ShopProvider& shop = _services.shopProvider;
    item.Initialize(product, _services.countersProvider);
    item.object().SetName(product.assetName());
    item.titleText->SetText(product.offer->Title(item.game()));
    item.packIcon->SetSprite(shop.GetHeroSprite(*product.offer));
    // The counts of all lots are added up: lots of 1000 and 250 show as 1 250. The icon comes from
    // the first lot alone, so the lots should hold the same currency, and there must be at least
    // one.
    int amount = 0;
    for (const ProductLotData& lot : product.lots)
        amount += lot.mainItem->count;
    item.amountText->SetText(IntExtensions::ToSeparatedDigits(amount, 3, " "));
    item.packCurrencyIcon->SetSprite(product.lots.front().icon());
    shop.SetPricing(product, item.priceCurrencyIcon, item.priceText, item.oldPriceText);
    shop.SetDiscount(product, item.discount);
}

void UniteCurrencyPagePresenter::Refresh()
{
    for (const Handle<UniteSpecialItem>& item : _items)
        RefreshTimer(*item);
}

void UniteCurrencyPagePresenter::RefreshTimer(UniteSpecialItem& item)
{
    const ProductItemData& product = item.GetProduct();
    const ProductTimerData* const timer = product.productTimer;
    const bool hasLimit = timer && timer->HasLimitPerDay();
    const bool isReady = _services.shopProvider.IsAvailableByTimer(product);
    // Without a timer there are no seconds left and no limit, so the countdown and the counter are
    // both hidden, and only IsAvailableByTimer decides on the button.
    const std::int64_t seconds = timer ? _services.timerProvider.GetRemainingTime(timer->id) : 0;
    item.giftContainer->SetActive(isReady);
    item.timerContainer->SetActive(seconds > 0);
    item.timerText->SetText(Strings::GetRemainingTimeMS(float(seconds)));
    item.buyButton->SetInteractable(isReady);
    SetActive(item.counterText, hasLimit);
    if (hasLimit)
    {
        // With a daily limit of 5 and 2 remaining, the counter is built from 2 and 5 and put in
        // brackets.
        const int left = _services.timerProvider.GetRemainingCounter(timer->id, timer->limitPerDay);
        item.counterText->SetText("(" + Strings::GetCounter(left, timer->limitPerDay) + ")");
    }
    if (isReady)
        item.Watch();
}

void UniteCurrencyPagePresenter::OnMinuteChanged(int)
{
    // Discount timers are renewed by the minute, apart from the countdowns that Refresh handles
    // every second.
    for (const Handle<UniteSpecialItem>& item : _items)
        _services.shopProvider.SetDiscountTimer(item->discount);
}

// ---- Pages

UniteSpecialsPresenter::UniteSpecialsPresenter(UniteShopScreen& rootScreen, const ShopServices& services,
                                               UniteSpecialsScreen& view)
    : _view(view), _subcategories(rootScreen, services.countersProvider, view.subcategories,
                                  services.shopProvider.GetData().uniteSubcategoryItemTemplate),
      _softCurrencyPage(services, view.softCurrencyContainer, *services.shopProvider.GetData().softCurrenciesCategory,
                        view.softCurrencyTemplate),
      _hardCurrencyPage(services, view.hardCurrencyContainer, *services.shopProvider.GetData().hardCurrenciesCategory,
                        view.hardCurrencyTemplate)
{
    for (UniteCurrencyPagePresenter* const page : {&_softCurrencyPage, &_hardCurrencyPage})
    {
        _listeners.Add(page->OnClickEvent, this, &UniteSpecialsPresenter::OnBuyItem);
        // The event is bound straight to the page, so the countdowns advance as the view raises
        // it.
        _listeners.Add(view.OnSecondEvent, page, &UniteCurrencyPagePresenter::Refresh);
    }
}

void UniteSpecialsPresenter::Populate()
{
    _softCurrencyPage.Populate();
    _hardCurrencyPage.Populate();
}

void UniteSpecialsPresenter::Select(const UniteShopCategoryData& subcategory)
{
    Handle<Object> shown;
    for (const UniteSubcategoryPage& entry : _view->pages)
    {
        // Several subcategories may share one page object, and a later entry must not switch off
        // what an earlier one has shown. With A and B on page P and C on page Q, selecting A shows
        // P, skips B and hides Q; selecting B hides P for A, then shows it again. A subcategory
        // without an entry hides them all.
        if (shown && entry.page == shown)
            continue;
        const bool isShown = entry.subcategory == &subcategory;
        entry.page->SetActive(isShown);
        if (isShown)
            shown = entry.page;
    }
}

} // namespace game
