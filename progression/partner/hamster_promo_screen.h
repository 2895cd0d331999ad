#pragma once

#include "progression/partner/hamster_screen.h"

namespace game
{

class AnimatedSlider;
class HamsterProvider;

/// Shows the player's code, or how far he is from the next one.
class HamsterPromoScreen : public HamsterScreen
{
    REFLECTED(HamsterPromoScreen)
public:
    /// Seen while there is no code.
    Handle<Object> informationContainer;
    Handle<Object> promoCodeContainer;
    /// Draws what it is given: the code comes from outside.
    Handle<Label> promoCodeField;
    Handle<Button> copyButton;
    Handle<Label> copyText;
    Handle<Label> codesAvailableCounterText;
    Handle<Label> progressCounterText;
    Handle<Label> progressPercentsText;
    Handle<AnimatedSlider> progressSlider;
};

class HamsterPromoPresenter : public HamsterScreenPresenter
{
public:
    HamsterPromoPresenter(HamsterProvider& provider, Game& game, const HamsterServiceData& data, EventMachine& events)
        : HamsterScreenPresenter(game, data, events), _provider(provider)
    {
    }

protected:
    HamsterScreen& Create() override;
    void Release() override;

private:
    void UpdateScreen();
    void UpdateProgress();
    void OnCopy();

    HamsterProvider& _provider;
    Handle<HamsterPromoScreen> _screen;
    // The panel that was seen last, to report each when it comes into view.

    bool _isCodeScreen = false;
    bool _isProgressScreen = false;
};

} // namespace game
