#pragma once

#include "player/figures/rigged_actor.h"
#include "shop/skins/skin_configuration.h"

namespace game
{

/// The templates of the player's models.
class SkinModels : public Asset
{
    REFLECTED(SkinModels)
public:
    Handle<Object> actor;
    /// Serves both sides.
    Handle<Object> arm;
};

/// Builds the player's models, all switched off, and destroys them in the end.
class SkinCreator
{
public:
    explicit SkinCreator(const SkinModels& skeleton) : _skeleton(skeleton) {}
    SkinCreator(const SkinCreator&) = delete;
    SkinCreator& operator=(const SkinCreator&) = delete;
    ~SkinCreator() { Dispose(); }

    void Create(World& world);
    void Dispose();

    const SkinModels& skeleton() const { return _skeleton; }
    const Handle<SkinConfiguration>& configuration() const { return _configuration; }
    const Handle<RiggedActor>& thirdPersonRig() const { return _thirdPersonRig; }
    const Handle<Object>& thirdPersonObject() const { return _thirdPersonObject; }
    const Handle<Object>& fpsLeftArm() const { return _fpsLeftArm; }
    const Handle<Object>& fpsRightArm() const { return _fpsRightArm; }

private:
    const SkinModels& _skeleton;
    Handle<SkinConfiguration> _configuration;
    Handle<RiggedActor> _thirdPersonRig;
    Handle<Object> _thirdPersonObject;
    Handle<Object> _fpsLeftArm;
    Handle<Object> _fpsRightArm;
};

} // namespace game
