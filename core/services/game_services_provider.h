#pragma once

#include "analytics/achievement_rules.h"

namespace platform
{
class GameServices;
}

namespace game
{

/// The store's game service. Before the player is signed in every request is dropped.
class GameServicesProvider : public IAchievementService
{
public:
    explicit GameServicesProvider(GameServices& service) : _service(service) {}

    void Initialize();
    void ShowAchievements();
    void ShowLeaderboards();
    void SendAchievement(const AchievementRule& rule, std::function<void()> onSuccess = {}) override;
    void SendScore(const LeaderboardRule& rule, std::int64_t score, std::function<void()> onSuccess = {}) override;

private:
    void OnLoginComplete(bool success) { _ready = success; }

    GameServices& _service;
    bool _ready = false;
};

} // namespace game
