/*
 * Turns swipes into a camera rotation that fades out smoothly, and keeps the showcase texture as
 * large as the image that shows it. Each frame the push decays towards zero, the rotation speed
 * chases the push, and the angles advance by that speed before listeners are told.
 */
#include "shop/preview/preview_showcase_view.h"

#include "platform/game.h"
#include "platform/interface/ui.h"
#include "player/figures/rig_universal.h"

#include <algorithm>
#include <cmath>

namespace game
{

void PreviewShowcaseView::EachFrame()
{
    // The shop may be open while the game stands still.
    const float time = game().clock().unscaledFrameTime();
    _deltaRotation = SmoothDamp(_deltaRotation, {}, _deltaVelocity, deltaSmoothTime, time, deltaMaxSpeed);
    _currentRotation =
        SmoothDamp(_currentRotation, _deltaRotation, _rotationVelocity, rotationSmoothTime, time, rotationMaxSpeed);
    // Makes the turn independent of the frame rate: at 30 frames a second the factor is 2, so a
    // speed of 3 turns 6 degrees, as two frames at 60 would.
    const Vector2 turn = _currentRotation * (time * 60);
    _extraAngles.x = Clamp(_extraAngles.x - turn.y, minVerticalAngle, maxVerticalAngle);
    _extraAngles.y += turn.x;
    OnUpdateEvent.Raise();
}

void PreviewPicture::WhenEnabled()
{
    object().Find<Image>()->SetTexture(picture);
    AfterFrame();
}

void PreviewPicture::AfterFrame()
{
    const Rect pixels = object().Find<Image>()->placement().ScreenBox();
    // A width of 0.3 rounds to 0 and is lifted to 1, so the texture never has an empty side.
    picture->width = std::max(int(std::lround(pixels.width)), 1);
    picture->height = std::max(int(std::lround(pixels.height)), 1);
}

REFLECT(PreviewShowcaseView, Component)
{
    FIELDS(PreviewShowcaseView, overlayCamera, modelHolder, characterRig, marginPercent, angles, rotationSmoothTime,
           deltaSmoothTime, rotationSensitivity, rotationMaxSpeed, deltaMaxSpeed, maxVerticalAngle, minVerticalAngle)
}

REFLECT(PreviewPicture, Component) { FIELDS(PreviewPicture, picture) }

} // namespace game
