#pragma once

#include "missions/chain/mission.h"

namespace game
{

/// A mission that is as its fields say.
struct PlainMission : IMission
{
    explicit PlainMission(std::string id) : id(std::move(id)) {}
    std::string GetID() const override { return id; }
    TargetListPointer GetTargets() const override { return targets; }
    Phrase GetTitle() const override { return "Mission " + id; }
    MissionPtr GetNextSubmission() const override { return next; }
    bool IsSilent() const override { return isSilent; }
    bool HasTimer() const override { return hasTimer; }
    bool IsFailed() const override { return isFailed; }
    bool IsDialogue() const override { return isDialogue; }

    std::string id;
    TargetListPointer targets = std::make_shared<TargetList>(id);
    MissionPtr next;
    bool isSilent = false;
    bool hasTimer = false;
    bool isFailed = false;
    bool isDialogue = false;
};

/// A story that the test tells.
struct PlainStory : IMissionChain
{
    MissionPtr GetCurrentMission() const override { return current; }
    std::shared_ptr<PlainMission> current;
};

} // namespace game
