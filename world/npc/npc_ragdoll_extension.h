#pragma once

#include "core/names.h"
#include "platform/people/npc.h"
#include "platform/people/ragdoll.h"
#include "platform/ways/navmesh.h"

namespace game
{

/// Beside a person's mind: who has lost his balance neither walks nor looks around nor is in the way of who walks, and
/// who dies falls.
class NpcRagdollExtension : public Component
{
    REFLECTED(NpcRagdollExtension)
public:
    /// Found when they are not set.
    Handle<Ragdoll> ragdoll;
    Handle<NavAgent> agent;

    void WhenCreated() override;

private:
    void OnLoseBalance();
    void OnRegainBalance();
    void OnEnabled();
    void MoveHull(int layer);

    Handle<Npc> _ai;
    /// Around him as he stands.
    Handle<Collider> _hull;
    int _hullLayer = 0;
    RagdollState _defaultRagdollState = RagdollState::Alive;
    bool _useHeadLook = false;
};

} // namespace game
