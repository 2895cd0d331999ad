#include "navigation/navigator/navigation_line_renderer.h"

#include "core/helpers/geometry_utils.h"
#include "core/helpers/tags_layers.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "platform/physics/physics.h"
#include "world/paths/path_handler.h"

namespace game
{

REFLECT(NavigationLineRenderer, Component)
{
    FIELDS(NavigationLineRenderer, checkpointDistance, tweenSpeedStart, tweenSpeedStep, tweenSpeedMax, tweenDistanceMax,
           timeRepath, lineRenderer)
}

void NavigationLineRenderer::Init(PlayerHandler& playerHandler, PathHandler& pathHandler)
{
    _playerHandler = &playerHandler;
    _pathHandler = &pathHandler;
    lineRenderer->points.assign(RenderersCount, Vector3::Zero);
}

void NavigationLineRenderer::SetTarget(const Handle<Object>& target)
{
    const bool wasShown = activeAndEnabled();
    _target = target;
    _active = bool(target);
    object().SetActive(_active);
    if (wasShown)
        WhenEnabled();
}

void NavigationLineRenderer::WhenEnabled()
{
    if (!_target)
        return;
    Repath();
    Traverse();
    MoveOriginPositions();
    std::ranges::copy(_points, lineRenderer->points.begin());
}

void NavigationLineRenderer::LateUpdateFrame()
{
    if (!_active)
        return;
    if (!_target)
        return SetTarget({});
    _repathTime -= game().clock().frameTime();
    if (_repathTime <= 0 || _playerHandler->IsDriver() != _isDriverPath || !IsValidDeviation())
        return Repath();
    Traverse();
    MoveOriginPositions();
    TweenRenderedPoints();
}

Vector3 NavigationLineRenderer::playerPosition() const
{
    const Handle<Object>& player = _playerHandler->GetMovingTransform();
    return player && _playerHandler->IsDriver() ? player->position() : _playerHandler->GetFeetPosition();
}

void NavigationLineRenderer::Repath()
{
    _isDriverPath = _playerHandler->IsDriver();
    _repathTime = timeRepath;
    _index = 0;
    const Vector3 from = playerPosition();
    const Vector3 to = _target->position();
    _path.clear();
    if (Distance(from, to) <= MinDistance)
        return;
    // A way that leads nearer is better than none.
    if (_isDriverPath)
        _pathHandler->CreateDriverPath(from, _playerHandler->GetMovingTransform()->forward(), to, _path, PositionError);
    else
        _pathHandler->IsReachableByPedestrian(from, to, _path, PositionError);
}

bool NavigationLineRenderer::IsValidDeviation() const
{
    const Vector3 player = playerPosition();
    const auto isNear = [player](Vector3 point) { return Distance(point, player) <= MaxDeviationDistance; };
    if (_path.empty() || std::ranges::any_of(_path, isNear))
        return true;
    game().log().Info("Deviation Repath!");
    return false;
}

void NavigationLineRenderer::Traverse()
{
    if (_path.empty())
        return;
    const Vector3 player = playerPosition();
    const std::size_t before = _index;
    while (_index + 1 < _path.size() &&
           std::hypot(_path[_index].x - player.x, _path[_index].z - player.z) <= checkpointDistance)
        ++_index;
    if (_index != before)
        return;
    // The rest leads on from the edge that lies closest.
    float closest = INFINITY;
    for (std::size_t i = std::max<std::size_t>(before, 1); i < _path.size(); ++i)
    {
        const float away = Distance(player, GeometryUtils::ClosestPointOnLineSegment(player, _path[i - 1], _path[i]));
        if (away < closest)
            _index = i;
        closest = std::min(closest, away);
    }
}

void NavigationLineRenderer::MoveOriginPositions()
{
    const Vector3 player = playerPosition();
    _points[0] = player;
    // Drivers come over to their lane in a curve: the farther beside it, the farther ahead they look.
    float ahead = 0;
    if (_isDriverPath && _index > 0)
    {
        const Vector3 lane = GeometryUtils::ClosestPointOnLineSegment(player, _path[_index - 1], _path[_index]);
        ahead = std::min(4 * Distance(player, lane), MergeDistance);
    }
    std::size_t filled = 1;
    for (std::size_t corner = _index; corner < _path.size() && filled < _points.size(); ++corner)
    {
        bool reached = false;
        while (!reached && filled < _points.size())
        {
            const Vector3 last = _points[filled - 1];
            const float left = Distance(last, _path[corner]);
            if (left <= ahead - float(filled) && corner + 1 < _path.size())
                break;
            reached = left <= MaxPointStep;
            _points[filled++] = MoveTowards(last, _path[corner], MaxPointStep);
        }
    }
    // What is left over gathers at the end of the line.
    if (filled + 2 <= _points.size())
    {
        for (std::size_t i = filled; i < _points.size(); ++i)
            _points[i] = _points[i - 1] + Normalized(_points[i] - _points[i - 1]) * 0.001f;
    }
    for (Vector3& point : _points)
        point = GetGroundPoint(point);
}

Vector3 NavigationLineRenderer::GetGroundPoint(Vector3 point) const
{
    const RayHit ground = game().physics().Ray(point + Vector3::Up * RayOffset, -Vector3::Up, RayLength,
                                               TagsLayers::GetGroundLayers(game().layers()));
    return ground ? ground.point + Vector3::Up * GroundOffset : point;
}

void NavigationLineRenderer::TweenRenderedPoints()
{
    float speed = tweenSpeedStart;
    for (std::size_t i = 0; i < _points.size(); ++i)
    {
        Vector3& drawn = lineRenderer->points[i];
        drawn = MoveTowards(drawn, _points[i], speed * tweenDistanceMax * game().clock().frameTime());
        speed = Clamp(speed + tweenSpeedStep, tweenSpeedStart, tweenSpeedMax);
    }
}

} // namespace game
