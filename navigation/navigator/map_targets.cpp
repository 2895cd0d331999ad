#include "navigation/navigator/map_targets.h"

namespace game
{
namespace
{

/// An icon that somebody brings with him counts as one of a pool.
PoolHandler<MapEntity>::Item IconOr(const Handle<MapEntity>& own, PoolHandler<MapEntity>& pool,
                                    const Handle<MapEntity>& original)
{
    return own ? std::make_shared<PooledItem<MapEntity>>(*own) : pool.Pool(original);
}

} // namespace

void MapTargets::Create(const Handle<Object>& target, const TargetOptions& options)
{
    Release(target);
    if (!target)
        return;
    // Never hidden by itself: a marker that was would not come back when the player goes away again.
    _compass->CreatePosition(target, false, options.Radius);
    std::unique_ptr<IMapTarget> marker;
    switch (options.MarkerType)
    {
    case MapMarkerType::None: marker = std::make_unique<HiddenTarget>(); break;
    case MapMarkerType::Searching: marker = CreateSearchingZone(*target, options); break;
    case MapMarkerType::Target: marker = CreateMissionTarget(*target, options); break;
    }
    _targets[target.id()] = {target, std::move(marker)};
}

std::unique_ptr<IMapTarget> MapTargets::CreateSearchingZone(Object& target, const TargetOptions& options)
{
    auto zone = std::make_unique<SearchingZone>(_searchingWorldPool.Pool(_searchingWorldTemplate),
                                                IconOr(options.Icon, _searchingUiPool, _searchingUiTemplate));
    zone->SetPosition(GetDeviatedPosition(target.position(), options.Radius, options.ErrorPercent));
    zone->Resize(options.Radius);
    zone->Show();
    return zone;
}

std::unique_ptr<IMapTarget> MapTargets::CreateMissionTarget(Object& target, const TargetOptions& options)
{
    auto icon = std::make_unique<MissionTarget>(IconOr(options.Icon, _missionTargetPool, _targetUiTemplate));
    icon->SetPosition(target);
    icon->Show();
    return icon;
}

bool MapTargets::Show(const Handle<Object>& target)
{
    const auto marker = _targets.find(target.id());
    if (marker == _targets.end())
        return false;
    ShowMarker(target);
    marker->second.shown->Show();
    return true;
}

bool MapTargets::Hide(const Handle<Object>& target)
{
    const auto marker = _targets.find(target.id());
    if (marker == _targets.end())
        return false;
    HideMarker(target);
    marker->second.shown->Hide();
    return true;
}

void MapTargets::Release(const Handle<Object>& target)
{
    const auto marker = _targets.find(target.id());
    if (marker == _targets.end())
        return;
    ReleaseMarker(target);
    marker->second.shown->Release();
    _targets.erase(marker);
}

void MapTargets::Release()
{
    for (const auto& [id, marker] : _targets)
    {
        ReleaseMarker(marker.target);
        marker.shown->Release();
    }
    _targets.clear();
}

Vector3 MapTargets::GetDeviatedPosition(Vector3 position, float radius, float errorPercent) const
{
    if (errorPercent <= 0)
        return position;
    const Vector2 off = _game.random().InDisc() * (radius * errorPercent);
    return position + Vector3{off.x, 0, off.y};
}

} // namespace game
