#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace game
{

/// A number that several settings share.
class FloatValue : public Asset
{
    REFLECTED(FloatValue)
public:
    float value = 0;
};

} // namespace game
