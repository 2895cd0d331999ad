#pragma once

#include "core/names.h"
#include "platform/people/npc.h"

namespace game
{

/// Beside a person's mind: opens the doors that he walks up to.
class NpcInteractionExtension : public Component
{
    REFLECTED(NpcInteractionExtension)
public:
    /// Metres.
    static constexpr float InteractDistance = 3;
    /// Seconds between two looks ahead: while something stands between him and whom he is after, and otherwise.
    static constexpr float RayCastRate = 0.3f;
    static constexpr float RayCastLowRate = 0.5f;

    void WhenCreated() override { _brain = object().Find<Npc>(); }
    void EachFrame() override;

private:
    void CheckDoors(float frameTime);

    Handle<Npc> _brain;
    float _timer = 0;
    float _lowRateTimer = 0;
};

} // namespace game
