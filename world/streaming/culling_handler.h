#pragma once

#include "platform/picture/camera.h"
#include "world/streaming/cullers.h"

#include <unordered_map>

namespace game
{

class DayNightCycleHandler;
class PlayerHandler;
class ScreenResolutionProvider;
class SettingsProvider;

/// One thing and what is switched on it. Everything begins culled.
class CullingTarget
{
public:
    explicit CullingTarget(CullingEntity& entity);

    /// By the distance from the player to the thing.
    void Optimize(Vector3 position);
    /// Outside its own periods it stays culled whatever the distance.
    void ChangeDayPeriod(DayPeriod dayPeriod);
    void Cull();
    void UnCull();
    /// Its object is gone.
    void Remove() { _removed = true; }
    bool IsRemoved() const { return _removed; }

private:
    Handle<CullingEntity> _target;
    /// From the object to the middle of its colliders, in the object's space.
    Vector3 _offset;
    bool _culled = true;
    bool _lockedByDayPeriod = false;
    std::vector<std::unique_ptr<ICuller>> _cullers;
    bool _removed = false;
};

/// Keeps the cameras from drawing and the scene from running what the player is too far away to notice.
class CullingHandler
{
public:
    /// Things in one frame.
    static constexpr int ProcessPerFrame = 300;

    CullingHandler(Component& host, const AutoCullingManagerData& data);
    void Init(PlayerHandler& playerHandler, DayNightCycleHandler& dayNightCycleHandler,
              SettingsProvider& settingsProvider, ScreenResolutionProvider& screenResolutionProvider,
              const std::vector<Handle<CullingEntity>>& items, std::vector<Handle<Camera>> cameras);
    void Starting() { _cullingWorker.Start(); }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    void Register(CullingEntity& entity);
    void Unregister(const CullingEntity& entity);
    void UpdateCamerasSettings(const std::vector<Handle<Camera>>& cameras);
    void RefreshResolution();

private:
    Routine Prepare();
    Routine Culling();
    void OnDayPeriodChanged(DayPeriod period);

    const AutoCullingManagerData& _data;
    Worker _cullingWorker;
    std::vector<std::unique_ptr<CullingTarget>> _targets;
    /// By the entity's life.
    std::unordered_map<int, CullingTarget*> _targetsMap;
    /// The player's, for the present pass.
    Vector3 _position;
    std::vector<Handle<Camera>> _cameras;
    PlayerHandler* _playerHandler = nullptr;
    DayNightCycleHandler* _dayNightCycleHandler = nullptr;
    SettingsProvider* _settingsProvider = nullptr;
    ScreenResolutionProvider* _screenResolutionProvider = nullptr;
    Subscriptions _listeners;
};

} // namespace game
