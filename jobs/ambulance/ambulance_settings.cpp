#include "jobs/ambulance/ambulance_settings.h"

namespace game
{

REFLECT(AmbulancePatientsSettings, DrivingJobSettings)
{
    FIELDS(AmbulancePatientsSettings, isImmortalPatients, incomeCallExpireTime, orderCancelTime)
}
REFLECT(AmbulancePatientsManagerData, Asset) { FIELDS(AmbulancePatientsManagerData, settings) }

} // namespace game
