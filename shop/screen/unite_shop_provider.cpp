/*
 * Opens and closes the shop screen, and looks after the offers in the main menu. Each Show creates
 * the presenter, selects something, then shows it and reports the source. The existence of
 * _shopPresenter is what marks the shop as open, so further requests are ignored until
 * DisposePresenter has taken it away. Initialize loads the offers' pictures, and Dispose releases
 * them.
 */
#include "shop/screen/unite_shop_provider.h"

#include "flow/event_machine.h"
#include "platform/game.h"
#include "shop/offers/mm_unite_offers_presenter.h"
#include "shop/preview/preview_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_shop_screen_presenter.h"

namespace game
{

UniteShopProvider::UniteShopProvider(const ShopServices& services) : _services(services) {}

UniteShopProvider::~UniteShopProvider() = default;

// ---- Pictures

Routine UniteShopProvider::Initialize()
{
    const ShopData& data = _services.shopProvider.GetData();
    std::vector<Task<>> loads;
    const auto load = [&](const UniteShopCategoryData& category) {
        for (Task<>& task : _services.shopProvider.LoadOffersSprites(category.products))
            loads.push_back(std::move(task));
    };
    for (const UniteShopCategoryData* const category : data.uniteShopCategories)
    {
        // Decides for top categories only. The subcategories of an offers category are loaded
        // whatever their own screen type.
        if (category->screenType != UniteShopScreenType::Offers)
            continue;
        load(*category);
        for (const UniteShopCategoryData* const subcategory : category->subcategories)
            load(*subcategory);
    }
    load(*data.softCurrenciesCategory);
    load(*data.hardCurrenciesCategory);
    // All loads are collected before the first is awaited, and the routine ends once the last is
    // done.
    for (const Task<>& task : loads)
        co_await task;
}

// ---- Opening

void UniteShopProvider::Show(const std::string& source)
{
    // False means the shop is open already: the selection stays as it is, and nothing is reported.
    if (!CreatePresenter())
        return;
    // Selected before showing, so the screen doesn't appear without a category.
    _shopPresenter->SelectDefaultCategory();
    ShowPresenter();
    const std::vector<UniteShopCategoryData*>& categories = _services.shopProvider.GetData().uniteShopCategories;
    if (!categories.empty())
        _services.eventMachine.FireShopShow(categories.front(), source);
}

void UniteShopProvider::Show(ProductItemData& product, const std::string& source)
{
    if (!CreatePresenter())
        return;
    _shopPresenter->SelectProduct(product);
    ShowPresenter();
    _services.eventMachine.FireShopProductShow(&product, source);
}

void UniteShopProvider::Show(UniteShopCategoryData& category, const std::string& source)
{
    if (!CreatePresenter())
        return;
    _shopPresenter->SelectCategory(category);
    ShowPresenter();
    _services.eventMachine.FireShopShow(&category, source);
}

void UniteShopProvider::ShowVehicles(const std::string& source)
{
    Show(*_services.shopProvider.GetData().uniteVehiclesCategory, source);
}

void UniteShopProvider::ShowWeapons(const std::string& source)
{
    Show(*_services.shopProvider.GetData().uniteWeaponsCategory, source);
}

void UniteShopProvider::ShowBalance(const std::string& source)
{
    Show(*_services.shopProvider.GetData().uniteCurrencyCategory, source);
}

bool UniteShopProvider::CreatePresenter()
{
    if (_shopPresenter)
        return false;
    _shopPresenter = std::make_unique<UniteShopScreenPresenter>(_services);
    try
    {
        _shopPresenter->Create();
        _shopPresenter->Populate();
    }
    catch (...)
    {
        // The next request tries anew.
        _shopPresenter.reset();
        throw;
    }
    // Subscribed only after the screen was made, so a failed attempt leaves through the catch
    // block alone.
    _shopPresenter->OnCloseEvent.Add(this, &UniteShopProvider::OnPresenterClose);
    // The screen can also vanish without the player closing it, for instance with its scene. That
    // counts as a close, but not as one by the user.
    _shopPresenter->OnObjectDestroyedEvent.AddFor(_life, [this] { DisposePresenter(false); });
    return true;
}

void UniteShopProvider::ShowPresenter()
{
    _shopPresenter->Show();
    OnShowEvent.Raise();
}

// ---- Closing

void UniteShopProvider::OnPresenterClose()
{
    // The shop stays open until the callback comes, and requests to show it are still refused
    // meanwhile.
    _services.shopProvider.ShowShopCloseInterstitial(_life, [this] { DisposePresenter(true); });
}

void UniteShopProvider::DisposePresenter(bool isUserAction)
{
    // Listeners find it closed, and its own screen may tell of its end once more.
    const std::unique_ptr<UniteShopScreenPresenter> presenter = std::move(_shopPresenter);
    // Makes a second call harmless: the first has emptied the member, so the close events are
    // raised once for each opening.
    if (!presenter)
        return;
    _services.previewProvider.Hide();
    // Raised on every way of closing, because UniteShopHandler ends the pause and brings back the
    // camera on it. The presenter lives until the end of this method, so it still exists while
    // listeners run.
    OnCloseEvent.Raise();
    if (isUserAction)
        OnCloseByUserEvent.Raise();
}

// ---- Offers of the main menu

Task<> UniteShopProvider::InitMainMenuOffers(MmUniteOffersView& view)
{
    // A second call replaces the earlier presenter.
    _mainMenuOffersPresenter =
        std::make_unique<MmUniteOffersPresenter>(view.game(), _services.shopProvider, _services.eventMachine, view);
    MmUniteOffersPresenter& presenter = *_mainMenuOffersPresenter;
    // Passed on, so listeners can subscribe here once and needn't follow each new presenter.
    presenter.OnOfferShowEvent.AddFor(_life, [this] { OnMainMenuOfferShowEvent.Raise(); });
    presenter.OnOfferHideEvent.AddFor(_life, [this] { OnMainMenuOfferHideEvent.Raise(); });
    co_await presenter.Create();
    // The menu may have gone while they were loading.
    if (_mainMenuOffersPresenter.get() == &presenter)
        presenter.Populate();
}

void UniteShopProvider::DisposeMainMenuOffers() { _mainMenuOffersPresenter.reset(); }

// ---- End

void UniteShopProvider::Dispose()
{
    DisposeMainMenuOffers();
    // An open shop still raises OnCloseEvent here, but not the event for a close by the user.
    DisposePresenter(false);
    // Comes last, when both presenters have been let go.
    _services.shopProvider.ReleaseOfferSprites();
}

} // namespace game
