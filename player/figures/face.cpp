/*
 * Switches between three eye renderers through Show, which enables just the one for the new state.
 * Blinking is a loop that others start and stop, while damage may start a timed rage beside it.
 * The two routines share _state and _ragesInFight, and each looks at them after its wait, so that
 * neither undoes what the other, or death, has shown.
 */
#include "player/figures/face.h"

#include "platform/game.h"

namespace game
{

void Face::WhenCreated()
{
    // Where it lies in the template the eyes are in front of the head, so that they can be seen there.
    constexpr float Inwards = 0.02f;
    object().SetPosition(object().position() - object().forward() * Inwards);

    Random& random = People::Of(game()).random();
    if (const FaceInfo* const face = facesCatalog->GetNpcFace(random, faceType); face && !disableMaterialInit)
        SetFace(*face);
    _blinkInterval = facesCatalog->blinkInterval.Random(random);
    // Used as seconds: Blinking keeps the eyes shut for that long.
    _blinkDuration = facesCatalog->blinkSpeed.Random(random);
    _rageDuration = facesCatalog->rageDuration.Random(random);
    _rageChance = facesCatalog->GetRageChance(random);
    _ai = object().FindUp<Npc>();
    if (_ai)
    {
        _ai->OnDied.Add(this, &Face::OnDead);
        _ai->OnDamaged.Add(this, &Face::OnDamaged);
    }
}

void Face::SetFace(const FaceInfo& face)
{
    const auto paint = [](MeshRenderer& eyes, Material* material) {
        eyes.material = material;
        eyes.Refresh();
    };
    paint(*openedEyesMesh, face.faceMaterial);
    paint(*closedEyesMesh, face.faceClosedEyesMaterial);
    paint(*rageMesh, face.faceRageMaterial);
}

void Face::Show(FaceState state)
{
    _state = state;
    openedEyesMesh->SetEnabled(state == FaceState::Opened);
    closedEyesMesh->SetEnabled(state == FaceState::Closed);
    rageMesh->SetEnabled(state == FaceState::Rage);
}

void Face::OpenEyes()
{
    // In a fight the open eyes are the narrowed ones. The flag tells this lasting look from the
    // short rage after a hit, which blinking must not interrupt.
    _ragesInFight = _ai && _ai->inCombat();
    Show(_ragesInFight ? FaceState::Rage : FaceState::Opened);
}

void Face::Rage()
{
    _ragesInFight = false;
    Show(FaceState::Rage);
}

void Face::StartBlinking()
{
    if (!CanBlinking())
        return;
    _blinking.Stop();
    _blinking = StartRoutine(Blinking());
}

void Face::StopBlinking()
{
    // Stopped in mid-blink, he would otherwise keep his eyes shut.
    if (_blinking.running() && _state == FaceState::Closed)
        OpenEyes();
    _blinking.Stop();
}

Routine Face::Blinking()
{
    while (true)
    {
        co_await Seconds(_blinkInterval);
        if (_state != FaceState::Rage || _ragesInFight)
            CloseEyes();
        co_await Seconds(_blinkDuration);
        if (_state != FaceState::Rage)
            OpenEyes();
    }
}

void Face::OnDamaged()
{
    if (!CanBlinking() || _state == FaceState::Rage)
        return;
    // With a chance of 0.3, a draw of 0.25 enrages him and one of 0.6 does not.
    if (People::Of(game()).random().Float(0, 1) <= _rageChance)
        StartRoutine(Raging());
}

Routine Face::Raging()
{
    Rage();
    co_await Seconds(_rageDuration);
    // He may have died meanwhile; then the eyes stay shut.
    if (_state == FaceState::Rage)
        OpenEyes();
}

void Face::OnDead()
{
    // Before the eyes close, since StopBlinking opens the closed eyes of a running blink.
    StopBlinking();
    CloseEyes();
}

REFLECT(Face, Component)
{
    FIELDS(Face, facesCatalog, faceType, openedEyesMesh, closedEyesMesh, rageMesh, disableMaterialInit)
}

} // namespace game
