#pragma once

namespace game
{

/// The story as it goes on from scene to scene. No mission has been written yet.
class MissionsProvider
{
public:
    /// Missions that are still ahead of the player.
    int GetActiveMissionsCount() const { return 0; }
};

} // namespace game
