#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

/// Carries whoever stands on its object.
class Platform : public Component
{
    REFLECTED(Platform)
};

/// Hits as if the body had this mass.
class VirtualMass : public Component
{
    REFLECTED(VirtualMass)
public:
    /// Kilograms.
    float mass = 1;
};

/// Stands for another object in questions of ownership.
class VirtualParent : public Component
{
    REFLECTED(VirtualParent)
public:
    Handle<Object> parent;
    const Handle<Object>& GetParent() const { return parent; }
};

} // namespace game
