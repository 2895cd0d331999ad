#pragma once

#include "shop/screen/unite_content_presenter.h"
#include "shop/screen/unite_pages.h"

namespace game
{

/// Shows what the player has received, whenever something is granted.
class UnitePurchasesPresenter
{
public:
    UnitePurchasesPresenter(IInteractionFeedbacks& interactions, ShopProvider& shopProvider,
                            UnitePurchasesScreen& view);
    UnitePurchasesPresenter(const UnitePurchasesPresenter&) = delete;

    Event<> OnTakeEvent;

private:
    void OnBeforeProductAccepted(const ProductItemData& product, bool isDashboard);
    void OnProductAccepted(const ProductItemData& product, bool isDashboard);
    void OnTake();

    IInteractionFeedbacks& _interactions;
    const ShopProvider& _shopProvider;
    Handle<UnitePurchasesScreen> _view;
    UniteContentPresenter _content;
    PresentableProducts _received;
    Subscriptions _listeners;
};

/// Tells the player that he can't pay, and leads him to where money and gold are sold.
class UniteLowBalancePresenter
{
public:
    UniteLowBalancePresenter(const ShopProvider& shopProvider, UniteLowBalanceMessage& view);
    UniteLowBalancePresenter(const UniteLowBalancePresenter&) = delete;

    void Show(CurrencyType currency);
    /// He has gone on to something else.
    void Hide();
    Event<> OnBalanceEvent;

private:
    void OnChargeClicked();

    const ShopProvider& _shopProvider;
    Handle<UniteLowBalanceMessage> _view;
    Subscription _click;
};

} // namespace game
