#pragma once

#include "platform/people/npc.h"
#include "world/faces_catalog.h"

namespace game
{

ENUMERATION(FaceState, Opened, Closed, Rage)

/// The eyes of somebody, of which one set shows at a time: they blink, narrow when he fights or is hurt and shut when he
/// dies.
class Face : public Component
{
    REFLECTED(Face)
public:
    FacesCatalog* facesCatalog = nullptr;
    FaceType faceType = FaceType::Universal;
    Handle<MeshRenderer> openedEyesMesh;
    Handle<MeshRenderer> closedEyesMesh;
    Handle<MeshRenderer> rageMesh;
    /// Keeps the materials that the renderers have.
    bool disableMaterialInit = false;

    void SetFace(const FaceInfo& face);
    void OpenEyes();
    void CloseEyes() { Show(FaceState::Closed); }
    void Rage();
    void StartBlinking();
    void StopBlinking();
    bool IsActive() const { return object().active(); }
    bool CanBlinking() const { return IsActive() && !(_ai && _ai->dead()); }
    FaceState state() const { return _state; }

    void WhenCreated() override;
    void WhenEnabled() override { OpenEyes(); }

private:
    void Show(FaceState state);
    void OnDamaged();
    void OnDead();
    Routine Blinking();
    Routine Raging();

    FaceState _state = FaceState::Opened;
    /// Then he blinks all the same.
    bool _ragesInFight = false;
    float _blinkDuration = 0;
    float _blinkInterval = 0;
    float _rageDuration = 0;
    float _rageChance = 0;
    Handle<Npc> _ai;
    RoutineHandle _blinking;
};

} // namespace game
