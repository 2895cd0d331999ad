#pragma once

#include "platform/base/map.h"
#include "world/units/unit_settings.h"

#include <string_view>
#include <vector>

namespace platform
{
class Random;
}

namespace game
{

class IUnitSettingsCatalog
{
public:
    virtual ~IUnitSettingsCatalog() = default;
    /// By the asset's name; null when there is none.
    virtual UnitSettings* GetByName(std::string_view value) const = 0;
};

/// One character: somebody who walks by himself, and his twin who is only posed, in vehicles and scenes.
struct CharacterInfo
{
    REFLECTED(CharacterInfo)
    UnitSettings* npc = nullptr;
    UnitSettings* actor = nullptr;
};

class CharactersCatalog : public Asset, public IUnitSettingsCatalog
{
    REFLECTED(CharactersCatalog)
public:
    const std::vector<CharacterInfo>& All() const { return _list; }
    UnitSettings* GetRandomNpc(Random& random) const;
    UnitSettings* GetRandomActor(Random& random) const;
    /// Null for who is in no pair. Pairs added after the first question are not known here.
    UnitSettings* GetActorByNpc(const UnitSettings& npc);
    UnitSettings* GetNpcByActor(const UnitSettings& actor);
    /// Walking characters only.
    UnitSettings* GetByName(std::string_view value) const override;
    UnitSettings* GetById(int id) const;
    void AddCharacter(UnitSettings& npc, UnitSettings& actor) { _list.push_back({&npc, &actor}); }

private:
    void BuildKeys();

    std::vector<CharacterInfo> _list;
    Map<const UnitSettings*, UnitSettings*> _npcKeys;
    Map<const UnitSettings*, UnitSettings*> _actorsKeys;
};

} // namespace game
