/*
 * Registers the fields common to all quest rules; the icon is the only one marked optional.
 */
#include "progression/quests/base_quest_rule.h"

#include "platform/picture/sprite.h"

namespace game
{

REFLECT(BaseQuestRule, Asset)
{
    FIELDS(BaseQuestRule, title, description, ruleId, overrideVariations, difficulty)
    type.Field("icon", &BaseQuestRule::icon).Optional();
}

} // namespace game
