#include "core/adverts/promo_icon.h"

namespace game
{

REFLECT(PromoIcon, Component) { FIELDS(PromoIcon, icon) }

} // namespace game
