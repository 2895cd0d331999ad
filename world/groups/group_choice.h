#pragma once

#include "world/groups/spawn_group.h"
#include "world/units/characters_catalog.h"

#include <functional>
#include <string>
#include <vector>

namespace game
{

class SegmentationProvider;
struct SpawnData;
template <class T>
class Storage;

/// What a group shows now: its own settings, as the remote configuration changes them for the player's segment, and the
/// variant whose turn it is.
class GroupChoice
{
public:
    /// `playerOwns` tells whether the player has a template's item for good.
    GroupChoice(std::string group, const IUnitSettingsCatalog& catalog, Storage<SpawnData>& storage,
                const SegmentationProvider& segmentationProvider, std::function<bool(const UnitSettings&)> playerOwns);

    /// The places' templates stand in where there are no variants.
    void Refresh(const std::optional<DynamicGroupSettings>& own, const std::vector<UnitSettings*>& templates);
    /// The player has taken what the group shows: the next start shows it again.
    void SaveCarUsage();
    void ReplaceVariant(const UnitSettings& original, UnitSettings& replacement);

    const DynamicGroupSettings& settings() const { return _settings; }
    bool showsVariants() const { return _settings.randomize || _settings.spawnNextUnused; }
    std::vector<UnitSettings*>& variants() { return *_currentVariants; }

private:
    using Variants = std::shared_ptr<std::vector<UnitSettings*>>;

    DynamicGroupSettings Override(DynamicGroupSettings settings) const;
    void Rotate();
    void Store(const std::string& variant);

    const std::string _group;
    const IUnitSettingsCatalog& _catalog;
    Storage<SpawnData>& _storage;
    const SegmentationProvider& _segmentationProvider;
    const std::function<bool(const UnitSettings&)> _playerOwns;
    /// The variant that the last start left for this one; empty at first.
    const std::string _unitUsedName;
    bool _isUsed = false;

    DynamicGroupSettings _settings;
    Variants _currentVariants = std::make_shared<std::vector<UnitSettings*>>();
    Variants _originalVariants = _currentVariants;
};

} // namespace game
