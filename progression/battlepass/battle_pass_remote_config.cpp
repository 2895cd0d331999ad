#include "progression/battlepass/battle_pass_remote_config.h"

namespace game
{

REFLECT_FIELDS(QuestDifficultySetting, difficulty, count, xp, money)
REFLECT_FIELDS(BattlePassRemoteLevel, level, xp, levelsGain, questsCount)
REFLECT_FIELDS(BattlePassRemoteSeason, id, season, startedAt, durationDays, questDifficultySettings, levelsOverrides)
REFLECT_FIELDS(BattlePassRemoteConfig, offerInMenu, offerAfterSession, seasons)

} // namespace game
