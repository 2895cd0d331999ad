#pragma once

#include "player/figures/rigged_actor.h"
#include "shop/skins/skin_creator.h"

namespace game
{

class PlayerLoader;
class PlayerProvider;
class SkinProvider;

/// The player as others see him: the actor who sits in cars, takes selfies and plays in scenes, the arms that he sees of
/// himself, and the body that walks. All wear his outfit.
class PlayerSkin
{
public:
    explicit PlayerSkin(const SkinModels& skeleton) : _skinCreator(skeleton) {}

    void Init(World& world, PlayerLoader& playerLoader, PlayerProvider& playerProvider, SkinProvider& skinProvider,
              const Handle<SkinConfiguration>& thirdPersonConfiguration);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

    const SkinModels& skeleton() const { return _skinCreator.skeleton(); }
    const Handle<RiggedActor>& thirdPersonRig() const { return _skinCreator.thirdPersonRig(); }
    const Handle<Object>& thirdPersonObject() const { return _skinCreator.thirdPersonObject(); }
    const Handle<Animator>& thirdPersonAnimator() const { return _thirdPersonAnimator; }
    const Handle<Object>& fpsLeftArm() const { return _skinCreator.fpsLeftArm(); }
    const Handle<Object>& fpsRightArm() const { return _skinCreator.fpsRightArm(); }
    const Handle<SkinConfiguration>& configuration() const { return _skinCreator.configuration(); }

private:
    void Sync();
    void OnElementChanged(SkinType type, const std::string& id);
    void OnRendererChanged(SkinType type, const Handle<MeshRenderer>& renderer);

    SkinCreator _skinCreator;
    PlayerLoader* _playerLoader = nullptr;
    PlayerProvider* _playerProvider = nullptr;
    SkinProvider* _skinProvider = nullptr;
    Handle<Animator> _thirdPersonAnimator;
    std::array<Handle<MeshRenderer>, 2> _armRenderers;
    Handle<SkinConfiguration> _thirdPersonConfiguration;
    Subscriptions _listeners;
};

} // namespace game
