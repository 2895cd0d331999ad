#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

#include <string>

namespace game
{

class ConfigProvider;
class CounterWidget;
class HamsterProvider;

/// The menu's button for the partner's codes.
class HamsterButtonView : public Component
{
    REFLECTED(HamsterButtonView)
public:
    Handle<Button> eventButton;
    /// The badge.
    Handle<CounterWidget> counterWidget;
    /// For reports: from where the screen was opened.
    std::string source;
};

/// Shows the button once the player has been welcomed.
class HamsterButtonPresenter
{
public:
    HamsterButtonPresenter(HamsterProvider& provider, HamsterButtonView& view, ConfigProvider& configProvider);

private:
    void OnUpdateButton();
    void OnPromoShow();

    HamsterProvider& _provider;
    Handle<HamsterButtonView> _view;
    Subscriptions _listeners;
};

} // namespace game
