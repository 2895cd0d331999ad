#pragma once

#include "core/names.h"
#include "platform/picture/render.h"

namespace game
{

/// Shows what an advert would give, over a pickup or vehicle that can be rented.
class PromoIcon : public Component
{
    REFLECTED(PromoIcon)
public:
    Handle<SpriteRenderer> icon;
};

} // namespace game
