#include "analytics/achievements_tracker.h"

#include "jobs/mini_game_machine.h"

namespace game
{

void AchievementsTracker::AddListeners()
{
    const auto count = [this](auto& state, AchievementCounterType type) {
        _listeners.Add(state.OnCompleteOrderEvent.Subscribe([this, type](const auto&) { IncrementCounterType(type); }));
    };
    count(_miniGameMachine.taxiState(), AchievementCounterType::MissionTaxi);
    count(_miniGameMachine.ambulanceState(), AchievementCounterType::MissionAmbulance);
    count(_miniGameMachine.hunterState(), AchievementCounterType::MissionHunter);
    count(_miniGameMachine.kitchenState(), AchievementCounterType::MissionKitchen);
}

void AchievementsTracker::IncrementCounterType(AchievementCounterType type)
{
    _storage.GetData()->IncrementCount(type);
    _storage.Save();
}

} // namespace game
