#include "platform/services/gameservices.h"

#include "platform/game.h"

namespace platform
{

void GameServices::Reply(Answer answer, bool success)
{
    if (answer)
        _game.dispatcher().Post([answer = std::move(answer), success] { answer(success); });
}

void GameServices::SignIn(Answer answer)
{
    _signedIn = signsIn;
    Reply(std::move(answer), _signedIn);
}

void GameServices::SubmitScore(const std::string& board, std::int64_t score, Answer answer)
{
    if (_signedIn)
    {
        const auto [entry, isNew] = _scores.emplace(board, score);
        if (!isNew)
            entry->second = std::max(entry->second, score);
    }
    Reply(std::move(answer), _signedIn);
}

void GameServices::SubmitAchievement(const std::string& achievement, double progress, Answer answer)
{
    if (_signedIn)
    {
        double& reached = _achievements[achievement];
        reached = std::max(reached, progress);
    }
    Reply(std::move(answer), _signedIn);
}

} // namespace platform
