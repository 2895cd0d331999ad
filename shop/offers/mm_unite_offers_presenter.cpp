/*
 * Fills a main menu row with a button for each offer not yet bought, and opens the offer screen on
 * a click. Create loads the button template and the pictures and has to finish before Populate,
 * which uses both. A purchase rebuilds the row, and hiding the screen makes the row clickable
 * again.
 */
#include "shop/offers/mm_unite_offers_presenter.h"

#include "flow/scene_objects.h"
#include "platform/game.h"
#include "shop/products/shop_provider.h"

namespace game
{

MmUniteOffersPresenter::MmUniteOffersPresenter(Game& game, ShopProvider& shopProvider, EventMachine& eventMachine,
                                               MmUniteOffersView& view)
    : _game(game), _shopProvider(shopProvider), _eventMachine(eventMachine), _view(view),
      _itemCreator(game.assets(), shopProvider.GetData().mmOfferButtonItem), _pictures(game),
      _contentPresenter(view, shopProvider, {{}, view.offerScreen->content, {}})
{
}

MmUniteOffersPresenter::~MmUniteOffersPresenter() { ClearRow(); }

// ---- The row

Task<> MmUniteOffersPresenter::Create()
{
    co_await _itemCreator.LoadAsync();
    // The loads are gathered first and then awaited, so Create ends only when every picture is
    // done.
    std::vector<Task<>> loads;
    for (const ProductItemData* const product : _shopProvider.GetData().offersMainMenu)
    {
        _pictures.Load(product->offer->sprite, loads);
        _pictures.Load(product->offer->cover, loads);
    }
    for (const Task<>& load : loads)
        co_await load;
}

void MmUniteOffersPresenter::Populate()
{
    // Clearing first keeps a repeated call, as after a purchase, from doubling the row.
    ClearRow();
    for (ProductItemData* const product : _shopProvider.GetData().offersMainMenu)
    {
        if (_shopProvider.IsProductPurchased(*product))
            continue;
        MmUniteOfferButton& button = _game.world().Instantiate(_itemCreator.GetResource(), _view->offersList.get());
        button.Init(*product);
        button.icon->SetSprite(_pictures.Get(product->offer->sprite));
        button.title->SetText(product->offer->Title(_game));
        button.OnClickEvent.Add(this, &MmUniteOffersPresenter::OnItemClicked);
    }
}

void MmUniteOffersPresenter::ClearRow()
{
    // The destructor comes here too, when the view or its list may already be gone.
    if (_view && _view->offersList)
        SceneObjects::DeleteChildren(*_view->offersList);
}

// ---- One offer

void MmUniteOffersPresenter::OnItemClicked(ProductItemData& product)
{
    // The exchange sets the flag and returns its old value, so further clicks are ignored until
    // OnOfferHidden resets it.
    if (std::exchange(_offerVisible, true))
        return;
    // A fresh purchases presenter is made for each opened offer and dropped when the offer hides.
    _purchasesPresenter.emplace(*_view, _shopProvider, *_view->purchasesScreen);
    _purchasesPresenter->OnTakeEvent.Add(this, &MmUniteOffersPresenter::OnTakePurchase);
    _contentPresenter.Populate(_shopProvider.CreateContentItemsWithGifts(product.lots));
    _view->offerScreen->Show(_shopProvider, _pictures.Get(product.offer->cover), product, _eventMachine);
    _hidden = _view->offerScreen->OnDisableEvent.Subscribe([this] { OnOfferHidden(); });
    _view->PlayClickFeedback();
    OnOfferShowEvent.Raise();
}

void MmUniteOffersPresenter::OnTakePurchase()
{
    _view->offerScreen->OnPurchaseComplete();
    // Rebuilding leaves out whatever now counts as purchased.
    Populate();
}

void MmUniteOffersPresenter::OnOfferHidden()
{
    _offerVisible = false;
    _purchasesPresenter.reset();
    _hidden.End();
    OnOfferHideEvent.Raise();
}

} // namespace game
