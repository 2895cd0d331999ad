#pragma once

#include "missions/chain/mission_run.h"

#include <typeindex>
#include <unordered_map>

namespace game
{

/// Makes the runs of missions.
class MissionFactory
{
public:
    /// Knows all kinds.
    explicit MissionFactory(const MissionContext& context);

    /// The kind follows from the exact type of the data; one that no kind has is an error.
    std::shared_ptr<Missions::MissionRun> Create(const AbstractMission& data) const;

private:
    using Creator = std::shared_ptr<Missions::MissionRun> (*)(const MissionContext&, const AbstractMission&);

    template <std::derived_from<Missions::MissionRun> TMission>
    void Register()
    {
        using Definition = typename TMission::Definition;
        _creators[typeid(Definition)] = [](const MissionContext& context, const AbstractMission& data) {
            return std::shared_ptr<Missions::MissionRun>(
                std::make_shared<TMission>(context, static_cast<const Definition&>(data)));
        };
    }

    const MissionContext& _context;
    std::unordered_map<std::type_index, Creator> _creators;
};

} // namespace game
