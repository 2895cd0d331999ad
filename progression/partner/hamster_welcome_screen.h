#pragma once

#include "progression/partner/hamster_screen.h"

namespace game
{

/// Greets the player with the partner's gift, once.
class HamsterWelcomeScreen : public HamsterScreen
{
    REFLECTED(HamsterWelcomeScreen)
public:
    Handle<Image> giftIcon;
    Handle<Label> giftText;
};

class HamsterWelcomePresenter : public HamsterScreenPresenter
{
public:
    using HamsterScreenPresenter::HamsterScreenPresenter;

protected:
    HamsterScreen& Create() override;
};

} // namespace game
