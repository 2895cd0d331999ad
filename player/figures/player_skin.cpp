/*
 * Carries the player's outfit over to the actor, the walking body and the arms he sees of himself.
 * Sync hands the provider's choice to both configurations after loading and after a change of
 * skin. The arms have no configuration of their own: they follow the body part through the change
 * events of configuration(). Init must come before AddListeners, which uses the pointers it sets.
 */
#include "player/figures/player_skin.h"

#include "core/saving/player_loader.h"
#include "shop/player_provider.h"
#include "shop/skins/skin_provider.h"

namespace game
{

void PlayerSkin::Init(World& world, PlayerLoader& playerLoader, PlayerProvider& playerProvider,
                      SkinProvider& skinProvider, const Handle<SkinConfiguration>& thirdPersonConfiguration)
{
    _playerLoader = &playerLoader;
    _playerProvider = &playerProvider;
    _skinProvider = &skinProvider;
    _thirdPersonConfiguration = thirdPersonConfiguration;
    // First, because the objects searched below come from the creator.
    _skinCreator.Create(world);
    _thirdPersonAnimator = thirdPersonObject()->FindDown<Animator>(Inactive::Included);
    _armRenderers = {fpsLeftArm()->FindDown<MeshRenderer>(Inactive::Included),
                     fpsRightArm()->FindDown<MeshRenderer>(Inactive::Included)};
}

void PlayerSkin::AddListeners()
{
    _listeners.Add(_playerLoader->OnDeserializeEvent, this, &PlayerSkin::Sync);
    _listeners.Add(_playerProvider->OnSkinUpdatedEvent, this, &PlayerSkin::Sync);
    _listeners.Add(configuration()->OnChangedElementEvent, this, &PlayerSkin::OnElementChanged);
    _listeners.Add(configuration()->OnChangedRendererEvent, this, &PlayerSkin::OnRendererChanged);
}

void PlayerSkin::Sync()
{
    _playerProvider->SyncToConfiguration(*configuration());
    _playerProvider->SyncToConfiguration(*_thirdPersonConfiguration);
}

void PlayerSkin::OnElementChanged(SkinType type, const std::string& id)
{
    // Only the body brings arms with it. Where the provider has none for the id, the old mesh
    // stays.
    Mesh* const arm = type == SkinType::Body ? _skinProvider->GetArm(id) : nullptr;
    if (!arm)
        return;
    for (const Handle<MeshRenderer>& renderer : _armRenderers)
    {
        renderer->mesh = arm;
        renderer->Refresh();
    }
}

void PlayerSkin::OnRendererChanged(SkinType type, const Handle<MeshRenderer>& changed)
{
    if (type != SkinType::Body)
        return;
    for (const Handle<MeshRenderer>& renderer : _armRenderers)
    {
        // The arms take the body's material, so that they match what he wears.
        renderer->material = changed->material;
        renderer->Refresh();
    }
}

} // namespace game
