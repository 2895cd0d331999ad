#include "jobs/orders/place_settings.h"

namespace game
{

REFLECT(PlaceSettings, Asset) { FIELDS(PlaceSettings, title, region) }

REFLECT(DestinationPlace, Component) { FIELDS(DestinationPlace, placeSettings) }

} // namespace game
