/*
 * Turns the player storage's events before saving and after loading into this class's own events.
 */
#include "core/saving/player_loader.h"

#include "core/saving/storage.h"

namespace game
{

void PlayerLoader::AddListeners()
{
    _listeners.Add(_storage.OnBeforeSaveEvent, this, &PlayerLoader::OnBeforeSave);
    _listeners.Add(_storage.OnUpdateAfterLoadingEvent, this, &PlayerLoader::OnUpdateAfterLoading);
}

} // namespace game
