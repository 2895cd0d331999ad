#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

/// A colour that several settings share.
class ColorValue : public Asset
{
    REFLECTED(ColorValue)
public:
    Color value;
};

} // namespace game
