/*
 * Runs one visit to the shop on a screen it instantiates itself. Create has to come first, as it
 * makes the screen, the page presenters and their subscriptions; Populate then fills the strip of
 * top categories and the specials page, and the Select methods rely on both. Requests from outside
 * and clicks on the top strip meet in SelectCategoryProduct, which takes the page from the
 * category's screen type, while a click on a page's own strip stays on that page. Purchases go to
 * the shop provider, and a low balance is answered on this screen. Leaving runs the hide runnable,
 * and OnCloseEvent follows when that completes.
 */
#include "shop/screen/unite_shop_screen_presenter.h"

#include "flow/event_machine.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_catalog_presenter.h"
#include "shop/screen/unite_offers_presenter.h"
#include "shop/screen/unite_purchases_presenter.h"
#include "shop/screen/unite_skin_catalog_presenter.h"
#include "shop/screen/unite_specials_presenter.h"

#include <algorithm>

namespace game
{

UniteShopScreenPresenter::UniteShopScreenPresenter(const ShopServices& services)
    : _services(services), _data(services.shopProvider.GetData()), _screenCreator(_data.uniteScreenTemplate)
{
}

UniteShopScreenPresenter::~UniteShopScreenPresenter()
{
    // There is no screen if Create never ran; otherwise this undoes the AddListeners that Create
    // called on the observers.
    if (!_screen)
        return;
    for (const Handle<ItemAmountTextObserver>& observer : _screen->amountObservers)
        observer->RemoveListeners();
}

// ---- Making the screen

void UniteShopScreenPresenter::Create()
{
    _screen = _screenCreator.Instantiate();
    UniteShopScreen& screen = *_screen;
    _purchases = std::make_unique<UnitePurchasesPresenter>(screen, _services.shopProvider, *screen.purchases);
    _lowBalance = std::make_unique<UniteLowBalancePresenter>(_services.shopProvider, *screen.lowBalanceWidget);
    _productsCatalog = std::make_unique<UniteCatalogPresenter>(screen, _services, *screen.catalog);
    _skinsCatalog = std::make_unique<UniteSkinCatalogPresenter>(screen, _services, *screen.skins);
    _offersCatalog = std::make_unique<UniteOffersPresenter>(screen, _services, *screen.offers);
    _specialsCatalog = std::make_unique<UniteSpecialsPresenter>(screen, _services, *screen.specials);

    // These three pages share a base class and are wired alike. The specials page has its own
    // interface and is wired separately below.
    for (ProductsPagePresenter* const page : std::initializer_list<ProductsPagePresenter*>{
             _productsCatalog.get(), _skinsCatalog.get(), _offersCatalog.get()})
    {
        _listeners.Add(page->OnBuyEvent, this, &UniteShopScreenPresenter::OnBuy);
        _listeners.Add(page->OnWatchEvent, this, &UniteShopScreenPresenter::OnWatch);
        // The category is already on this page's strip, so the strip isn't filled again and the
        // category's screen type isn't consulted. The null product lets SelectOn choose what the
        // page begins with.
        _listeners.Add(
            page->GetSubcategories().OnCategorySelected.Subscribe([this, page](UniteShopCategoryData& category) {
                _lowBalance->Hide();
                page->Populate(category.products);
                SelectOn(*page, category, nullptr);
            }));
    }
    _listeners.Add(_specialsCatalog->OnBuyEvent, this, &UniteShopScreenPresenter::OnBuy);
    _listeners.Add(
        _specialsCatalog->GetSubcategories().OnCategorySelected.Subscribe([this](UniteShopCategoryData& category) {
            _lowBalance->Hide();
            _specialsCatalog->Select(category);
        }));
    _listeners.Add(_lowBalance->OnBalanceEvent, this, &UniteShopScreenPresenter::OnNavigateToBalance);
    // The message concerns a purchase that could not be paid for, so it goes away once the shop's
    // product changes.
    _listeners.Add(
        _services.eventMachine.OnShopProductChanged.Subscribe([this](ProductItemData*) { _lowBalance->Hide(); }));

    // Two close events meet here: the screen's own one only starts the hiding, and the presenter's
    // one is raised when the hiding has completed, so its listeners don't cut it short.
    _listeners.Add(screen.hideRunnable->events().onComplete.Subscribe([this] { OnCloseEvent.Raise(); }));
    _listeners.Add(screen.OnCloseEvent, this, &UniteShopScreenPresenter::OnScreenClose);
    _listeners.Add(screen.OnObjectDestroyedEvent.Subscribe([this] { OnObjectDestroyedEvent.Raise(); }));
    _listeners.Add(screen.swipeController->OnPointerDownEvent, this, &UniteShopScreenPresenter::OnSwipeBegin);
    _listeners.Add(screen.swipeController->OnPointerUpEvent, this, &UniteShopScreenPresenter::OnSwipeFinish);
    _listeners.Add(screen.swipeController->OnPointerDeltaEvent, this, &UniteShopScreenPresenter::OnSwipeDelta);
    for (const Handle<ItemAmountTextObserver>& observer : screen.amountObservers)
    {
        observer->Init(_services.inventoryMachine);
        observer->AddListeners();
    }
}

void UniteShopScreenPresenter::Populate()
{
    // Needs the screen and the specials presenter from Create. The strip gets its presenter only
    // now, so nothing that selects a category may run earlier.
    _parentCategories = std::make_unique<UniteSubcategoriesPresenter>(
        *_screen, _services.countersProvider, _screen->categories, _data.uniteCategoryItemTemplate);
    _parentCategories->Populate(_data.uniteShopCategories);
    _listeners.Add(_parentCategories->OnCategorySelected, this, &UniteShopScreenPresenter::OnSelectCategory);
    _specialsCatalog->Populate();
}

// ---- Finding a page

void UniteShopScreenPresenter::SelectDefaultCategory()
{
    if (!_data.uniteShopCategories.empty())
        SelectCategory(*_data.uniteShopCategories.front());
}

void UniteShopScreenPresenter::SelectCategory(const UniteShopCategoryData& category)
{
    const Categories& strip = category.subcategories;
    // A category with subcategories A and B opens A, with both on the page's strip. One without
    // any opens itself, with an empty strip. Only one level is descended.
    SelectCategoryProduct(strip, strip.empty() ? category : *strip.front(), nullptr);
}

void UniteShopScreenPresenter::SelectProduct(const ProductItemData& product)
{
    for (const UniteShopCategoryData* const category : _data.uniteShopCategories)
    {
        if (TrySelectCategoryByProduct(category->subcategories, *category, product))
            return;
    }
}

bool UniteShopScreenPresenter::TrySelectCategoryByProduct(const Categories& strip,
                                                          const UniteShopCategoryData& category,
                                                          const ProductItemData& product)
{
    // Products are matched by address, so an equal copy of a product would not be found.
    if (std::ranges::find(category.products, &product) != category.products.end())
    {
        SelectCategoryProduct(strip, category, &product);
        return true;
    }
    // The search goes depth first and stops at the first hit, so a product listed twice opens one
    // page. If top category T has subcategories A and B and the product is in B, it is missed in
    // T, then in A, and B opens with A and B on its strip.
    return std::ranges::any_of(category.subcategories, [&](const UniteShopCategoryData* subcategory) {
        return TrySelectCategoryByProduct(category.subcategories, *subcategory, product);
    });
}

// ---- Turning the pages

void UniteShopScreenPresenter::SelectCategoryProduct(const Categories& strip, const UniteShopCategoryData& category,
                                                     const ProductItemData* product)
{
    _lowBalance->Hide();
    switch (category.screenType)
    {
    case UniteShopScreenType::Offers: return ShowCatalog(*_offersCatalog, strip, category, product);
    // The product is dropped here, because the specials page is chosen by subcategory alone.
    case UniteShopScreenType::Special: return ShowSpecialsCatalog(strip, category);
    case UniteShopScreenType::Skins: return ShowCatalog(*_skinsCatalog, strip, category, product);
    case UniteShopScreenType::Products: return ShowCatalog(*_productsCatalog, strip, category, product);
    }
}

void UniteShopScreenPresenter::ShowCatalog(ProductsPagePresenter& page, const Categories& strip,
                                           const UniteShopCategoryData& category, const ProductItemData* product)
{
    for (ProductsPagePresenter* const other : std::initializer_list<ProductsPagePresenter*>{
             _productsCatalog.get(), _skinsCatalog.get(), _offersCatalog.get()})
    {
        // The page asked for may be showing already, and is left alone here to be refilled below.
        if (other != &page)
            other->Hide();
    }
    _specialsCatalog->Hide();
    _parentCategories->Select(category);
    page.GetSubcategories().Populate(strip);
    page.GetSubcategories().Select(category);
    page.Populate(category.products);
    page.Show();
    // Selecting comes last because it works on the cells that Populate has just made; before that,
    // the skins page would search the cells of the previous category.
    SelectOn(page, category, product);
}

void UniteShopScreenPresenter::SelectOn(ProductsPagePresenter& page, const UniteShopCategoryData& category,
                                        const ProductItemData* product)
{
    // A given product wins. Without one, the skins page looks for what is worn, and the other
    // pages take their first product. If the category has no products, they select nothing.
    if (product)
        page.Select(*product);
    else if (&page == _skinsCatalog.get())
        _skinsCatalog->Select();
    else if (!category.products.empty())
        page.Select(*category.products.front());
}

void UniteShopScreenPresenter::ShowSpecialsCatalog(const Categories& strip, const UniteShopCategoryData& category)
{
    _productsCatalog->Hide();
    _skinsCatalog->Hide();
    _offersCatalog->Hide();
    _services.previewProvider.TryShow(nullptr);
    _parentCategories->Select(category);
    _specialsCatalog->GetSubcategories().Populate(strip);
    _specialsCatalog->GetSubcategories().Select(category);
    _specialsCatalog->Select(category);
    _specialsCatalog->Show();
}

void UniteShopScreenPresenter::OnSelectCategory(UniteShopCategoryData& category)
{
    // The page is turned before the event is fired, so listeners find the new category in place.
    // SelectCategory does not fire it itself, so opening a category from code doesn't announce it
    // here.
    SelectCategory(category);
    _services.eventMachine.FireShopCategoryChanged(&category);
}

// ---- Buying

void UniteShopScreenPresenter::OnBuy(ProductItemData& product)
{
    // Only a low balance is answered here; any other response ends the matter for this presenter.
    if (_services.shopProvider.PurchaseProductByCurrency(product) != PurchaseResponse::BalanceIsLow)
        return;
    // The message is told which currency the product costs, that being the one the player is short
    // of.
    _lowBalance->Show(product.currency);
    _screen->PlayDeficitFeedback();
}

void UniteShopScreenPresenter::OnWatch(ProductItemData& product)
{
    // The callback reaches the screen through this object, so the object's life is handed over
    // along with it.
    _services.shopProvider.PurchaseProductByUnlock(_life, product, [this] { _screen->PlayConfirmFeedback(); });
}

void UniteShopScreenPresenter::OnNavigateToBalance() { SelectCategory(*_data.uniteCurrencyCategory); }

// ---- The screen

void UniteShopScreenPresenter::OnScreenClose()
{
    // The flag is never reset, so further presses of the close button while the screen is hiding
    // don't start the runnable again.
    if (!std::exchange(_isClosing, true))
        _screen->hideRunnable->Run();
}

void UniteShopScreenPresenter::OnSwipeBegin()
{
    // Without a model there is nothing behind the panel to look at, so it stays visible and
    // usable.
    if (!_services.previewProvider.HasModel())
        return;
    _screen->contentPanel->SetOpacity(0);
    // Nobody buys what he doesn't see.
    _screen->contentPanel->SetTouchable(false);
}

void UniteShopScreenPresenter::OnSwipeFinish()
{
    // Unlike OnSwipeBegin, this doesn't ask for a model: one that vanished during the swipe must
    // not leave the panel invisible and untouchable. Setting both values again does no harm if the
    // panel was never hidden.
    _screen->contentPanel->SetOpacity(1);
    _screen->contentPanel->SetTouchable(true);
}

void UniteShopScreenPresenter::OnSwipeDelta(Vector2 delta)
{
    // The controller also sends a zero delta on press and on release, so a swipe starts and ends
    // with no movement.
    if (_services.previewProvider.HasModel())
        _services.previewProvider.SetCameraDeltaPosition(delta);
}

} // namespace game
