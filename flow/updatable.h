#pragma once

namespace game
{

/// Runs once a frame, by the root of the scene.
class IUpdatable
{
public:
    virtual ~IUpdatable() = default;
    virtual void UpdateFrame() = 0;
};

/// Runs after everything has moved.
class ILateUpdatable
{
public:
    virtual ~ILateUpdatable() = default;
    virtual void LateUpdateFrame() = 0;
};

} // namespace game
