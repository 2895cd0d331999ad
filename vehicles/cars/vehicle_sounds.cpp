/*
 * Mixes a vehicle's engine, boost and skid loops from the state of its motor and wheels.
 * WhenCreated finds these and silences the loops; EachFrame then works out a target volume and
 * pitch for each loop, and Sound eases towards it. Gear shifts arrive separately, as events.
 */
#include "vehicles/cars/vehicle_sounds.h"

#include "platform/game.h"

#include <cmath>

namespace game
{

namespace
{

/// Of the engine's loudness that is left without throttle.
constexpr float CoastingShare = 0.6f;

/// Eases a loop to its volume; one that is silent does not play.
void Sound(const Handle<AudioSource>& source, float volume, float pitch, float frameTime)
{
    if (!source || (volume <= 0 && source->volume <= 0))
        return;
    // Two units a second, so a fade from silence to full takes half a second.
    source->volume = MoveTowards(source->volume, volume, frameTime * 2);
    source->pitch = pitch;
    if (source->volume <= 0)
    {
        if (source->playing())
            source->Stop();
    }
    else if (!source->playing())
        source->Play();
}

} // namespace

void VehicleSounds::WhenCreated()
{
    // EachFrame uses the vehicle and the motor unchecked, so both have to exist.
    _vehicle = object().Find<RaycastVehicle>();
    _motor = object().FindDown<Motor>(Inactive::Included);
    for (const Handle<AudioSource>& source : {idleEngine, lowEngine, highEngine, boost, skid})
    {
        if (source)
            source->volume = 0;
    }
    if (const Handle<Gearbox> gearbox = object().FindDown<Gearbox>(Inactive::Included))
        gearbox->OnShifted.Add(this, &VehicleSounds::OnShifted);
}

void VehicleSounds::EachFrame()
{
    const float seconds = game().clock().frameTime();
    const float turns = _motor->targetPitch();
    // The three loops have tones of their own; here they follow one tone, which rises by about
    // an octave in each gear.
    constexpr float IdleTone = 45;
    constexpr float LowTone = 70;
    constexpr float HighTone = 120;
    // At turns of 0.5 the tone is about 96, which gives pitches near 2.1, 1.4 and 0.8: three
    // recordings, one note.
    const float tone = IdleTone * std::exp2(2.2f * turns);
    const bool isPulling = std::fabs(_vehicle->accelerator) > 0.1f;
    const float volume = _motor->ignition ? engineVolume * (isPulling ? 1 : CoastingShare) : 0;
    // The loops overlap: idle is gone at a third, low peaks at 0.4 and ends at 0.8, high starts at
    // 0.4 and is full at 0.9.
    Sound(idleEngine, volume * Clamp01(1 - turns * 3), tone / IdleTone, seconds);
    Sound(lowEngine, volume * Clamp01(1 - std::fabs(turns - 0.4f) * 2.5f), tone / LowTone, seconds);
    Sound(highEngine, volume * Clamp01(turns * 2 - 0.8f), tone / HighTone, seconds);
    Sound(boost, _motor->boosting() ? engineVolume : 0, 1, seconds);
    const bool isSliding = _vehicle->groundedWheels() > 0 && _vehicle->slide() > skidSpeed;
    Sound(skid, isSliding ? Clamp01(_vehicle->slide() / 10) * 0.6f : 0, 1, seconds);
}

void VehicleSounds::OnShifted()
{
    // Shifting with the ignition off stays silent.
    if (gear && _motor->ignition)
        gear->Play();
}

REFLECT(VehicleSounds, Component)
{
    type.Field("idleEngine", &VehicleSounds::idleEngine).Optional();
    type.Field("lowEngine", &VehicleSounds::lowEngine).Optional();
    type.Field("highEngine", &VehicleSounds::highEngine).Optional();
    type.Field("boost", &VehicleSounds::boost).Optional();
    type.Field("gear", &VehicleSounds::gear).Optional();
    type.Field("skid", &VehicleSounds::skid).Optional();
    FIELDS(VehicleSounds, engineVolume, skidSpeed)
}

} // namespace game
