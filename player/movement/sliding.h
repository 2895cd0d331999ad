#pragma once

#include "player/movement/player_controller.h"

namespace game
{

/// Crouching at a run makes the player slide, ever slower.
class Sliding : public MovementMechanic
{
    REFLECTED(Sliding)
public:
    static constexpr int Order = OrderOfSliding;

    void WhenStarted() override;
    void EachFrame() override;
    void CheckForSlide();
    /// Thrown off something fast, he goes on until he has lost its speed. A landing does not end it.
    void SlideOff(Vector3 velocity);
    bool isThrown() const { return _isThrown; }
    void CancelSlide();
    void EnableMovementMechanic(bool enabled) { mechanicEnabled = enabled; }

    // Metres a second and seconds.
    float slidingVelocity = 9;
    float slideDuration = 0.9f;
    float slidingSpeedThreshold = 4;
    float timeBetweenSlides = 1.5f;
    bool endOfSlideCancelsCrouch = true;
    BoundEvent<> OnSlide;

private:
    void UpdateTimer();
    void OnLand();

    bool _slide = false;
    bool _isThrown = false;
    /// Default movement was given back.
    bool _reset = true;
    /// Left of the running slide.
    float _slideDuration = 0;
    float _slideTimer = 0;
    Vector3 _slideDirection;
};

} // namespace game
