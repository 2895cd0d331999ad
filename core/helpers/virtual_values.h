#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace platform
{
class Body;
}

namespace game
{

/// Mass and owner of a thing, as its markers say.
class VirtualValues
{
public:
    static float GetMass(const Body& body);
    static Handle<Object> GetTransform(const Handle<Object>& transform);
};

} // namespace game
