#pragma once

#include "core/helpers/screen_utils.h"
#include "flow/damage/pool_handler.h"
#include "navigation/markers/compass_position.h"

#include <unordered_map>

namespace game
{

class PlayerHandler;

/// Markers on the screen that show where the navigation targets are, on its edge for those out of view.
class NavigationCompass : public Component
{
    REFLECTED(NavigationCompass)
public:
    // In metres: from where on a marker fades in, over which distance, and where it shrinks.
    float positionMinDistance = 3;
    float positionAlphaFalloffDistance = 20;
    float positionAlphaHidingPercent = 0.15f;
    float positionMinSize = 0.85f;
    float positionMinSizeDistance = 500;
    float positionMaxSizeDistance = 300;
    Handle<CompassPosition> positionTemplate;
    Handle<Object> compassContainer;
    /// Of the rest of the screen: while they are shown, markers stay clear of them.
    std::vector<Handle<Element>> panels;

    void Init(PlayerHandler& playerHandler);
    void AddListeners();
    void RemoveListeners() { _cameraListener = {}; }
    void OnCameraChanged(Handle<Camera> camera) { _camera = camera; }

    /// None when the target has a marker already.
    PoolHandler<CompassPosition>::Item CreatePosition(const Handle<Object>& target, bool autoHide, float radius);
    void ShowPosition(const Handle<Object>& target);
    void HidePosition(const Handle<Object>& target);
    void RemovePosition(const Handle<Object>& target);
    const std::unordered_map<Handle<Object>, FrustumIntersection>& GetIntersections() const { return _intersections; }
    void LateUpdateFrame();

private:
    void GatherCovered();

    struct Position
    {
        Handle<Object> target;
        PoolHandler<CompassPosition>::Item marker;
    };

    PlayerHandler* _playerHandler = nullptr;
    Handle<Camera> _camera;
    Subscription _cameraListener;
    std::unordered_map<Handle<Object>, FrustumIntersection> _intersections;
    /// By the targets' ids, which outlive them.
    std::unordered_map<int, Position> _positions;
    PoolHandler<CompassPosition> _positionsPool;
    /// By the panels of this frame, in pixels; kept for its memory.
    std::vector<Rect> _covered;
};

} // namespace game
