#pragma once

#include "platform/game.h"
#include "shop/offers/offer_impression_data.h"
#include "shop/player_service_data.h"

namespace game
{

/// Lets a first game begin at once, without anything that opens by itself.
inline void LeaveOutFilm(Game& game)
{
    game.assets().Get<PlayerServiceData>("PlayerServiceData").showGameplayPromo = false;
    game.assets().Get<OfferImpressionData>("OfferImpressionData").rules.clear();
}

} // namespace game
