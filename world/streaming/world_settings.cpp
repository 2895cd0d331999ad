#include "world/streaming/world_settings.h"

namespace game
{

void WorldMap::SetData(int newColumns, int newRows, std::vector<SectionModel> newSections)
{
    columns = newColumns;
    rows = newRows;
    sections = std::move(newSections);
}

REFLECT_FIELDS(BoundsModel, has, max, min)

REFLECT_FIELDS(PositionModel, center, bounds)

REFLECT_FIELDS(CellModel, reference, position, label)

REFLECT_FIELDS(SectionModel, position, cells)

REFLECT(WorldMap, Asset) { FIELDS(WorldMap, columns, rows, sections) }

REFLECT(WorldSizeSettings, Asset) { FIELDS(WorldSizeSettings, sectionSize, cellSize) }

REFLECT(WorldTraverseSettings, Asset)
{
    FIELDS(WorldTraverseSettings, cellsObserveRadius, sectionExpireTime, sectionsSiblingsCount, observeRate)
}

REFLECT(WorldSettings, Asset)
{
    FIELDS(WorldSettings, worldMap, worldSize, worldTraverseNormalQuality, worldTraverseLowQuality,
           preloadingExpiration)
}

} // namespace game
