#include "player/view/camera_headbob.h"

#include "flow/scene_objects.h"
#include "player/movement/collisions.h"
#include "player/movement/jumping.h"
#include "player/movement/player_state.h"
#include "player/movement/sliding.h"

namespace game
{
namespace
{

constexpr AnimationId AnimationStateHash = "State";
/// Seconds.
constexpr float LongestStep = 0.1f;

} // namespace

void CameraHeadbob::WhenCreated() { _playerController = SceneObjects::GetSceneObject<PlayerController>(game()); }

void CameraHeadbob::WhenStarted()
{
    _headbobAnimator = object().Find<Animator>();
    _jumpAnimationLength = _headbobAnimator->ClipLength("JumpHeadbob");
    _landAnimationLength = _headbobAnimator->ClipLength("LandHeadbob");
    const Object& player = _playerController->object();
    _playerState = player.Find<PlayerState>();
    player.Find<Jumping>()->OnJumped.Add(this, &CameraHeadbob::PlayJumpHeadbob);
    _collisions = player.Find<Collisions>();
    _collisions->OnLand.Add(this, &CameraHeadbob::PlayLandingHeadbob);
}

void CameraHeadbob::PlayJumpHeadbob()
{
    _jump.Stop();
    _playJumpHeadbob = true;
    _jump = StartRoutine(ClearAfter(_playJumpHeadbob, _jumpAnimationLength));
}

void CameraHeadbob::PlayLandingHeadbob()
{
    _landing.Stop();
    _playLandingHeadbob = true;
    _landing = StartRoutine(ClearAfter(_playLandingHeadbob, _landAnimationLength));
}

Routine CameraHeadbob::ClearAfter(bool& flag, float seconds)
{
    co_await Seconds(seconds);
    flag = false;
}

void CameraHeadbob::EachFrame()
{
    const PlayerState& state = *_playerState;
    // On stairs the feet leave the ground for moments, and the steps go on.
    const bool inAir = state.inAir && _collisions->fallingTime() > LongestStep;
    const auto set = [this](int value) { _headbobAnimator->SetInt(AnimationStateHash, value); };
    if (_playerController->sliding->isThrown())
    {
        set(5);
    }
    else if (_playLandingHeadbob)
    {
        _playJumpHeadbob = false;
        set(4);
    }
    else if (_playJumpHeadbob)
    {
        set(3);
    }
    else if (state.idle || inAir || state.climbing || state.sliding || state.platforming)
    {
        set(0);
    }
    else if (state.walking)
    {
        set(1);
    }
    else if (state.running)
    {
        set(2);
    }
}

REFLECT(CameraHeadbob, Component) {}

} // namespace game
