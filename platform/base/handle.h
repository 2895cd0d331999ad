#pragma once

#include "platform/base/life.h"

#include <concepts>
#include <functional>
#include <stdexcept>
#include <string>

namespace platform
{

/// Reading through a handle whose target is none.
class NoneError : public std::logic_error
{
public:
    explicit NoneError(const char* type) : std::logic_error(std::string("read through a handle to none: ") + type) {}
};

template <class T>
concept Living = requires(const T& target) {
    { target.life() } -> std::convertible_to<const Life&>;
};

/// A weak reference to a scene object or component, or to one of its interfaces. It reads as none when it was
/// never set and when its target has been destroyed.
template <class T>
class Handle
{
public:
    static constexpr bool IsHandle = true;

    Handle() = default;
    Handle(std::nullptr_t) {}
    template <Living Target>
        requires std::convertible_to<Target*, T*>
    Handle(Target* target)
    {
        if (target)
        {
            _life = target->life();
            _target = target;
        }
    }
    template <Living Target>
        requires std::convertible_to<Target*, T*>
    Handle(Target& target) : _life(target.life()), _target(&target)
    {
    }
    template <class Target>
        requires(std::convertible_to<Target*, T*> && !std::same_as<Target, T>)
    Handle(const Handle<Target>& other) : _life(other.life()), _target(other.get())
    {
    }
    /// An interface of a component, which has no life of its own.
    Handle(T* target, const Life& life) : _life(life), _target(target) {}

    explicit operator bool() const { return _life.alive(); }
    T* get() const { return _life.alive() ? _target : nullptr; }
    T& operator*() const { return Checked(); }
    T* operator->() const { return &Checked(); }

    /// Whether both are the same living target: none equals nothing, not even none.
    template <class Other>
    bool operator==(const Handle<Other>& other) const
    {
        return _life.alive() && _life.id() == other.id();
    }

    /// Outlives the target; 0 for a handle that was never set. Keys of maps compare by it.
    int id() const { return _life.id(); }
    const Life& life() const { return _life; }

private:
    T& Checked() const
    {
        if (!_life.alive())
            throw NoneError(__PRETTY_FUNCTION__);
        return *_target;
    }

    Life _life;
    T* _target = nullptr;
};

template <class T>
Handle(T*) -> Handle<T>;

} // namespace platform

/// For maps keyed by handle: by id, also after the target is gone.
template <class T>
struct std::hash<platform::Handle<T>>
{
    std::size_t operator()(const platform::Handle<T>& handle) const { return std::hash<int>()(handle.id()); }
};
