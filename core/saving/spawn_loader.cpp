/*
 * Finds the respawn point whose number was saved and puts the player there. Starting reads the
 * record ahead of the general update, so that the world around the point is loaded first; the
 * update event then does the respawn. Init must come before both.
 */
#include "core/saving/spawn_loader.h"

#include "core/helpers/twins.h"
#include "core/saving/storage.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "world/records.h"
#include "world/streaming/world_module.h"

namespace game
{

void SpawnLoader::Init(PlayerHandler& playerHandler, WorldModule& worldModule,
                       std::vector<Handle<PlayerRespawnPoint>> respawnPoints)
{
    _playerHandler = &playerHandler;
    _worldModule = &worldModule;
    _respawnPoints = std::move(respawnPoints);
}

Task<> SpawnLoader::Starting()
{
    _storage.Load();
    // Without a matching point nothing is preloaded and the task simply ends.
    if (const Handle<PlayerRespawnPoint> point = GetPlayerRespawnPoint())
        co_await _worldModule->Preload(point->object().position());
}

void SpawnLoader::AddListeners()
{
    _listeners.Add(_storage.OnUpdateAfterLoadingEvent, this, &SpawnLoader::OnUpdateAfterLoading);
}

Handle<PlayerRespawnPoint> SpawnLoader::GetPlayerRespawnPoint() const
{
    const int saved = _storage.GetData()->GetSpawnId();
    // -1 stands for no saved place: with a default id of 7 it leads to point 7, while a saved 4
    // leads to point 4. The default must be set for the first case.
    const int id = saved == -1 ? _settings.defaultSpawnId->id : saved;
    const auto found = std::ranges::find_if(_respawnPoints, [=](const Handle<PlayerRespawnPoint>& point) {
        // Points that are gone or carry no id are passed over. If two share a number, the first in
        // the list wins.
        return point && point->spawnId && point->spawnId->id == id;
    });
    return found == _respawnPoints.end() ? Handle<PlayerRespawnPoint>() : *found;
}

void SpawnLoader::OnUpdateAfterLoading()
{
    if (const Handle<PlayerRespawnPoint> point = GetPlayerRespawnPoint())
        _playerHandler->Respawn(*point);
}

// Saves know a place only by its number, so two places with the same one could not be told apart.
void SaveSettings::WhenLoaded(Game& game) { ReportTwins(game.log(), game.assets().All<WorldId>(), &WorldId::id); }

REFLECT(SaveSettings, Asset) { FIELDS(SaveSettings, defaultSpawnId) }

} // namespace game
