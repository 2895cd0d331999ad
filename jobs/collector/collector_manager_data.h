#pragma once

#include "jobs/collector/collector_remote_config.h"
#include "platform/data/assets.h"

namespace game
{

class CollectorActivityData;
class WorkerSettings;

/// The collector job. Its numbers hold for as long as no remote configuration changes them.
class CollectorManagerData : public Asset, public CollectorRemoteConfig
{
    REFLECTED(CollectorManagerData)
public:
    CollectorManagerData();

    /// What is played.
    CollectorActivityData* activity = nullptr;
    /// How often it is looked whether the time is up.
    WorkerSettings* worker = nullptr;
};

} // namespace game
