#pragma once

#include "core/names.h"
#include "platform/data/assets.h"

namespace platform
{
class Material;
class Sprite;
} // namespace platform

// How the battle pass shows its pieces in each of their states.

namespace game
{

struct GradientDesign
{
    REFLECTED(GradientDesign)
    /// Degrees, as the angle of a Gradient.
    float direction = 0;
    Color leftColor;
    Color rightColor;
    float offset = 0;
};

ENUMERATION(RewardCornerIcon, None, Locker, Checkmark)

struct RewardCardDesign
{
    REFLECTED(RewardCardDesign)
    RewardCornerIcon cornerIcon = RewardCornerIcon::None;
    Color baseColor;
    GradientDesign backgroundColor;
    Color frameColor;
    Color shadowColor;
    Color glareColor;
    Color flareColor;
    bool isInteractive = false;
    bool isFlicking = false;
};

struct QuestCardDesign
{
    REFLECTED(QuestCardDesign)
    Color shadowColor;
    Color highlightColor;
    Color glareColor;
    GradientDesign baseGradient;
    bool hasCheckmark = false;
};

struct DescriptionStateDesign
{
    REFLECTED(DescriptionStateDesign)
    bool hasIcon = false;
};

struct ShadowStateDesign
{
    REFLECTED(ShadowStateDesign)
    bool active = false;
};

struct SpriteStateDesign
{
    REFLECTED(SpriteStateDesign)
    Sprite* sprite = nullptr;
    Material* material = nullptr;
};

struct TabButtonDesign
{
    REFLECTED(TabButtonDesign)
    GradientDesign baseColor;
    bool active = false;
};

struct AlertStateDesign
{
    REFLECTED(AlertStateDesign)
    bool hasAlert = false;
};

struct TextStyleDesign
{
    REFLECTED(TextStyleDesign)
    Color color;
};

} // namespace game
