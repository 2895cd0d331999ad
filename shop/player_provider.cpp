#include "shop/player_provider.h"

#include "shop/skins/skin_provider.h"

#include <algorithm>

namespace game
{

void PlayerProvider::Initialize()
{
    bool unlocks = false;
    for (const ISkinData* const element : _skinProvider.GetDefaultUnlockedSkins().GetAll())
    {
        if (_skinProvider.IsUnlocked(element->ID()))
            continue;
        _skinProvider.AddSkin(element->ID());
        unlocks = true;
    }
    if (unlocks)
        _skinStorage.Save();
    if (!GetSkin().empty())
        return;
    for (const ISkinData* const element : _skinProvider.GetDefaultSelectedSkins().GetAll())
        AddSkinItem(element->ID());
    _playerStorage.Save();
}

bool PlayerProvider::IsEquipped(const std::string& id) const
{
    const std::vector<std::string> skin = GetSkin();
    return std::ranges::find(skin, id) != skin.end();
}

void PlayerProvider::AddSkinItem(const std::string& id)
{
    // An unknown id would be dropped from every outfit.
    if (!_skinProvider.IsValid(id))
        return;
    _skinProvider.AddSkin(id);
    SetSkin(_skinProvider.CreateSkin(GetSkin(), id));
    OnSkinUpdatedEvent.Raise();
}

void PlayerProvider::SyncToConfiguration(SkinConfiguration& configuration) const
{
    _skinProvider.Attach(configuration, GetSkin());
}

void PlayerProvider::SyncFromConfiguration(const SkinConfiguration& configuration)
{
    SetSkin(_skinProvider.FilterSkin(_skinProvider.SerializeConfiguration(configuration)));
    OnSkinUpdatedEvent.Raise();
}

} // namespace game
