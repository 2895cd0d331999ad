#pragma once

#include "ui/tween/abstract_runnable.h"

namespace game
{

class AniShorts
{
public:
    /// What is out of sight goes straight to its finish state, without events.
    static void RunOrForce(AbstractRunnable& runnable);
};

/// Runs an animation whenever its object is switched on.
class AniAutoPlayer : public Component
{
    REFLECTED(AniAutoPlayer)
public:
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    Handle<AbstractRunnable> _universalAnimation;
    /// Stops it with the object.
    bool _useOnDisable = false;
};

/// Shakes a loot box again and again, and lets it jump and turn.
class AniLootBox : public Component
{
    REFLECTED(AniLootBox)
public:
    void WhenEnabled() override;
    void WhenDisabled() override { Stop(); }

private:
    Routine Looping();
    void Stop();

    Handle<Object> _body;
    Tween _shake;
    Tween _move;
    Tween _rotate;
};

/// Lets the icon over a thing of the world bob and turn, and pop up when somebody comes.
class AniWorldIcon : public Component
{
    REFLECTED(AniWorldIcon)
public:
    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenDisabled() override { Stop(); }

    void IdleState();
    void TriggeredState();

private:
    void Stop();
    void ReturnBack();

    /// Seconds of a full turn while it pops up.
    float _rotationDuration = 0.2f;
    float _popupDuration = 1.2f;
    float _returnBackDuration = 0.3f;
    float _popupHoldDuration = 0.8f;
    float _paramPopupHeight = 0.5f;
    /// Half the way that it bobs.
    float _paramPingPongHeight = 0.2f;

    Vector3 _restPosition;
    Quaternion _restRotation;
    Tween _move;
    Tween _turn;
};

} // namespace game
