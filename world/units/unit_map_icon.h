#pragma once

#include "core/names.h"
#include "platform/scene/scene.h"

namespace game
{

class MapEntityPulsar;
class MapEntityVisibility;

/// A unit's icon on the map and its pulse. Either may be missing.
class UnitMapIcon
{
public:
    /// Both belong to the same object.
    void Init(const Object& object);
    void Show() const;
    void Hide() const;

private:
    Handle<MapEntityVisibility> _mapVisibility;
    Handle<MapEntityPulsar> _mapPulsar;
};

} // namespace game
