/*
 * Registers the fields of PlayerServiceData for reflection. Every data member of the class is in
 * the list, and one without a value of its own starts from its initialiser.
 */
#include "shop/player_service_data.h"

#include "flow/inventory/items.h"

namespace game
{

REFLECT(PlayerServiceData, Asset)
{
    FIELDS(PlayerServiceData, rwPickupWalkingDuration, rwPickupDrivingDuration, vehiclesPremiumTries,
           weaponsPremiumTries, vehiclesPremiumActive, weaponsPremiumActive, allowedRentItems, showGameplayPromo,
           showMenuSession, showDailyRewardSession, showOfferSession, ammoMultiplier, showReceiveItemScreen,
           showRespawnScreen, showJobBoard, viewChangedEnabled, isThirdPersonDefaultView)
}

} // namespace game
