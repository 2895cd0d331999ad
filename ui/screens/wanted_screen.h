#pragma once

#include "core/names.h"
#include "platform/base/tweens.h"
#include "platform/effects/particle_element.h"
#include "platform/interface/widgets.h"
#include "ui/tween/abstract_runnable.h"

#include <vector>

namespace game
{

class GameMachine;
class WantedState;

/// The stars of a player who is hunted, and how near arrest and escape are.
class WantedScreen : public Component
{
    REFLECTED(WantedScreen)
public:
    void Init(GameMachine& gameMachine);
    void AddListeners();
    void RemoveListeners() { _listeners.Clear(); }

private:
    void OnEnter();
    void OnExit() { _screenCanvas->SetEnabled(false); }
    void OnLevelUpdated(int level);
    void ShowArrest() { SetActive(_arrestContainer, true); }
    void HideArrest() { SetActive(_arrestContainer, false); }
    void ShowEscaping();
    void HideEscaping();
    void OnArrestPercent(float percent) { _arrestProgress->SetValue(percent); }
    void OnEscapingPercent(float percent) { _escapingProgress->SetValue(percent); }

    Handle<Canvas> _screenCanvas;
    /// One for each level.
    std::vector<Handle<Image>> _stars;
    Handle<Object> _arrestContainer;
    Handle<Slider> _arrestProgress;
    Handle<Object> _escapingContainer;
    Handle<Slider> _escapingProgress;
    /// Of the stars.
    Handle<AbstractRunnable> _escapingBlink;
    /// Flies from a star that comes.
    Handle<ParticleElement> _starsParticle;
    float _starEffectScale = 1.6f;
    /// Seconds.
    float _starEffectDuration = 0.5f;
    WantedState* _wantedState = nullptr;
    Subscriptions _listeners;
};

} // namespace game
