#include "world/streaming/world_section.h"

#include "core/start/crash_logger.h"
#include "platform/game.h"

namespace game
{

WorldCell::WorldCell(Game& game, const CellModel& model)
    : Model(model), _game(game), _loader(game.assets(), model.reference)
{
}

Task<> WorldCell::Load()
{
    if (!_loading)
    {
        _isActive = true;
        _loading = Instantiate();
    }
    return *_loading;
}

Task<> WorldCell::Instantiate()
{
    try
    {
        co_await _loader.InstantiateAsync();
    }
    catch (const TaskDropped&)
    {
        // The game ends.
    }
    catch (...)
    {
        CrashLogger::LogException(_game, std::current_exception());
    }
}

void WorldCell::Unload()
{
    if (!_isActive || !_loading)
        return;
    _isActive = false;
    _loading.reset();
    _loader.Release();
}

WorldSection::WorldSection(Game& game, const SectionModel& model) : Position(model.position)
{
    for (const CellModel& cell : model.cells)
        Cells.emplace_back(game, cell);
}

void WorldSection::MarkActivation(float currentTime)
{
    _activationTime = currentTime;
    _isActive = true;
}

void WorldSection::MarkDeactivated(float currentTime)
{
    if (!_isActive || currentTime < _activationTime)
        return;
    _deactivationTime = currentTime;
    _isActive = false;
}

void WorldSection::Deactivate(float currentTime, float expireTime)
{
    if (_isActive || currentTime < _deactivationTime + expireTime)
        return;
    for (WorldCell& cell : Cells)
        cell.Unload();
}

} // namespace game
