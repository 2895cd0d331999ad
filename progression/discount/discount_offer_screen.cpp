/*
 * Fills a discount screen from one offer item and the remote configuration. Initialize subscribes
 * the two buttons, then writes image and texts; parts that a view may lack are checked first.
 * Gifts are added last, and only with a content container and a current offer.
 */
#include "progression/discount/discount_offer_screen.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "progression/discount/discount_offer_data_provider.h"
#include "shop/screen/unite_items.h"

namespace game
{

void DiscountOfferScreenPresenter::Initialize()
{
    _clicks.Add(View->closeButton->onClick.Subscribe([this] { Close(true, false); }));
    _clicks.Add(
        View->continueButton->onClick.Subscribe([this] { OnContinueEvent.Raise(DiscountOfferScreenData(Data)); }));
    Game& game = View->game();
    const DiscountOfferItemData& offer = *Data.OfferData;
    // Without a configuration the texts get 0 percent and the dates are left as they stand in the
    // view.
    const DiscountOfferRemoteConfig* const config = _dataProvider.GetOfferConfig();
    const int percent = config ? config->discountPercent : 0;
    View->image->SetSprite(offer.image);
    View->title->SetText(Ln::Get(game, offer.title, percent));
    View->subtitle->SetText(Ln::Get(game, offer.subtitle, percent));
    View->description->SetText(Ln::Get(game, offer.description, percent));
    if (View->notice)
        View->notice->SetText(Ln::Get(game, offer.notice));
    if (View->dates && config)
        View->dates->SetText(Strings::GetDatesPeriod(config->startDateTime, config->finishDateTime));
    if (View->content && _dataProvider.HasOffer())
        ShowGifts();
}

void DiscountOfferScreenPresenter::ShowGifts()
{
    World& world = View->game().world();
    // One card is made for each presentable product, not for each gift item: the factory decides
    // how the items of the group are combined.
    for (const auto& gift : PresentableProductFactory().Create(_dataProvider.GetOffer()->giftsGroup->giftItems))
        world.Instantiate(_data.giftTemplate, View->content.get()).Show(gift, _shopData);
}

REFLECT(DiscountOfferScreenView, BaseScreenView)
{
    FIELDS(DiscountOfferScreenView, image, title, subtitle, description, continueButton, closeButton)
    OPTIONAL_FIELDS(DiscountOfferScreenView, dates, notice, content)
}

} // namespace game
