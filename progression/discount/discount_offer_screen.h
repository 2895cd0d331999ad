/*
 * Defines the data, the view and the presenter of the discount screens. The presenter takes the
 * offer item from the screen data, and the percentage, dates and gifts from the data provider. It
 * keeps references to the provider, the service data and the shop data, so these must outlive it.
 */
#pragma once

#include "platform/interface/widgets.h"
#include "progression/discount/discount_offer_data.h"
#include "ui/screens/screen_presenter.h"

namespace game
{

class DiscountOfferDataProvider;
class ShopData;

struct DiscountOfferScreenData : BaseScreenData
{
    // Must be set before the screen is shown, since Initialize dereferences it.
    const DiscountOfferItemData* OfferData = nullptr;
};

class DiscountOfferScreenView : public BaseScreenView
{
    REFLECTED(DiscountOfferScreenView)
public:
    Handle<Image> image;
    Handle<Label> title;
    Handle<Label> subtitle;
    Handle<Label> description;
    // None of these has to be there.
    Handle<Label> dates;
    Handle<Label> notice;
    Handle<Object> content;

    Handle<Button> continueButton;
    Handle<Button> closeButton;
};

/// Tells of the sale, or of the presents that come with it.
class DiscountOfferScreenPresenter
    : public BaseTemplateScreenPresenter<DiscountOfferScreenView, DiscountOfferScreenData>
{
public:
    DiscountOfferScreenPresenter(const DiscountOfferDataProvider& dataProvider, const DiscountOfferServiceData& data,
                                 const ShopData& shopData, const Handle<DiscountOfferScreenView>& original)
        : BaseTemplateScreenPresenter(original), _dataProvider(dataProvider), _data(data), _shopData(shopData)
    {
    }

    Event<DiscountOfferScreenData> OnContinueEvent;

protected:
    void Initialize() override;
    // Drops the button subscriptions that Initialize made, so a released screen raises nothing and
    // the next showing starts with no old ones.
    void Release() override { _clicks.Clear(); }

private:
    void ShowGifts();

    const DiscountOfferDataProvider& _dataProvider;
    const DiscountOfferServiceData& _data;
    const ShopData& _shopData;
    Subscriptions _clicks;
};

} // namespace game
