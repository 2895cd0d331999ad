#pragma once

#include "core/names.h"
#include "platform/interface/widgets.h"

namespace game
{

/// A button whose touches also steer the game: a thumb may fire and aim at once.
class UIPropagateOverTouch : public Button
{
    REFLECTED(UIPropagateOverTouch)
};

} // namespace game
