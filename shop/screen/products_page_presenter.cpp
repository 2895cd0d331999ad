/*
 * Runs a page of products from being shown to being hidden. Populate makes the cells, and a click
 * or Select leads to OnItemSelected, which sets _product and updates the actions, the cells and
 * the description from it. Derived pages supply MakeCell and Describe. While the page is visible,
 * changes in the shop refresh cells and actions, and the buttons pass the chosen product on to
 * whoever listens.
 */
#include "shop/screen/products_page_presenter.h"

#include "core/helpers/scroll_view_extensions.h"
#include "core/time/session_timer_provider.h"
#include "flow/event_machine.h"
#include "flow/scene_objects.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_shop_screen.h"

namespace game
{

// The services are kept by reference and must outlive the page.
ProductsPagePresenter::ProductsPagePresenter(UniteShopScreen& rootScreen, const ShopServices& services, Object& page,
                                             UniteCatalogComponent& catalog)
    : _rootScreen(rootScreen), _services(services), _shopProvider(services.shopProvider),
      _previewProvider(services.previewProvider), _description(catalog, services.shopProvider), _page(page),
      _catalog(catalog), _subcategories(rootScreen, services.countersProvider, catalog.subcategories,
                                        services.shopProvider.GetData().uniteSubcategoryItemTemplate)
{
}

// ---- Being seen

void ProductsPagePresenter::Show()
{
    // A second Show in a row stops here, or each event would be heard twice.
    if (std::exchange(_visible, true))
        return;
    AddListeners(_listeners);
    _page->SetActive(true);
}

void ProductsPagePresenter::AddListeners(Subscriptions& listeners)
{
    listeners.Add(_shopProvider.GetIapProvider().OnAfterProductAcceptedEvent.Subscribe(
        [this](const ProductItemData&, bool) { RefreshAll(); }));
    listeners.Add(_shopProvider.OnProductChangedEvent.Subscribe([this](const ProductItemData&) { RefreshAll(); }));
    listeners.Add(_catalog->OnBuyEvent.Subscribe([this] { Ask(OnBuyEvent); }));
    listeners.Add(_catalog->OnWatchEvent.Subscribe([this] { Ask(OnWatchEvent); }));
    listeners.Add(_services.sessionTimerProvider.OnSessionMinuteChangedEvent, this,
                  &ProductsPagePresenter::OnMinuteChanged);
}

void ProductsPagePresenter::Hide()
{
    if (!std::exchange(_visible, false))
        return;
    _listeners.Clear();
    _page->SetActive(false);
    // The handles go before the objects they stand for.
    _items.clear();
    SceneObjects::DeleteChildren(*_catalog->list);
    _description.DisposeView();
}

// ---- The list

void ProductsPagePresenter::Populate(const std::vector<ProductItemData*>& products)
{
    _items.clear();
    SceneObjects::DeleteChildren(*_catalog->list);
    _description.Populate();
    // Also clears _product, which may not be among the new products.
    HideDescription();
    for (ProductItemData* const product : products)
    {
        // A product left out here has no cell, so Select will not find it either.
        if (!IsListed(*product))
            continue;
        // MakeCell has to set the product, as CopyCell does, because RefreshCell reads it below.
        ProductCell& cell = MakeCell(*product);
        cell.OnClickEvent.Add(this, &ProductsPagePresenter::OnClick);
        _items.push_back(cell);
        RefreshCell(cell);
    }
    // Without a cell nothing can be chosen that Describe would put on the stage.
    if (_items.empty())
        _previewProvider.TryShow(nullptr);
}

void ProductsPagePresenter::SetUpCell(ProductCell& cell, ProductItemData& product)
{
    cell.Initialize(&product);
    cell.object().SetName(product.assetName());
    _shopProvider.SetPricing(product, cell.currency, cell.price, cell.oldPrice);
    _shopProvider.SetDiscount(product, cell.discount);
}

void ProductsPagePresenter::RefreshCell(ProductCell& cell)
{
    const bool isOwned = _shopProvider.IsProductPurchased(cell.GetProduct());
    (isOwned ? cell.purchasedState : cell.availableState)->Run();
}

// Goes through all the cells, whichever product the event named.
void ProductsPagePresenter::RefreshAll()
{
    if (_product)
        RefreshActions(*_product);
    for (const Handle<ProductCell>& cell : _items)
        RefreshCell(*cell);
}

void ProductsPagePresenter::ScrollTo(const ProductCell& cell)
{
    const ScrollView& scroll = *_catalog->productsScrollRect;
    scroll.content().SetAnchoredPosition(
        ScrollRectExtensions::GetSnapHorizontalPosition(scroll, *cell.object().Find<Element>()));
}

// ---- The chosen one

void ProductsPagePresenter::Select(const ProductItemData& product)
{
    for (const Handle<ProductCell>& cell : _items)
    {
        // Compared by address: it has to be the same object that Populate was given, as an equal
        // copy would match nothing.
        if (&cell->GetProduct() == &product)
            return SelectCell(*cell);
    }
}

void ProductsPagePresenter::SelectCell(ProductCell& cell)
{
    // Scrolling belongs to a choice made by code. A click goes through OnClick, which leaves the
    // list where it is and gives feedback instead.
    OnItemSelected(cell);
    ScrollTo(cell);
}

void ProductsPagePresenter::OnItemSelected(ProductCell& cell)
{
    // Set first, since overrides of the steps below can read it through product(). The event is
    // fired last, when the page already shows the new choice.
    _product = &cell.GetProduct();
    RefreshActions(*_product);
    SelectOnly(_items, cell);
    Describe(*_product);
    _services.eventMachine.FireShopProductChanged(_product);
}

void ProductsPagePresenter::OnClick(ProductCell& cell)
{
    OnItemSelected(cell);
    _rootScreen.PlayClickFeedback();
}

void ProductsPagePresenter::HideDescription()
{
    _product = nullptr;
    _description.HideDescription();
    _description.HideActions();
}

void ProductsPagePresenter::Ask(Event<ProductItemData&>& event)
{
    // The buttons may still fade while it is his already.
    if (_product && !_shopProvider.IsProductPurchased(*_product))
        event.Raise(*_product);
}

// The minute itself is not needed. The phrase is fetched once, so the description and the cells
// show the same time.
void ProductsPagePresenter::OnMinuteChanged(int)
{
    const Phrase timer = _shopProvider.GetDiscountTimer();
    _description.UpdateDiscountTimer(timer);
    for (const Handle<ProductCell>& cell : _items)
        _shopProvider.SetDiscountTimer(cell->discount, timer);
}

} // namespace game
