#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <string>

namespace platform
{
class Game;
}

namespace game
{

class AdvertsProvider;
class BreakPauseProvider;
class BreakPauseScreen;
class EventMachine;
class GiftsController;
class OfferImpressionProvider;

/// Makes up for the interstitials of a gameplay scene: each comes with a gift, which a rewarded advert in its
/// place doubles.
class AdvertsGameplayController
{
public:
    static constexpr int BonusMultiplier = 2;

    AdvertsGameplayController(Game& game, AdvertsProvider& advertsProvider, GiftsController& giftsController,
                              BreakPauseProvider& breakPauseProvider, OfferImpressionProvider& offerImpressionProvider,
                              EventMachine& eventMachine)
        : _game(game), _advertsProvider(advertsProvider), _giftsController(giftsController),
          _breakPauseProvider(breakPauseProvider), _offerImpressionProvider(offerImpressionProvider),
          _eventMachine(eventMachine)
    {
    }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnBreakPauseRun(BreakPauseScreen& screen);
    void OnInterstitialRequested(const std::string& placement);
    void OnInterstitialComplete();

    Game& _game;
    AdvertsProvider& _advertsProvider;
    GiftsController& _giftsController;
    BreakPauseProvider& _breakPauseProvider;
    OfferImpressionProvider& _offerImpressionProvider;
    EventMachine& _eventMachine;
    Subscriptions _listeners;
    /// Countdowns of this scene.
    int _currentAdvertsCount = 0;
};

} // namespace game
