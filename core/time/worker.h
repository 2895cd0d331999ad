#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <functional>
#include <string>

namespace game
{

class WorkerSettings : public Asset
{
    REFLECTED(WorkerSettings)
public:
    std::string workerName;
    bool enabled = false;
    /// Seconds of the wait in each cycle.
    float rate = 1;
    bool debug = false;
};

/// A repeating timed job, hosted by a scene root: a started step once, then a step before the wait, the wait on game time
/// and the process step, for as long as it is active.
class Worker
{
public:
    /// Returns a routine to run to its end, or an empty one, which costs a frame.
    using WorkerCallback = std::function<Routine()>;

    Worker(Component& host, const WorkerSettings& settings);

    void SetStartedCallback(WorkerCallback step) { _onStarted = std::move(step); }
    void SetPreProcessCallback(WorkerCallback step) { _onPreProcess = std::move(step); }
    void SetProcessCallback(WorkerCallback step) { _onProcess = std::move(step); }

    /// Does nothing while it is active, switched off in its settings or without its host.
    void Start();
    void Stop();
    bool IsActive() const { return _active; }

private:
    Routine Loop();
    static Routine Run(WorkerCallback step);

    Handle<Component> _host;
    const WorkerSettings& _settings;
    /// Made once: a later change of the rate does not reach this worker.
    const Wait _timer;
    bool _active = false;
    RoutineHandle _routine;
    WorkerCallback _onStarted;
    WorkerCallback _onPreProcess;
    WorkerCallback _onProcess;
};

} // namespace game
