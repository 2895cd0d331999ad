/*
 * Passes achievements, scores and requests for pages on to the platform's game service while the
 * player is signed in. Initialize sets that state, at once or when the sign-in answers; a request
 * made before then is not kept for later.
 */
#include "core/services/game_services_provider.h"

#include "platform/services/gameservices.h"

namespace game
{
namespace
{

// Adapts a callback for success alone to the service's answer: a failure is dropped without word
// to the caller, and no callback becomes an empty answer.
GameServices::Answer WhenTaken(std::function<void()> onSuccess)
{
    if (!onSuccess)
        return {};
    return [onSuccess = std::move(onSuccess)](bool success) {
        if (success)
            onSuccess();
    };
}

} // namespace

void GameServicesProvider::Initialize()
{
    if (_service.signedIn())
        _ready = true;
    else
        _service.SignIn([this](bool success) { OnLoginComplete(success); });
}

void GameServicesProvider::ShowAchievements()
{
    if (_ready)
        _service.ShowAchievements();
}

void GameServicesProvider::ShowLeaderboards()
{
    if (_ready)
        _service.ShowLeaderboards();
}

void GameServicesProvider::SendAchievement(const AchievementRule& rule, std::function<void()> onSuccess)
{
    constexpr double Complete = 100;
    if (_ready)
        _service.SubmitAchievement(NameOf(rule.dashboardName), Complete, WhenTaken(std::move(onSuccess)));
}

void GameServicesProvider::SendScore(const LeaderboardRule& rule, std::int64_t score, std::function<void()> onSuccess)
{
    if (_ready)
        _service.SubmitScore(NameOf(rule.dashboardName), score, WhenTaken(std::move(onSuccess)));
}

} // namespace game
