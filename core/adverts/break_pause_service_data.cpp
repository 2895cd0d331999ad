#include "core/adverts/break_pause_service_data.h"

#include "core/adverts/break_pause_screen.h"

namespace game
{

REFLECT(BreakPauseServiceData, Asset) { FIELDS(BreakPauseServiceData, screenTemplate, duration) }

} // namespace game
