/*
 * Builds the row of a job's levels with their rewards, and works out how far to scroll to bring
 * one into view. Show clears both containers and fills them anew from the level descriptions,
 * keeping the views it made. PositionShowing measures those views, so it has an answer of its own
 * only after Show.
 */
#include "jobs/levels/level_strip.h"

#include "core/helpers/scroll_view_extensions.h"
#include "core/texts/strings.h"
#include "flow/scene_objects.h"
#include "jobs/levels/mini_game_service_data.h"
#include "platform/interface/stack.h"

#include <algorithm>
#include <cmath>

namespace game
{

void LevelStrip::Show(const MiniGameServiceData& data, std::span<const LevelDescription> levels, int currentLevel,
                      const GetReward& reward, Object& levelsContainer, Object& rewardsContainer)
{
    SceneObjects::DeleteChildren(levelsContainer);
    SceneObjects::DeleteChildren(rewardsContainer);
    _levels.clear();
    _rewards.clear();
    World& world = levelsContainer.world();
    int number = 0;
    int sum = 0;
    // The sum is the XP at which a level begins, so a level's own XP is added after its views are
    // filled. Levels of 100, 200 and 300 XP show 0, 100 and 300, with the 0 hidden.
    for (const LevelDescription& description : levels)
    {
        MiniGameLevelItemView& level = world.Instantiate(data.levelItemTemplate, &levelsContainer);
        level.levelText->SetText(std::to_string(++number));
        level.scoreText->SetText(std::to_string(sum));
        level.scoreTextGo->SetActive(number > 1);
        _levels.push_back(level);
        // The first level brings nothing.
        if (number > 1)
        {
            MiniGameLevelRewardItemView& view = world.Instantiate(data.levelRewardItemTemplate, &rewardsContainer);
            // The level the player is on counts as reached: on level 3 the rewards of 2 and 3 are
            // open and 4 is locked.
            const bool isLocked = currentLevel < number;
            // Rounded and not cut, as the product of floats can fall just short of the whole
            // percent.
            view.multiplierText->SetText(Strings::GetPercents(int(std::nearbyint(description.multiplier * 100))));
            view.SetXp(sum);
            view.SetLocked(isLocked);
            view.SetBackgroundColor(isLocked ? data.levelRewardLockedColor : data.levelRewardUnlockedColor);
            const MiniGameLevelReward* const brings = reward(number);
            view.rewardImageGo->SetActive(brings);
            if (brings)
                view.rewardImage->SetSprite(brings->icon);
            _rewards.push_back(view);
        }
        sum += description.xp;
    }
}

Vector2 LevelStrip::PositionShowing(int level, const ScrollView& scroll) const
{
    const Vector2 now = scroll.content().anchoredPosition();
    if (_levels.empty())
        return now;
    // Levels count from 1 and the views from 0. A level out of range gives the nearest end.
    const MiniGameLevelItemView& view = *_levels[std::size_t(Clamp(level - 1, 0, int(_levels.size()) - 1))];
    // Content narrower than the viewport gives 0, which pins the row in place.
    const float span = std::max(scroll.content().size().x - scroll.viewport().size().x, 0.0f);
    const Handle<Stack> layout = view.object().parent()->Find<Stack>();
    const float place =
        ScrollRectExtensions::GetSnapHorizontalPosition(scroll, *view.rect).x + (layout ? layout->padding().left : 0);
    return {Clamp(place, -span, span), now.y};
}

} // namespace game
