#pragma once

#include "progression/battlepass/screen/tab_presenter.h"

#include <string>

namespace game
{

/// The player has gained experience or levels.
struct BattlePassXpEvent
{
    /// He is on another level now.
    bool IsUpgrade = false;
    /// Levels were granted as an item.
    bool IsPurchase = false;
    int Level = 0;
    int PreviousLevel = 0;
    /// The experience.
    int Delta = 0;
};

/// The player has tapped a quest.
struct BattlePassQuestEvent
{
    /// Its asset.
    std::string RuleName;
    bool CanBeActivated = false;
    /// Its card has a description on its back.
    bool CanBeFlipped = false;
    bool IsFinished = false;
    int TargetCount = 0;
    int PlayerCount = 0;
    /// Experience.
    int Reward = 0;
};

struct BattlePassScreenEvent
{
    /// From where the screen was opened.
    std::string Placement;
    TabName Tab = TabName::Rewards;
};

} // namespace game
