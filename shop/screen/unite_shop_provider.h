#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/base/routines.h"
#include "platform/base/tasks.h"
#include "shop/screen/shop_services.h"

#include <memory>
#include <string>

namespace game
{

class MmUniteOffersPresenter;
class MmUniteOffersView;
class ProductItemData;
class UniteShopCategoryData;
class UniteShopScreenPresenter;

/// The way into the shop, from wherever the source says. While it is open, further requests do nothing.
class UniteShopProvider
{
public:
    explicit UniteShopProvider(const ShopServices& services);
    UniteShopProvider(const UniteShopProvider&) = delete;
    ~UniteShopProvider();
    const Life& life() const { return _life; }

    /// Loads the pictures of all that is offered.
    Routine Initialize();
    /// Closes the shop.
    void Dispose();

    void Show(const std::string& source);
    /// With the product chosen.
    void Show(ProductItemData& product, const std::string& source);
    void Show(UniteShopCategoryData& category, const std::string& source);
    void ShowVehicles(const std::string& source);
    void ShowWeapons(const std::string& source);
    /// Where money and gold are sold, for who is short of them.
    void ShowBalance(const std::string& source);

    Event<> OnShowEvent;
    /// However it was closed.
    Event<> OnCloseEvent;
    Event<> OnCloseByUserEvent;

    // ---- Offers of the main menu

    /// Shows them on the view, until DisposeMainMenuOffers.
    Task<> InitMainMenuOffers(MmUniteOffersView& view);
    void DisposeMainMenuOffers();
    /// One of them was opened, or closed.
    Event<> OnMainMenuOfferShowEvent;
    Event<> OnMainMenuOfferHideEvent;

private:
    /// False when it is open already, or can't be made.
    bool CreatePresenter();
    void ShowPresenter();
    void OnPresenterClose();
    void DisposePresenter(bool isUserAction);

    ShopServices _services;
    std::unique_ptr<UniteShopScreenPresenter> _shopPresenter;
    std::unique_ptr<MmUniteOffersPresenter> _mainMenuOffersPresenter;
    OwnLife _life;
};

} // namespace game
