#pragma once

namespace game
{

/// From where the walking player sees himself. There is only the view through his own eyes so far.
class ThirdPersonHandler
{
public:
    bool IsThirdPersonState() const { return false; }
    /// Metres.
    float CameraDistanceToPlayer() const { return 0; }
};

} // namespace game
