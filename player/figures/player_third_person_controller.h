#pragma once

#include "flow/updatable.h"
#include "shop/skins/skin_configuration.h"

namespace game
{

/// Lets the body that others see of the walking player go where he goes, and points its weapon where he looks.
class PlayerThirdPersonController : public Component, public IUpdatable, public ILateUpdatable
{
    REFLECTED(PlayerThirdPersonController)
public:
    /// On the walking player, where the soles are.
    Handle<Object> playerControllerPivot;
    Handle<Object> aimTarget;
    /// Metres ahead of the camera.
    float aimDistance = 20;
    /// The share of the way that is made up in each frame.
    float positionSmoothSpeed = 0.9f;
    float rotationSmoothSpeed = 0.75f;
    Handle<SkinConfiguration> thirdPersonConfiguration;
    /// Held things hang here in the third-person view.
    Handle<Object> weaponSlot;

    /// Otherwise he only throws a shadow, since the camera looks out of his eyes.
    void SetVisible(bool visible);

    void WhenCreated() override;
    void UpdateFrame() override;
    void LateUpdateFrame() override;

private:
    void OnRendererChanged(SkinType, const Handle<MeshRenderer>& renderer) { Show(*renderer); }
    void Show(MeshRenderer& renderer) const;

    bool _isVisible = false;
};

} // namespace game
