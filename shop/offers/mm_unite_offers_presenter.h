#pragma once

#include "core/helpers/local_asset_loader.h"
#include "shop/offers/mm_unite_offers_view.h"
#include "shop/products/offer_pictures.h"
#include "shop/screen/unite_purchases_presenter.h"

#include <optional>

namespace game
{

/// Shows the offers of the main menu, and what the player takes of them.
class MmUniteOffersPresenter
{
public:
    MmUniteOffersPresenter(Game& game, ShopProvider& shopProvider, EventMachine& eventMachine, MmUniteOffersView& view);
    MmUniteOffersPresenter(const MmUniteOffersPresenter&) = delete;
    ~MmUniteOffersPresenter();
    const Life& life() const { return _life; }

    /// Loads buttons and pictures. An offer without a picture is shown without.
    Task<> Create();
    /// A button for each offer that the player does not own yet.
    void Populate();

    Event<> OnOfferShowEvent;
    Event<> OnOfferHideEvent;

private:
    void ClearRow();
    void OnItemClicked(ProductItemData& product);
    void OnTakePurchase();
    void OnOfferHidden();

    Game& _game;
    ShopProvider& _shopProvider;
    EventMachine& _eventMachine;
    Handle<MmUniteOffersView> _view;
    LocalAssetGOReferenceLoader<MmUniteOfferButton> _itemCreator;
    OfferPictures _pictures;
    UniteContentPresenter _contentPresenter;
    /// While an offer is open.
    std::optional<UnitePurchasesPresenter> _purchasesPresenter;
    bool _offerVisible = false;
    Subscription _hidden;
    OwnLife _life;
};

} // namespace game
