/*
 * Turns the wanted settings into a form without pointers, where units stand as asset names. Create
 * copies the numbers and walks the rules and scores, while Remote and NamesOf convert the nested
 * resource lists in their original order.
 */
#include "world/wanted/wanted_remote_config.h"

namespace game
{
namespace
{

std::vector<std::string> NamesOf(const std::vector<UnitSettings*>& units)
{
    std::vector<std::string> names;
    for (const UnitSettings* const unit : units)
        names.push_back(unit->assetName());
    return names;
}

std::vector<WantedRemoteResource> Remote(const std::vector<WantedResource>& resources)
{
    std::vector<WantedRemoteResource> remote;
    for (const WantedResource& resource : resources)
        remote.push_back({NamesOf(resource.units), NamesOf(resource.secondaryUnits), resource.count});
    return remote;
}

} // namespace

WantedRemoteConfig WantedRemoteConfig::Create(const WantedSettings& settings)
{
    // Only the WantedNumbers base of the settings is copied here, so both lists start empty and
    // are filled below.
    WantedRemoteConfig config{settings};
    for (const WantedRule& rule : settings.rules)
        config.rules.push_back({rule, Remote(rule.npcList), Remote(rule.vehiclesList)});
    // The type travels as a plain int, which WantedRules::Read checks against the enum's range on
    // the way back.
    for (const auto& [unitType, score] : settings.scores)
        config.scores.push_back({int(unitType), score});
    return config;
}

REFLECT_FIELDS(WantedRemoteResource, units, secondaryUnits, count)
REFLECT(WantedRemoteRule, WantedRuleNumbers) { FIELDS(WantedRemoteRule, npcList, vehiclesList) }
REFLECT_FIELDS(WantedRemoteScore, unitType, score)
REFLECT(WantedRemoteConfig, WantedNumbers) { FIELDS(WantedRemoteConfig, rules, scores) }

} // namespace game
