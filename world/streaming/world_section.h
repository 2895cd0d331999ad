#pragma once

#include "core/helpers/local_asset_creator.h"
#include "world/streaming/world_settings.h"

#include <deque>
#include <optional>

namespace game
{

class WorldCell
{
public:
    WorldCell(Game& game, const CellModel& model);
    const Life& life() const { return _life; }

    const CellModel& Model;

    /// Ends when its content stands, or could not be loaded: that is reported, and tried again after an Unload.
    Task<> Load();
    void Unload();
    /// Chosen for loading, or loaded.
    bool IsActive() const { return _isActive; }
    void MarkActivation() { _isActive = true; }
    /// On its way.
    bool IsLoading() const { return _loading && !_loading->ended(); }

private:
    Task<> Instantiate();

    Game& _game;
    LocalAssetGOReferenceCreator _loader;
    bool _isActive = false;
    std::optional<Task<>> _loading;
    OwnLife _life;
};

/// Times are game seconds; those of a preload lie in the future.
class WorldSection
{
public:
    WorldSection(Game& game, const SectionModel& model);

    const PositionModel& Position;
    /// They stay where they are: loads under way know them.
    std::deque<WorldCell> Cells;

    void MarkActivation(float currentTime);
    /// Ignored before the time of its activation.
    void MarkDeactivated(float currentTime);
    /// Unloads what has been inactive for so long.
    void Deactivate(float currentTime, float expireTime);

private:
    bool _isActive = false;
    float _deactivationTime = 0;
    float _activationTime = 0;
};

} // namespace game
