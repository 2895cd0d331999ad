#pragma once

#include "core/saving/result_records.h"
#include "platform/interface/ui_effects.h"
#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

namespace game
{

/// A card for loot behind which the game goes on.
class LootScreen : public Component
{
    REFLECTED(LootScreen)
public:
    /// What the last card offered and nobody has claimed is given first.
    void Show(const LootData& loot);
    void WhenEnabled() override;
    /// Gives what was claimed.
    void WhenDisabled() override;

    Handle<Canvas> canvas;
    Handle<Label> title;
    Handle<Image> icon;
    /// Over the card of what has no bonus.
    Handle<Shine> shine;
    Handle<Button> claimButton;
    Handle<Button> claimBonusButton;
    Handle<Label> claimBonusText;
    Handle<AbstractRunnable> show;
    /// Its end switches the card off.
    Handle<AbstractRunnable> hide;

private:
    void Claim();
    void ClaimBonus();
    void Close(std::function<void()> action);

    LootData _loot;
    bool _isOffered = false;
    std::function<void()> _onClosed;
    Subscriptions _clicks;
};

} // namespace game
