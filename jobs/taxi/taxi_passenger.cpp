/*
 * Ties a person to the spot where he was created and to a zone there, and offers the turning,
 * waving and walking back that a waiting client needs.
 */
#include "jobs/taxi/taxi_passenger.h"

#include "world/units/human_bot_unit.h"

#include <array>

namespace game
{
namespace
{

/// As the controllers of people number them.
constexpr std::array WavingAnimations{11, 12};
/// Seconds.
constexpr int RotationDuration = 5;

} // namespace

// _zoneItem is declared before _zone and thus filled first; _zone must read the member, as the
// parameter has been moved from.
TaxiPassenger::TaxiPassenger(HumanBotUnit& unit, ZoneItem zoneItem, float zoneRadius,
                             const DrivingJobSettings& settings)
    : MiniGameClient(unit), _zoneItem(std::move(zoneItem)), _zone(_zoneItem->GetTransform(), zoneRadius, settings),
      _boardingSpotPosition(unit.position())
{
}

// A turn under way is not started anew.
bool TaxiPassenger::CanAutoRotate() const
{
    return _state == PassengerState::Waiting && CanMove() && !humanBotUnit().IsRotatingTowards();
}

void TaxiPassenger::RotateTowards(const Handle<Object>& target)
{
    humanBotUnit().RotateTowards(target, RotationDuration);
}

void TaxiPassenger::SetWavingIdle() { humanBotUnit().SetIdleStateWithOverride(WavingAnimations); }
float TaxiPassenger::GetOriginDistance() const { return Distance(humanBotUnit().position(), _boardingSpotPosition); }
void TaxiPassenger::ReturnToOrigin() { humanBotUnit().Follow(_boardingSpotPosition); }

} // namespace game
