#pragma once

#include "core/time/worker.h"
#include "jobs/ambulance/ambulance_patient.h"
#include "jobs/ambulance/ambulance_target_handler.h"
#include "jobs/driving/call_schedule.h"
#include "jobs/driving/client_boarding.h"
#include "jobs/driving/order_destinations.h"
#include "jobs/driving/order_maker.h"
#include "jobs/driving/order_zone.h"
#include "platform/interface/minimap.h"
#include "world/units/releaser.h"
#include "world/units/spawn_history.h"

#include <memory>
#include <vector>

namespace game
{

class AmbulancePatientsManagerData;
class AmbulancePatientsSettings;
class AmbulanceVehicle;
class CharactersCatalog;
class PedestriansSettings;

/// Marks the place where the patient lies, and then his hospital.
class Zone : public Component
{
    REFLECTED(Zone)
public:
    Handle<Object> patientZone;
    Handle<Object> healingZone;

    void SetPatientMode() { SetMode(false); }
    void SetHealingMode() { SetMode(true); }

private:
    void SetMode(bool isHealing)
    {
        SetActive(patientZone, !isHealing);
        SetActive(healingZone, isHealing);
    }
};

/// The places of the ambulance job in the scene.
struct AmbulancePatientsBindings
{
    REFLECTED(AmbulancePatientsBindings)
    Handle<Zone> zone;
    /// The same on the map.
    Handle<MapEntity> destinationIcon;
    // Parents of the places where patients lie, and of the hospitals.
    Handle<Object> pickingDestinationsContainer;
    Handle<Object> deliveringDestinationsContainer;
};

/// Runs the ambulance job: calls come in, and who is taken wants to be at the hospital in time.
class AmbulancePatientsHandler
{
public:
    AmbulancePatientsHandler(const JobServices& services, const AmbulancePatientsBindings& bindings,
                             const AmbulancePatientsManagerData& data);

    void Starting();
    void AddListeners();
    void RemoveListeners();

private:
    void OnExitWaitingAcceptance(bool withReject);
    void OnEnterPicking(const OrderPtr&);
    void OnCompleteOrder(const AmbulanceOrderPtr&);

    // ---- Calls

    Routine Calling();
    void UpdateOrderDelay();
    void RequestOrder(const Object& camera);
    AmbulanceOrderPtr CreateOrder(Vector3 position);
    bool Spawn(const AmbulanceOrder& order);
    Routine SetUp(Handle<AmbulancePatient> patient);
    void OnDead(AmbulancePatient& patient);
    /// Gives up all who wait, and puts out who is aboard.
    void CancelPatients();

    // ---- The drive

    void BrainProcessing();
    void UpdateOrder();
    void WaitingState(AmbulancePatient& patient);
    void BoardedState(AmbulancePatient& patient);
    void OnEnterCar(AmbulancePatient& patient, const Handle<RigUniversal>& seatRig);
    void OnBoarded(AmbulancePatient& patient, const AmbulanceOrderPtr& order);
    void DoEmergencyExit(AmbulancePatient& patient);
    void OnExitCar(AmbulancePatient& patient);
    void OnUnBoarded(AmbulancePatient& patient, Vector3 place);
    Routine ResetDelivered(Handle<AmbulancePatient> patient, bool success);
    /// None when the vehicle is gone.
    Handle<AmbulanceVehicle> VehicleOf(const AmbulancePatient& patient) const;

    const JobServices& _services;
    const AmbulancePatientsBindings& _bindings;
    CharactersCatalog& _charactersCatalog;
    const PedestriansSettings& _spawnSettings;
    const AmbulancePatientsSettings& _settings;
    AmbulanceState& _state;
    OrderDestinations _pickingDestinations;
    OrderDestinations _deliveringDestinations;
    OrderMaker _orders;
    ClientBoarding _boarding;
    AmbulanceTargetHandler _targetHandler;
    OrderZone _zone;

    std::vector<std::unique_ptr<AmbulancePatient>> _patients;
    /// Of the call that is offered or taken.
    Handle<AmbulancePatient> _patient;
    SpawnHistory _spawnHistory;
    Worker _spawnWorker;
    Worker _brainsWorker;
    Releaser<AmbulancePatient> _releaser;
    CallSchedule _calls;
    Subscriptions _listeners;
    OwnLife _life;
};

} // namespace game
