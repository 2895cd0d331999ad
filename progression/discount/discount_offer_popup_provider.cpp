#include "progression/discount/discount_offer_popup_provider.h"

#include "flow/player_attention.h"
#include "progression/discount/discount_offer_provider.h"
#include "shop/screen/unite_shop_provider.h"

namespace game
{

void DiscountOfferPopupProvider::AddListeners()
{
    _listeners.Add(_shopProvider.OnCloseByUserEvent.Subscribe([this] { OnClosed(_placement + "_shop"); }));
    _listeners.Add(_offerProvider.OnScreenContinueEvent.Subscribe(
        [this](const DiscountOfferScreenData& data) { OnContinue(data); }));
    _listeners.Add(
        _offerProvider.OnScreenClosedEvent.Subscribe([this](const DiscountOfferScreenData&, bool isUserAction, bool) {
            if (isUserAction && !_shopPresented)
                OnClosed(_placement);
        }));
    _listeners.Add(
        _offerProvider.GetDataProvider().OnActivatedEvent.Subscribe([this] { PopupMainOffer(AttractorPlacement); }));
}

bool DiscountOfferPopupProvider::PopupMainOffer(const std::string& placement)
{
    const DiscountOfferDataProvider& event = _offerProvider.GetDataProvider();
    if (_mainOfferPresented || !event.IsEventActivated())
        return false;
    _placement = placement;
    _mainOfferPresented = true;
    if (!event.MainOfferEnabled())
        return PopupPurchaseOffer(placement);
    _offerProvider.ShowMainOfferScreen(placement);
    return true;
}

bool DiscountOfferPopupProvider::CanPopupPurchaseOffer() const
{
    const DiscountOfferDataProvider& event = _offerProvider.GetDataProvider();
    return _mainOfferPresented && !_purchaseOfferPresented && event.IsEventActivated() && !event.IsGiftReceived() &&
           event.PurchaseOfferEnabled();
}

bool DiscountOfferPopupProvider::PopupPurchaseOffer(const std::string& placement)
{
    if (!CanPopupPurchaseOffer())
        return false;
    _purchaseOfferPresented = true;
    _offerProvider.ShowPurchaseOfferScreen(placement);
    return true;
}

void DiscountOfferPopupProvider::OnClosed(const std::string& placement)
{
    if (CanPopupPurchaseOffer())
        _playerAttention.WhenFree(_life, [this, placement] { return PopupPurchaseOffer(placement); });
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
