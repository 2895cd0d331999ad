/*
 * Runs the page of offers, where choosing a product lists its contents and choosing one of those
 * shows it. Describe fills the content list and selects the first visible item, and
 * OnContentSelected then tries a model and writes the description. An accepted purchase sends the
 * chosen product through Describe again.
 */
#include "shop/screen/unite_offers_presenter.h"

#include "core/texts/strings.h"
#include "core/words.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_shop_screen.h"

namespace game
{

UniteOffersPresenter::UniteOffersPresenter(UniteShopScreen& rootScreen, const ShopServices& services,
                                           UniteOffersScreen& view)
    : ProductsPagePresenter(rootScreen, services, view.object(), *view.catalog), _offers(view.offers),
      _content(rootScreen, services.shopProvider,
               {_offers->offerContent, _offers->offerContent, _offers->offerContentParent})
{
    // Has to be in place before Describe selects anything, or that first selection would go
    // unheard.
    _content.OnItemSelectedEvent.Add(this, &UniteOffersPresenter::OnContentSelected);
}

void UniteOffersPresenter::Hide()
{
    ProductsPagePresenter::Hide();
    _content.DisposeView();
}

void UniteOffersPresenter::AddListeners(Subscriptions& listeners)
{
    ProductsPagePresenter::AddListeners(listeners);
    // The presents of a sale came with it, and are promised no longer.
    listeners.Add(
        _shopProvider.GetIapProvider().OnAfterProductAcceptedEvent.Subscribe([this](const ProductItemData&, bool) {
            // Nothing may be chosen yet. Otherwise the list is built anew, which also scrolls it
            // back and selects its first visible item.
            if (product())
                Describe(*product());
        }));
}

ProductCell& UniteOffersPresenter::MakeCell(ProductItemData& product)
{
    UniteOfferItem& cell = CopyCell(_shopProvider.GetData().uniteOfferTemplate, product);
    const OfferItemData& offer = *product.offer;
    cell.icon->SetSprite(_shopProvider.GetHeroSprite(offer));
    cell.title->SetText(offer.Title(cell.game()));
    // An offer with a value of 0 percent hides the label, though its text is still set below.
    SetActive(cell.valueText, offer.valuePercent > 0);
    cell.valueText->SetText(Strings::GetOfferValuePercent(cell.game(), offer.valuePercent));
    cell.popularTag->SetActive(offer.isPopular);
    cell.noRealMoney->SetActive(product.currency == CurrencyType::Dashboard);
    return cell;
}

void UniteOffersPresenter::Describe(ProductItemData& product)
{
    const PresentableProducts items = _shopProvider.CreateContentItems(product.lots);
    _content.Populate(items);
    // The presents of a sale come only with what is simply taken.
    if (product.currency == CurrencyType::Dashboard)
        _content.PopulateExtraSection(WordIDs::app_gifts, _shopProvider.CreateContentGiftsItems());
    // The last product may have been scrolled down, so the new one starts from the top.
    _offers->offerContentScrollRect->content().SetAnchoredPosition({});
    // Only the product's own items are tried, so a gift is not selected here. If all are hidden,
    // the loop ends without a selection.
    for (const std::shared_ptr<IPresentableProduct>& item : items)
    {
        // Hidden ones are not listed.
        if (!item->IsHiddenContent())
            return _content.Select(*item);
    }
}

void UniteOffersPresenter::OnContentSelected(UniteOfferContentItem& cell)
{
    const IPresentableProduct& item = *cell.GetPresentable();
    // Null when the main item is no ItemObject; the cast to SkinObject below then fails as well,
    // and no dressing is tried.
    const ItemObject* const shown = dynamic_cast<const ItemObject*>(item.GetMainItem());
    bool hasModel = _previewProvider.TryShow(shown);
    if (!hasModel && dynamic_cast<const SkinObject*>(shown))
    {
        // Clothes need somebody to wear them.
        _previewProvider.ResetSkin();
        hasModel = _previewProvider.TryShowSkin(shown);
    }
    // The icon stands in exactly when neither attempt gave a model. A product has to be chosen by
    // now, as its offer names the pack.
    _description.SetPresentable(product()->offer->Title(cell.game()), item, !hasModel);
}

} // namespace game
