/*
 * Dresses a figure of the player on the preview stage. The first try-on creates it below the
 * stage's model holder and syncs it to the player's configuration. Later ones reuse it and add to
 * what it wears, until a restore syncs it again or Dispose drops it.
 */
#include "shop/preview/preview_skin_provider.h"

#include "flow/inventory/items.h"
#include "shop/player_provider.h"
#include "shop/preview/preview_provider.h"
#include "shop/skins/skin_provider.h"

namespace game
{

bool PreviewSkinProvider::TryShow(const SkinObject& skinObject)
{
    InitCharacter();
    RigCharacter();
    Equip(skinObject);
    return true;
}

Handle<Object> PreviewSkinProvider::GetInstance() const
{
    return _skin ? _skin->thirdPersonObject() : Handle<Object>();
}

void PreviewSkinProvider::InitCharacter()
{
    // Leaving an existing figure alone preserves earlier try-ons, which another sync would replace
    // with the player's own configuration.
    if (_skin)
        return;
    Object& holder = *_previewProvider.GetView().modelHolder;
    _skin = std::make_unique<SkinCreator>(_skeleton);
    _skin->Create(holder.world());
    _skin->thirdPersonObject()->SetParent(&holder);
    _playerProvider.SyncToConfiguration(*_skin->configuration());
}

void PreviewSkinProvider::RigCharacter()
{
    _skin->thirdPersonObject()->SetActive(true);
    _skin->thirdPersonRig()->SetRig(_previewProvider.GetView().characterRig);
}

void PreviewSkinProvider::Equip(const SkinObject& skinObject)
{
    const SkinProvider& skins = _playerProvider.GetSkinService();
    SkinConfiguration& figure = *_skin->configuration();
    const SkinKit* const kit = dynamic_cast<const SkinKit*>(skinObject.content);
    // The content is either a kit or a single element: a kit of three pieces leads to three passes
    // of the loop, anything else to one.
    const std::vector<Asset*> elements = kit ? kit->elements : std::vector<Asset*>{skinObject.content};
    for (const Asset* const content : elements)
    {
        // The cast gives null for a null entry and for an asset that isn't skin data, and both are
        // passed over.
        if (const ISkinData* const element = dynamic_cast<const ISkinData*>(content))
            skins.TryOn(figure, element->ID());
    }
}

void PreviewSkinProvider::RestoreCharacter()
{
    // Before the first try-on there is no figure, and so no configuration to sync.
    if (GetInstance())
        _playerProvider.SyncToConfiguration(*_skin->configuration());
}

} // namespace game
