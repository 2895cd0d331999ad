#pragma once

#include "shop/offers/offer_screen.h"
#include "shop/screen/unite_shop_screen.h"

namespace game
{

/// In the main menu's row of offers.
class MmUniteOfferButton : public Component
{
    REFLECTED(MmUniteOfferButton)
public:
    Handle<Button> button;
    Handle<Image> icon;
    Handle<Label> title;

    void Init(ProductItemData& product) { _product = &product; }
    void WhenEnabled() override;
    void WhenDisabled() override { _click.End(); }
    OwnedEvent<MmUniteOfferButton, ProductItemData&> OnClickEvent;

private:
    ProductItemData* _product = nullptr;
    Subscription _click;
};

/// Opens over the main menu and shows what the offer contains.
class MmUniteOfferScreen : public OfferScreen
{
    REFLECTED(MmUniteOfferScreen)
public:
    Handle<Label> titleText;
    Handle<Object> oldPriceContainer;
    /// Takes the cells of the contents.
    Handle<Object> content;

    void Show(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data, EventMachine& eventMachine);

private:
    void Report(const std::string& action) override;
    void ShowCloseInterstitial(std::function<void()> onComplete) override;
    void Hide() override { object().SetActive(false); }
};

/// The main menu's share of the shop.
class MmUniteOffersView : public Component, public IInteractionFeedbacks
{
    REFLECTED(MmUniteOffersView)
public:
    /// Takes the buttons.
    Handle<Object> offersList;
    Handle<MmUniteOfferScreen> offerScreen;
    Handle<UnitePurchasesScreen> purchasesScreen;
    Handle<FeedbackPlayer> clickFeedback;
    Handle<FeedbackPlayer> purchaseFeedback;

    void PlayClickFeedback() override { clickFeedback->Play(); }
    void PlayPurchaseFeedback() override { purchaseFeedback->Play(); }
};

} // namespace game
