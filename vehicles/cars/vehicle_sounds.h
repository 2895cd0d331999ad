#pragma once

#include "core/names.h"
#include "platform/cars/raycastcar.h"
#include "platform/sound/audio.h"

namespace game
{

/// What one hears of a raycast vehicle that drives: the engine in three layers, its boost, gears and tyres. Each source
/// may be missing.
class VehicleSounds : public Component
{
    REFLECTED(VehicleSounds)
public:
    Handle<AudioSource> idleEngine;
    Handle<AudioSource> lowEngine;
    Handle<AudioSource> highEngine;
    Handle<AudioSource> boost;
    Handle<AudioSource> gear;
    Handle<AudioSource> skid;
    float engineVolume = 0.45f;
    /// Metres a second at which tyres begin to squeal.
    float skidSpeed = 2.5f;

    void WhenCreated() override;
    void EachFrame() override;

private:
    void OnShifted();

    Handle<RaycastVehicle> _vehicle;
    Handle<Motor> _motor;
};

} // namespace game
