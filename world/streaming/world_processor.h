#pragma once

#include "world/streaming/world_section.h"

#include <memory>
#include <vector>

namespace game
{

struct WorldGeometry
{
    /// Whatever the height.
    static bool PointInBounds(const BoundsModel& bounds, Vector3 point);
};

/// How far and how often the city is looked at; cheaper once memory runs short.
class WorldTraverse
{
public:
    explicit WorldTraverse(const WorldSettings& settings);

    float Radius() const { return _currentQuality->cellsObserveRadius; }
    float ExpireTime() const { return _currentQuality->sectionExpireTime; }
    int Siblings() const { return _currentQuality->sectionsSiblingsCount; }
    float Rate() const { return _currentQuality->observeRate; }
    void SwitchToLowQuality() { _currentQuality = &_lowQuality; }
    void SwitchToNormalQuality() { _currentQuality = &_normalQuality; }
    bool IsLowQuality() const { return _currentQuality == &_lowQuality; }

private:
    const WorldTraverseSettings& _normalQuality;
    const WorldTraverseSettings& _lowQuality;
    const WorldTraverseSettings* _currentQuality;
};

/// The sections of the city by column and row.
struct WorldGrid
{
    int columns;
    int rows;
    /// Column after column.
    std::vector<std::unique_ptr<WorldSection>> sections;

    WorldSection& At(int column, int row) const { return *sections[std::size_t(column * rows + row)]; }
};

struct WorldActiveCell
{
    WorldCell* Cell;
    /// Share of the radius.
    float Distance;
};

/// Loads the cells around a place, one pass at a time.
class WorldProcessor
{
public:
    WorldProcessor(const WorldGrid& grid, const WorldTraverse& traverse, bool optimized)
        : _grid(grid), _traverse(traverse), _optimized(optimized)
    {
    }
    const Life& life() const { return _life; }

    /// Ends when all of them stand. Without a direction it looks equally far to all sides.
    Task<> Update(Vector3 position, Vector3 direction, float time);
    bool IsProcessing() const { return _processing; }
    /// One ring of neighbours only.
    void SetOptimization(bool enabled) { _optimized = enabled; }

private:
    void RefreshActiveSections(Vector3 position, float time);
    void RefreshActiveCells(Vector3 position, Vector3 direction);

    const WorldGrid& _grid;
    const WorldTraverse& _traverse;
    bool _optimized;
    bool _processing = false;
    std::vector<WorldSection*> _activeSections;
    std::vector<WorldActiveCell> _activeCells;
    OwnLife _life;
};

} // namespace game
