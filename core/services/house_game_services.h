#pragma once

#include "analytics/achievement_rules.h"
#include "core/word_ids.h"
#include "platform/interface/ui.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game
{

struct CounterTitle
{
    REFLECTED(CounterTitle)
    AchievementCounterType counter = AchievementCounterType::None;
    /// Takes how often it has to be done.
    WordIDs title = NoText;
};

struct BoardTitle
{
    REFLECTED(BoardTitle)
    /// By which the service knows the board.
    LeaderboardNames board = LeaderboardNames::Stunt;
    /// Takes the best score.
    WordIDs title = NoText;
    /// Of the service's score that make one.
    int unit = 1;
};

/// The page that stands in for those of the store's game service: what has been sent to it so far, and what is left.
class HouseGameServices : public Component
{
    REFLECTED(HouseGameServices)
public:
    void EachFrame() override;

private:
    void ShowBoards();
    void ShowAchievements();
    Phrase TitleOf(const AchievementCounterRule& rule) const;
    Phrase TitleOf(const AchievementCombinationRule& rule) const;

    Handle<Object> _page;
    Handle<Object> _boardsTitle;
    Handle<Object> _achievementsTitle;
    /// Of achievements reached, and of all.
    Handle<Label> _count;
    Handle<Label> _entries;
    /// Seen instead of an empty list.
    Handle<Object> _nothing;
    const AchievementsManagerData* _rules = nullptr;
    std::vector<CounterTitle> _counters;
    /// Of achievements that ask for as much in every job.
    WordIDs _combination = NoText;
    std::vector<BoardTitle> _boards;
    /// Requests that have had their page.
    std::size_t _answered = 0;
};

} // namespace game
