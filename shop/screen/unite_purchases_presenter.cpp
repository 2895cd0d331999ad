/*
 * Two small presenters: one shows what was just granted, the other says that money is short. The
 * first works in two steps around a grant, collecting the contents before it and showing them
 * after it, until the player takes them. The second shows a message for a currency and, when its
 * button is clicked, hides it and raises an event.
 */
#include "shop/screen/unite_purchases_presenter.h"

#include "core/texts/ln.h"
#include "shop/products/iap_provider.h"
#include "shop/products/shop_provider.h"
#include "shop/screen/unite_shop_screen.h"

namespace game
{

// ---- What he has received

UnitePurchasesPresenter::UnitePurchasesPresenter(IInteractionFeedbacks& interactions, ShopProvider& shopProvider,
                                                 UnitePurchasesScreen& view)
    : _interactions(interactions), _shopProvider(shopProvider), _view(view),
      _content(interactions, shopProvider, {view.list, view.list, {}})
{
    IAPProvider& iap = shopProvider.GetIapProvider();
    // Both events are needed: this one fills _received and the next one shows it. Each grant
    // overwrites the list, so it holds the latest only.
    _listeners.Add(iap.OnBeforeProductAcceptedEvent, this, &UnitePurchasesPresenter::OnBeforeProductAccepted);
    _listeners.Add(iap.OnAfterProductAcceptedEvent, this, &UnitePurchasesPresenter::OnProductAccepted);
    _listeners.Add(view.takeButton->onClick, this, &UnitePurchasesPresenter::OnTake);
}

void UnitePurchasesPresenter::OnBeforeProductAccepted(const ProductItemData& product, bool isDashboard)
{
    // Afterwards the gifts that come with it count as received.
    _received = isDashboard ? _shopProvider.CreateContentItemsWithGifts(product.lots)
                            : _shopProvider.CreateContentItems(product.lots);
}

void UnitePurchasesPresenter::OnProductAccepted(const ProductItemData&, bool)
{
    // Filled before the screen is made visible, so old contents are not seen.
    _content.Populate(_received);
    _view->object().SetActive(true);
    _interactions.PlayPurchaseFeedback();
}

void UnitePurchasesPresenter::OnTake()
{
    _view->object().SetActive(false);
    _interactions.PlayClickFeedback();
    OnTakeEvent.Raise();
}

// ---- What he lacks

UniteLowBalancePresenter::UniteLowBalancePresenter(const ShopProvider& shopProvider, UniteLowBalanceMessage& view)
    : _shopProvider(shopProvider), _view(view),
      _click(view.chargeButton->onClick.Subscribe([this] { OnChargeClicked(); }))
{
}

void UniteLowBalancePresenter::Show(CurrencyType currency)
{
    // A currency without data changes nothing, and no message is started.
    const CurrencyData* const data = _shopProvider.GetCurrencyData(currency);
    if (!data)
        return;
    _view->iconImage->SetSprite(data->currency->itemIcon);
    _view->messageText->SetText(Ln::Get(_view->game(), data->lowBalanceMessage));
    // An earlier showing must not take it away.
    _view->showRunnable->Stop();
    _view->showRunnable->Run();
}

void UniteLowBalancePresenter::Hide()
{
    // Stopped before hiding, so that a running showing doesn't carry on behind the hidden message.
    _view->showRunnable->Stop();
    _view->object().SetActive(false);
}

void UniteLowBalancePresenter::OnChargeClicked()
{
    // The message is gone before listeners move the player elsewhere.
    Hide();
    OnBalanceEvent.Raise();
}

} // namespace game
