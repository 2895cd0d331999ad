#pragma once

#include "core/names.h"
#include "platform/interface/flat_shape.h"
#include "platform/interface/interface.h"

namespace game
{

/// Lets pointers hit an element within a shape only, which may lie anywhere on its canvas.
class Collider2DRaycastFilter : public Component, public PointerFilter
{
    REFLECTED(Collider2DRaycastFilter)
public:
    Handle<FlatShape> receiverCollider;
    Handle<Element> rectTransform;

    bool IsRaycastLocationValid(Vector2 screenPosition) const
    {
        // Refused beside the element's plane.
        return rectTransform->placement().Find(screenPosition) &&
               receiverCollider->OverlapsPoint(
                   receiverCollider->object().Find<Element>()->placement().ToLocal(screenPosition));
    }
    bool Accepts(Vector2 screen) const override { return IsRaycastLocationValid(screen); }
};

} // namespace game
