#pragma once

#include "core/names.h"
#include "platform/data/reflection.h"

namespace game
{

/// What kind of menu an object of the world opens.
ENUMERATION(MenuType, None = -1, SimpleInteraction, ShopInteraction, PropertyInteraction, VacanciesInteraction,
            FoodShopInteraction, MiniGameInteraction, EventActionInteraction)

} // namespace game
