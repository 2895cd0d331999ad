#pragma once

#include "core/names.h"
#include "platform/data/assets.h"
#include "platform/scene/scene.h"

namespace game
{

/// On somebody for as long as he is a passenger or patient of a job.
class MiniGameClientMarker : public Component
{
    REFLECTED(MiniGameClientMarker)
};

class TaxiPassengersSettings : public Asset
{
    REFLECTED(TaxiPassengersSettings)
public:
    /// Taxis do not hurt clients whom they touch during the job.
    bool isImmortalPassengers = false;
};

class AmbulancePatientsSettings : public Asset
{
    REFLECTED(AmbulancePatientsSettings)
public:
    /// Nor do ambulances.
    bool isImmortalPatients = false;
};

} // namespace game
