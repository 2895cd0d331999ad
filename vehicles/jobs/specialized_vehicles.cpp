/*
 * Gives service vehicles their hint and mini-game menu, and the ambulance its rear doors and one
 * patient. The shared base looks up the enterable vehicle on creation and on enabling listens to
 * its driver and damage events, which show or hide the hint. Boarding a patient is a separate
 * path: doors turn by tweens that report their end through a callback, and the patient is then
 * entered or let out by calls of their own.
 */
#include "vehicles/jobs/specialized_vehicles.h"

#include "flow/damage/damage.h"
#include "jobs/job_interactions.h"
#include "platform/game.h"
#include "player/detectors/hint.h"
#include "player/figures/rig_universal.h"
#include "world/interactions/interactive_menu.h"

namespace game
{

// ---- All of them

void AbstractSpecializedVehicle::WhenCreated()
{
    _enterable = object().Find<IEnterableVehicle>();
    if (_enterable)
        _damageSystem = _enterable->GetDamageSystem();
}

void AbstractSpecializedVehicle::WhenEnabled()
{
    // Without an enterable vehicle there is neither hint handling nor menu.
    if (!_enterable)
        return;
    SetActive(hint, !_enterable->HasDriver());
    _listeners.Add(_enterable->OnEnter(), this, &AbstractSpecializedVehicle::OnEnter);
    _listeners.Add(_enterable->OnExit(), this, &AbstractSpecializedVehicle::OnExit);
    if (_damageSystem)
    {
        _listeners.Add(_damageSystem->OnDead(), this, &AbstractSpecializedVehicle::OnDead);
        _listeners.Add(_damageSystem->OnReset(), this, &AbstractSpecializedVehicle::OnReset);
    }
    // Enabling can happen repeatedly, but the menu and its mini-game are added just once, as a
    // pair.
    if (object().Find<InteractiveMenu>())
        return;
    object().Add<InteractiveMenu>().ManualInit(GetMenuEventId(), MenuType::MiniGameInteraction);
    object().Add<MiniGameInteraction>().ManualInit(GetMenuMiniGameType());
}

// Leaving a wreck hides the hint instead of offering it again. A vehicle without a damage system
// counts as alive.
void AbstractSpecializedVehicle::OnExit() { ShowHint(!(_damageSystem && _damageSystem->IsDead())); }

// Only permits the hint again; unlike ShowHint it doesn't bring it up.
void AbstractSpecializedVehicle::OnReset()
{
    if (hint)
        hint->SetCanShow(true);
}

void AbstractSpecializedVehicle::ShowHint(bool isShown)
{
    if (!hint)
        return;
    hint->SetCanShow(isShown);
    if (isShown)
        hint->Show();
    else
        hint->Hide();
}

// ---- Ambulance

void AmbulanceVehicle::WhenCreated()
{
    AbstractSpecializedVehicle::WhenCreated();
    if (!hasAreRearDoors)
        return;
    // The angles at creation count as closed; every later turn is measured from them, so repeated
    // opening doesn't add up.
    _leftAngles = rearDoorLeft->localEulerAngles();
    _rightAngles = rearDoorRight->localEulerAngles();
}

void AmbulanceVehicle::PrepareBoarding(Action onComplete)
{
    TurnDoors(rearDoorDeltaAngle, rearDoorsOpenDuration, rearDoorsOpenEasing, std::move(onComplete));
}

// An angle of 0 brings both doors back to where they were at creation.
void AmbulanceVehicle::PrepareUnboarding(Action onComplete)
{
    TurnDoors(0, rearDoorsCloseDuration, rearDoorsCloseEasing, std::move(onComplete));
}

void AmbulanceVehicle::TurnDoors(float angle, float duration, EasingName easing, Action onComplete)
{
    if (!hasAreRearDoors)
    {
        // Without doors the callback runs at once, inside this call, so that the caller's sequence
        // still goes on.
        if (onComplete)
            onComplete();
        return;
    }
    TweenSettings settings{.duration = duration, .ease = EasingMap::GetEasing(easing)};
    // Started before the callback is put into the settings, so that only the right door reports
    // the end and onComplete runs once.
    game().tweens().LocalEulerAngles(rearDoorLeft, _leftAngles + Vector3::Up * angle, settings);
    settings.onComplete = std::move(onComplete);
    // Mirrored: an angle of 90 turns the left door by 90 and the right one by -90.
    game().tweens().LocalEulerAngles(rearDoorRight, _rightAngles - Vector3::Up * angle, settings);
}

// There is room for one; a second patient is refused with false and is told nothing.
bool AmbulanceVehicle::EnterPatient(IVehiclePassenger& patient)
{
    if (_patient)
        return false;
    _patient = Handle<IVehiclePassenger>(&patient, patient.life());
    patient.OnEnterVehicle(patientRig);
    return true;
}

void AmbulanceVehicle::ExitPatient(IVehiclePassenger& patient)
{
    // Emptied before the patient is told, so the place is already free when OnExitVehicle runs.
    _patient = {};
    patient.OnExitVehicle();
}

REFLECT(AbstractSpecializedVehicle, Component) { type.Field("hint", &AbstractSpecializedVehicle::hint).Optional(); }
REFLECT(TaxiVehicle, AbstractSpecializedVehicle) {}
REFLECT(PoliceVehicle, AbstractSpecializedVehicle) {}

REFLECT(AmbulanceVehicle, AbstractSpecializedVehicle)
{
    FIELDS(AmbulanceVehicle, hasAreRearDoors, rearDoorDeltaAngle, rearDoorsOpenDuration, rearDoorsCloseDuration,
           rearDoorsOpenEasing, rearDoorsCloseEasing, rearExitPosition, patientRig)
    type.Field("rearDoorLeft", &AmbulanceVehicle::rearDoorLeft).Optional();
    type.Field("rearDoorRight", &AmbulanceVehicle::rearDoorRight).Optional();
}

} // namespace game
