#include "world/streaming/world_processor.h"

#include <algorithm>

namespace game
{
namespace
{

/// Of the radius ahead, for what lies straight behind.
constexpr float RadiusReducerCoefficient = 0.25f;

/// Zero for what points straight up or down.
Vector3 OnGround(Vector3 direction) { return Normalized(Flat(direction)); }

} // namespace

bool WorldGeometry::PointInBounds(const BoundsModel& bounds, Vector3 point)
{
    return point.x >= bounds.min.x && point.x <= bounds.max.x && point.z >= bounds.min.z && point.z <= bounds.max.z;
}

WorldTraverse::WorldTraverse(const WorldSettings& settings)
    : _normalQuality(*settings.worldTraverseNormalQuality), _lowQuality(*settings.worldTraverseLowQuality),
      _currentQuality(&_normalQuality)
{
}

Task<> WorldProcessor::Update(Vector3 position, Vector3 direction, float time)
{
    if (_processing)
        co_return;
    _processing = true;
    RefreshActiveSections(position, time);
    RefreshActiveCells(position, direction);
    std::vector<Task<>> loads;
    loads.reserve(_activeCells.size());
    for (const WorldActiveCell& active : _activeCells)
        loads.push_back(active.Cell->Load());
    co_await Tasks::All(std::move(loads));
    _processing = false;
}

void WorldProcessor::RefreshActiveSections(Vector3 position, float time)
{
    _activeSections.clear();
    if (_grid.sections.empty())
        return;
    int current = -1;
    for (int i = 0; i < int(_grid.sections.size()); ++i)
    {
        WorldSection& section = *_grid.sections[std::size_t(i)];
        if (current < 0 && WorldGeometry::PointInBounds(section.Position.bounds, position))
            current = i;
        else
            section.MarkDeactivated(time);
    }
    if (current < 0)
    {
        const auto distance = [=](const auto& section) { return Distance(section->Position.center, position); };
        current = int(std::ranges::min_element(_grid.sections, {}, distance) - _grid.sections.begin());
    }
    const int column = current / _grid.rows;
    const int row = current % _grid.rows;
    const int siblings = _optimized ? 1 : _traverse.Siblings();
    for (int c = std::max(column - siblings, 0); c <= std::min(column + siblings, _grid.columns - 1); ++c)
    {
        for (int r = std::max(row - siblings, 0); r <= std::min(row + siblings, _grid.rows - 1); ++r)
        {
            WorldSection& section = _grid.At(c, r);
            section.MarkActivation(time);
            _activeSections.push_back(&section);
        }
    }
}

void WorldProcessor::RefreshActiveCells(Vector3 position, Vector3 direction)
{
    _activeCells.clear();
    const float radius = _traverse.Radius();
    const Vector3 ahead = OnGround(direction);
    for (WorldSection* const section : _activeSections)
    {
        for (WorldCell& cell : section->Cells)
        {
            // What another pass is loading is waited for: whoever preloads a place wants it whole.
            if (cell.IsActive() && !cell.IsLoading())
                continue;
            const Vector3 towards = cell.Model.position.center - position;
            float reach = radius;
            if (direction != Vector3::Zero)
            {
                const float facing = Dot(ahead, OnGround(towards));
                reach *= Lerp(RadiusReducerCoefficient, 1, (facing + 1) / 2);
            }
            const float distance = Length(towards);
            if (distance > reach)
                continue;
            cell.MarkActivation();
            _activeCells.push_back({&cell, Clamp01(distance / radius)});
        }
    }
    std::ranges::sort(_activeCells, {}, &WorldActiveCell::Distance);
}

} // namespace game
