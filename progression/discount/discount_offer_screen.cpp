#include "progression/discount/discount_offer_screen.h"

#include "core/texts/ln.h"
#include "core/texts/strings.h"
#include "progression/discount/discount_offer_data_provider.h"
#include "shop/products/shop_data.h"

namespace game
{

void DiscountOfferScreenPresenter::Initialize()
{
    _clicks.Add(View->closeButton->onClick.Subscribe([this] { Close(true, false); }));
    _clicks.Add(
        View->continueButton->onClick.Subscribe([this] { OnContinueEvent.Raise(DiscountOfferScreenData(Data)); }));
    Game& game = View->game();
    const DiscountOfferItemData& offer = *Data.OfferData;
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
    Game& game = View->game();
    for (const DiscountGiftItemData* const gift : _dataProvider.GetOffer()->giftsGroup->giftItems)
    {
        const DiscountGiftCard& card = game.world().Instantiate(_data.giftTemplate, View->content.get());
        const int extra = gift->ExtraCount();
        const int count = !gift->IsSingleItem() ? 0 : extra > 0 ? extra : gift->MainCount();
        card.rays->SetActive(gift->rarity() == ItemRarity::Legendary);
        card.counterContainer->SetActive(count > 1);
        card.counter->SetText(Strings::GetPositiveSignedSeparatedCount(count));
        card.icon->SetSprite(gift->icon());
        card.title->SetText(Ln::Get(game, gift->title()));
        card.background->SetColor(_shopData.GetRarityColor(gift->rarity()));
    }
}

REFLECT(DiscountGiftCard, Component)
{
    FIELDS(DiscountGiftCard, rays, background, icon, title, counterContainer, counter)
}
REFLECT(DiscountOfferScreenView, BaseScreenView)
{
    FIELDS(DiscountOfferScreenView, image, title, subtitle, description, continueButton, closeButton)
    OPTIONAL_FIELDS(DiscountOfferScreenView, dates, notice, content)
}

} // namespace game
