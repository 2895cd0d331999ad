/*
 * Enters a detector in the player's finder module when it is created and takes it out when it is
 * destroyed.
 */
#include "player/detectors/detector_view.h"

#include "flow/game_play_handler.h"
#include "player/detectors/player_finder_module.h"
#include "player/player_module.h"

namespace game
{

void DetectorView::WhenCreated()
{
    // Kept so that the removal goes to the same handler.
    _gamePlayHandler = GamePlayHandler::Instance;
    if (_gamePlayHandler)
        _gamePlayHandler->player().playerFinderModule().AddDetector(*this);
}

void DetectorView::WhenDestroyed()
{
    if (_gamePlayHandler)
        _gamePlayHandler->player().playerFinderModule().RemoveDetector(*this);
}

REFLECT(DetectorView, Component) {}

} // namespace game
