#pragma once

#include "core/saving/storage.h"
#include "core/time/worker.h"
#include "platform/game.h"
#include "progression/records.h"
#include "shop/offers/offer_impression_data.h"
#include "shop/player_service_data.h"

#include <limits>

namespace game
{

/// Lets a first game begin at once: whatever opens by itself, the film and the screens after it, is left out here.
inline void LeaveOutFilm(Game& game)
{
    constexpr int Never = std::numeric_limits<int>::max();
    PlayerServiceData& shown = game.assets().Get<PlayerServiceData>("PlayerServiceData");
    shown.showGameplayPromo = false;
    shown.showDailyRewardSession = Never;
    shown.showOfferSession = Never;
    game.assets().Get<OfferImpressionData>("OfferImpressionData").rules.clear();
    Storage<HamsterStorage> partner(game, "hamster.storage");
    partner.Load();
    partner.GetData()->welcomeShowed = true;
    partner.Save();
}

/// The story does not begin by itself.
inline void LeaveOutStory(Game& game) { game.assets().Get<WorkerSettings>("MissionsWorker").enabled = false; }

} // namespace game
