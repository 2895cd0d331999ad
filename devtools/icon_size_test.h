#pragma once

#include "core/names.h"
#include "platform/interface/minimap.h"

namespace game
{

/// Shows a zone in the world beside its circle on the map, to see whether they are equally large.
class IconSizeTest : public Component
{
    REFLECTED(IconSizeTest)
public:
    /// 1 metre around at scale 1.
    Handle<Object> zone;
    Handle<MapEntity> icon;

    void Show(float radius);
    void Hide();
};

} // namespace game
