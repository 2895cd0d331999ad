#pragma once

#include "platform/assets.h"

#include <string>

namespace platform
{

/// A small picture for the interface, drawn from lines and shapes that the layer knows by name.
class Sprite : public Asset
{
    REFLECTED(Sprite)
public:
    /// "gear", "heart", "phone"…
    std::string icon;
    Color color;
};

} // namespace platform
