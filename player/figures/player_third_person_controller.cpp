#include "player/figures/player_third_person_controller.h"

#include "platform/game.h"
#include "platform/picture/camera.h"

namespace game
{

void PlayerThirdPersonController::WhenCreated()
{
    thirdPersonConfiguration->OnChangedRendererEvent.Add(this, &PlayerThirdPersonController::OnRendererChanged);
    SetVisible(false);
}

void PlayerThirdPersonController::SetVisible(bool visible)
{
    _isVisible = visible;
    for (const Handle<MeshRenderer>& renderer : object().FindAllDown<MeshRenderer>(Inactive::Included))
        Show(*renderer);
}

void PlayerThirdPersonController::Show(MeshRenderer& renderer) const
{
    renderer.shadows = _isVisible ? ShadowMode::On : ShadowMode::Only;
    renderer.Refresh();
}

void PlayerThirdPersonController::UpdateFrame()
{
    if (const Camera* const camera = game().screen().mainCamera())
        aimTarget->SetPosition(camera->object().position() + camera->object().forward() * aimDistance);
}

void PlayerThirdPersonController::LateUpdateFrame()
{
    const Object& pivot = *playerControllerPivot;
    object().SetPose(platform::Lerp(object().position(), pivot.position(), positionSmoothSpeed),
                     Slerp(object().rotation(), pivot.rotation(), rotationSmoothSpeed));
}

REFLECT(PlayerThirdPersonController, Component)
{
    FIELDS(PlayerThirdPersonController, aimTarget, aimDistance, positionSmoothSpeed, rotationSmoothSpeed,
           thirdPersonConfiguration, weaponSlot)
    // Lies outside the template.
    type.Field("playerControllerPivot", &PlayerThirdPersonController::playerControllerPivot).Optional();
}

} // namespace game
