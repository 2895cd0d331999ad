#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <vector>

namespace game
{

class ItemObject;

/// What a player may see and try, for as long as no remote configuration changes it.
class PlayerServiceData : public Asset
{
    REFLECTED(PlayerServiceData)
public:
    /// Seconds to hold on a weapon that an advert pays for.
    float rwPickupWalkingDuration = 1.2f;
    float rwPickupDrivingDuration = 3;
    /// Free rents of premium vehicles and weapons.
    int vehiclesPremiumTries = 2;
    int weaponsPremiumTries = 2;
    bool vehiclesPremiumActive = false;
    bool weaponsPremiumActive = false;
    std::vector<ItemObject*> allowedRentItems;
    bool showGameplayPromo = true;
    // The first sessions in which these are shown.
    int showMenuSession = 1;
    int showDailyRewardSession = 1;
    int showOfferSession = 2;
    int ammoMultiplier = 0;
    bool showReceiveItemScreen = true;
    bool showRespawnScreen = true;
    bool showJobBoard = true;
    bool viewChangedEnabled = true;
    bool isThirdPersonDefaultView = false;
};

} // namespace game
