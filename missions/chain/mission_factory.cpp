/*
 * Pairs each type of mission data with a function that makes the run for it. The constructor fills
 * the table, and Create looks up the exact type of the data it is given and passes the context on
 * to the new run.
 */
#include "missions/chain/mission_factory.h"

#include "missions/kinds/collecting_missions.h"
#include "missions/kinds/event_missions.h"
#include "missions/kinds/fighting_missions.h"
#include "missions/kinds/job_missions.h"
#include "missions/kinds/mission_checkpoints.h"
#include "missions/kinds/mission_composition.h"
#include "missions/kinds/mission_dialogue.h"
#include "missions/kinds/mission_hostage.h"
#include "missions/kinds/mission_steal_vehicle.h"

#include <stdexcept>

namespace game
{

MissionFactory::MissionFactory(const MissionContext& context) : _context(context)
{
    // The key is the Definition of each run, so the order is free unless two runs share one: then
    // the later would replace the earlier. A new kind has to be added here, or Create throws for
    // its data.
    Register<Missions::MissionComposition>();
    Register<Missions::MissionDialogue>();
    Register<Missions::MissionInventory>();
    Register<Missions::MissionMemeCard>();
    Register<Missions::MissionZeroStars>();
    Register<Missions::MissionTaxi>();
    Register<Missions::MissionTaxiEnter>();
    Register<Missions::MissionAmbulance>();
    Register<Missions::MissionAmbulanceEnter>();
    Register<Missions::MissionKitchen>();
    Register<Missions::MissionKitchenEnter>();
    Register<Missions::MissionPolice>();
    Register<Missions::MissionPoliceEnter>();
    Register<Missions::MissionFood>();
    Register<Missions::MissionPlayerTrigger>();
    Register<Missions::MissionInventoryCountDialogue>();
    Register<Missions::MissionCinematic>();
    Register<Missions::MissionKilling>();
    Register<Missions::MissionExplodeVehicle>();
    Register<Missions::MissionStealVehicle>();
    Register<Missions::MissionHostage>();
    Register<Missions::MissionCheckpoints>();
}

std::shared_ptr<Missions::MissionRun> MissionFactory::Create(const AbstractMission& data) const
{
    // The static_cast in the creator checks nothing and relies on this exact match. Data derived
    // from a registered Definition is not found under its base.
    const auto found = _creators.find(typeid(data));
    if (found == _creators.end())
        throw std::runtime_error("Factory method is not found");
    return found->second(_context, data);
}

} // namespace game
