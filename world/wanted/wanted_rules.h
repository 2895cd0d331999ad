#pragma once

#include "world/wanted/wanted_settings.h"

#include <string>

namespace platform
{
class Log;
}

namespace game
{

class IUnitSettingsCatalog;
struct WantedRemoteResource;

/// The rules and scores in force: those of the remote configuration when it has any, else those of the settings.
class WantedRules
{
public:
    WantedRules(const WantedSettings& settings, Log& log) : _settings(settings), _log(log) {}

    const WantedRule& GetRule(int level);
    int GetScore(UnitType unitType);
    /// A new configuration has come.
    void Update();

private:
    void Read();
    std::vector<WantedResource> CreateResourceList(const std::vector<WantedRemoteResource>& resources,
                                                   const IUnitSettingsCatalog* catalog) const;
    /// Names that mean nobody are left out, and reported.
    std::vector<UnitSettings*> GetUnitSettings(const std::vector<std::string>& names,
                                               const IUnitSettingsCatalog* catalog) const;

    const WantedSettings& _settings;
    Log& _log;
    bool _isRead = false;
    std::vector<WantedRule> _rules;
    Map<UnitType, int> _scores;
};

} // namespace game
