#include "progression/battlepass/screen/bp_designer.h"

namespace game
{

void BpDesigner::SetGradientStyle(Gradient& gradient, const GradientDesign& design)
{
    gradient.SetAngle(design.direction);
    gradient.SetOffset(design.offset);
    gradient.SetFrom(design.leftColor);
    gradient.SetTo(design.rightColor);
}

void BpDesigner::SetTabButtonDesign(const BpTabButtonView& button, const TabButtonDesign& design)
{
    SetGradientStyle(*button.gradient, design.baseColor);
    button.button->SetInteractable(design.active);
}

void BpDesigner::SetTabButtonAlertDesign(const BpTabButtonView& button, const AlertStateDesign& design, bool withFinger)
{
    SetActive(button.alertIcon, design.hasAlert);
    SetActive(button.finger, withFinger);
}

void BpDesigner::SetRewardCardDesign(const BpRewardCardView& card, const RewardCardDesign& design,
                                     const DescriptionStateDesign& description)
{
    card.baseLayer->SetColor(design.baseColor);
    SetGradientStyle(*card.backgroundLayer, design.backgroundColor);
    card.frameLayer->SetColor(design.frameColor);
    card.shadowLayer->SetColor(design.shadowColor);
    card.glareLayer->SetColor(design.glareColor);
    card.flareLayer->SetColor(design.flareColor);
    card.button->SetInteractable(design.isInteractive);
    SetActive(card.flicker, design.isFlicking);
    SetActive(card.locker, design.cornerIcon == RewardCornerIcon::Locker);
    SetActive(card.checkmark, design.cornerIcon == RewardCornerIcon::Checkmark);
    SetActive(card.resource, description.hasIcon);
}

void BpDesigner::SetQuestCardDesign(const BpQuestView& card, const QuestCardDesign& design,
                                    const ShadowStateDesign& shadow)
{
    card.shadowLayer->SetColor(design.shadowColor);
    card.highlightLayer->SetColor(design.highlightColor);
    card.glareLayer->SetColor(design.glareColor);
    SetGradientStyle(*card.baseLayer, design.baseGradient);
    SetActive(card.checkmark, design.hasCheckmark);
    card.iconShadow->SetEnabled(shadow.active);
}

} // namespace game
