/*
 * Hooks the loader to two moments of its storage, before a save and after loading. RemoveListeners
 * undoes exactly what AddListeners did, so the calls belong in pairs.
 */
#include "core/player_loader.h"

namespace game
{

void PlayerLoader::AddListeners()
{
    _storage.OnBeforeSaveEvent.Add(this, &PlayerLoader::OnBeforeSave);
    _storage.OnUpdateAfterLoadingEvent.Add(this, &PlayerLoader::OnUpdateAfterLoading);
}

void PlayerLoader::RemoveListeners()
{
    _storage.OnBeforeSaveEvent.Remove(this, &PlayerLoader::OnBeforeSave);
    _storage.OnUpdateAfterLoadingEvent.Remove(this, &PlayerLoader::OnUpdateAfterLoading);
}

} // namespace game
