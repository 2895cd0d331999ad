#include "progression/partner/hamster_service_data.h"

namespace game
{

REFLECT(HamsterServiceData, Asset)
{
    FIELDS(HamsterServiceData, active, firstRunCooldown, firstSessionTrackCooldown, trackCooldown, defaultActionsCount)
}

} // namespace game
