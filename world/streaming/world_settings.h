#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

#include <vector>

namespace game
{

struct BoundsModel
{
    REFLECTED(BoundsModel)
    bool has = false;
    Vector3 max;
    Vector3 min;
};

struct PositionModel
{
    REFLECTED(PositionModel)
    Vector3 center;
    BoundsModel bounds;
};

struct CellModel
{
    REFLECTED(CellModel)
    /// Of the template, which carries its place in the world.
    AssetReference reference;
    PositionModel position;
    /// For tools.
    std::string label;
};

struct SectionModel
{
    REFLECTED(SectionModel)
    PositionModel position;
    std::vector<CellModel> cells;
};

/// The city cut into sections and these into cells. Written by `bake_world_map`.
class WorldMap : public Asset
{
    REFLECTED(WorldMap)
public:
    int columns = 0;
    int rows = 0;
    /// Column after column.
    std::vector<SectionModel> sections;

    void SetData(int newColumns, int newRows, std::vector<SectionModel> newSections);
};

/// Edge lengths by which the city is cut, in metres.
class WorldSizeSettings : public Asset
{
    REFLECTED(WorldSizeSettings)
public:
    float sectionSize = 200;
    float cellSize = 50;
};

class WorldTraverseSettings : public Asset
{
    REFLECTED(WorldTraverseSettings)
public:
    /// Metres ahead of the camera within which cells are loaded.
    float cellsObserveRadius = 500;
    /// Seconds that a section keeps its cells after it was left.
    float sectionExpireTime = 5;
    /// Rings of sections around the present one.
    int sectionsSiblingsCount = 3;
    /// Seconds.
    float observeRate = 1;
};

class WorldSettings : public Asset
{
    REFLECTED(WorldSettings)
public:
    WorldMap* worldMap = nullptr;
    WorldSizeSettings* worldSize = nullptr;
    WorldTraverseSettings* worldTraverseNormalQuality = nullptr;
    WorldTraverseSettings* worldTraverseLowQuality = nullptr;
    /// Seconds for which a preloaded place is kept whatever the camera sees.
    float preloadingExpiration = 30;
};

} // namespace game
