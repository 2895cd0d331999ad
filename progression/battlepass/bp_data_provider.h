#pragma once

namespace game
{

class BpSeasonData;

/// The battle pass's seasons and how far the player is. No season has been made yet.
class BpDataProvider
{
public:
    /// Null between two seasons.
    const BpSeasonData* GetActiveSeason() const { return nullptr; }
    /// Rewards of the season that wait for the player.
    int GetActiveRewardsCount(const BpSeasonData&) const { return 0; }
};

} // namespace game
