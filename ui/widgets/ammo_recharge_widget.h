/*
 * Declares a widget that offers ammunition and only reports the click, leaving the charging itself
 * to its listeners.
 */
#pragma once

#include "ui/tween/abstract_runnable.h"

namespace platform
{
class Button;
class Label;
} // namespace platform

namespace game
{

class PurchasableObject;

/// Offers a load of ammunition.
class AmmoRechargeWidget : public Component
{
    REFLECTED(AmmoRechargeWidget)
public:
    // Raised once per click while the widget is enabled. It carries no data, so a listener has to
    // know which offer was given to Init.
    Event<> OnChargeEvent;

    void Init(const PurchasableObject& purchasable);
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    void OnClick() { OnChargeEvent.Raise(); }

    Handle<Label> _ammoCountText;
    Handle<Button> _chargeButton;
    Handle<AbstractRunnable> _colorRunnable;
    Handle<AbstractRunnable> _sizeRunnable;
    Subscriptions _clicks;
};

} // namespace game
