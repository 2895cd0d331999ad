#pragma once

#include "core/word_ids.h"
#include "flow/damage/effect_name.h"
#include "jobs/collector/collector_items.h"

namespace platform
{
class Sprite;
}

namespace game
{

class UnitSettings;

/// Where the player drives in a run. Places lie below their parents.
class CollectorMap : public Component
{
    REFLECTED(CollectorMap)
public:
    /// Parent of the start points; the first one counts.
    Handle<Object> playerSpawns;
    /// Parent of the slots for collectibles and obstacles.
    Handle<Object> collectiblesSpawns;
};

/// What a run looks like.
class CollectorActivityData : public Asset
{
    REFLECTED(CollectorActivityData)
public:
    WordIDs title = NoText;
    WordIDs description = NoText;
    Sprite* collectibleIcon = nullptr;
    Sprite* rewardIcon = nullptr;
    Sprite* winIcon = nullptr;
    Sprite* failIcon = nullptr;
    Handle<CollectorMap> mapTemplate;
    Handle<CollectorCollectible> collectibleTemplate;
    Handle<CollectorObstacle> obstacleTemplate;
    EffectName collectEffect = EffectName::None;
    UnitSettings* vehicleTemplate = nullptr;
};

} // namespace game
