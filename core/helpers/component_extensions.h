#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// For components that may be gone already: then these do nothing.
class ComponentExtensions
{
public:
    /// Switches the component's scene object.
    template <class T>
    static void SetObjectState(const Handle<T>& component, bool state)
    {
        SetActive(component, state);
    }
    /// Destroys the component's scene object.
    template <class T>
    static void DestroySafe(const Handle<T>& component)
    {
        Destroy(component);
    }
};

} // namespace game
