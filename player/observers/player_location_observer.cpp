/*
 * Turns the player's position into a grid cell and whole metres, and passes on the half-minute
 * tick as a sign to ask for it.
 */
#include "player/observers/player_location_observer.h"

#include "core/time/session_timer_provider.h"

#include <cmath>

namespace game
{

void PlayerLocationObserver::AddListeners()
{
    _listeners.Add(_timerProvider->OnSessionTimerHalfMinuteTick, this, &PlayerLocationObserver::OnTick);
}

Vector2Int PlayerLocationObserver::GetCellPosition(float x, float z)
{
    // The added 1 keeps the two sides of the start apart: x = -1100 gives 1, x = -1300 gives -1.
    // To the south z = 500 gives 3.
    const int a = int(std::abs((x - GridStartX) / GridCellSize)) + 1;
    const int b = int(std::abs((z - GridStartZ) / GridCellSize)) + 1;
    return {x < GridStartX ? -a : a, z > GridStartZ ? -b : b};
}

// The reference leads to one shared place that the next call overwrites, so copy what has to last.
const PlayerLocationData& PlayerLocationObserver::GetLocation(const Object& transform)
{
    const Vector3 position = transform.position();
    const Vector2Int cell = GetCellPosition(position.x, position.z);
    // Halves go to the even neighbour.
    _location = {cell.x, cell.y, int(std::nearbyint(position.x)), int(std::nearbyint(position.z))};
    return _location;
}

} // namespace game
