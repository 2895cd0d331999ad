/*
 * Turns things off while they are far from the player or outside their periods of the day, and
 * sets how far the cameras draw. Each CullingTarget joins one entity to its cullers; the handler
 * owns the targets in a list and finds them through a map by the entity's life. A worker walks the
 * list in slices over several frames, while a change of the day reaches the whole list at once.
 * Init must come before Starting and AddListeners, which rely on what it sets, but entities may
 * register earlier.
 */
#include "world/streaming/culling_handler.h"

#include "core/settings/screen_resolution_provider.h"
#include "core/settings/settings_provider.h"
#include "flow/player_handler.h"
#include "platform/game.h"
#include "platform/picture/mesh.h"
#include "world/atmosphere/day_night_cycle_handler.h"

namespace game
{

namespace
{

/// In the world, also while the collider is off.
Vector3 MiddleOf(const Collider& collider)
{
    const ColliderShape shape = collider.shape();
    return collider.object().ToWorldPoint(shape.mesh ? shape.mesh->bounds().center : shape.center);
}

} // namespace

// ---- CullingTarget

CullingTarget::CullingTarget(CullingEntity& entity) : _target(entity)
{
    const CullerType types = entity.settings->cullerType;
    if (Has(types, CullerType::Activation))
        _cullers.push_back(std::make_unique<ActivationCuller>(entity.object()));
    if (Has(types, CullerType::Rigidbodies))
        _cullers.push_back(std::make_unique<RigidbodiesCuller>(entity.bodies));
    if (Has(types, CullerType::Lights))
        _cullers.push_back(std::make_unique<LightsCuller>(entity.game().tweens(), entity.lights));
    if (Has(types, CullerType::Colliders))
    {
        _cullers.push_back(std::make_unique<CollidersCuller>(entity.colliders));
        // The average of the colliders' middles is kept in the object's space, so that it follows
        // when the object moves. Colliders at x 2 and 6 on an unturned, unscaled object at 1
        // average 4, which gives an offset of 3.
        Vector3 sum;
        int count = 0;
        for (const Handle<Collider>& collider : entity.colliders)
        {
            if (!collider)
                continue;
            sum += MiddleOf(*collider);
            ++count;
        }
        if (count > 0)
            _offset = entity.object().ToLocalPoint(sum / float(count));
    }
    // Called directly, since _culled is already true and Cull() would return at once.
    for (const auto& culler : _cullers)
        culler->Cull();
}

void CullingTarget::Optimize(Vector3 position)
{
    if (_lockedByDayPeriod)
        return;
    const Vector3 place = _target->object().ToWorldPoint(_offset);
    // A thing exactly at the distance is on: with 100 m it goes off only beyond 100.
    if (Distance(place, position) > _target->settings->distance)
        Cull();
    else
        UnCull();
}

void CullingTarget::ChangeDayPeriod(DayPeriod dayPeriod)
{
    const std::vector<DayPeriod>& periods = _target->settings->activeDayPeriods;
    if (periods.empty())
        return;
    // Lifting the lock switches nothing on by itself; the next Optimize decides by distance.
    _lockedByDayPeriod = std::ranges::find(periods, dayPeriod) == periods.end();
    if (_lockedByDayPeriod)
        Cull();
}

void CullingTarget::Cull()
{
    // The cullers run only on a change. Otherwise each pass would start the fades of the lights
    // anew.
    if (std::exchange(_culled, true))
        return;
    for (const auto& culler : _cullers)
        culler->Cull();
}

void CullingTarget::UnCull()
{
    if (!std::exchange(_culled, false))
        return;
    for (const auto& culler : _cullers)
        culler->UnCull();
}

// ---- CullingHandler

CullingHandler::CullingHandler(Component& host, const AutoCullingManagerData& data)
    : _data(data), _cullingWorker(host, *data.cullingWorker)
{
}

void CullingHandler::Init(PlayerHandler& playerHandler, DayNightCycleHandler& dayNightCycleHandler,
                          SettingsProvider& settingsProvider, ScreenResolutionProvider& screenResolutionProvider,
                          const std::vector<Handle<CullingEntity>>& items, std::vector<Handle<Camera>> cameras)
{
    _playerHandler = &playerHandler;
    _dayNightCycleHandler = &dayNightCycleHandler;
    _settingsProvider = &settingsProvider;
    _screenResolutionProvider = &screenResolutionProvider;
    _cameras = std::move(cameras);
    // Some of these may have registered themselves already; Register passes over them.
    for (const Handle<CullingEntity>& item : items)
        Register(*item);
    // Those that have registered before the day was known.
    OnDayPeriodChanged(dayNightCycleHandler.GetCurrentDayPeriod());
    _cullingWorker.SetStartedCallback([this] { return Prepare(); });
    _cullingWorker.SetProcessCallback([this] { return Culling(); });
}

void CullingHandler::AddListeners()
{
    // The value sent with the event is ignored, as the update reads all three settings afresh from
    // the provider.
    const auto update = [this](auto) { UpdateCamerasSettings(_cameras); };
    _listeners.Add(_settingsProvider->OnQualityChanged.Subscribe(update));
    _listeners.Add(_settingsProvider->OnShadowsStateChanged.Subscribe(update));
    _listeners.Add(_settingsProvider->OnPostprocessStateChanged.Subscribe(update));
    _listeners.Add(_dayNightCycleHandler->OnDayPeriodChanged, this, &CullingHandler::OnDayPeriodChanged);
    _listeners.Add(_screenResolutionProvider->OnResolutionChanged, this, &CullingHandler::RefreshResolution);
}

void CullingHandler::Register(CullingEntity& entity)
{
    if (_targetsMap.contains(entity.life().id()))
        return;
    // Each target is allocated on its own, so the map's plain pointers stay good when the list
    // grows.
    _targets.push_back(std::make_unique<CullingTarget>(entity));
    _targetsMap[entity.life().id()] = _targets.back().get();
    if (_dayNightCycleHandler)
        _targets.back()->ChangeDayPeriod(_dayNightCycleHandler->GetCurrentDayPeriod());
}

void CullingHandler::Unregister(const CullingEntity& entity)
{
    const auto found = _targetsMap.find(entity.life().id());
    if (found == _targetsMap.end())
        return;
    // It leaves the list at the end of the next pass, which may be under way.
    found->second->Remove();
    // Forgotten by the map at once, though the target itself waits in the list, so later lookups
    // cannot reach it.
    _targetsMap.erase(found);
}

Routine CullingHandler::Prepare()
{
    RefreshResolution();
    co_await NextFrame();
    UpdateCamerasSettings(_cameras);
}

void CullingHandler::UpdateCamerasSettings(const std::vector<Handle<Camera>>& cameras)
{
    const auto quality = std::size_t(_settingsProvider->GetQuality());
    const std::vector<float>& multipliers = _data.qualityDistancesMultipliers;
    // A quality level without an entry leaves the distances unscaled.
    const float multiplier = quality < multipliers.size() ? multipliers[quality] : 1;
    for (const Handle<Camera>& camera : cameras)
    {
        if (!camera || camera->object().tag() == "MiniMap")
            continue;
        // The shorter list sets the limit; further layers of the camera keep their distances.
        const std::size_t layers = std::min(_data.layerCullingDistances.size(), camera->cullDistances.size());
        // Worked out from the data and not from the camera's present value, so repeated updates do
        // not add up. With a multiplier of 0.5, 200 m becomes 100, and 0 stays 0.
        for (std::size_t i = 0; i < layers; ++i)
            camera->cullDistances[i] = _data.layerCullingDistances[i] * multiplier;
        camera->postProcessing = _settingsProvider->GetPostprocessState();
        camera->shadows = _settingsProvider->GetShadowsState();
    }
}

void CullingHandler::RefreshResolution() { _screenResolutionProvider->RefreshCameras(_cameras); }

Routine CullingHandler::Culling()
{
    // Read once, so that the whole pass measures from one point although it lasts several frames.
    _position = _playerHandler->GetPosition();
    // By index and with the size read each time: things may register during a wait, which can move
    // the list's storage and would break iterators.
    for (std::size_t i = 0; i < _targets.size(); ++i)
    {
        // This also waits before the first thing, as 0 % 300 is 0. A pass over 700 things waits at
        // 0, 300 and 600.
        if (i % ProcessPerFrame == 0)
            co_await NextFrame();
        // The entity may have gone during a wait, and Optimize needs it alive.
        if (!_targets[i]->IsRemoved())
            _targets[i]->Optimize(_position);
    }
    // The list shrinks only here, after the loop; erasing earlier would shift the indices and skip
    // things.
    std::erase_if(_targets, [](const auto& target) { return target->IsRemoved(); });
}

void CullingHandler::OnDayPeriodChanged(DayPeriod period)
{
    for (std::size_t i = 0; i < _targets.size(); ++i)
    {
        if (!_targets[i]->IsRemoved())
            _targets[i]->ChangeDayPeriod(period);
    }
}

} // namespace game
