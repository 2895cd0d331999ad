/*
 * Registers the client marker, which has no fields, and the settings assets for reflection.
 */
#include "jobs/mini_game_clients.h"

namespace game
{

REFLECT(MiniGameClientMarker, Component) {}
REFLECT(TaxiPassengersSettings, Asset) { FIELDS(TaxiPassengersSettings, isImmortalPassengers) }
REFLECT(AmbulancePatientsSettings, Asset) { FIELDS(AmbulancePatientsSettings, isImmortalPatients) }

} // namespace game
