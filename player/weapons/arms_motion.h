#pragma once

#include "core/names.h"
#include "platform/people/animation.h"
#include "player/movement/player_controller.h"

namespace game
{

class ItemManager;

/// Lets a held thing lag behind the turning view.
class FirstPersonSway : public Component
{
    REFLECTED(FirstPersonSway)
public:
    static constexpr int Order = OrderOfWeapons;

    void Init(ItemManager& itemManager);
    void AimSway(bool isAim) { _swayMultiplier = isAim ? aimSwayMultiplier : 1; }
    void EachFrame() override;

    /// Degrees for each pixel that the look input turns.
    float swayAmount = 0.3f;
    /// Degrees.
    float rotationClamp = 6;
    /// Of the remaining way, each second.
    float lerpSpeed = 8;
    float aimSwayMultiplier = 0.25f;
    float xSwayMultiplier = 1;
    float ySwayMultiplier = 1;
    float zSwayMultiplier = 1;

private:
    Handle<ItemManager> _itemManager;
    float _swayMultiplier = 1;
    Vector2 _targetRot;
};

/// Lets the arms jump and land with the player: their animator's "State" is 4 in a jump, 5 after a landing, else 0.
class FirstPersonItemHeadbob : public Component
{
    REFLECTED(FirstPersonItemHeadbob)
public:
    static constexpr int Order = OrderOfHeadbob;

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override;
    void EachFrame() override;

    void PlayJumpHeadbob();
    void PlayLandingHeadbob();

    /// Aimed weapons lie still.
    bool aiming = false;
    /// Off while a held thing has movements of its own.
    bool playMovementAnimations = true;

private:
    Routine ClearAfter(bool& flag, float seconds);

    Handle<PlayerController> _playerController;
    Handle<PlayerState> _playerState;
    Handle<Animator> _anim;
    Subscriptions _listeners;
    RoutineHandle _jump;
    RoutineHandle _landing;
    bool _playJumpHeadbob = false;
    bool _playLandHeadbob = false;
    float _jumpClipLength = 0;
    float _landClipLength = 0;
};

} // namespace game
