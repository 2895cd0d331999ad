/*
 * Keeps a menu button in step with the provider's IsVisible, which is read at construction, after
 * a configuration update and when the welcome screen closes. A click opens the promo screen and
 * passes on the view's source.
 */
#include "progression/partner/hamster_button.h"

#include "core/configuration/config_provider.h"
#include "core/services/counters_provider.h"
#include "progression/partner/hamster_provider.h"

namespace game
{

HamsterButtonPresenter::HamsterButtonPresenter(HamsterProvider& provider, HamsterButtonView& view,
                                               ConfigProvider& configProvider)
    : _provider(provider), _view(view)
{
    provider.InitializeCounter(*view.counterWidget);
    _listeners.Add(configProvider.OnConfigUpdatedEvent, this, &HamsterButtonPresenter::OnUpdateButton);
    _listeners.Add(provider.OnWelcomeClosedEvent, this, &HamsterButtonPresenter::OnUpdateButton);
    _listeners.Add(view.eventButton->onClick, this, &HamsterButtonPresenter::OnPromoShow);
    // The events tell only of later changes, so the first state is set by hand.
    OnUpdateButton();
}

void HamsterButtonPresenter::OnUpdateButton() { SetActive(_view, _provider.IsVisible()); }

void HamsterButtonPresenter::OnPromoShow() { _provider.ShowPromoScreen(_view->source); }

REFLECT(HamsterButtonView, Component) { FIELDS(HamsterButtonView, eventButton, counterWidget, source) }

} // namespace game
