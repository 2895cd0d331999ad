#pragma once

#include "core/names.h"
#include "platform/people/npc.h"
#include "platform/physics/physics.h"

#include <unordered_map>

namespace game
{

class DamageHandler;

/// Beside a person's mind: lets what runs into any part of his body hurt him, each hitter once a second.
class NpcLocationBasedDamageExtension : public Component
{
    REFLECTED(NpcLocationBasedDamageExtension)
public:
    /// Seconds of game time.
    static constexpr float HitDelay = 1;

    void WhenCreated() override;
    /// Whether the body with this id may hurt him now; then it may not again for a while.
    bool CheckHitPossibility(int id);

private:
    std::unordered_map<int, float> _hitterTimes;
};

/// On each collider of his body, from his creation on.
class NpcDamageAreaExtension : public Component, public ContactListener
{
    REFLECTED(NpcDamageAreaExtension)
public:
    void Init(DamageHandler& damageHandler, NpcLocationBasedDamageExtension& damageExtension, Npc& ai);
    void OnContactBegin(const Contact& contact) override;

private:
    DamageHandler* _damageHandler = nullptr;
    Handle<NpcLocationBasedDamageExtension> _damageExtension;
    Handle<Npc> _ai;
};

} // namespace game
