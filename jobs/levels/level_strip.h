#pragma once

#include "jobs/levels/leveling_data.h"
#include "jobs/levels/mini_game_level_views.h"

#include <functional>
#include <span>

namespace platform
{
class ScrollView;
}

namespace game
{

class MiniGameServiceData;
struct MiniGameLevelReward;

/// The levels of a job side by side, and below each what it brings.
class LevelStrip
{
public:
    /// What a level brings beside better pay; null for nothing.
    using GetReward = std::function<const MiniGameLevelReward*(int level)>;

    /// In place of what the containers showed before. Levels count from 1 on.
    void Show(const MiniGameServiceData& data, std::span<const LevelDescription> levels, int currentLevel,
              const GetReward& reward, Object& levelsContainer, Object& rewardsContainer);
    /// Where the content has to stand to show the level; past the last one that is meant.
    Vector2 PositionShowing(int level, const ScrollView& scroll) const;
    /// The rewards from level 2 on.
    std::span<const Handle<MiniGameLevelRewardItemView>> rewards() const { return _rewards; }

private:
    std::vector<Handle<MiniGameLevelItemView>> _levels;
    std::vector<Handle<MiniGameLevelRewardItemView>> _rewards;
};

} // namespace game
