#include "core/configuration/ab_experiment_provider.h"

#include "core/configuration/config_provider.h"

namespace game
{

AbExperimentProvider::AbExperimentProvider(ConfigProvider& configProvider)
    : _configUpdated(configProvider.OnConfigUpdatedEvent.Subscribe([this] { OnConfigUpdated(); }))
{
}

void AbExperimentProvider::OnConfigUpdated()
{
    if (std::exchange(_initialized, true))
        return;
    const std::string& variant = ConfigProvider::config()->AbVariant;
    OnAbVariantUpdatedEvent.Raise(variant.empty() ? DefaultVariant : variant);
}

} // namespace game
