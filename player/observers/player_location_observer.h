#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/scene/scene.h"

namespace game
{

class SessionTimerProvider;

/// Where the player is, coarsely, for reports.
struct PlayerLocationData
{
    int GridX = 0;
    int GridY = 0;
    int PositionX = 0;
    int PositionY = 0;
};

/// Reports each half minute that the player's place may be noted.
class PlayerLocationObserver
{
public:
    // Cells count from here to the east and to the south, in metres.
    static constexpr float GridStartX = -1200;
    static constexpr float GridStartZ = 800;
    static constexpr float GridCellSize = 150;

    void Init(SessionTimerProvider& timerProvider) { _timerProvider = &timerProvider; }
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    Event<> OnLocateEvent;

    /// There is no cell 0: beyond the start they count -1, -2…
    static Vector2Int GetCellPosition(float x, float z);
    /// The last one is kept.
    static const PlayerLocationData& GetLocation(const Object& transform);

private:
    void OnTick() { OnLocateEvent.Raise(); }

    static inline PlayerLocationData _location;
    SessionTimerProvider* _timerProvider = nullptr;
    Subscriptions _listeners;
};

} // namespace game
