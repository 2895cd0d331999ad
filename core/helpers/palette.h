/*
 * Fixed colours for money, resources and buttons. The fourth number is the opacity, so both button
 * colours let some background through.
 */
#pragma once

#include "core/names.h"
#include "platform/base/math.h"

namespace game
{

struct Palette
{
    static constexpr Color MoneyPositiveColor{0.09f, 1, 0, 1};
    static constexpr Color ResourceNegativeColor{1, 0, 0.02f, 1};
    static constexpr Color ResourcePositiveColor{1, 1, 1, 1};
    static constexpr Color RegularButtonColor{1, 1, 1, 0.73f};
    static constexpr Color ActiveButtonColor{0.2431f, 1, 0, 0.82f};
};

} // namespace game
