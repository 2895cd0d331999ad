#pragma once

#include "world/units/car_unit.h"
#include "world/units/human_bot_unit.h"
#include "world/units/unit_manager.h"

namespace game
{

class PedestriansHandler;
class UnitData;

class ZombieHandlerData : public Asset
{
    REFLECTED(ZombieHandlerData)
public:
    UnitSettings* zombie = nullptr;
};

/// Makes zombies of people and cars.
class ZombieHandler
{
public:
    ZombieHandler(UnitManager<HumanBotUnit>& humansManager, UnitManager<CarUnit>& carsManager,
                  PedestriansHandler& pedestriansHandler, const ZombieHandlerData& data)
        : _humansManager(humansManager), _carsManager(carsManager), _pedestriansHandler(pedestriansHandler), _data(data)
    {
    }

    /// Nothing for zombies and other creatures, and for whom a mission or a job needs.
    void TryMakeZombie(const UnitData& unitData);

private:
    template <class T>
    void TryMakeZombie(UnitManager<T>& manager, const UnitData& unitData);

    UnitManager<HumanBotUnit>& _humansManager;
    UnitManager<CarUnit>& _carsManager;
    PedestriansHandler& _pedestriansHandler;
    const ZombieHandlerData& _data;
};

} // namespace game
