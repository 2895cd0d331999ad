/*
 * Plays animations for objects as they are switched on and off. The loot box is driven by an
 * endless routine that starts a tween and waits for its end, while the world icon goes round by
 * callbacks: idle until TriggeredState, then up, back down through ReturnBack and idle again. Both
 * keep their tweens in fields, so that Stop can end whatever is running before something new
 * begins.
 */
#include "ui/tween/players.h"

#include "platform/game.h"

namespace game
{

void AniShorts::RunOrForce(AbstractRunnable& runnable)
{
    if (runnable.object().active())
        runnable.Run();
    else
        runnable.SetFinishState();
}

// ---- AniAutoPlayer

void AniAutoPlayer::WhenEnabled()
{
    if (_universalAnimation)
        _universalAnimation->Run();
}

void AniAutoPlayer::WhenDisabled()
{
    // Unless the flag is set, switching the object off leaves the animation alone.
    if (_universalAnimation && _useOnDisable)
        _universalAnimation->Stop();
}

// ---- AniLootBox

void AniLootBox::WhenEnabled()
{
    // Ends an earlier loop first, so that two never move the same body.
    Stop();
    StartRoutine(Looping());
}

void AniLootBox::Stop()
{
    // The loop takes the end of a tween as its cue to go on, so it is stopped before the tweens
    // are.
    StopRoutines();
    _shake.Stop();
    _move.Stop();
    _rotate.Stop();
}

Routine AniLootBox::Looping()
{
    constexpr float JumpDuration = 0.2f;
    Tweens& tweens = game().tweens();
    for (;;)
    {
        // One round takes about 2.6 seconds: 1 of delay, 1.2 of shaking and two jump steps of 0.2
        // each.
        _shake = tweens.Shake(_body, {0.2f, 0, 0.2f}, {.duration = 1.2f, .delay = 1}, Vector3::Zero);
        co_await Until([this] { return !_shake.running(); });
        // Up to 0.5, then back to 0. Each step turns the body by 180 degrees, so after the jump it
        // faces the way it did before.
        for (const float height : {0.5f, 0.0f})
        {
            _rotate = tweens.RotateBy(_body, {0, 180, 0}, {.duration = JumpDuration, .ease = Ease::Linear});
            _move = tweens.LocalPosition(_body, {0, height, 0}, {.duration = JumpDuration, .ease = Ease::Out});
            // Waiting for the move is enough, as the turn has the same duration.
            co_await Until([this] { return !_move.running(); });
        }
    }
}

// ---- AniWorldIcon

void AniWorldIcon::WhenCreated()
{
    // Taken once at creation: later the tweens move the object, and its current place no longer
    // tells where it rests.
    _restPosition = object().localPosition();
    _restRotation = object().localRotation();
}

void AniWorldIcon::WhenEnabled()
{
    // A tween stopped halfway leaves the object off its rest pose, so every enabling puts it back
    // before the idle tweens start.
    object().SetLocalPosition(_restPosition);
    object().SetLocalRotation(_restRotation);
    IdleState();
}

void AniWorldIcon::Stop()
{
    _move.Stop();
    _turn.Stop();
}

void AniWorldIcon::IdleState()
{
    Stop();
    const Vector3 bob = Vector3::Up * _paramPingPongHeight;
    Tweens& tweens = game().tweens();
    // The last argument is where the swing starts. At the default height of 0.2 it goes from 0.2
    // below the rest position to 0.2 above it.
    _move = tweens.LocalPosition(object(), _restPosition + bob, {.duration = 1, .loop = TweenLoop::PingPong},
                                 _restPosition - bob);
    _turn = tweens.RotateBy(object(), {0, 180, 0}, {.duration = 2, .loop = TweenLoop::Loop});
}

void AniWorldIcon::TriggeredState()
{
    Stop();
    Tweens& tweens = game().tweens();
    _turn = tweens.RotateBy(object(), {0, 360, 0},
                            {.duration = _rotationDuration, .ease = Ease::Linear, .loop = TweenLoop::Loop});
    // Rises from wherever the bob has left the icon, not from the rest position, so that it does
    // not jump at the start.
    _move = tweens.LocalPosition(
        object(), object().localPosition() + Vector3::Up * _paramPopupHeight,
        {.duration = _popupDuration, .ease = Ease::OutStrong, .owner = life(), .onComplete = [this] { ReturnBack(); }});
}

void AniWorldIcon::ReturnBack()
{
    // Ends at the low point of the bob, exactly where IdleState begins its swing, so the handover
    // does not show. The delay holds the icon up first, and the turn goes on until this tween
    // starts.
    _move = game().tweens().LocalPosition(object(), _restPosition - Vector3::Up * _paramPingPongHeight,
                                          {.duration = _returnBackDuration,
                                           .delay = _popupHoldDuration,
                                           .ease = Ease::Out,
                                           .owner = life(),
                                           .onStart = [this] { _turn.Stop(); },
                                           .onComplete = [this] { IdleState(); }});
}

REFLECT(AniAutoPlayer, Component)
{
    type.Field("universalAnimation", &AniAutoPlayer::_universalAnimation).Optional();
    type.Field("useOnDisable", &AniAutoPlayer::_useOnDisable);
}

REFLECT(AniLootBox, Component) { type.Field("body", &AniLootBox::_body); }

REFLECT(AniWorldIcon, Component)
{
    type.Field("rotationDuration", &AniWorldIcon::_rotationDuration);
    type.Field("popupDuration", &AniWorldIcon::_popupDuration);
    type.Field("returnBackDuration", &AniWorldIcon::_returnBackDuration);
    type.Field("popupHoldDuration", &AniWorldIcon::_popupHoldDuration);
    type.Field("paramPopupHeight", &AniWorldIcon::_paramPopupHeight);
    type.Field("paramPingPongHeight", &AniWorldIcon::_paramPingPongHeight);
}

} // namespace game
