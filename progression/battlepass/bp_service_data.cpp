#include "progression/battlepass/bp_service_data.h"

#include "progression/battlepass/screen/bp_screen_view.h"
#include "progression/rewards/gift_day_item.h"
#include "shop/products/products.h"

namespace game
{

REFLECT_FIELDS(BpLevelData, requiredXp, premiumReward, regularReward)

REFLECT(BpSeasonData, Asset) { FIELDS(BpSeasonData, product, id, title, creative, levels) }

REFLECT(BpServiceData, Asset)
{
    FIELDS(BpServiceData, seasons, screenTemplate, levelCardTemplate, questCardTemplate, messageTemplate,
           commonReceivedRewardDesign, commonDescriptionResourceDesign, commonDescriptionItemDesign,
           regularRewardDesign, regularRewardReadyDesign, premiumRewardDesign, premiumRewardReadyDesign)
    FIELDS(BpServiceData, questDesign, questCompleteDesign, questDynamicIconShadowDesign, questStaticIconShadowDesign,
           showOnMapInactiveDesign, progressLevelActiveDesign, progressLevelInactiveDesign)
    FIELDS(BpServiceData, tabButtonDesign, tabButtonSelectedDesign, tabButtonWithAlertDesign,
           tabButtonWithoutAlertDesign, currentLevelSubtitleDesign, nextLevelSubtitleDesign)
}

} // namespace game
