#pragma once

#include "analytics/achievement_rules.h"
#include "core/word_ids.h"
#include "platform/interface/widgets.h"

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
    const Sprite* icon = nullptr;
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
    const Sprite* icon = nullptr;
};

/// An achievement, or a best result.
class GameServicesItem : public Component
{
    REFLECTED(GameServicesItem)
public:
    Handle<Image> iconImage;
    Handle<Label> titleText;
    /// Of an achievement only.
    Handle<Object> progress;
    Handle<Slider> progressSlider;
    Handle<Label> counterText;
    Handle<Object> reachedState;

    void ShowProgress(int count, int total, bool isReached);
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
    void Add(const AchievementCounterRule& rule, bool isReached);
    void Add(const AchievementCombinationRule& rule, bool isReached);
    GameServicesItem& Add(const Sprite* icon, const Phrase& title);
    bool IsReached(const AchievementRule& rule) const;

    Handle<Object> _page;
    /// As tall as its lines need, up to that.
    Handle<Element> _card;
    float _tallest = 0;
    Handle<Object> _boardsTitle;
    Handle<Object> _achievementsTitle;
    /// Of achievements reached, and of all.
    Handle<Label> _count;
    Handle<Element> _list;
    Handle<Element> _entries;
    Handle<GameServicesItem> _itemTemplate;
    /// Seen instead of an empty list.
    Handle<Object> _nothing;
    const AchievementsManagerData* _rules = nullptr;
    std::vector<CounterTitle> _counters;
    /// Of achievements that ask for as much in every job.
    WordIDs _combination = NoText;
    const Sprite* _combinationIcon = nullptr;
    std::vector<BoardTitle> _boards;
    /// Requests that have had their page.
    std::size_t _answered = 0;
};

} // namespace game
