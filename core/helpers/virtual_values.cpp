/*
 * Lets marker components stand in for real values: VirtualMass for the mass of a body,
 * VirtualParent for the object itself. Without a marker the real value comes back.
 */
#include "core/helpers/virtual_values.h"

#include "flow/world_markers.h"
#include "platform/physics/physics.h"

namespace game
{

float VirtualValues::GetMass(const Body& body)
{
    const Handle<VirtualMass> marker = body.object().Find<VirtualMass>();
    return marker ? marker->mass : body.mass();
}

Handle<Object> VirtualValues::GetTransform(const Handle<Object>& transform)
{
    // An empty handle skips the search and is returned as it came.
    if (const Handle<VirtualParent> marker = transform ? transform->Find<VirtualParent>() : Handle<VirtualParent>())
        return marker->GetParent();
    return transform;
}

} // namespace game
