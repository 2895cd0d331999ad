#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

/// Everything that can take damage.
class IDamage
{
public:
    virtual ~IDamage() = default;
    virtual Handle<Object> GetOwnerTransform() const = 0;
    virtual Event<>& OnDead() = 0;
    /// On every accepted hit.
    virtual Event<>& OnDamaged() = 0;
    virtual Event<>& OnReset() = 0;
    virtual void SetImmortal(bool isImmortal) = 0;
    virtual Handle<Object> GetLastAttacker() const = 0;
    virtual int GetHealth() const = 0;
    virtual int GetMaxHealth() const = 0;
    /// 0 to 1.
    virtual float GetHealthPercent() const = 0;
    /// Whether the hit was accepted.
    virtual bool DoDamage(int amount, const Handle<Object>& attacker, bool criticalHit) = 0;
    virtual bool IsDead() const = 0;
    virtual void ResetHealth() = 0;
};

/// Who an attack comes from.
class IAttackerProvider
{
public:
    virtual ~IAttackerProvider() = default;
    virtual Handle<Object> GetAttacker() const = 0;
    virtual bool IsAttacker(const Handle<Object>& transform) const = 0;
};

} // namespace game
