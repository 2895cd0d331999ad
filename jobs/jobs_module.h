#pragma once

#include "flow/game_play_module.h"

#include <memory>

namespace game
{

class AmbulancePatientsManagerData;
class MasteringHandler;
class MiniGameHandler;
class MiniGameMachine;
class OrdersScreen;
class PrisonersManagerData;
class TaxiPassengersManagerData;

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

    void Create(GamePlayHandler& root) override;
    void Init(GamePlayHandler& root) override;

    MasteringHandler& masteringHandler() const { return *_masteringHandler; }
    MiniGameHandler& miniGameHandler() const { return *_miniGameHandler; }
    MiniGameMachine& miniGameMachine() const { return *_miniGameMachine; }

private:
    std::unique_ptr<MasteringHandler> _masteringHandler;
    std::unique_ptr<MiniGameHandler> _miniGameHandler;
    std::unique_ptr<MiniGameMachine> _miniGameMachine;
};

} // namespace game
