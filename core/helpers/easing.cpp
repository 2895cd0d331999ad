/*
 * Turns an easing name into the engine's curve by its position in a table.
 */
#include "core/helpers/easing.h"

#include <array>

namespace game
{

Ease EasingMap::GetEasing(EasingName name)
{
    // In the order of the names.
    static constexpr std::array Easings{Ease::Linear, Ease::In,          Ease::InStrong, Ease::Out,     Ease::OutStrong,
                                        Ease::InOut,  Ease::InOutStrong, Ease::InBack,   Ease::OutBack, Ease::InOutBack,
                                        Ease::Spring, Ease::Bounce,      Ease::Wobble};
    // A negative value becomes huge as unsigned, so one comparison guards both ends: 12 gives
    // Wobble, 13 the fallback.
    return std::size_t(name) < Easings.size() ? Easings[std::size_t(name)] : Ease::InOut;
}

} // namespace game
