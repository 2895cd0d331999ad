#include "core/break_pause_service_data.h"

namespace game
{

REFLECT(BreakPauseServiceData, Asset)
{
    FIELDS(BreakPauseServiceData, duration)
}

} // namespace game
