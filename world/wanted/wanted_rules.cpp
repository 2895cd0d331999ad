/*
 * Answers which wanted rule and score apply, preferring the remote configuration. Both getters
 * call Read first, which converts that configuration once into _rules and _scores and finds units
 * by name in the catalogs; the result is kept until Update. Rules and scores fall back to the
 * settings independently.
 */
#include "world/wanted/wanted_rules.h"

#include "core/configuration/config_provider.h"
#include "platform/base/log.h"
#include "vehicles/vehicles_catalog.h"
#include "world/wanted/wanted_remote_config.h"

namespace game
{

// Remote rules replace the local list as a whole: with two of them, level 2 gets DefaultRule even
// if the settings have a third. The level must not be negative, and a later Update can invalidate
// the reference.
const WantedRule& WantedRules::GetRule(int level)
{
    Read();
    if (_rules.empty())
        return _settings.GetRule(level);
    return level < int(_rules.size()) ? _rules[std::size_t(level)] : WantedSettings::DefaultRule;
}

int WantedRules::GetScore(UnitType unitType)
{
    Read();
    // The configuration is asked, not _scores: a list with only unknown types still counts as
    // remote, and every type then scores DefaultScore.
    const bool isRemote = !ConfigProvider::config()->WantedConfig->scores.empty();
    return isRemote ? _scores.Get(unitType, WantedSettings::DefaultScore) : _settings.GetScore(unitType);
}

void WantedRules::Update()
{
    _isRead = false;
    Read();
}

void WantedRules::Read()
{
    if (_isRead)
        return;
    _isRead = true;
    const WantedRemoteConfig& config = *ConfigProvider::config()->WantedConfig;
    _rules.clear();
    for (const WantedRemoteRule& rule : config.rules)
        _rules.push_back({rule, CreateResourceList(rule.npcList, _settings.characters),
                          CreateResourceList(rule.vehiclesList, _settings.vehicles)});
    _scores.Clear();
    for (const WantedRemoteScore& score : config.scores)
    {
        const bool isKnown = score.unitType >= int(UnitType::Civilian) && score.unitType <= int(UnitType::Zombie);
        // The first of duplicate entries wins.
        if (isKnown && !_scores.Contains(UnitType(score.unitType)))
            _scores.Add(UnitType(score.unitType), score.score);
    }
}

std::vector<WantedResource> WantedRules::CreateResourceList(const std::vector<WantedRemoteResource>& resources,
                                                            const IUnitSettingsCatalog* catalog) const
{
    std::vector<WantedResource> list;
    // Secondary units are looked up among the characters even for vehicles. The count stays as
    // given when unknown names are dropped.
    for (const WantedRemoteResource& resource : resources)
        list.push_back({GetUnitSettings(resource.units, catalog),
                        GetUnitSettings(resource.secondaryUnits, _settings.characters), resource.count});
    return list;
}

std::vector<UnitSettings*> WantedRules::GetUnitSettings(const std::vector<std::string>& names,
                                                        const IUnitSettingsCatalog* catalog) const
{
    std::vector<UnitSettings*> units;
    for (const std::string& name : names)
    {
        // Without a catalog every name counts as unknown.
        if (UnitSettings* const unit = catalog ? catalog->GetByName(name) : nullptr)
            units.push_back(unit);
        else
            _log.Data("the police know no unit named " + name);
    }
    return units;
}

} // namespace game
