#include "world/groups/group_choice.h"

#include "core/configuration/config.h"
#include "core/configuration/config_provider.h"
#include "core/configuration/segmentation_provider.h"
#include "core/saving/storage.h"
#include "world/records.h"

#include <algorithm>

namespace game
{

GroupChoice::GroupChoice(std::string group, const IUnitSettingsCatalog& catalog, Storage<SpawnData>& storage,
                         const SegmentationProvider& segmentationProvider,
                         std::function<bool(const UnitSettings&)> playerOwns)
    : _group(std::move(group)), _catalog(catalog), _storage(storage), _segmentationProvider(segmentationProvider),
      _playerOwns(std::move(playerOwns)), _unitUsedName(storage.GetData()->GetGroupUsageByKey(_group))
{
}

DynamicGroupSettings GroupChoice::Override(DynamicGroupSettings settings) const
{
    const std::string segment = _segmentationProvider.GetCurrentSegment();
    const auto config = ConfigProvider::config()->SpawnConfig;
    const OverridenGroup* chosen = nullptr;
    for (const OverridenGroup& row : config->overridenGroups)
    {
        if (row.name != _group)
            continue;
        if (row.segment == segment)
        {
            chosen = &row;
            break;
        }
        if (row.segment == "none")
            chosen = &row;
    }
    if (!chosen)
        return settings;
    if (chosen->overrideSettings)
    {
        settings.randomize = chosen->randomize;
        settings.spawnNextUnused = chosen->spawnNextUnused;
        settings.skipExists = chosen->skipExists;
    }
    settings.variants = std::make_shared<std::vector<UnitSettings*>>();
    for (const std::string& name : chosen->variants)
    {
        UnitSettings* const variant = _catalog.GetByName(name);
        if (variant && !(settings.skipExists && _playerOwns(*variant)))
            settings.variants->push_back(variant);
    }
    return settings;
}

void GroupChoice::Refresh(const std::optional<DynamicGroupSettings>& own, const std::vector<UnitSettings*>& templates)
{
    _settings = Override(own ? *own : DynamicGroupSettings{.maxCount = int(templates.size())});
    _settings.spawnNextUnused = _settings.spawnNextUnused && !_settings.randomize && !_settings.variants->empty();
    if (_settings.spawnNextUnused)
        return Rotate();
    if (!_settings.randomize)
        return;
    _currentVariants = _originalVariants = _settings.variants;
    if (_settings.variants->empty())
    {
        _currentVariants = std::make_shared<std::vector<UnitSettings*>>(templates);
        _originalVariants = std::make_shared<std::vector<UnitSettings*>>(templates);
    }
}

void GroupChoice::Rotate()
{
    const std::vector<UnitSettings*>& variants = *_settings.variants;
    std::size_t shown = 0;
    for (std::size_t i = 0; i < variants.size(); ++i)
    {
        if (!_unitUsedName.empty() && variants[i]->assetName() == _unitUsedName)
            shown = i;
    }
    // What the player drives this time keeps its turn, whatever configuration still arrives.
    if (!_isUsed)
        Store(variants[(shown + 1) % variants.size()]->assetName());
    _currentVariants = std::make_shared<std::vector<UnitSettings*>>(1, variants[shown]);
    _originalVariants = std::make_shared<std::vector<UnitSettings*>>(1, variants[shown]);
}

void GroupChoice::Store(const std::string& variant)
{
    _storage.GetData()->SetGroupUsageByKey(_group, variant);
    _storage.Save();
}

void GroupChoice::SaveCarUsage()
{
    _isUsed = true;
    Store(_unitUsedName);
}

void GroupChoice::ReplaceVariant(const UnitSettings& original, UnitSettings& replacement)
{
    for (std::size_t i = 0; i < _originalVariants->size(); ++i)
    {
        if ((*_originalVariants)[i] == &original)
            (*_currentVariants)[i] = &replacement;
    }
}

} // namespace game
