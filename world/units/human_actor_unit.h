/*
 * Wraps a posed figure as a pooled unit. Init finds the object and its rigged actor, Respawn and
 * Release show and hide it, and the remaining orders go straight to the rigged actor. Init has to
 * come before them, since they use its handles unchecked.
 */
#pragma once

#include "player/figures/rigged_actor.h"
#include "world/units/unit.h"

namespace game
{

/// Somebody who is only posed: drivers, passengers, figures in scenes.
class HumanActorUnit : public IUnit
{
public:
    int id() const override { return _id; }
    bool isSpawned() const override { return _isSpawned; }
    Vector3 position() const override { return _transform->position(); }
    Quaternion rotation() const override { return _transform->rotation(); }
    UnitSettings* Template() const override { return _template; }
    void Init(Object& actor) override;
    void SetTemplate(UnitSettings& settings) override { _template = &settings; }
    // Unlike cars and walkers, a posed figure has no lock to hold it back.
    bool IsReleaseLocked() const override { return false; }
    void Respawn(Vector3 position, Quaternion rotation) override;
    void Release() override;
    // True for a released figure too, which is only hidden.
    bool Exists() const override { return bool(_transform); }

    const Handle<Object>& transform() const { return _transform; }
    void Hide() { SetActive(_transform, false); }
    void Show() { SetActive(_transform, true); }
    // Being spawned is not enough: Hide can put a spawned figure out of sight without releasing
    // it.
    bool IsVisible() const { return _isSpawned && _transform && _transform->activeSelf(); }
    /// Whether its animation runs.
    void Play() { _riggedActor->PlayAnimation(); }
    void Stop() { _riggedActor->StopAnimation(); }

    const Handle<RiggedActor>& riggedActor() const { return _riggedActor; }
    void SetRig(const Handle<RigUniversal>& rig) { _riggedActor->SetRig(rig); }
    void UnsetRig() { _riggedActor->UnsetRig(); }
    void SetRigWeight(float weight) { _riggedActor->SetRigWeight(weight); }
    /// Takes the pose of the figure there, whole.
    void SetPose(const Handle<Object>& target) { _riggedActor->SetPoseRoot(target, 1); }
    // SetPose begins with the full weight of 1; this changes it without naming the target again.
    void SetPoseWeight(float weight) { _riggedActor->SetPoseWeight(weight); }
    void SetDrivingLoop() { _riggedActor->DrivingLoop(); }
    void SetFallingLoop() { _riggedActor->FallingLoop(); }

private:
    void Dress() override;

    // Null until SetTemplate; only pointed to, not owned.
    UnitSettings* _template = nullptr;
    Handle<Object> _transform;
    Handle<RiggedActor> _riggedActor;
    bool _isSpawned = false;
    int _id = 0;
};

} // namespace game
