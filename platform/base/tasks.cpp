/*
 * Builds tasks from dispatcher callbacks and from other tasks. Each callback holds a copy of the
 * TaskSource, so its task ends by Complete or, if the callback is discarded without running, with
 * TaskDropped.
 */
#include "platform/base/tasks.h"

#include "platform/base/log.h"

namespace platform
{

Task<> Tasks::NextFrame()
{
    const TaskSource<> source;
    _dispatcher.Post([source] { source.Complete(); });
    return source.task();
}

Task<> Tasks::Delay(float seconds)
{
    const TaskSource<> source;
    _dispatcher.PostDelayedUnscaled([source] { source.Complete(); }, seconds);
    return source.task();
}

// Waiting in turn adds no delay, since the tasks are already under way.
Task<> Tasks::All(std::vector<Task<>> tasks)
{
    std::exception_ptr first;
    for (const Task<>& task : tasks)
    {
        try
        {
            co_await task;
        }
        catch (...)
        {
            if (!first)
                first = std::current_exception();
        }
    }
    if (first)
        std::rethrow_exception(first);
}

Task<int> Tasks::Any(std::vector<Task<>> tasks)
{
    const TaskSource<int> source;
    // The first Complete wins, later ones do nothing. With an empty list the source is dropped and
    // the task fails with TaskDropped.
    for (std::size_t i = 0; i < tasks.size(); ++i)
        tasks[i].Then([source, i] { source.Complete(int(i)); });
    return source.task();
}

void Tasks::Report(const std::exception_ptr& exception)
{
    if (!exception)
        return;
    try
    {
        std::rethrow_exception(exception);
    }
    catch (const TaskDropped&)
    {
    }
    catch (...)
    {
        _log.Uncaught(exception, "task");
    }
}

} // namespace platform
