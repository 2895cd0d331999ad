#include "player/weapons/arms_motion.h"

#include "flow/scene_objects.h"
#include "player/movement/collisions.h"
#include "player/movement/jumping.h"
#include "player/movement/player_state.h"
#include "player/weapons/item_manager.h"

namespace game
{
namespace
{

constexpr AnimationId AnimationStateHash = "State";

} // namespace

void FirstPersonSway::Init(ItemManager& itemManager) { _itemManager = itemManager; }

void FirstPersonSway::EachFrame()
{
    if (!_itemManager || _itemManager->isThirdPersonState())
        return;
    const Vector2 turn =
        ClampLength(_itemManager->inputManager->CameraInput * (swayAmount * _swayMultiplier), rotationClamp);
    _targetRot = Lerp(_targetRot, turn, Clamp01(lerpSpeed * game().clock().frameTime()));
    object().SetLocalEulerAngles(
        {-_targetRot.x * xSwayMultiplier, _targetRot.y * ySwayMultiplier, _targetRot.y * zSwayMultiplier});
}

void FirstPersonItemHeadbob::WhenCreated()
{
    _playerController = SceneObjects::GetSceneObject<PlayerController>(game());
    _playerState = _playerController->object().Find<PlayerState>();
    _anim = object().Find<Animator>();
    _jumpClipLength = _anim->ClipLength("Jump");
    _landClipLength = _anim->ClipLength("Land");
}

void FirstPersonItemHeadbob::WhenEnabled()
{
    const Object& player = _playerController->object();
    _listeners.Add(player.Find<Jumping>()->OnJumped, this, &FirstPersonItemHeadbob::PlayJumpHeadbob);
    _listeners.Add(player.Find<Collisions>()->OnLand, this, &FirstPersonItemHeadbob::PlayLandingHeadbob);
}

void FirstPersonItemHeadbob::WhenDisabled()
{
    _listeners.Clear();
    _playJumpHeadbob = _playLandHeadbob = false;
}

void FirstPersonItemHeadbob::PlayJumpHeadbob()
{
    if (aiming)
        return;
    _jump.Stop();
    _playJumpHeadbob = true;
    _jump = StartRoutine(ClearAfter(_playJumpHeadbob, _jumpClipLength));
}

void FirstPersonItemHeadbob::PlayLandingHeadbob()
{
    if (aiming)
        return;
    _landing.Stop();
    _playLandHeadbob = true;
    _landing = StartRoutine(ClearAfter(_playLandHeadbob, _landClipLength));
}

Routine FirstPersonItemHeadbob::ClearAfter(bool& flag, float seconds)
{
    co_await Seconds(seconds);
    flag = false;
}

void FirstPersonItemHeadbob::EachFrame()
{
    const PlayerState& state = *_playerState;
    const bool stands =
        !playMovementAnimations || state.idle || state.inAir || state.climbing || state.sliding || state.platforming;
    if (!aiming && _playLandHeadbob)
        _anim->SetInt(AnimationStateHash, 5);
    else if (!aiming && _playJumpHeadbob)
        _anim->SetInt(AnimationStateHash, 4);
    else if (aiming || stands)
        _anim->SetInt(AnimationStateHash, 0);
}

REFLECT(FirstPersonSway, Component)
{
    FIELDS(FirstPersonSway, swayAmount, rotationClamp, lerpSpeed, aimSwayMultiplier, xSwayMultiplier, ySwayMultiplier,
           zSwayMultiplier)
}

REFLECT(FirstPersonItemHeadbob, Component) {}

} // namespace game
