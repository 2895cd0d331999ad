/*
 * Builds the welcome screen from its template and fills in the gift's icon and its count or
 * description.
 */
#include "progression/partner/hamster_welcome_screen.h"

#include "platform/game.h"
#include "progression/partner/hamster_service_data.h"
#include "progression/rewards/gift_day_item.h"

namespace game
{

HamsterScreen& HamsterWelcomePresenter::Create()
{
    HamsterWelcomeScreen& screen = game().world().Instantiate(data().welcomeViewTemplate);
    // Nothing checks for null, so the data must name a welcome gift with an item.
    const GiftDayItem& gift = *data().welcomeGift->gift;
    screen.giftIcon->SetSprite(gift.icon);
    screen.giftText->SetText(gift.GetCountOrDescription(game()));
    return screen;
}

REFLECT(HamsterWelcomeScreen, HamsterScreen) { FIELDS(HamsterWelcomeScreen, giftIcon, giftText) }

} // namespace game
