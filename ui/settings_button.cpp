/*
 * Ties the click of the button on its object to the settings event, which it fires through the
 * global container for gameplay.
 */
#include "ui/settings_button.h"

#include "core/start/provider_container.h"
#include "flow/event_machine.h"
#include "platform/interface/widgets.h"

namespace game
{

void SettingsButton::WhenStarted() { object().Find<Button>()->onClick.Add(this, &SettingsButton::Open); }

void SettingsButton::Open()
{
    ProviderContainer::Instance->eventMachine().FireSettingsShow(SettingsShowContext::Gameplay);
}

REFLECT(SettingsButton, Component) {}

} // namespace game
