#pragma once

#include "platform/base/dispatcher.h"
#include "platform/base/events.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <variant>
#include <vector>

namespace platform
{

/// Reaches whoever awaits a task that nobody will end any more: its owner is gone. Never logged.
class TaskDropped : public std::runtime_error
{
public:
    TaskDropped() : std::runtime_error("the owner of the task is gone") {}
};

namespace detail
{

/// What a task and its observers share.
template <class T>
struct TaskState
{
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

    std::optional<Value> value;
    std::exception_ptr exception;
    /// Run in order when the task ends, inside the same resume.
    std::vector<std::move_only_function<void()>> continuations;

    bool ended() const { return value || exception; }
    void End()
    {
        for (auto& continuation : std::exchange(continuations, {}))
            continuation();
    }
};

} // namespace detail

/// A function that waits for loads, answers and other tasks, on the main thread:
///
///     Task<int> Shop::Price(std::string product)
///     {
///         const Answer answer = co_await _web.Ask(product);
///         co_return answer.price;
///     }
///
/// It runs at once up to the first thing that is not ready. Its error goes to whoever awaits it; a task that nobody
/// awaits is given to Tasks::Watch, which logs it. An operation of an object that has a life ends in silence with
/// that object.
template <class T = void>
class [[nodiscard]] Task
{
public:
    struct promise_type;

    /// Done or failed.
    bool ended() const { return _state->ended(); }
    bool failed() const { return _state->exception != nullptr; }
    const std::exception_ptr& exception() const { return _state->exception; }
    /// The result of a task that has ended; throws its error if it failed.
    T result() const
    {
        if (_state->exception)
            std::rethrow_exception(_state->exception);
        if constexpr (!std::is_void_v<T>)
            return *_state->value;
    }
    /// Runs when the task has ended, at once if it has.
    void Then(std::move_only_function<void()> continuation) const
    {
        if (ended())
            continuation();
        else
            _state->continuations.push_back(std::move(continuation));
    }

    auto operator co_await() const;

private:
    template <class>
    friend class TaskSource;
    explicit Task(std::shared_ptr<detail::TaskState<T>> state) : _state(std::move(state)) {}
    std::shared_ptr<detail::TaskState<T>> _state;
};

/// Makes a task that ends when somebody says so: the bridge from callbacks. When the last copy goes without a
/// word, the task is dropped.
template <class T = void>
class TaskSource
{
public:
    Task<T> task() const { return Task<T>(_ending->state); }
    bool ended() const { return _ending->state->ended(); }

    template <class... Value>
    void Complete(Value&&... value) const
    {
        if (ended())
            return;
        _ending->state->value.emplace(std::forward<Value>(value)...);
        _ending->state->End();
    }
    void Fail(std::exception_ptr exception) const
    {
        if (ended())
            return;
        _ending->state->exception = std::move(exception);
        _ending->state->End();
    }

private:
    struct Ending
    {
        std::shared_ptr<detail::TaskState<T>> state = std::make_shared<detail::TaskState<T>>();
        ~Ending()
        {
            if (state->ended())
                return;
            state->exception = std::make_exception_ptr(TaskDropped());
            state->End();
        }
    };
    std::shared_ptr<Ending> _ending = std::make_shared<Ending>();
};

namespace detail
{

struct TaskPromise
{
    /// The object whose operation the task is, if it has a life.
    std::optional<Life> owner;
};

/// Resumes a waiting task once. Frees it instead when its owner is gone, or when nobody resumes it.
class TaskResumption
{
public:
    TaskResumption(std::coroutine_handle<> handle, const TaskPromise& promise) : _handle(handle), _promise(&promise) {}
    TaskResumption(TaskResumption&& other) noexcept
        : _handle(std::exchange(other._handle, {})), _promise(other._promise)
    {
    }
    ~TaskResumption()
    {
        if (_handle)
            _handle.destroy();
    }
    void operator()()
    {
        const std::coroutine_handle<> handle = std::exchange(_handle, {});
        if (_promise->owner && !_promise->owner->alive())
            handle.destroy();
        else
            handle.resume();
    }

private:
    std::coroutine_handle<> _handle;
    const TaskPromise* _promise;
};

template <class T, class Promise>
struct TaskPromiseOf : TaskPromise
{
    TaskSource<T> source;
    std::exception_ptr error;

    TaskPromiseOf() = default;
    /// The first parameter of an operation is its object.
    template <class Owner, class... Rest>
    explicit TaskPromiseOf(Owner& object, Rest&&...)
    {
        if constexpr (HasLife<Owner> && !requires { Owner::IsHandle; })
            owner = LifeOf(object);
    }

    Task<T> get_return_object() { return source.task(); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }

    /// Frees the task's own frame first: whoever goes on now finds its locals gone.
    auto final_suspend() noexcept
    {
        struct Finish
        {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<Promise> handle) noexcept
            {
                const TaskSource<T> source = handle.promise().source;
                const std::exception_ptr error = handle.promise().error;
                auto value = std::move(handle.promise().value);
                handle.destroy();
                if (error)
                    source.Fail(error);
                else
                    source.Complete(std::move(*value));
            }
            void await_resume() noexcept {}
        };
        return Finish{};
    }
};

} // namespace detail

template <class T>
struct Task<T>::promise_type : detail::TaskPromiseOf<T, promise_type>
{
    using detail::TaskPromiseOf<T, promise_type>::TaskPromiseOf;
    std::optional<T> value;

    template <class Value>
    void return_value(Value&& result)
    {
        value.emplace(std::forward<Value>(result));
    }
};

template <>
struct Task<void>::promise_type : detail::TaskPromiseOf<void, promise_type>
{
    using detail::TaskPromiseOf<void, promise_type>::TaskPromiseOf;
    std::optional<std::monostate> value;

    void return_void() { value.emplace(); }
};

namespace detail
{

template <class T>
struct TaskAwaiter
{
    Task<T> task;

    bool await_ready() const { return task.ended(); }
    template <class Promise>
    void await_suspend(std::coroutine_handle<Promise> waiting)
    {
        // The awaiter lies in the waiting frame, which may be freed inside Then.
        const Task<T> awaited = task;
        awaited.Then(TaskResumption(waiting, waiting.promise()));
    }
    T await_resume() const { return task.result(); }
};

} // namespace detail

template <class T>
auto Task<T>::operator co_await() const
{
    return detail::TaskAwaiter<T>{*this};
}

/// Waits and combinations for tasks.
class Tasks
{
public:
    Tasks(Dispatcher& dispatcher, Log& log) : _dispatcher(dispatcher), _log(log) {}

    Task<> NextFrame();
    /// Real seconds, which ignore the time scale.
    Task<> Delay(float seconds);
    /// Ends when all have ended; fails with the first error in the order of the list.
    static Task<> All(std::vector<Task<>> tasks);
    /// The index of the one that ended first, also by failure.
    static Task<int> Any(std::vector<Task<>> tasks);

    /// Logs the error of a task that nobody awaits.
    template <class T>
    void Watch(const Task<T>& task)
    {
        task.Then([this, task] { Report(task.exception()); });
    }

private:
    void Report(const std::exception_ptr& exception);

    Dispatcher& _dispatcher;
    Log& _log;
};

} // namespace platform
