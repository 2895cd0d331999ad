#pragma once

namespace game
{

/// Since when something holds. Times are game time in seconds.
class ITimeMark
{
public:
    virtual ~ITimeMark() = default;
    /// Keeps the first time until it is deactivated.
    virtual void Activate(float time) = 0;
    virtual void Deactivate() = 0;
    virtual bool IsActive() const = 0;
    virtual float Time() const = 0;
    /// 0 while it is not active.
    virtual float Duration(float now) const = 0;
};

class TimeMark : public ITimeMark
{
public:
    void Activate(float time) override
    {
        if (_active)
            return;
        _active = true;
        _time = time;
    }
    void Deactivate() override { _active = false; }
    bool IsActive() const override { return _active; }
    float Time() const override { return _time; }
    float Duration(float now) const override { return _active ? now - _time : 0; }

private:
    bool _active = false;
    float _time = 0;
};

} // namespace game
