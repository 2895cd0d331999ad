/*
 * Draws characters at random, finds them by name or id, and translates between a walking figure
 * and its posed twin. Names and ids are searched in the list; twins come from two maps, filled
 * together at the first such question.
 */
#include "world/units/characters_catalog.h"

#include "platform/base/random.h"

#include <algorithm>

namespace game
{

UnitSettings* CharactersCatalog::GetRandomNpc(Random& random) const
{
    // Needs at least one character: an empty list has no valid index.
    return _list[std::size_t(random.Index(int(_list.size())))].npc;
}

UnitSettings* CharactersCatalog::GetRandomActor(Random& random) const
{
    return _list[std::size_t(random.Index(int(_list.size())))].actor;
}

void CharactersCatalog::BuildKeys()
{
    // Filled maps are kept as they are; with an empty list they stay empty, and the next question
    // tries again.
    if (!_npcKeys.empty())
        return;
    for (const CharacterInfo& character : _list)
    {
        _npcKeys.Add(character.npc, character.actor);
        _actorsKeys.Add(character.actor, character.npc);
    }
}

UnitSettings* CharactersCatalog::GetActorByNpc(const UnitSettings& npc)
{
    BuildKeys();
    return _npcKeys.Get(&npc);
}

UnitSettings* CharactersCatalog::GetNpcByActor(const UnitSettings& actor)
{
    BuildKeys();
    return _actorsKeys.Get(&actor);
}

UnitSettings* CharactersCatalog::GetByName(std::string_view value) const
{
    // Where two share a name, the earlier one in the list wins.
    const auto found = std::ranges::find_if(
        _list, [&](const CharacterInfo& character) { return character.npc->assetName() == value; });
    return found == _list.end() ? nullptr : found->npc;
}

UnitSettings* CharactersCatalog::GetById(int id) const
{
    const auto found =
        std::ranges::find_if(_list, [&](const CharacterInfo& character) { return character.npc->id == id; });
    return found == _list.end() ? nullptr : found->npc;
}

REFLECT_FIELDS(CharacterInfo, npc, actor)

REFLECT(CharactersCatalog, Asset) { type.Field("list", &CharactersCatalog::_list); }

} // namespace game
