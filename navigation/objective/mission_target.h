#pragma once

#include "missions/chain/mission.h"
#include "navigation/objective/target_item.h"

namespace game::Missions
{

/// A mission of the story, as what the player is to do next.
class MissionTarget : public ITargetItem
{
public:
    explicit MissionTarget(MissionPtr mission) : _mission(std::move(mission)) {}
    static bool IsMissionOrEmpty(const TargetItemPtr& item)
    {
        return !item || dynamic_cast<const MissionTarget*>(item.get());
    }

    std::string GetId() const override { return _mission->GetID(); }
    Phrase GetTitle() const override { return _mission->GetTitle(); }
    TargetItemPtr GetNextSubmission() const override
    {
        const MissionPtr next = _mission->GetNextSubmission();
        return next ? std::make_shared<MissionTarget>(next) : nullptr;
    }
    bool IsFailed() const override { return _mission->IsFailed(); }
    bool IsComplete() const override { return false; }
    bool IsSilent() const override { return _mission->IsSilent(); }
    bool HasTimer() const override { return _mission->HasTimer(); }

private:
    MissionPtr _mission;
};

} // namespace game::Missions
