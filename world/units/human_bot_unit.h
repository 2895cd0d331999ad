#pragma once

#include "platform/people/npc.h"
#include "platform/people/ragdoll.h"
#include "world/units/unit.h"
#include "world/units/unit_map_icon.h"

#include <span>

namespace game
{

class NpcReactionExtension;

/// How much of somebody runs; Undefined until the culling has looked at him.
ENUMERATION(NpcOptimizationState, Undefined, None, Medium, Full)

/// Somebody who walks by himself.
class HumanBotUnit : public IUnit
{
public:
    int id() const override { return _id; }
    bool isSpawned() const override { return _isSpawned; }
    /// Of the figure, which leaves the place of its root.
    Vector3 position() const override { return _model->position(); }
    Quaternion rotation() const override { return _model->rotation(); }
    float GetDistance(Vector3 place) const override;
    UnitSettings* Template() const override { return _template; }
    void Init(Object& npc) override;
    void SetTemplate(UnitSettings& settings) override { _template = &settings; }
    bool IsReleaseLocked() const override { return _isReleaseLocked; }
    void Respawn(Vector3 position, Quaternion rotation) override;
    void Release() override;
    bool Exists() const override { return bool(_root); }
    /// Who has no mind has nothing to wait for.
    bool IsReady() const override { return !_brain || IsInitialized(); }

    /// None for a template without a mind.
    const Handle<Npc>& brain() const { return _brain; }
    /// Seconds since the last spawn.
    float lifetime() const;
    bool IsDead() const { return _brain && _brain->dead(); }
    bool IsInitialized() const { return _brain && _brain->initialised(); }
    bool IsActive() const { return !IsDead() && _isSpawned && IsInitialized(); }
    bool CanMove() const;

    void LockRelease() { _isReleaseLocked = true; }
    void UnlockRelease() { _isReleaseLocked = false; }
    void Hide() { SetActive(_root, false); }
    void Show() { SetActive(_root, true); }
    bool IsVisible() const { return _isSpawned && _root && _root->activeSelf(); }
    void ShowOnMap() { _mapIcon.Show(); }
    void HideOnMap() { _mapIcon.Hide(); }
    void Reset();
    void Teleport(Vector3 position, Quaternion rotation);

    // ---- Orders

    void SetStartingHealth(int health);
    void Kill() { _brain->Kill(); }
    void RotateTowards(const Handle<Object>& target, int duration) { _brain->RotateTowards(target, float(duration)); }
    bool IsRotatingTowards() const { return _brain->IsRotatingTowards(); }
    void UpdateStartingPosition() { _brain->SetHome(position()); }
    void Follow(Vector3 position);
    void SetIdleState();
    void SetIdleStateWithOverride(int id);
    void SetIdleStateWithOverride(std::span<const int> ids);
    void SetWanderStationary();
    void SetWanderDynamic();
    void ResumeMovement();
    void StartFollowCompanion(const Handle<Object>& followTarget);
    void StopFollowCompanion(NpcBehaviour newBehaviour);

    // ---- Body

    void PlayEmoteAnimation(int id) { _brain->PlayEmote(id); }
    /// One of them.
    void PlayEmoteAnimation(std::span<const int> ids);
    void PlayEmoteLoopAnimation(int id) { _brain->PlayEmoteLoop(id); }
    void StopEmoteLoopAnimation() { _brain->StopEmoteLoop(); }
    int GetRandomIdleAnimationId() const;
    void OverrideIdleAnimation(int id) { _brain->SetIdleAnimation(id); }
    void OverrideIdleAnimation(std::span<const int> ids);
    void SetLookAtState(bool enabled) { _brain->SetHeadLook(enabled); }
    void DisableAllItems() { _brain->HideItems(); }
    /// False when he has no such item.
    bool TryActivateItem(int id);

    // ---- Voice; nothing for who has none

    void PlayPositiveReactionSound();
    void PlayNegativeReactionSound();
    /// Whether he reacts to a look of the player.
    void StartPlayerDetection();
    void StopPlayerDetection();

    // ---- Levels

    NpcOptimizationState optimization() const { return _optimization; }
    void ActivateFullOptimization();
    void ActivateMediumOptimization();
    void DeactivateOptimization();

private:
    struct Level;
    void Dress() override;
    void Apply(NpcOptimizationState state, const Level& level);
    /// Any of them.
    int Draw(std::span<const int> ids) const;

    UnitSettings* _template = nullptr;
    Handle<Ragdoll> _ragdoll;
    Handle<Npc> _brain;
    Handle<NpcReactionExtension> _reactions;
    UnitMapIcon _mapIcon;
    Handle<Object> _model;
    Handle<Object> _root;
    bool _isSpawned = false;
    bool _isReleaseLocked = false;
    float _spawnTime = 0;
    /// As the template has it.
    bool _lookAtTarget = false;
    NpcOptimizationState _optimization = NpcOptimizationState::None;
    int _id = 0;
};

} // namespace game
