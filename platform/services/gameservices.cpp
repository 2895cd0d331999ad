/*
 * Keeps scores and achievements in maps that are read from the preferences at construction and
 * written back whole after each accepted submission. Submissions change them only after a
 * successful sign-in; otherwise they are answered with false. Answers go through `Reply`, which
 * posts them to the dispatcher.
 */
#include "platform/services/gameservices.h"

#include "platform/game.h"

#include <sstream>

namespace platform
{
namespace
{

constexpr char ScoresKey[] = "game.services.scores";
constexpr char AchievementsKey[] = "game.services.achievements";

/// From lines of a name and its number.
template <class Number>
std::map<std::string, Number> ReadTable(const Preferences& preferences, const char* key)
{
    std::map<std::string, Number> table;
    std::istringstream lines(preferences.GetText(key));
    std::string name;
    // Name and number must both be read for a step to count, so reading ends at the first broken
    // line. A name may hold no white space.
    for (Number number{}; lines >> name >> number;)
        table[name] = number;
    return table;
}

template <class Number>
void WriteTable(Preferences& preferences, const char* key, const std::map<std::string, Number>& table)
{
    std::ostringstream lines;
    for (const auto& [name, number] : table)
        lines << name << ' ' << number << '\n';
    preferences.SetText(key, lines.str());
}

} // namespace

GameServices::GameServices(Game& game)
    : _game(game), _scores(ReadTable<std::int64_t>(game.preferences(), ScoresKey)),
      _achievements(ReadTable<double>(game.preferences(), AchievementsKey))
{
}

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
        // `emplace` leaves an existing entry alone and the larger score then wins: 50 stored and
        // 40 sent stays 50. A first score stands even below zero.
        const auto [entry, isNew] = _scores.emplace(board, score);
        if (!isNew)
            entry->second = std::max(entry->second, score);
        WriteTable(_game.preferences(), ScoresKey, _scores);
    }
    Reply(std::move(answer), _signedIn);
}

void GameServices::SubmitAchievement(const std::string& achievement, double progress, Answer answer)
{
    if (_signedIn)
    {
        // A new entry starts at 0, and from there progress only rises.
        double& reached = _achievements[achievement];
        reached = std::max(reached, progress);
        WriteTable(_game.preferences(), AchievementsKey, _achievements);
    }
    Reply(std::move(answer), _signedIn);
}

} // namespace platform
