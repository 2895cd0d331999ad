#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

#include <concepts>
#include <functional>
#include <string>
#include <type_traits>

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
    /// A step that is done at once returns nothing, which costs a frame; others return a routine, which runs to its end.
    class WorkerCallback : public std::function<Routine()>
    {
    public:
        WorkerCallback() = default;
        template <class Step>
            requires(!std::same_as<Step, WorkerCallback>)
        WorkerCallback(Step step)
        {
            if constexpr (std::same_as<std::invoke_result_t<const Step&>, Routine>)
                function::operator=(std::move(step));
            else
                function::operator=([step = std::move(step)] {
                    step();
                    return Routine();
                });
        }
    };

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
