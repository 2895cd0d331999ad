#pragma once

#include "progression/battlepass/screen/bp_designs.h"
#include "progression/battlepass/screen/bp_screen_view.h"

namespace game
{

/// Gives the pieces of the battle pass their looks.
class BpDesigner
{
public:
    static void SetGradientStyle(Gradient& gradient, const GradientDesign& design);
    static void SetTabButtonDesign(const BpTabButtonView& button, const TabButtonDesign& design);
    static void SetTabButtonAlertDesign(const BpTabButtonView& button, const AlertStateDesign& design, bool withFinger);
    static void SetRewardCardDesign(const BpRewardCardView& card, const RewardCardDesign& design,
                                    const DescriptionStateDesign& description);
    static void SetQuestCardDesign(const BpQuestView& card, const QuestCardDesign& design,
                                   const ShadowStateDesign& shadow);
};

} // namespace game
