/*
 * Fits a gate of a race to its width, keeping trigger and title in step.
 */
#include "missions/cast/track_checkpoint_binding.h"

namespace game
{

void TrackCheckpointBinding::SetWidth(float width)
{
    const Vector3 scale = sizeableTrigger->localScale();
    sizeableTrigger->SetLocalScale({width, scale.y, scale.z});
    const Vector3 position = titleTransform->localPosition();
    // A width of 8 puts the title at x = -4, half the width from the middle.
    titleTransform->SetLocalPosition({-0.5f * width, position.y, position.z});
}

REFLECT(TrackCheckpointBinding, Component)
{
    FIELDS(TrackCheckpointBinding, playerTrigger, sizeableTrigger, title, titleTransform)
}

} // namespace game
