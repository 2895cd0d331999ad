#pragma once

#include <utility>

namespace platform
{

/// Tells whether somebody still exists, for as long as anybody asks: handles, listeners, tasks and tweens
/// keep one instead of a pointer that could dangle. Main thread only, so plain counters do.
class Life
{
public:
    /// The life of nobody: never alive.
    Life() = default;
    Life(const Life& other) : _record(other._record) { Take(); }
    Life(Life&& other) noexcept : _record(std::exchange(other._record, nullptr)) {}
    Life& operator=(Life other) noexcept
    {
        std::swap(_record, other._record);
        return *this;
    }
    ~Life() { Release(); }

    static Life Begin();
    /// From now on every copy reads as not alive.
    void End()
    {
        if (_record)
            _record->alive = false;
    }

    bool alive() const { return _record && _record->alive; }
    /// Never 0 for somebody who ever lived, never given twice in a process.
    int id() const { return _record ? _record->id : 0; }

private:
    struct Record
    {
        int references;
        int id;
        bool alive;
    };

    void Take()
    {
        if (_record)
            ++_record->references;
    }
    void Release()
    {
        if (_record && --_record->references == 0)
            delete _record;
    }

    Record* _record = nullptr;
};

/// Member of a plain object that others may outlive: its life ends with the object.
class OwnLife
{
public:
    OwnLife() = default;
    OwnLife(const OwnLife&) : OwnLife() {}
    OwnLife& operator=(const OwnLife&) { return *this; }
    ~OwnLife() { _life.End(); }

    operator const Life&() const { return _life; }

private:
    Life _life = Life::Begin();
};

} // namespace platform
