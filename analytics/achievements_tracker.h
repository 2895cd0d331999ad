#pragma once

#include "core/saving/records.h"
#include "core/saving/storage.h"

namespace game
{

class MiniGameMachine;

/// Counts what the player achieves in the city.
class AchievementsTracker
{
public:
    AchievementsTracker(Storage<GameServiceData>& storage, MiniGameMachine& miniGameMachine)
        : _storage(storage), _miniGameMachine(miniGameMachine)
    {
    }

    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void IncrementCounterType(AchievementCounterType type);

    Storage<GameServiceData>& _storage;
    MiniGameMachine& _miniGameMachine;
    Subscriptions _listeners;
};

} // namespace game
