#pragma once

#include "platform/people/animation.h"
#include "player/movement/player_controller.h"

namespace game
{

/// Lets the head move as the player does: its animator's "State" is 0 at rest, 1 walking, 2 running, 3 in a jump and 4
/// after a landing.
class CameraHeadbob : public Component
{
    REFLECTED(CameraHeadbob)
public:
    static constexpr int Order = OrderOfHeadbob;

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDisabled() override { _playJumpHeadbob = _playLandingHeadbob = false; }
    void EachFrame() override;

private:
    void PlayJumpHeadbob();
    void PlayLandingHeadbob();
    Routine ClearAfter(bool& flag, float seconds);

    Handle<PlayerController> _playerController;
    Handle<PlayerState> _playerState;
    Handle<Collisions> _collisions;
    Handle<Animator> _headbobAnimator;
    RoutineHandle _jump;
    RoutineHandle _landing;
    bool _playJumpHeadbob = false;
    bool _playLandingHeadbob = false;
    float _jumpAnimationLength = 0;
    float _landAnimationLength = 0;
};

} // namespace game
