/*
 * Switches a zone in the world and its circle on the map on and off together, both sized from one
 * radius.
 */
#include "devtools/icon_size_test.h"

namespace game
{

void IconSizeTest::Show(float radius)
{
    zone->SetLocalScale({radius, radius, radius});
    // The circle takes a diameter: radius 5 gives 10.
    icon->SetCircleWidth(2 * radius);
    zone->SetActive(true);
    icon->SetCircle(true);
    icon->Show();
}

void IconSizeTest::Hide()
{
    zone->SetActive(false);
    icon->SetCircle(false);
    icon->Hide();
}

REFLECT(IconSizeTest, Component)
{
    FIELDS(IconSizeTest, zone, icon)
    type.Operation("Show", &IconSizeTest::Show);
    type.Operation("Hide", &IconSizeTest::Hide);
}

} // namespace game
