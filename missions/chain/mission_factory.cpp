#include "missions/chain/mission_factory.h"

#include <stdexcept>

namespace game
{

MissionFactory::MissionFactory(const MissionContext& context) : _context(context) {}

std::shared_ptr<Missions::MissionRun> MissionFactory::Create(const AbstractMission& data) const
{
    const auto found = _creators.find(typeid(data));
    if (found == _creators.end())
        throw std::runtime_error("Factory method is not found");
    return found->second(_context, data);
}

} // namespace game
