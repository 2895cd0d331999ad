#include "jobs/ambulance/ambulance_patient.h"

#include "world/units/human_bot_unit.h"

#include <array>

namespace game
{
namespace
{

/// As the controllers of people number them.
constexpr std::array InjuredAnimations{13, 14, 15};

} // namespace

void AmbulancePatient::SetInjuredIdle() { humanBotUnit().SetIdleStateWithOverride(InjuredAnimations); }

void AmbulancePatient::Kill()
{
    humanBotUnit().brain()->ClearLastAttacker();
    humanBotUnit().Kill();
}

} // namespace game
