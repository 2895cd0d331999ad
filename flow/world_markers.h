#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

#include <algorithm>
#include <string>
#include <vector>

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

/// Names that quests count an object by.
class TagsBinder : public Component
{
    REFLECTED(TagsBinder)
public:
    std::vector<std::string> tags;
    bool Contains(std::string_view tagName) const { return std::ranges::find(tags, tagName) != tags.end(); }
};

/// Stands for another object in questions of ownership.
class VirtualParent : public Component
{
    REFLECTED(VirtualParent)
public:
    Handle<Object> parent;
    /// Its own object without one.
    Handle<Object> GetParent() const { return parent ? parent : Handle<Object>(object()); }
};

} // namespace game
