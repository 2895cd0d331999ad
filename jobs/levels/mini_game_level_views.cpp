/*
 * Registers the fields of the two views on the level strip for reflection; their experience and
 * locked flag stay out.
 */
#include "jobs/levels/mini_game_level_views.h"

namespace game
{

REFLECT(MiniGameLevelItemView, Component) { FIELDS(MiniGameLevelItemView, rect, levelText, scoreText, scoreTextGo) }
REFLECT(MiniGameLevelRewardItemView, Component)
{
    FIELDS(MiniGameLevelRewardItemView, multiplierText, backgroundImage, rewardImage, rewardImageGo, rewardImageEffect,
           rewardLockerImageGo, unlockRunnable)
}

} // namespace game
