/*
 * Shows the held thing's icon, with the ammunition label only where it applies, and registers the
 * weapon clicks by name for data to bind.
 */
#include "player/controls/fp_item_info_ui.h"

namespace game
{

void FPItemInfoUI::Show(const Sprite* icon, bool hasAmmunition)
{
    object().SetActive(true);
    itemIcon->SetSprite(icon);
    SetActive(totalAmmunition, hasAmmunition);
}

REFLECT(FPItemInfoUI, Component)
{
    FIELDS(FPItemInfoUI, totalAmmunition, itemIcon)
    type.Operation("NextWeaponClick", &FPItemInfoUI::NextWeaponClick);
    type.Operation("PreviousWeaponClick", &FPItemInfoUI::PreviousWeaponClick);
}

} // namespace game
