#pragma once

#include "core/names.h"
#include "platform/base/events.h"

#include <string>

namespace game
{

class ConfigProvider;

/// Tells once in a run which variant of the current experiment the player sees.
class AbExperimentProvider
{
public:
    static constexpr const char* DefaultVariant = "none";

    explicit AbExperimentProvider(ConfigProvider& configProvider);
    void Dispose() { _configUpdated.End(); }

    Event<std::string> OnAbVariantUpdatedEvent;

private:
    void OnConfigUpdated();

    Subscription _configUpdated;
    bool _initialized = false;
};

} // namespace game
