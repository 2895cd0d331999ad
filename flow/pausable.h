#pragma once

namespace game
{

/// A screen that stands still while the player is paused.
class IPausable
{
public:
    virtual ~IPausable() = default;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
};

} // namespace game
