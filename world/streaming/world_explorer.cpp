#include "world/streaming/world_explorer.h"

#include "platform/game.h"

#include <algorithm>

namespace game
{
namespace
{

WorldGrid MakeGrid(Game& game, const WorldMap& map)
{
    WorldGrid grid{map.columns, map.rows, {}};
    for (const SectionModel& section : map.sections)
        grid.sections.push_back(std::make_unique<WorldSection>(game, section));
    return grid;
}

} // namespace

WorldExplorer::WorldExplorer(Game& game, const WorldTraverse& traverse, const WorldSettings& settings)
    : _game(game), _traverse(traverse), _preloadExpireTime(settings.preloadingExpiration),
      _grid(MakeGrid(game, *settings.worldMap)), _processor(_grid, traverse, false)
{
}

void WorldExplorer::Update(Vector3 position, Vector3 direction, float time)
{
    if (IsPreloading() || _processor.IsProcessing() || time < _lastUpdateTime + _traverse.Rate())
        return;
    _lastUpdateTime = time;
    _game.tasks().Watch(_processor.Update(position, direction, time));
}

Task<> WorldExplorer::Preload(Vector3 position, float time)
{
    // Its sections are marked in the future, so that no regular pass gives them up before.
    return GetProcessor().Update(position, Vector3::Zero, time + _preloadExpireTime);
}

void WorldExplorer::Flush(float time)
{
    if (time < _lastFlushTime + _traverse.Rate())
        return;
    _lastFlushTime = time;
    Unload(time, _traverse.ExpireTime());
}

void WorldExplorer::Unload(float time, float expireTime)
{
    for (const auto& section : _grid.sections)
        section->Deactivate(time, expireTime);
}

bool WorldExplorer::IsPreloading() const
{
    return std::ranges::any_of(_preloaders, [](const auto& preloader) { return preloader->IsProcessing(); });
}

WorldProcessor& WorldExplorer::GetProcessor()
{
    for (const auto& preloader : _preloaders)
    {
        if (!preloader->IsProcessing())
            return *preloader;
    }
    return *_preloaders.emplace_back(std::make_unique<WorldProcessor>(_grid, _traverse, true));
}

} // namespace game
