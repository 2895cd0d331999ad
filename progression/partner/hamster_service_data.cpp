/*
 * Lists the settings of the promotion for reflection, including the templates of both screens and
 * the welcome gift.
 */
#include "progression/partner/hamster_service_data.h"

#include "progression/partner/hamster_promo_screen.h"
#include "progression/partner/hamster_welcome_screen.h"
#include "progression/rewards/gift_day_item.h"

namespace game
{

REFLECT(HamsterServiceData, Asset)
{
    // The two lists together name every data member. The methods url and token are left out, since
    // they only choose by isStaging.
    FIELDS(HamsterServiceData, active, firstRunCooldown, firstSessionTrackCooldown, trackCooldown, instructionUrl,
           defaultActionsCount, isStaging, tokenStaging, tokenProduction, promoId, urlProduction, urlStaging,
           methodLogin, methodRegisterEvent, methodCreateCode)
    FIELDS(HamsterServiceData, maxLoginGroupsTries, maxLoginTries, loginGroupAttemptsDelaySeconds,
           loginAttemptDelaySeconds, timeoutSeconds, redirectLimit, promoViewTemplate, welcomeViewTemplate, welcomeGift)
}

} // namespace game
