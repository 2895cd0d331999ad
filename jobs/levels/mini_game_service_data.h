#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/scene/scene.h"

#include <vector>

namespace platform
{
class Sprite;
}

namespace game
{

class MiniGameLevelItemView;
class MiniGameLevelRewardItemView;
class MiniGameOrderRewardItemView;
class MiniGameRewardsScreenView;
class UnitSettings;

/// For reaching a level of a job.
struct MiniGameLevelReward
{
    REFLECTED(MiniGameLevelReward)
    /// From 1 on.
    int level = 0;
    Sprite* icon = nullptr;
    /// From that level on the job's vehicle is another one; null for a reward without vehicle.
    UnitSettings* originalSettings = nullptr;
    UnitSettings* overrideSettings = nullptr;
};

/// One job.
class MiniGameData : public Asset
{
    REFLECTED(MiniGameData)
public:
    WordIDs title = NoText;
    std::vector<MiniGameLevelReward> levelRewards;
    Sprite* icon = nullptr;
    Sprite* mascotImage = nullptr;
};

class MiniGameServiceData : public Asset
{
    REFLECTED(MiniGameServiceData)
public:
    MiniGameData* taxiData = nullptr;
    MiniGameData* ambulanceData = nullptr;
    MiniGameData* kitchenData = nullptr;
    MiniGameData* policeData = nullptr;
    Handle<MiniGameRewardsScreenView> screenTemplate;
    Handle<MiniGameOrderRewardItemView> orderRewardItemTemplate;
    /// Between two of them.
    Handle<Object> orderPlusSignTemplate;
    Handle<MiniGameLevelItemView> levelItemTemplate;
    Handle<MiniGameLevelRewardItemView> levelRewardItemTemplate;
    Color levelRewardLockedColor;
    Color levelRewardUnlockedColor;
    /// Of an order's rewards, for an advert.
    int adRewardMultiplier = 2;
};

} // namespace game
