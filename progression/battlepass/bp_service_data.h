#pragma once

#include "core/word_ids.h"
#include "platform/scene/scene.h"
#include "progression/battlepass/screen/bp_designs.h"

#include <string>
#include <vector>

namespace game
{

class BpLevelCardView;
class BpMessageView;
class BpQuestCardView;
class BpScreenView;
class GiftPickupItem;
class ProductItemData;

/// One step of a season, with a reward on each of its two tracks.
struct BpLevelData
{
    REFLECTED(BpLevelData)
    /// From the level below to this one. The first level needs none.
    int requiredXp = 0;
    GiftPickupItem* premiumReward = nullptr;
    GiftPickupItem* regularReward = nullptr;
};

/// What a season offers. When it runs the remote configuration says.
class BpSeasonData : public Asset
{
    REFLECTED(BpSeasonData)
public:
    /// For its icon.
    ProductItemData* product = nullptr;
    /// In the remote configuration and in the player's record.
    std::string id;
    WordIDs title = NoText;
    /// Above the rewards.
    Handle<Object> creative;
    /// At least two. The player begins on the first one; they are counted from 0 and shown from 1.
    std::vector<BpLevelData> levels;

    int lastLevel() const { return int(levels.size()) - 1; }
};

class BpServiceData : public Asset
{
    REFLECTED(BpServiceData)
public:
    std::vector<BpSeasonData*> seasons;
    Handle<BpScreenView> screenTemplate;
    Handle<BpLevelCardView> levelCardTemplate;
    Handle<BpQuestCardView> questCardTemplate;
    Handle<BpMessageView> messageTemplate;

    RewardCardDesign commonReceivedRewardDesign;
    DescriptionStateDesign commonDescriptionResourceDesign;
    DescriptionStateDesign commonDescriptionItemDesign;
    /// Not reached yet.
    RewardCardDesign regularRewardDesign;
    RewardCardDesign regularRewardReadyDesign;
    /// Not reached yet.
    RewardCardDesign premiumRewardDesign;
    RewardCardDesign premiumRewardReadyDesign;
    QuestCardDesign questDesign;
    /// Its reward is claimed.
    QuestCardDesign questCompleteDesign;
    ShadowStateDesign questDynamicIconShadowDesign;
    ShadowStateDesign questStaticIconShadowDesign;
    SpriteStateDesign showOnMapInactiveDesign;
    SpriteStateDesign progressLevelActiveDesign;
    SpriteStateDesign progressLevelInactiveDesign;
    TabButtonDesign tabButtonDesign;
    TabButtonDesign tabButtonSelectedDesign;
    AlertStateDesign tabButtonWithAlertDesign;
    AlertStateDesign tabButtonWithoutAlertDesign;
    TextStyleDesign currentLevelSubtitleDesign;
    TextStyleDesign nextLevelSubtitleDesign;
};

} // namespace game
