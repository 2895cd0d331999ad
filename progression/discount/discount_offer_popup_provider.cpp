#include "progression/discount/discount_offer_popup_provider.h"

#include "progression/discount/discount_offer_provider.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

void DiscountOfferPopupProvider::AddListeners()
{
    _listeners.Add(_shopProvider.OnCloseByUserEvent.Subscribe([this] { PopupPurchaseOffer(_placement + "_shop"); }));
    _listeners.Add(_offerProvider.OnScreenContinueEvent.Subscribe(
        [this](const DiscountOfferScreenData& data) { OnContinue(data); }));
    _listeners.Add(
        _offerProvider.OnScreenClosedEvent.Subscribe([this](const DiscountOfferScreenData&, bool isUserAction, bool) {
            if (isUserAction && !_shopPresented && !_purchaseOfferPresented)
                PopupPurchaseOffer(_placement);
        }));
    _listeners.Add(
        _offerProvider.GetDataProvider().OnActivatedEvent.Subscribe([this] { PopupMainOffer(AttractorPlacement); }));
}

void DiscountOfferPopupProvider::PopupMainOffer(const std::string& placement)
{
    const DiscountOfferDataProvider& event = _offerProvider.GetDataProvider();
    if (_mainOfferPresented || !event.IsEventActivated())
        return;
    _placement = placement;
    _mainOfferPresented = true;
    if (event.MainOfferEnabled())
        _offerProvider.ShowMainOfferScreen(placement);
    else
        PopupPurchaseOffer(placement);
}

void DiscountOfferPopupProvider::PopupPurchaseOffer(const std::string& placement)
{
    const DiscountOfferDataProvider& event = _offerProvider.GetDataProvider();
    if (!_mainOfferPresented || _purchaseOfferPresented || !event.IsEventActivated() || event.IsGiftReceived() ||
        !event.PurchaseOfferEnabled())
        return;
    _purchaseOfferPresented = true;
    _offerProvider.ShowPurchaseOfferScreen(placement);
}

void DiscountOfferPopupProvider::OnContinue(const DiscountOfferScreenData& data)
{
    if (_offerProvider.GetDataProvider().HasOffer())
    {
        _shopPresented = true;
        _shopProvider.Show(_placement + "_" + data.ScreenId);
    }
    _offerProvider.CloseScreens();
}

} // namespace game
