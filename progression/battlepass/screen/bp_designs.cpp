#include "progression/battlepass/screen/bp_designs.h"

#include "platform/picture/render.h"
#include "platform/picture/sprite.h"

namespace game
{

REFLECT_FIELDS(GradientDesign, direction, leftColor, rightColor, offset)
REFLECT_FIELDS(RewardCardDesign, cornerIcon, baseColor, backgroundColor, frameColor, shadowColor, glareColor,
               flareColor, isInteractive, isFlicking)
REFLECT_FIELDS(QuestCardDesign, shadowColor, highlightColor, glareColor, baseGradient, hasCheckmark)
REFLECT_FIELDS(DescriptionStateDesign, hasIcon)
REFLECT_FIELDS(ShadowStateDesign, active)
REFLECT_FIELDS(TabButtonDesign, baseColor, active)
REFLECT_FIELDS(AlertStateDesign, hasAlert)
REFLECT_FIELDS(TextStyleDesign, color)

REFLECT(SpriteStateDesign)
{
    type.Field("sprite", &SpriteStateDesign::sprite).Optional();
    type.Field("material", &SpriteStateDesign::material).Optional();
}

} // namespace game
