#include "jobs/police/hunter_settings.h"

namespace game
{

REFLECT(HunterSettings, DrivingJobSettings) { FIELDS(HunterSettings, incomeCallExpireTime) }
REFLECT(PrisonersManagerData, Asset) { FIELDS(PrisonersManagerData, settings) }

} // namespace game
