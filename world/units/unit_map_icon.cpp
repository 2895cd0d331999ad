/*
 * Looks up an object's two map components in Init and then drives whichever were found, so Init
 * has to come before Show or Hide. Hide undoes Show in the opposite order.
 */
#include "world/units/unit_map_icon.h"

#include "navigation/map/map_components.h"

namespace game
{

void UnitMapIcon::Init(const Object& object)
{
    _mapVisibility = object.Find<MapEntityVisibility>();
    _mapPulsar = object.Find<MapEntityPulsar>();
}

void UnitMapIcon::Show() const
{
    if (_mapVisibility)
        _mapVisibility->Show();
    if (_mapPulsar)
        _mapPulsar->StartPulse();
}

void UnitMapIcon::Hide() const
{
    if (_mapPulsar)
        _mapPulsar->StopPulse();
    if (_mapVisibility)
        _mapVisibility->Hide();
}

} // namespace game
