#pragma once

#include "navigation/markers/map_target.h"
#include "navigation/navigator/navigation_compass.h"
#include "navigation/navigator/target_list.h"

namespace game
{

/// The navigator's markers on the map, one for each target.
class MapTargets
{
public:
    MapTargets(Game& game, const Handle<NavigationCompass>& compass,
               const Handle<SpriteRenderer>& searchingWorldTemplate, const Handle<MapEntity>& searchingUiTemplate,
               const Handle<MapEntity>& targetUiTemplate)
        : _game(game), _searchingWorldTemplate(searchingWorldTemplate), _searchingUiTemplate(searchingUiTemplate),
          _targetUiTemplate(targetUiTemplate), _compass(compass)
    {
    }

    /// Of the circles on the ground.
    void SetZonesParent(const Handle<Object>& parent) { _searchingWorldPool.SetDefaultParent(parent); }
    /// In place of the marker that the target has already.
    void Create(const Handle<Object>& target, const TargetOptions& options);
    // False for a target without a marker.
    bool Show(const Handle<Object>& target);
    bool Hide(const Handle<Object>& target);
    void Release(const Handle<Object>& target);
    void Release();

    // On the screen's compass alone.
    void ShowMarker(const Handle<Object>& target) { _compass->ShowPosition(target); }
    void HideMarker(const Handle<Object>& target) { _compass->HidePosition(target); }
    void ReleaseMarker(const Handle<Object>& target) { _compass->RemovePosition(target); }

    /// Somewhere within that share of the radius.
    Vector3 GetDeviatedPosition(Vector3 position, float radius, float errorPercent) const;

private:
    std::unique_ptr<IMapTarget> CreateSearchingZone(Object& target, const TargetOptions& options);
    std::unique_ptr<IMapTarget> CreateMissionTarget(Object& target, const TargetOptions& options);

    struct Marker
    {
        Handle<Object> target;
        std::unique_ptr<IMapTarget> shown;
    };

    Game& _game;
    PoolHandler<SpriteRenderer> _searchingWorldPool;
    PoolHandler<MapEntity> _searchingUiPool;
    PoolHandler<MapEntity> _missionTargetPool;
    /// By the targets' ids, which outlive them.
    std::unordered_map<int, Marker> _targets;
    Handle<SpriteRenderer> _searchingWorldTemplate;
    Handle<MapEntity> _searchingUiTemplate;
    Handle<MapEntity> _targetUiTemplate;
    Handle<NavigationCompass> _compass;
};

} // namespace game
