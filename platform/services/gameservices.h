#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

namespace platform
{

class Game;

/// Stands in for the store's game service with local tables, which outlast the run. No callback runs inside the call that caused it.
class GameServices
{
public:
    using Answer = std::function<void(bool success)>;

    explicit GameServices(Game& game);

    bool signedIn() const { return _signedIn; }
    void SignIn(Answer answer);
    void ShowAchievements() { _shown.push_back("achievements"); }
    void ShowLeaderboards() { _shown.push_back("leaderboards"); }
    /// The best score stands.
    void SubmitScore(const std::string& board, std::int64_t score, Answer answer);
    /// Percent, up to 100.
    void SubmitAchievement(const std::string& achievement, double progress, Answer answer);

    const std::map<std::string, std::int64_t>& scores() const { return _scores; }
    const std::map<std::string, double>& achievements() const { return _achievements; }
    const std::vector<std::string>& shown() const { return _shown; }
    /// For tests: what signing in answers.
    bool signsIn = true;

private:
    void Reply(Answer answer, bool success);

    Game& _game;
    bool _signedIn = false;
    std::map<std::string, std::int64_t> _scores;
    std::map<std::string, double> _achievements;
    std::vector<std::string> _shown;
};

} // namespace platform
