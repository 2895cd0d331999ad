/*
 * Draws the borders of sections and cells as long thin boxes, and the loaded ones among them as
 * flat filled boxes, anew after each frame. The lists are filled from outside; this code only
 * reads them. A border is split into four sides, and each side becomes one box.
 */
#include "devtools/test_world_streaming.h"

#include "devtools/drawing_aids.h"
#include "world/streaming/world_explorer.h"

namespace game
{
namespace
{

constexpr Color Blue{0, 0, 1, 1};
constexpr Color Magenta{1, 0, 1, 1};
constexpr Color Yellow{1, 235.0f / 255, 4.0f / 255, 1};
constexpr Color Black{0, 0, 0, 1};

// Metres.
constexpr float SectionWidth = 10;
constexpr float CellWidth = 5;
constexpr float LineHeight = 5;
constexpr float ActiveSectionHeight = 2;
constexpr float ActiveCellHeight = 3;

} // namespace

// Defined here because the header only declares WorldActiveCell, and a vector of them cannot be
// destroyed without the full type.
TestWorldStreaming::TestWorldStreaming() = default;
TestWorldStreaming::~TestWorldStreaming() = default;

void TestWorldStreaming::AfterFrame()
{
    // The explorer is only tested for being there; nothing is read from it. Without it, or with
    // debug off, the lists are not touched.
    DrawingAids* const aids = debug && explorer ? DrawingAids::Of(game()) : nullptr;
    if (!aids)
        return;
    for (const WorldSection* const section : sections)
    {
        DrawBounds(*aids, section->Position.bounds, Blue, SectionWidth);
        for (const WorldCell& cell : section->Cells)
            DrawBounds(*aids, cell.Model.position.bounds, Magenta, CellWidth);
    }
    // Needed only while drawing, so worldSettings and its worldSize must be set before debug is
    // switched on.
    const WorldSizeSettings& size = *worldSettings->worldSize;
    for (const WorldSection* const section : activeSections)
        aids->Box(section->Position.center, {size.sectionSize, ActiveSectionHeight, size.sectionSize}, Yellow);
    for (const WorldActiveCell& cell : activeCells)
        aids->Box(cell.Cell->Model.position.center, {size.cellSize, ActiveCellHeight, size.cellSize}, Black);
}

void TestWorldStreaming::DrawBounds(DrawingAids& aids, const BoundsModel& bounds, Color color, float width)
{
    const Vector3 min = bounds.min;
    const Vector3 max = bounds.max;
    // The sides follow in this order: largest z, smallest z, smallest x, largest x.
    DrawLine(aids, {min.x, 0, max.z}, {max.x, max.y, max.z}, LineOrientation::Horizontal, color, width);
    DrawLine(aids, min, {max.x, 0, min.z}, LineOrientation::Horizontal, color, width);
    DrawLine(aids, min, {min.x, 0, max.z}, LineOrientation::Vertical, color, width);
    DrawLine(aids, {max.x, 0, min.z}, max, LineOrientation::Vertical, color, width);
}

void TestWorldStreaming::DrawLine(DrawingAids& aids, Vector3 start, Vector3 finish, LineOrientation orientation,
                                  Color color, float width)
{
    const float length = Distance(start, finish);
    const bool isHorizontal = orientation == LineOrientation::Horizontal;
    // The box is not turned, so the orientation must match the line. From (0, 0, 0) to (100, 0, 0)
    // with width 10, Horizontal gives a box of 100 by 5 by 10 around (50, 0, 0).
    aids.Box((start + finish) / 2, {isHorizontal ? length : width, LineHeight, isHorizontal ? width : length}, color);
}

REFLECT(TestWorldStreaming, Component) { FIELDS(TestWorldStreaming, worldSettings, debug) }

} // namespace game
