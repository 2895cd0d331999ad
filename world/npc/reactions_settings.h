#pragma once

#include "core/time/worker.h"
#include "platform/base/random.h"
#include "world/sounds_catalog.h"

#include <vector>

namespace game
{

/// What people say and do about others. Distances are in metres, times in seconds, angles in degrees; chances go from 0
/// to 1.
class ReactionsSettings : public Asset
{
    REFLECTED(ReactionsSettings)
public:
    /// Told of the pictures of the sounds that are played.
    MemeInfoEvent* memeSoundEvent = nullptr;
    SoundsCatalog* fleeSounds = nullptr;
    /// On eye contact.
    SoundsCatalog* detectSounds = nullptr;
    SoundsCatalog* hitSounds = nullptr;
    SoundsCatalog* successSounds = nullptr;
    SoundsCatalog* failSounds = nullptr;
    float fleeReactionChance = 0.4f;
    float detectReactionChance = 0.2f;
    float hitReactionChance = 0.05f;
    float minTimeBetweenReactions = 1;
    float maxReactionDistance = 30;
    float minDetectionAngle = 20;
    float minDetectionDistance = 8;
    /// Looks for an eye contact after each detection.
    int detectionIterations = 5;
    float detectionDelayBetweenIterations = 0.5f;
    float detectionDelayBeforeSound = 1;
    /// Emotes that go with a remark.
    std::vector<int> detectionEmotionsIds;
    /// In place of the mind's own detection.
    WorkerSettings* playerAutoDetectionSettings = nullptr;

    // Each call draws anew.
    bool NeedFleeReaction(Random& random) const { return random.Float(0, 1) <= fleeReactionChance; }
    bool NeedDetectReaction(Random& random) const { return random.Float(0, 1) <= detectReactionChance; }
    bool NeedHitReaction(Random& random) const { return random.Float(0, 1) <= hitReactionChance; }
    void TriggerMemeSoundEvent(const SoundInfo& sound) const;
};

} // namespace game
