#pragma once

#include "flow/updatable.h"
#include "navigation/map/mini_map_manager_data.h"
#include "navigation/navigator/navigator_module.h"
#include "platform/interface/minimap.h"

namespace game
{

class AdvertsProvider;
class GameMachine;
class GamePlayHandler;
class PlayerMachine;

/// The map's objects in the scene.
struct MiniMapBindings
{
    REFLECTED(MiniMapBindings)
    Handle<MiniMapView> minimap;
    /// Above arrow, line, compass and circles on the ground. It is on while the player is free to walk or drive, so that
    /// whoever guides him need not know of scenes, cells and selfies.
    Handle<Object> guidance;
    Handle<NavigationArrow> arrow;
    Handle<NavigationLineRenderer> line;
    HighlightProfile* activeTargetHighlight = nullptr;
    Handle<NavigationCompass> compass;
    Handle<SpriteRenderer> searchingZoneWorldTemplate;
    Handle<MapEntity> searchingZoneUiTemplate;
    Handle<MapEntity> missionTargetUiTemplate;
};

/// The map in the corner and over the screen, and the navigator. Both follow what the player moves.
class MiniMapModule : public ILateUpdatable
{
public:
    MiniMapModule(GamePlayHandler& gamePlayHandler, const MiniMapBindings& bindings, const MiniMapManagerData& data);

    void Init(PlayerMachine& playerMachine, PlayerHandler& playerHandler, PathHandler& pathHandler,
              AdvertsProvider& advertsProvider, const ThirdPersonHandler& thirdPersonHandler);
    void Starting();
    void AddListeners();
    void RemoveListeners();
    void LateUpdateFrame() override;

    NavigatorModule& navigator() { return _navigator; }

    void FullScreen();
    /// With an advert where one is due.
    void MiniScreenInterstitial();
    void MiniScreen();

    /// Guides to this target in place of the navigator's.
    void ActivateNavigator(const Handle<Object>& target);
    /// Nothing for another target than the one that was activated last.
    void DeactivateNavigator(const Handle<Object>& target);
    /// Of the places that the player chose.
    void SetMarker(const Object& point) { SetMarker(point.position()); }
    void SetMarker(Vector3 position) { _minimap->SetMark(position); }
    void ClearMarker(const Handle<Object>& point) { Destroy(point); }

    Event<> OnMapOpenedEvent;
    Event<> OnMapClosedEvent;

private:
    Routine ShowSmallMap();
    /// On the next frame, when the player's object has changed.
    void UpdateTarget();
    Routine FollowPlayer();
    void OnExploration();
    void OnNavigationToggle();

    GamePlayHandler& _gamePlayHandler;
    const MiniMapManagerData& _data;
    Handle<MiniMapView> _minimap;
    Handle<Object> _guidance;
    Handle<NavigationArrow> _arrow;
    Handle<NavigationLineRenderer> _line;
    Handle<NavigationCompass> _compass;
    MapTargets _mapTargets;
    NavigatorModule _navigator;
    PlayerMachine* _playerMachine = nullptr;
    PlayerHandler* _playerHandler = nullptr;
    AdvertsProvider* _advertsProvider = nullptr;
    Subscriptions _listeners;

    /// Stands in for the navigator's target.
    Handle<Object> _activeTarget;
    /// Whether the navigator guided before.
    bool _lastNavigatorState = false;
};

/// A target of the story's own, apart from the navigator's.
class MissionArrowModule
{
public:
    explicit MissionArrowModule(MiniMapModule& map) : _map(map) {}

    void Activate(const Handle<Object>& target)
    {
        _map.ActivateNavigator(target);
        _lastTarget = target;
    }
    bool PointsAt(const Object& target) const { return _lastTarget.get() == &target; }
    void Deactivate()
    {
        if (_lastTarget)
            _map.DeactivateNavigator(std::exchange(_lastTarget, {}));
    }

private:
    MiniMapModule& _map;
    Handle<Object> _lastTarget;
};

} // namespace game
