#pragma once

#include "core/names.h"
#include "core/word_ids.h"
#include "platform/data/assets.h"

#include <string>
#include <vector>

namespace platform
{
class Sprite;
}

namespace game
{

ENUMERATION(QuestDifficulty, Easy, Medium, Hard, Master)

/// What a daily quest asks for. Each kind of quest has a rule of its own; every day on which it is drawn makes a tracker
/// for it.
class BaseQuestRule : public Asset
{
    REFLECTED(BaseQuestRule)
public:
    /// With the target as {0}.
    WordIDs title = NoText;
    /// The empty text for none.
    WordIDs description = NoText;
    Sprite* icon = nullptr;
    /// By which records, the remote configuration and the navigator know the quest.
    std::string ruleId;
    /// Targets in place of those that all quests of its kind have.
    std::vector<int> overrideVariations;
    QuestDifficulty difficulty = QuestDifficulty::Easy;
};

} // namespace game
