#pragma once

#include "shop/offers/offer_screen.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

/// Pops up over everything else. Its hide animation switches it off at the end.
class SingleOfferScreen : public OfferScreen
{
    REFLECTED(SingleOfferScreen)
public:
    Handle<Label> titleText;
    Handle<Label> themeText;
    Handle<Label> tagText;
    Handle<Label> descriptionText;
    Handle<AbstractRunnable> showRunnable;
    Handle<AbstractRunnable> hideRunnable;

    /// Shows the offer with this picture.
    void Init(ShopProvider& shopProvider, const Sprite* sprite, ProductItemData& data, EventMachine& eventMachine);

private:
    void Report(const std::string& action) override;
    void ShowCloseInterstitial(std::function<void()> onComplete) override;
    void Hide() override { hideRunnable->Run(); }
};

} // namespace game
