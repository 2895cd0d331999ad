#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <functional>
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

/// Makes up for the interstitials of a gameplay scene: each comes with a gift, which a rewarded advert in its
/// place doubles.
class AdvertsGameplayController
{
public:
    static constexpr int BonusMultiplier = 2;

    /// `offer` may show one after an advert and its gift.
    AdvertsGameplayController(Game& game, AdvertsProvider& advertsProvider, GiftsController& giftsController,
                              BreakPauseProvider& breakPauseProvider, std::function<void()> offer,
                              EventMachine& eventMachine)
        : _game(game), _advertsProvider(advertsProvider), _giftsController(giftsController),
          _breakPauseProvider(breakPauseProvider), _offer(std::move(offer)), _eventMachine(eventMachine)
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
    std::function<void()> _offer;
    EventMachine& _eventMachine;
    Subscriptions _listeners;
    /// Countdowns of this scene.
    int _currentAdvertsCount = 0;
};

} // namespace game
