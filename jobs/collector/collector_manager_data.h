#pragma once

#include "jobs/collector/collector_remote_config.h"
#include "platform/data/assets.h"

namespace game
{

/// The collector job. Its numbers hold for as long as no remote configuration changes them.
class CollectorManagerData : public Asset, public CollectorRemoteConfig
{
    REFLECTED(CollectorManagerData)
public:
    CollectorManagerData();
};

} // namespace game
