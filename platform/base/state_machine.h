/*
 * Carries out triggers against a table of rules that callers write through Configure. Fire passes
 * its arguments on as addresses with their types; Handle looks up the rule for the present state
 * and lets Cross run the exit and entry actions. While one trigger is handled, _handling turns
 * further calls of Fire into entries of _queue, which the outermost call works off. Rules must not
 * be added from inside an action, since running actions are reached through pointers and iterators
 * into _rules and _crossings.
 */
#pragma once

#include "platform/base/log.h"
#include "platform/data/reflection.h"

#include <algorithm>
#include <array>
#include <cassert>
#include <exception>
#include <functional>
#include <optional>
#include <string>
#include <tuple>
#include <typeinfo>
#include <utility>
#include <vector>

namespace platform
{

/// A machine over two enumerations, State and Trigger:
///
///     machine.Configure(GameState::Escaping)
///         .OnEntry(wanted, &WantedState::OnEnterState)
///         .Internal(GameTrigger::WantedLevelIncrement, wanted, &WantedState::OnLevelIncremented)
///         .Permit(GameTrigger::Kill, GameState::Killed)
///         .Ignore(GameTrigger::Start);
///     machine.Fire(GameTrigger::WantedLevelIncrement, 2);
///
/// A permitted trigger runs the exit actions, changes the state and runs the entry actions, those that belong to
/// the trigger last. An internal or ignored one neither leaves nor enters. A trigger fired while the machine
/// handles one runs after it, before the outer call returns, judged by the state then reached.
template <class State, class Trigger>
class StateMachine
{
public:
    // The initial state is set without running its entry actions.
    StateMachine(std::string name, State initial, Log& log) : _name(std::move(name)), _log(log), _state(initial) {}
    // Queued calls and each Configuration point back at this machine, so it has to stay at one
    // address.
    StateMachine(const StateMachine&) = delete;
    StateMachine& operator=(const StateMachine&) = delete;

    State state() const { return _state; }

    /// With up to two typed arguments. False for a trigger that the state refuses: nothing runs, and the log names
    /// it once. Refusals belong to normal play.
    template <class... Args>
    bool Fire(Trigger trigger, const Args&... args)
    {
        // True here means queued, not accepted: the rule is looked up later, and a refusal then
        // reaches no caller.
        if (_handling)
        {
            // The arguments are copied, as the caller's own may be gone when the entry runs.
            _queue.push_back([this, trigger, kept = std::tuple(args...)] {
                std::apply([&](const Args&... values) { Handle(trigger, {&typeid(Args)...}, {&values...}); }, kept);
            });
            return true;
        }
        _handling = true;
        bool accepted = false;
        std::exception_ptr first;
        // An exception from one trigger must neither stop the queued ones nor leave _handling set.
        // The first is kept and rethrown at the end.
        const auto guarded = [&](const auto& call) {
            try
            {
                call();
            }
            catch (...)
            {
                // Only one can reach the caller.
                if (first)
                    _log.Uncaught(std::current_exception(), _name);
                else
                    first = std::current_exception();
            }
        };
        guarded([&] { accepted = Handle(trigger, {&typeid(Args)...}, {&args...}); });
        // The size is read anew on each pass because actions may add entries. If the first
        // trigger's action fires B and C, and B's action fires D, the order is B, C, D.
        for (std::size_t i = 0; i < _queue.size(); ++i)
        {
            // Moved out first: a push_back during the call may reallocate _queue and would pull
            // the running function from under itself.
            const std::move_only_function<void() const> next = std::move(_queue[i]);
            guarded(next);
        }
        _queue.clear();
        _handling = false;
        // The queue is empty and _handling is cleared by now, so a caller that catches the error
        // can fire again.
        if (first)
            std::rethrow_exception(first);
        return accepted;
    }

private:
    static constexpr std::size_t MostArguments = 2;
    using ArgumentTypes = std::array<const std::type_info*, MostArguments>;
    using Arguments = std::array<const void*, MostArguments>;

    // A callable whose parameter types are erased; slots beyond its parameters stay null.
    struct Action
    {
        ArgumentTypes types{};
        std::function<void(const Arguments&)> call;

        void operator()(const ArgumentTypes& given, const Arguments& arguments) const
        {
            // Types must match exactly: an action that takes a float does not accept an int given
            // to Fire. Surplus arguments are allowed, so an action without parameters fits any
            // trigger. With NDEBUG the check is gone.
            for (std::size_t i = 0; i < MostArguments; ++i)
                assert(!types[i] || (given[i] && *types[i] == *given[i]));
            call(arguments);
        }
    };

    enum class Kind
    {
        Permitted,
        Internal,
        Ignored,
    };

    struct Rule
    {
        State state;
        Trigger trigger;
        Kind kind;
        // Read for Permitted alone; the other kinds store the rule's own state.
        State target;
        // Empty unless the kind is Internal.
        Action action;
    };

    struct Crossing
    {
        State state;
        bool entry;
        /// Null for every trigger.
        std::optional<Trigger> trigger;
        Action action;
    };

    // Turns the addresses back into typed values; the cast relies on the type check in Action.
    // Arguments arrive as const, so an operation that takes a non-const reference does not
    // compile.
    template <class... Args, std::size_t... Index>
    static Action Typed(std::function<void(Args...)> call, std::index_sequence<Index...>)
    {
        return {{&typeid(std::remove_cvref_t<Args>)...},
                [call = std::move(call)]([[maybe_unused]] const Arguments& arguments) {
                    call(*static_cast<const std::remove_cvref_t<Args>*>(arguments[Index])...);
                }};
    }
    template <class... Args>
    static Action MakeAction(std::function<void(Args...)> call)
    {
        static_assert(sizeof...(Args) <= MostArguments);
        return Typed(std::move(call), std::index_sequence_for<Args...>());
    }
    // std::function deduces the signature, which needs a single call operator that is not a
    // template: a generic lambda does not compile.
    template <class Call>
    static Action MakeAction(Call call)
    {
        return MakeAction(std::function(std::move(call)));
    }
    // Holds the object by reference, so it must outlive the last trigger that can reach it. Base
    // is deduced apart from T so that inherited operations fit.
    template <class T, class Base, class... Args>
    static Action MakeAction(T& object, void (Base::*operation)(Args...))
    {
        return MakeAction(
            std::function<void(Args...)>([&object, operation](Args... args) { (object.*operation)(args...); }));
    }

public:
    /// The rules of one state, written as a chain. Actions are callables, or an object and its operation.
    class Configuration
    {
    public:
        Configuration(StateMachine& machine, State state) : _machine(machine), _state(state) {}

        // A target equal to the state itself is a real crossing: its exit and entry actions run.
        Configuration& Permit(Trigger trigger, State target)
        {
            _machine._rules.push_back({_state, trigger, Kind::Permitted, target, {}});
            return *this;
        }
        Configuration& Ignore(Trigger trigger)
        {
            _machine._rules.push_back({_state, trigger, Kind::Ignored, _state, {}});
            return *this;
        }
        template <class... Call>
        Configuration& Internal(Trigger trigger, Call&&... action)
        {
            _machine._rules.push_back(
                {_state, trigger, Kind::Internal, _state, MakeAction(std::forward<Call>(action)...)});
            return *this;
        }
        template <class... Call>
        Configuration& OnEntry(Call&&... action)
        {
            _machine._crossings.push_back({_state, true, std::nullopt, MakeAction(std::forward<Call>(action)...)});
            return *this;
        }
        /// After the other entry actions, and with the trigger's arguments.
        template <class... Call>
        Configuration& OnEntryFrom(Trigger trigger, Call&&... action)
        {
            _machine._crossings.push_back({_state, true, trigger, MakeAction(std::forward<Call>(action)...)});
            return *this;
        }
        template <class... Call>
        Configuration& OnExit(Call&&... action)
        {
            _machine._crossings.push_back({_state, false, std::nullopt, MakeAction(std::forward<Call>(action)...)});
            return *this;
        }

    private:
        StateMachine& _machine;
        State _state;
    };

    // May be called again for the same state; rules and actions add up.
    Configuration Configure(State state) { return {*this, state}; }

private:
    bool Handle(Trigger trigger, const ArgumentTypes& types, const Arguments& arguments)
    {
        const Rule* rule = nullptr;
        // The search goes on after a match, so of several rules for the same pair the last one
        // configured wins: a later Permit replaces an earlier Ignore.
        for (const Rule& candidate : _rules)
        {
            if (candidate.state == _state && candidate.trigger == trigger)
                rule = &candidate;
        }
        if (!rule)
        {
            Refuse(trigger);
            return false;
        }
        if (rule->kind == Kind::Internal)
            rule->action(types, arguments);
        if (rule->kind == Kind::Permitted)
        {
            // Exit actions still see the old state, entry actions the new one. An exit action that
            // throws leaves the state as it was; an entry action that throws leaves the new state
            // in place.
            Cross(false, std::nullopt, types, arguments);
            _state = rule->target;
            Cross(true, std::nullopt, types, arguments);
            Cross(true, trigger, types, arguments);
        }
        return true;
    }

    // Runs the matching actions in the order of configuration. Null matches just the actions
    // stored without a trigger, so the second entry pass does not repeat them. An OnEntry action
    // with a parameter needs that argument from every trigger that leads into its state.
    void Cross(bool entry, std::optional<Trigger> trigger, const ArgumentTypes& types, const Arguments& arguments)
    {
        const State state = _state;
        for (const Crossing& crossing : _crossings)
        {
            if (crossing.state == state && crossing.entry == entry && crossing.trigger == trigger)
                crossing.action(types, arguments);
        }
    }

    // Remembers state and trigger as a pair, so the same trigger is reported again when another
    // state refuses it.
    void Refuse(Trigger trigger)
    {
        const std::pair refused(_state, trigger);
        if (std::ranges::find(_refused, refused) != _refused.end())
            return;
        _refused.push_back(refused);
        _log.Warning(_name + " refuses " + NameOf(trigger) + " in " + NameOf(_state));
    }

    std::string _name;
    Log& _log;
    State _state;
    bool _handling = false;
    std::vector<Rule> _rules;
    std::vector<Crossing> _crossings;
    /// These keep a small argument without allocating.
    std::vector<std::move_only_function<void() const>> _queue;
    std::vector<std::pair<State, Trigger>> _refused;
};

} // namespace platform
