/*
 * Holds together the settings data, bindings and screens of several jobs, and owns the handlers
 * that run them. The public fields are plain pointers, bindings and handles, and the pointers
 * start as null. The handlers and the services they share are private unique pointers, which also
 * start empty, and other code reaches several of them through reference accessors.
 */
#pragma once

#include "flow/game_play_module.h"
#include "jobs/ambulance/ambulance_patients_handler.h"
#include "jobs/collector/collector_handler.h"
#include "jobs/job_services.h"
#include "jobs/kitchen/kitchen_handler.h"
#include "jobs/police/prisoners_handler.h"
#include "jobs/taxi/taxi_passengers_handler.h"

#include <memory>

namespace game
{

// Only named here, since the fields below hold them by handle or pointer. A source file that uses
// their members has to include their headers itself.
class AmbulanceScreen;
class CollectorScreen;
class HunterScreen;
class KitchenScreen;
class OrdersScreen;
class PrisonersManagerData;
class TaxiScreen;

/// The jobs of a gameplay scene.
class JobsModule : public GamePlayModule
{
    REFLECTED(JobsModule)
public:
    JobsModule();
    ~JobsModule() override;

    TaxiPassengersManagerData* taxiManagerData = nullptr;
    AmbulancePatientsManagerData* ambulanceManagerData = nullptr;
    PrisonersManagerData* prisonersManagerData = nullptr;
    Handle<OrdersScreen> ordersScreen;
    TaxiPassengersBindings taxiBindings;
    Handle<TaxiScreen> taxiScreen;
    AmbulancePatientsBindings ambulanceBindings;
    Handle<AmbulanceScreen> ambulanceScreen;
    PrisonersBindings prisonersBindings;
    Handle<HunterScreen> hunterScreen;
    KitchenManagerData* kitchenManagerData = nullptr;
    KitchenBindings kitchenBindings;
    Handle<KitchenScreen> kitchenScreen;
    CollectorManagerData* collectorManagerData = nullptr;
    CollectorBindings collectorBindings;
    Handle<CollectorScreen> collectorScreen;

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;
    void Starting(GamePlayHandler& root) override;
    void Leaving(GamePlayHandler&) override;

    // Like the accessors below, it dereferences without a check, so it may be called only once its
    // handler has been created.
    MasteringHandler& masteringHandler() const { return *_masteringHandler; }
    MiniGameHandler& miniGameHandler() const { return *_miniGameHandler; }
    MiniGameMachine& miniGameMachine() const { return *_miniGameMachine; }
    TaxiPassengersHandler& taxiPassengersHandler() const { return *_taxiPassengersHandler; }
    PrisonersHandler& prisonersHandler() const { return *_prisonersHandler; }
    KitchenHandler& kitchenHandler() const { return *_kitchenHandler; }
    CollectorHandler& collectorHandler() const { return *_collectorHandler; }

private:
    std::unique_ptr<MasteringHandler> _masteringHandler;
    std::unique_ptr<MiniGameHandler> _miniGameHandler;
    std::unique_ptr<MiniGameMachine> _miniGameMachine;
    // Members are destroyed in reverse order, so the job handlers below go first, then the
    // services, then the machine above. KitchenHandler, for one, keeps a reference to its
    // JobServices, not a copy.
    std::unique_ptr<JobServices> _services;
    std::unique_ptr<TaxiPassengersHandler> _taxiPassengersHandler;
    std::unique_ptr<AmbulancePatientsHandler> _ambulancePatientsHandler;
    std::unique_ptr<PrisonersHandler> _prisonersHandler;
    std::unique_ptr<KitchenHandler> _kitchenHandler;
    std::unique_ptr<CollectorHandler> _collectorHandler;
};

} // namespace game
