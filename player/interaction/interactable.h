#pragma once

namespace game
{

/// Answers the interact button when the player looks at it from near.
class IInteractable
{
public:
    virtual ~IInteractable() = default;
    virtual void Interact() = 0;
};

/// Marks what a gun with automatic fire shoots at by itself.
class IDamageable
{
public:
    virtual ~IDamageable() = default;
};

} // namespace game
