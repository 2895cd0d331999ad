#pragma once

#include "progression/battlepass/bp_provider.h"
#include "progression/battlepass/xp_progress.h"

#include <optional>

namespace game
{

class AbstractRunnable;

ENUMERATION(LevelStyle,
            /// As in "Level 5".
            Full, Short)

/// The button that opens the battle pass, and shows how far the player is.
class BpEntryButtonView : public Component
{
    REFLECTED(BpEntryButtonView)
public:
    /// For reports: from where the screen was opened.
    std::string placement;
    LevelStyle levelStyle = LevelStyle::Full;
    /// The level that the player has reached, not the one towards which he works.
    bool showCurrentLevel = false;
    Handle<Button> button;
    Handle<Label> level;
    Handle<Slider> progress;
    /// Rewards wait.
    Handle<Object> alert;

    // Each may be missing.

    /// The season's.
    Handle<Image> icon;
    Handle<Label> counter;
    Handle<Image> levelCircle;
    Handle<AbstractRunnable> receiveXpAnimation;
    Handle<AbstractRunnable> levelUpAnimation;
};

class BpEntryButtonPresenter
{
public:
    BpEntryButtonPresenter(BpProvider& provider, BpEntryButtonView& view);

private:
    void UpdateButton();
    void UpdateProgressValue(const BpSeasonData& season, float progress);
    void OnXpReceivedUI();
    int GetLevel(const BpSeasonData& season) const;

    BpProvider& _provider;
    BpDataProvider& _data;
    Handle<BpEntryButtonView> _view;
    /// When experience arrived here last; none before a season.
    std::optional<int> _level;
    XpProgress _progress;
    Subscriptions _listeners;
};

} // namespace game
