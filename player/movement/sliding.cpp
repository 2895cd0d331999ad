/*
 * Runs the slide that starts from the crouch input or from a throw: a fixed direction and a speed
 * that fades with the time left. CheckForSlide and SlideOff only set the state; EachFrame turns it
 * into velocity and takes default movement away meanwhile. Each end goes through CancelSlide,
 * which clears the state and the velocity slot.
 */
#include "player/movement/sliding.h"

#include "platform/game.h"
#include "player/health/health_manager.h"
#include "player/movement/collisions.h"
#include "player/movement/crouching.h"
#include "player/movement/default_movement.h"
#include "player/movement/player_state.h"

#include <utility>

namespace game
{

void Sliding::WhenStarted()
{
    MovementMechanic::WhenStarted();
    _slideDuration = slideDuration;
    // Starts full, so the first slide need not wait.
    _slideTimer = timeBetweenSlides;
    _playerController->inputManager->onCrouchInputDown.Add(this, &Sliding::CheckForSlide);
    _playerController->collisions->OnLand.Add(this, &Sliding::OnLand);
}

void Sliding::OnLand()
{
    if (!_isThrown)
        CancelSlide();
}

void Sliding::CheckForSlide()
{
    const Collisions& collisions = *_playerController->collisions;
    if (!mechanicEnabled || _slide || collisions.frontCollision || _slideTimer < timeBetweenSlides)
        return;
    // The wait begins anew even when the attempt then fails for lack of speed or ground.
    _slideTimer = 0;
    const float speed = Length(ProjectOnPlane(_playerController->playerVelocity, Vector3::Up));
    _slide = speed > slidingSpeedThreshold && collisions.isGrounded;
    if (_slide)
        OnSlide.Raise();
}

void Sliding::SlideOff(Vector3 velocity)
{
    const Vector3 level = ProjectOnPlane(velocity, Vector3::Up);
    _slide = _isThrown = true;
    _slideTimer = 0;
    _slideDirection = Normalized(level);
    // Stretched so that the slide begins at the speed of the throw: 18 m/s with the defaults gives
    // 1.8 s, and EachFrame makes 9 * (1.8 / 0.9) = 18 m/s of it.
    _slideDuration = slideDuration * Length(level) / slidingVelocity;
    // Needed for the slide to last: on the ground UpdateTimer ends it as soon as he does not
    // crouch.
    _playerController->crouching->Crouch(true);
    OnSlide.Raise();
}

void Sliding::EachFrame()
{
    if (!mechanicEnabled)
        return SetVelocityVector({});
    const Vector2 input = moveInput();
    // The direction is frozen during a slide. Without input the last one stays, ready for the next
    // slide.
    if (!_slide && !(input == Vector2::Zero))
        _slideDirection = Normalized(object().right() * input.x + object().forward() * input.y);
    // Comes before the switch below, so a slide that runs out here gives walking back in the same
    // frame.
    UpdateTimer();

    DefaultMovement& movement = *_playerController->defaultMovement;
    if (_slide)
    {
        movement.mechanicEnabled = false;
        // Lets the return of default movement happen once per slide; later frames leave the switch
        // to others.
        _reset = false;
    }
    else if (!_reset)
    {
        _reset = true;
        // The dead do not walk again when their slide ends.
        movement.mechanicEnabled = _playerController->healthManager->health() > 0;
    }

    if (_slide && _playerController->collisions->frontCollision)
        CancelSlide();
    if (_slideTimer < timeBetweenSlides)
        _slideTimer += game().clock().frameTime();
    // With 0.45 s of 0.9 left this is half of slidingVelocity, 4.5 m/s. In the air the time does
    // not run, so the speed holds.
    if (_slide)
        SetVelocityVector(_slideDirection * (slidingVelocity * (_slideDuration / slideDuration)));
}

void Sliding::UpdateTimer()
{
    PlayerState& state = *_playerController->playerState;
    if (!_slide)
    {
        state.sliding = false;
    }
    else if (_playerController->collisions->isGrounded)
    {
        if (state.crouching)
        {
            _slideDuration -= game().clock().frameTime();
            state.sliding = true;
        }
        else
        {
            _slideDuration = 0;
        }
        if (_slideDuration <= 0)
            CancelSlide();
    }
}

void Sliding::CancelSlide()
{
    // Landings and teleports call this without a slide too, and then a crouching player must not
    // be made to stand up.
    const bool wasSliding = std::exchange(_slide, false);
    _isThrown = false;
    _playerController->playerState->sliding = false;
    _slideDuration = slideDuration;
    if (wasSliding && endOfSlideCancelsCrouch && _playerController->playerState->crouching)
        _playerController->crouching->Crouch(false);
    SetVelocityVector({});
}

REFLECT(Sliding, Component)
{
    FIELDS(Sliding, slidingVelocity, slideDuration, slidingSpeedThreshold, timeBetweenSlides, endOfSlideCancelsCrouch,
           OnSlide, mechanicEnabled)
    type.Operation("EnableMovementMechanic", &Sliding::EnableMovementMechanic);
}

} // namespace game
