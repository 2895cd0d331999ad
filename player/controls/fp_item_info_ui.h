#pragma once

#include "core/names.h"
#include "platform/base/events.h"
#include "platform/interface/ui.h"

namespace game
{

/// The panel of the thing in the player's hands, with buttons for the next and the previous one.
class FPItemInfoUI : public Component
{
    REFLECTED(FPItemInfoUI)
public:
    Handle<Label> totalAmmunition;
    Handle<Image> itemIcon;

    void Show(const Sprite* icon, bool hasAmmunition);

    // Bound to the buttons in data.
    void NextWeaponClick() { onNextWeapon.Raise(); }
    void PreviousWeaponClick() { onPreviousWeapon.Raise(); }

    Event<> onNextWeapon;
    Event<> onPreviousWeapon;
};

} // namespace game
