/*
 * Sets the physics step length and passes changes of the time scale to the mixer as pitch;
 * enabling forgets the last scale, forcing an update.
 */
#include "vehicles/cars/time_master.h"

namespace game
{

void TimeMaster::SetInitialFixedTime(Game& game, float seconds)
{
    game.clock().SetStepLength(seconds);
    game.log().Info("Physics steps last " + std::to_string(seconds) + " s");
}

void TimeMaster::EachFrame()
{
    const float scale = game().clock().timeScale();
    if (std::fabs(scale - _timeScale) < 0.001f)
        return;
    _timeScale = scale;
    mixer->Set("MasterPitch", scale);
}

REFLECT(TimeMaster, Component) { FIELDS(TimeMaster, mixer) }

} // namespace game
